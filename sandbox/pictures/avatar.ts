/*
 * Draws a portrait as SVG from an employee's number, gender and name, with no randomness, so the
 * same data gives the same face. avatar picks colours and a hairstyle, the style returns one layer
 * for behind the head and one for in front, and the template stacks everything from the backdrop
 * to the cheeks.
 */
import type { Employee } from '../company';

/**
 * The length and order of these lists decide who gets what, so changing either changes existing
 * portraits.
 */
const backdrops = ['#dbe7ff', '#ffe4d6', '#d9f2e6', '#fbe3ee', '#e8e2fb', '#fdf0cf', '#d8f0f5'];
const shirts = ['#4e8ef7', '#e07a5f', '#3d9b74', '#b5548b', '#6c5fc7', '#c9922e', '#35808f'];
const skins = ['#f3cfb0', '#e8b98f', '#d39c72', '#b97f57'];
const hairs = ['#2b211e', '#1c1a22', '#3d2a20', '#4a3328'];

type Look = { hair: string; shirt: string; skin: string };

/** Hair behind the head, and in front of it. */
const styles: Record<string, (look: Look) => [back: string, front: string]> = {
  short: ({ hair }) => [
    '',
    `<path d="M78 100c-3-36 18-52 43-52 28 0 46 18 42 52-6-14-12-20-20-23-18 5-42 4-54-1-5 6-9 13-11 24z" fill="${hair}"/>`,
  ],
  parted: ({ hair }) => [
    '',
    `<path d="M77 104c-6-40 17-58 45-58 29 0 47 22 41 58-4-18-14-27-32-31-20 15-40 10-54 31z" fill="${hair}"/>`,
  ],
  long: ({ hair }) => [
    `<path d="M70 176c-8-30-4-52-2-74 3-36 24-56 52-56s50 20 52 56c2 22 6 44-2 74z" fill="${hair}"/>`,
    `<path d="M79 106c-4-34 12-48 24-50 22 18 42 20 58 50 2-36-14-56-41-56-28 0-46 20-41 56z" fill="${hair}"/>`,
  ],
  // The knot is in the back layer, so that the head and front hair cover its lower part.
  bun: ({ hair }) => [
    `<circle cx="120" cy="42" r="17" fill="${hair}"/>`,
    `<path d="M78 104c-4-38 16-54 42-54s46 16 42 54c-8-20-20-28-42-28s-34 8-42 28z" fill="${hair}"/>`,
  ],
  // Filled with the shirt colour and ignores the hair. The inner outline of the front path runs
  // opposite to the outer one, which leaves a hole for the face.
  scarf: ({ shirt }) => [
    `<path d="M60 196c4-30 4-60 6-90 3-40 26-62 54-62s51 22 54 62c2 30 2 60 6 90z" fill="${shirt}"/>`,
    `<path d="M120 50c-32 0-44 26-42 58 2 26 18 46 42 46s40-20 42-46c2-32-10-58-42-58zm0 17c22 0 31 17 30 39-1 20-13 34-30 34s-29-14-30-34c-1-22 8-39 30-39z" fill="${shirt}"/><path d="M80 130c16 26 64 26 80 0l14 70H66z" fill="${shirt}"/>`,
  ],
};

/**
 * The values must be keys of styles. The scarf is not among them because avatar chooses it by
 * name.
 */
const choices = { M: ['short', 'parted'], F: ['long', 'bun'] };

/** A calm little portrait that is always the same for one person. */
export function avatar({ id, gender, nameI }: Employee): string {
  const seed = Number(id) * 11;
  // Different steps keep the choices from moving in line with each other. Number 25 has seed 275:
  // backdrop 275 % 7 = 2, shirt 137 % 7 = 4, skin 55 % 4 = 3.
  const pick = <Item>(items: Item[], step = 1) => items[Math.floor(seed / step) % items.length]!;
  const look = { hair: pick(hairs, 3), shirt: pick(shirts, 2), skin: pick(skins, 5) };
  const style = /^(Siti|Nurul|Farah)/.test(nameI) ? 'scarf' : pick(choices[gender], 7);
  const [back, front] = styles[style]!(look);
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 240 240" width="480" height="480">
<rect width="240" height="240" fill="${pick(backdrops)}"/>${back}
<path d="M36 240c2-44 34-62 84-62s82 18 84 62z" fill="${look.shirt}"/>
<path d="M103 140h34v38c0 12-34 12-34 0z" fill="${look.skin}"/><path d="M103 152c10 10 24 10 34 0v8c-10 9-24 9-34 0z" opacity=".12"/>
<ellipse cx="120" cy="108" rx="40" ry="46" fill="${look.skin}"/>${front}
<g fill="#33282a"><circle cx="105" cy="110" r="4"/><circle cx="135" cy="110" r="4"/></g>
<path d="M107 128c7 9 19 9 26 0" fill="none" stroke="#33282a" stroke-width="3.5" stroke-linecap="round"/>
<g fill="#e8705f" opacity=".22"><circle cx="96" cy="122" r="7"/><circle cx="144" cy="122" r="7"/></g></svg>`;
}

/** Stands for a picture that nobody took. */
export const silhouette = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 240 240" width="480" height="480"><rect width="240" height="240" fill="#e6eaf2"/><g fill="#b3bccd"><circle cx="120" cy="98" r="42"/><path d="M38 240c4-52 38-74 82-74s78 22 82 74z"/></g></svg>`;
