/*
 * Adds a switch for the earlier family editor and turns it into a field of the client detail.
 */
import type { SwitchArea } from '../../switches';

declare module '../../switches' {
  interface Switches {
    earlierFamilyPage: boolean;
  }
}

export default {
  title: 'Family',
  switches: { earlierFamilyPage: { says: 'the company still uses the earlier family editor' } },
  // Turned off, it gives an empty object: `IsNewFamilyPage` is then left out, not set to true.
  clientDetail: ({ earlierFamilyPage }) => (earlierFamilyPage ? { IsNewFamilyPage: false } : {}),
} satisfies SwitchArea;
