import jsQR from 'jsqr';

/** Photographs hold far more points than a code needs, and every one costs time. */
const longestSide = 1200;

export function readDrawing(
  source: CanvasImageSource,
  width: number,
  height: number,
  canvas = document.createElement('canvas'),
): string | null {
  const scale = Math.min(1, longestSide / Math.max(width, height));
  canvas.width = Math.round(width * scale);
  canvas.height = Math.round(height * scale);
  const pen = canvas.getContext('2d', { willReadFrequently: true });
  if (!pen || !canvas.width || !canvas.height) return null;
  pen.fillStyle = '#fff';
  pen.fillRect(0, 0, canvas.width, canvas.height);
  pen.drawImage(source, 0, 0, canvas.width, canvas.height);
  return readPoints(pen.getImageData(0, 0, canvas.width, canvas.height));
}

export function readPoints({ data, width, height }: Pick<ImageData, 'data' | 'width' | 'height'>): string | null {
  return jsQR(data, width, height)?.data || null;
}

export async function readPicture(picture: Blob): Promise<string | null> {
  const address = URL.createObjectURL(picture);
  try {
    const image = new Image();
    image.src = address;
    await image.decode();
    return readDrawing(image, image.naturalWidth, image.naturalHeight);
  } catch {
    return null;
  } finally {
    URL.revokeObjectURL(address);
  }
}
