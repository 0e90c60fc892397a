import { isBackOfficeAddress } from '@/core/known/company';
import { send } from '@/device/http';
import { isPhone } from '@/device/platform';

/**
 * A phone's page may show a picture of the back office but not read it, since it has another origin. The native client
 * may. False leaves the address to the page.
 */
async function readByPhone(url: string): Promise<string | false> {
  if (!isPhone() || !isBackOfficeAddress(url)) return false;
  const reply = await send({ url, method: 'GET', isFile: true, timeout: 20_000 }).catch(() => undefined);
  if (reply?.status !== 200) return false;
  // Android breaks its base64 into lines.
  return `data:${reply.headers['content-type'] ?? 'image/png'};base64,${reply.text.replace(/\s/g, '')}`;
}

/** A card as a PNG, sharp enough for its code to be scanned, and white in its corners too. */
export async function pictureOf(card: HTMLElement): Promise<Blob> {
  const { domToBlob } = await import('modern-screenshot');
  return domToBlob(card, { scale: 3, style: { border: 'none', borderRadius: '0' }, fetchFn: readByPhone });
}
