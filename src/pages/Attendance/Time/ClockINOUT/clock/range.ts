import { metresBetween, type Point } from '../position';
import type { ClockLocation } from './office';

export interface Measured {
  location: ClockLocation;
  metres: number;
}

/** `tolerance` is what the company adds to every radius. */
export const isInRange = ({ location, metres }: Measured, tolerance: number) =>
  !location.radius || metres <= location.radius + tolerance;

/** Nearest first; of two that are equally far, the earlier one. */
export function measure(locations: readonly ClockLocation[], position: Point): Measured[] {
  return locations
    .map(location => ({ location, metres: metresBetween(position, location) }))
    .sort((one, other) => one.metres - other.metres);
}
