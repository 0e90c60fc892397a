/**
 * Draws a code as SVG letters, each shifted and turned at random, under three random waves, so
 * repeated calls give different pictures.
 */
const spread = (from: number, to: number) => (from + Math.random() * (to - from)).toFixed(1);

const wave = () =>
  `<path d="M0 ${spread(15, 65)}C50 ${spread(-10, 90)} 120 ${spread(-10, 90)} 185 ${spread(15, 65)}"/>`;

/** Letters that stand askew under a few waves. */
export function captcha(code: string): string {
  // Five letters get 33 units each, with centres from 26.5 to 158.5 of the 185.
  const step = 165 / code.length;
  const letters = [...code].map(
    (letter, place) =>
      `<text transform="translate(${(10 + step * (place + 0.5)).toFixed(1)} ${spread(48, 60)}) rotate(${spread(-24, 24)})">${letter}</text>`,
  );
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 185 80" width="370" height="160"><rect width="185" height="80" fill="#eef3fb"/>
<g font-family="Georgia, Noto Serif, serif" font-size="38" font-weight="700" text-anchor="middle" fill="#27406f">${letters.join('')}</g>
<g fill="none" stroke="#5b7fc4" stroke-width="2.5" opacity=".6">${wave()}${wave()}${wave()}</g></svg>`;
}
