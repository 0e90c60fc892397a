import { isPhone } from './platform';

/**
 * The text of a QR or bar code held before the camera; null when the user gave up. Rejects without a camera.
 * Screen readers call the button that closes the view by the given name. A phone's own view also takes its Back key;
 * a page's goes with the signal.
 */
export async function scanCode(closeLabel: string, signal: AbortSignal): Promise<string | null> {
  if (isPhone()) return (await import('./scanner/native')).scanByPhone(closeLabel);
  return (await import('./scanner/page')).scanByPage(closeLabel, signal);
}

/** The text of the QR code in a picture; null when there is none to be read. */
export async function readQrCode(picture: Blob): Promise<string | null> {
  const { readPicture } = await import('./scanner/qrCode');
  return readPicture(picture);
}
