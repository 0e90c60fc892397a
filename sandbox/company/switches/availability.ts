/*
 * Merges two switches into the shared `Switches` interface and describes them in words. The one
 * that is not a boolean also lists its values, which must match its type.
 */
import type { SwitchArea } from '../../switches';

declare module '../../switches' {
  interface Switches {
    maintenance: boolean;
    newVersion: 'N' | 'Y' | 'F';
  }
}

export default {
  title: 'At the start',
  switches: {
    maintenance: { says: 'the back office is being serviced' },
    newVersion: {
      says: 'a newer app is in the store',
      choices: [
        ['N', 'no'],
        ['Y', 'offered'],
        ['F', 'required'],
      ],
    },
  },
} satisfies SwitchArea;
