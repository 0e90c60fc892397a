import { create } from 'qrcode';
import { expect, test } from 'vitest';
import { readPoints } from './qrCode';

/** Draws a code as a camera would see it: with a margin, several points to a field. */
function draw(text: string, scale = 4, margin = 4) {
  const { size, data: fields } = create(text, {}).modules;
  const width = (size + 2 * margin) * scale;
  const data = new Uint8ClampedArray(width * width * 4).fill(255);
  for (let y = 0; y < size * scale; y++) {
    for (let x = 0; x < size * scale; x++) {
      if (!fields[Math.floor(y / scale) * size + Math.floor(x / scale)]) continue;
      const point = ((y + margin * scale) * width + x + margin * scale) * 4;
      data.fill(0, point, point + 3);
    }
  }
  return { data, width, height: width };
}

test('reads the text of a code, and finds none in an empty picture', () => {
  const text = JSON.stringify({ EnvironmentURL: 'https://hr.example.com/พนักงาน', UserID: 'somchai' });
  expect(readPoints(draw(text))).toBe(text);
  expect(readPoints({ data: new Uint8ClampedArray(100 * 100 * 4).fill(255), width: 100, height: 100 })).toBeNull();
});
