import closeIcon from '@tabler/icons/outline/x.svg?raw';
import { nextTick } from 'vue';
import { registerPopup } from '@/core/screens/popups';
import { resourceText } from '@/texts';

/** Shows a picture over the whole screen, to be drawn larger with two fingers. */
export async function zoomPicture(address: string, title = ''): Promise<void> {
  const [{ showImagePreview }] = await Promise.all([import('vant/es/image-preview'), import('./zoomPicture.css')]);
  const heading = Object.assign(document.createElement('h2'), { className: 'zoom-picture-title', textContent: title });
  const preview = showImagePreview({
    images: [address],
    maxZoom: 4,
    showIndex: false,
    closeable: true,
    closeIcon: `data:image/svg+xml,${encodeURIComponent(closeIcon.replace('currentColor', 'white'))}`,
    className: 'zoom-picture',
    onClose() {
      heading.remove();
      unregister();
    },
  });
  const unregister = registerPopup({ kind: 'sheet', close: () => preview?.close() });
  // The kit's viewer takes no title of its own, and no name for its button.
  await nextTick();
  document
    .querySelector('.zoom-picture .van-image-preview__close-icon')
    ?.setAttribute('aria-label', resourceText('Close'));
  if (title) document.querySelector('.zoom-picture')?.append(heading);
}
