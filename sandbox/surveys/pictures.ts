/*
 * Draws the surveys' pictures as SVG text when they are asked for. `pictureAt` makes the address
 * that a survey carries, and `drawPicture` answers it by the name in it, from the drawings here or
 * else from the shared scenes. Shirt and size chart also depend on the request's fields.
 */
import type { Call } from '../call';
import { scenes, type SceneName } from '../pictures/scenes';

/**
 * Places matter: `shirt` takes a colour by its index, the uniform survey builds answer codes from
 * it, the size chart's head uses the first and the cap the third.
 */
export const colours = [
  { name: ['Navy', 'กรมท่า'], fill: '#27406f' },
  { name: ['White', 'ขาว'], fill: '#f4f6fa' },
  { name: ['Orange', 'ส้ม'], fill: '#f2784b' },
  { name: ['Green', 'เขียว'], fill: '#2f9e86' },
] as const;

const garment = (fill: string, outline: string, seams: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 80" width="500" height="400"><g stroke="#8a92a3" stroke-width=".8" stroke-linejoin="round"><path d="${outline}" fill="${fill}"/><path d="${seams}" fill="none"/></g></svg>`;

function shirt(call: Call): string {
  // A colour that is no number or out of range falls back to the first.
  const { fill } = colours[Number(call.field('colour'))] ?? colours[0];
  const outline =
    call.field('sleeves') === 'long'
      ? 'M41 6 26 13 13 62l9 2 10-32v42h36V32l10 32 9-2-13-49-15-7z'
      : 'M41 6 26 13 14 32l11 6 7-9v45h36V29l7 9 11-6-12-19-15-7z';
  return garment(fill, outline, 'M41 6l9 9 9-9M41 6l-2 9 6 4 5-4 5 4 6-4-2-9M50 15v59M56 28h8v8h-8z');
}

function sizes(call: Call): string {
  const head = call.say('Size|Chest (cm)|Length (cm)', 'ขนาด|รอบอก (ซม.)|ความยาว (ซม.)').split('|');
  // Steps count from 0, so M, at step 3, has a chest of 84 + 18 = 102 and a length of 62 + 6 = 68.
  const rows = ['2XS', 'XS', 'S', 'M', 'L', 'XL', '2XL', '3XL', '4XL'].map((size, step) => [
    size,
    84 + step * 6,
    62 + step * 2,
  ]);
  const lines = [head, ...rows].map((cells, line) => {
    const ground = line ? ['#f2f4f8', '#fff'][line % 2] : colours[0].fill;
    const texts = cells.map((cell, column) => `<text x="${70 + column * 165}" y="34">${cell}</text>`);
    return `<g transform="translate(0 ${line * 52})" fill="${line ? '#1b1f29' : '#fff'}"><rect width="500" height="53" fill="${ground}"/>${texts.join('')}</g>`;
  });
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 500 520" width="1000" height="1040" font-family="sans-serif" font-size="22" text-anchor="middle">${lines.join('')}</svg>`;
}

const drawings = {
  shirt,
  sizes,
  trousers: () =>
    garment('#4a5368', 'M35 5h30l5 70H55l-5-48-5 48H30z', 'M35 10h30M50 10v17M41 10q0 7-6 8M59 10q0 7 6 8'),
  cap: () =>
    garment(
      colours[2].fill,
      'M18 50C16 12 72 10 72 48l20 10q-18 9-40-4-20 0-34-4z',
      'M52 54l20-6M45 21q10 12 7 33M45 21q-14 10-13 32',
    ),
};

type Name = SceneName | keyof typeof drawings;

export const pictureAt = (name: Name) => `/SV/Picture.ashx?name=${name}`;

export function drawPicture(call: Call): Response {
  const name = call.field('name');
  // A name found in neither place leaves `svg` undefined, which makes the reply an empty 404.
  const svg = drawings[name as keyof typeof drawings]?.(call) ?? scenes[name as SceneName];
  return new Response(svg, { status: svg ? 200 : 404, headers: { 'Content-Type': 'image/svg+xml' } });
}
