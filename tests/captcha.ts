/** What a person reads in one of the sandbox's captchas. */
export const readCaptcha = (picture: string): string => Array.from(picture.matchAll(/>(\w)<\/text>/g), ([, letter]) => letter).join('');
