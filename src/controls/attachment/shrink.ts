import type { PickedFile } from '@/device/pictures';

const enough = 2 * 1024 * 1024;
const step = 0.75;
/** With fewer points across, nobody can read a long screenshot. */
const readable = 480;
/** Above this many points, an iPhone draws nothing. */
const mostPoints = 16_000_000;

async function draw(picture: ImageBitmap, scale: number, type: string, quality: number): Promise<Blob | null> {
  const canvas = document.createElement('canvas');
  canvas.width = Math.round(picture.width * scale);
  canvas.height = Math.round(picture.height * scale);
  const pen = canvas.getContext('2d');
  if (!pen) return null;
  pen.imageSmoothingQuality = 'high';
  if (type === 'image/jpeg') {
    // What was transparent would become black.
    pen.fillStyle = 'white';
    pen.fillRect(0, 0, canvas.width, canvas.height);
  }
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

/**
 * Photos from a phone's camera hold more than a request needs: large ones get smaller until they are light enough, or
 * would be hard to read. One that the web view cannot show stays as it is.
 */
export async function shrinkPhoto(file: PickedFile): Promise<PickedFile> {
  const { blob, name } = file;
  if (blob.size <= enough || !/\.(?:png|jpe?g)$/i.test(name)) return file;
  const type = /png$/i.test(name) ? 'image/png' : 'image/jpeg';
  const picture = await createImageBitmap(blob).catch(() => null);
  if (!picture) return file;
  try {
    const least = readable / Math.min(picture.width, picture.height);
    if (least >= mostScale(picture)) return file;
    let smaller = blob;
    let scale = Math.min(1, mostScale(picture) / step);
    for (let pass = 1; pass <= 5 && smaller.size > enough && scale > least; pass++) {
      const isLast = pass === 5;
      scale *= step;
      if (isLast) scale = Math.min(scale, 600 / Math.max(picture.width, picture.height));
      scale = Math.max(scale, least);
      smaller = (await draw(picture, scale, type, isLast ? 0.85 : 0.92)) ?? smaller;
    }
    return { blob: smaller, name };
  } finally {
    picture.close();
  }
}
