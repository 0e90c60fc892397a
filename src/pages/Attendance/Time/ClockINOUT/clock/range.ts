import { metresBetween, type Point } from '../position';
import { isAnywhere, type ClockLocation } from './wire';

export interface Measured {
  location: ClockLocation;
  metres: number;
}

/** Phones know a position to a kilometre or worse where the user lets the app have only his rough one. */
export const isRough = (accuracy = 0) => accuracy >= 1000;

/** `tolerance` is what the company adds to every radius; `accuracy` says how exactly the position is known. */
export function isInRange({ location, metres }: Measured, tolerance: number, accuracy?: number): boolean {
  if (location.radius === undefined) return true;
  const radius = location.radius + tolerance;
  return metres <= radius && !(isRough(accuracy) && accuracy! > radius);
}

/** Nearest first; of two that are equally far, the earlier one. The clock anywhere lies nowhere, and so comes last. */
export function measure(locations: readonly ClockLocation[], position: Point): Measured[] {
  const last = ({ location }: Measured) => Number(isAnywhere(location.code));
  return locations
    .map(location => ({ location, metres: metresBetween(position, location) }))
    .sort((one, other) => last(one) - last(other) || one.metres - other.metres);
}
