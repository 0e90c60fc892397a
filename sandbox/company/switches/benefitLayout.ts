/*
 * Adds a boolean switch for benefits bought with points, together with its description.
 */
import type { SwitchArea } from '../../switches';

declare module '../../switches' {
  interface Switches {
    benefitPoints: boolean;
  }
}

export default {
  title: 'Benefit statement',
  switches: { benefitPoints: { says: 'benefits are bought with points' } },
} satisfies SwitchArea;
