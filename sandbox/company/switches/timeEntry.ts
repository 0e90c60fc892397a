/*
 * Adds a boolean switch for counting overtime in hours and minutes.
 */
import type { SwitchArea } from '../../switches';

declare module '../../switches' {
  interface Switches {
    hoursAndMinutes: boolean;
  }
}

export default {
  title: 'Time entry',
  switches: { hoursAndMinutes: { says: 'overtime is counted in hours and minutes' } },
} satisfies SwitchArea;
