import type { Phone } from '../browser/phone';

/** What a person reads in one of the sandbox's captchas. */
export const readCaptcha = (picture: string): string =>
  Array.from(picture.matchAll(/>(\w)<\/text>/g), ([, letter]) => letter).join('');

/** Passes the captcha on the screen. */
export async function typeCaptcha({ page, type, tap }: Phone): Promise<void> {
  const name = 'Characters in the picture';
  const picture = page.getByRole('img', { name });
  const drawing = await picture.evaluate(async image =>
    (await fetch((image as HTMLImageElement).src, { credentials: 'include' })).text(),
  );
  await type(name, readCaptcha(drawing));
  await tap('Next');
}
