import { metresBetween, type Point } from '../position';
import { isAnywhere, type ClockLocation } from './wire';

export interface Measured {
  location: ClockLocation;
  metres: number;
}

/** `tolerance` is what the company adds to every radius. */
export const isInRange = ({ location, metres }: Measured, tolerance: number) =>
  location.radius === undefined || metres <= location.radius + tolerance;

/** Nearest first; of two that are equally far, the earlier one. The clock anywhere lies nowhere, and so comes last. */
export function measure(locations: readonly ClockLocation[], position: Point): Measured[] {
  const last = ({ location }: Measured) => Number(isAnywhere(location.code));
  return locations
    .map(location => ({ location, metres: metresBetween(position, location) }))
    .sort((one, other) => last(one) - last(other) || one.metres - other.metres);
}
