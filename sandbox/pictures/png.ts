/*
 * Encodes a colour function as a PNG file: png samples it into rows, compresses them, and chunk
 * frames each part.
 */
import { crc32, deflateSync } from 'node:zlib';

function chunk(type: string, data: Uint8Array): Buffer {
  const content = Buffer.concat([Buffer.from(type, 'latin1'), data]);
  const ends = Buffer.alloc(8);
  ends.writeUInt32BE(data.length, 0);
  // The checksum covers the type and the data, but not the length.
  ends.writeUInt32BE(crc32(content), 4);
  return Buffer.concat([ends.subarray(0, 4), content, ends.subarray(4)]);
}

/** Encodes a picture whose colour at each point, from (0, 0) to (1, 1), a function tells. */
export function png(
  width: number,
  height: number,
  colour: (x: number, y: number) => [red: number, green: number, blue: number],
): Buffer {
  const rows = Buffer.alloc((width * 3 + 1) * height);
  for (let row = 0, at = 0; row < height; row++) {
    // Each row starts with filter type 0, unfiltered, hence the extra byte per row.
    rows[at++] = 0;
    for (let column = 0; column < width; column++)
      for (const part of colour(column / width, row / height)) rows[at++] = part;
  }
  const header = Buffer.alloc(13);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  // Eight bits per channel, RGB without alpha, not interlaced.
  header.set([8, 2, 0, 0, 0], 8);
  const signature = Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]);
  return Buffer.concat([
    signature,
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(rows)),
    chunk('IEND', new Uint8Array()),
  ]);
}
