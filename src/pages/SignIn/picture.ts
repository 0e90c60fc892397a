import { fromBase64 } from '@/device/base64';

let last = { picture: '', short: '' };

/**
 * A style value that holds a picture, with an address in place of its megabytes: the browser would read those again at
 * every change of the screen.
 */
export function withShortAddress(picture: string): string {
  if (picture === last.picture) return last.short;
  const [, type, data] = /^url\(["']?data:([^;,]+);base64,([^"')]+)/.exec(picture) ?? [];
  if (!data) return picture;
  URL.revokeObjectURL(last.short.slice('url('.length, -1));
  last = { picture, short: `url(${URL.createObjectURL(new Blob([fromBase64(data)], { type }))})` };
  return last.short;
}
