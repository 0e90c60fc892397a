import { askAbove } from '@/controls/popup/askAbove';

/** Shows a picture over the whole screen, to be drawn larger with two fingers. */
export async function zoomPicture(address: string, title = ''): Promise<void> {
  const { default: ZoomedPicture } = await import('./ZoomedPicture.vue');
  await askAbove(ZoomedPicture, { address, title });
}
