import { registerPopup } from '@/core/screens/popups';

/** Shows a picture over the whole screen, to be drawn larger with two fingers. */
export async function zoomPicture(address: string): Promise<void> {
  const [{ showImagePreview }] = await Promise.all([
    import('vant/es/image-preview'),
    import('vant/es/image-preview/style'),
  ]);
  const preview = showImagePreview({
    images: [address],
    maxZoom: 4,
    showIndex: false,
    closeable: true,
    onClose: () => unregister(),
  });
  const unregister = registerPopup({ kind: 'sheet', close: () => preview?.close() });
}
