import { isPhone } from './platform';

export interface PickedFile {
  blob: Blob;
  name: string;
}

/** One picture from the gallery; null when the user picked none. */
export function pickPicture(): Promise<PickedFile | null> {
  return isPhone() ? byPhone('gallery') : byPage('image/*');
}

/** One picture from the phone's own camera app; null when the user took none. */
export function takePicture(): Promise<PickedFile | null> {
  return isPhone() ? byPhone('camera') : byPage('image/*', 'environment');
}

/** One file of any kind. The web view of a phone opens the phone's own chooser. */
export function pickFile(): Promise<PickedFile | null> {
  return byPage('');
}

const givenUp = ['OS-PLUG-CAMR-0006', 'OS-PLUG-CAMR-0020'];

/** The last part of a path, which may be written as an address, or hold a "%" of its own. */
function nameIn(path: string): string {
  const name = path.split(/[/?]/).filter(Boolean).pop() ?? 'picture';
  try {
    return decodeURIComponent(name);
  } catch {
    return name;
  }
}

async function byPhone(source: 'gallery' | 'camera'): Promise<PickedFile | null> {
  const { Camera, MediaTypeSelection } = await import('@capacitor/camera');
  try {
    const result =
      source === 'camera'
        ? await Camera.takePhoto({ quality: 100, correctOrientation: true })
        : (await Camera.chooseFromGallery({ mediaType: MediaTypeSelection.Photo, limit: 1 })).results[0];
    if (!result?.webPath) return null;
    const blob = await (await fetch(result.webPath)).blob();
    return { blob, name: nameIn(result.uri ?? result.webPath) };
  } catch (failure) {
    if (givenUp.includes((failure as { code?: string }).code ?? '')) return null;
    throw failure;
  }
}

/** Safari clears away an input that nothing holds, even while its picker is open; the choice would then be lost. */
const held = new Set<HTMLInputElement>();

function byPage(accept: string, capture?: string): Promise<PickedFile | null> {
  const input = document.createElement('input');
  input.type = 'file';
  input.accept = accept;
  if (capture) input.setAttribute('capture', capture);
  held.clear();
  held.add(input);
  return new Promise(resolve => {
    input.onchange = () => {
      const file = input.files?.[0];
      resolve(file ? { blob: file, name: file.name } : null);
    };
    input.oncancel = () => resolve(null);
    input.click();
  });
}
