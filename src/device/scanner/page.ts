import { readDrawing } from './qrCode';

/** A full-screen camera view; the page below stays as it is. */
export async function scanByPage(closeLabel: string, signal: AbortSignal): Promise<string | null> {
  const camera = await navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment' } });
  const view = document.createElement('dialog');
  const video = document.createElement('video');
  const frame = document.createElement('div');
  const close = document.createElement('button');
  const canvas = document.createElement('canvas');
  close.setAttribute('aria-label', closeLabel);
  close.textContent = '✕';
  video.playsInline = true;
  video.muted = true;
  video.srcObject = camera;
  view.style.cssText =
    'border:0;padding:0;margin:0;width:100vw;height:100vh;max-width:none;max-height:none;background:#000';
  video.style.cssText = 'width:100%;height:100%;object-fit:cover';
  frame.style.cssText =
    'position:absolute;inset:0;margin:auto;width:min(70vw,70vh);aspect-ratio:1;border:3px solid #fff;border-radius:24px;box-shadow:0 0 0 200vmax #0006';
  close.style.cssText =
    'position:absolute;top:16px;right:16px;width:44px;height:44px;border:0;border-radius:22px;background:#0009;color:#fff;font-size:20px;text-align:center';
  view.append(video, frame, close);
  document.body.append(view);
  view.showModal();
  try {
    return await new Promise<string | null>((resolve, reject) => {
      close.onclick = () => view.close();
      view.onclose = () => resolve(null);
      signal.onabort = () => view.close();
      if (signal.aborted) view.close();
      const look = () => {
        if (!view.open) return;
        const text = readDrawing(video, video.videoWidth, video.videoHeight, canvas);
        if (text) resolve(text);
        else setTimeout(look, 150);
      };
      video.play().then(look, reject);
    });
  } finally {
    camera.getTracks().forEach(track => track.stop());
    view.remove();
  }
}
