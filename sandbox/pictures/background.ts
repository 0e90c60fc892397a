/*
 * Computes the sign-in picture point by point: png asks for a colour, and the callback blends a
 * sky gradient, a sea gradient and the glow of the lanterns.
 */
import { png } from './png';

type Colour = [number, number, number];

const mix = (from: Colour, to: Colour, share: number) =>
  from.map((part, index) => Math.round(part + (to[index]! - part) * share)) as Colour;

const sky: Colour[] = [
  [24, 38, 84],
  [74, 88, 158],
  [219, 139, 128],
  [255, 205, 150],
];
const sea: Colour[] = [
  [96, 92, 140],
  [44, 58, 112],
  [20, 30, 70],
];

function along(colours: Colour[], share: number): Colour {
  // Stays just below the last index, so that the next colour exists even at share 1: four colours
  // give 2.999, a mix of the last two.
  const at = Math.min(share * (colours.length - 1), colours.length - 1.001);
  return mix(colours[Math.floor(at)]!, colours[Math.floor(at) + 1]!, at % 1);
}

const lanterns = [
  [0.2, 0.16, 0.03],
  [0.72, 0.1, 0.022],
  [0.5, 0.27, 0.018],
  [0.86, 0.32, 0.026],
  [0.1, 0.4, 0.016],
  [0.63, 0.42, 0.013],
];

/** Dusk over the bay, with a few lanterns in the sky. */
export const signInBackground = () =>
  png(390, 844, (x, y) => {
    const horizon = 0.64 + 0.012 * Math.sin(x * 9) + 0.02 * Math.sin(x * 4 + 1);
    const shore = Math.min(Math.max((y - horizon) * 400, 0), 1);
    const base = mix(along(sky, Math.min(y / horizon, 1)), along(sea, Math.max(y - horizon, 0) / (1 - horizon)), shore);
    // The factor 0.46 is about 390 / 844 and keeps the glows round.
    const glow = lanterns.reduce(
      (sum, [atX, atY, size]) => sum + Math.exp(-(((x - atX!) * 0.46) ** 2 + (y - atY!) ** 2) / (size! ** 2 * 0.3)),
      0,
    );
    return mix(base, [255, 214, 140], Math.min(glow, 1) * 0.9);
  });
