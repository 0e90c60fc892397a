import type { PickedFile } from '@/device/pictures';

const enough = 2 * 1024 * 1024;
const step = 0.75;
/** Above this many points, an iPhone draws nothing. */
const mostPoints = 16_000_000;

async function draw(picture: ImageBitmap, scale: number, type: string, quality: number): Promise<Blob | null> {
  const canvas = document.createElement('canvas');
  canvas.width = Math.round(picture.width * scale);
  canvas.height = Math.round(picture.height * scale);
  const pen = canvas.getContext('2d');
  if (!pen) return null;
  pen.imageSmoothingQuality = 'high';
  pen.drawImage(picture, 0, 0, canvas.width, canvas.height);
  return new Promise(resolve => canvas.toBlob(resolve, type, quality));
}

const mostScale = ({ width, height }: ImageBitmap) => Math.min(1, Math.sqrt(mostPoints / (width * height)));

/** A picture in a format that the phone can show and the back office cannot, such as an iPhone's own. */
export async function toJpeg({ blob, name }: PickedFile): Promise<PickedFile> {
  const picture = await createImageBitmap(blob);
  const jpeg = await draw(picture, mostScale(picture), 'image/jpeg', 0.92);
  picture.close();
  return jpeg ? { blob: jpeg, name: `${name.replace(/\.\w+$/, '')}.jpg` } : { blob, name };
}

/** Photos from a phone's camera hold more than a request needs: large ones get smaller until they are light enough. */
export async function shrinkPhoto({ blob, name }: PickedFile): Promise<PickedFile> {
  if (blob.size <= enough || !/\.(?:png|jpe?g)$/i.test(name)) return { blob, name };
  const type = /png$/i.test(name) ? 'image/png' : 'image/jpeg';
  const picture = await createImageBitmap(blob);
  try {
    let smaller = blob;
    let scale = Math.min(1, mostScale(picture) / step);
    for (let pass = 1; pass <= 5 && smaller.size > enough; pass++) {
      scale *= step;
      const isLast = pass === 5;
      if (isLast) scale = Math.min(scale, 600 / Math.max(picture.width, picture.height));
      smaller = (await draw(picture, scale, type, isLast ? 0.85 : 0.92)) ?? smaller;
    }
    return { blob: smaller, name };
  } finally {
    picture.close();
  }
}
