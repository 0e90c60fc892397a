/*
 * Adds a boolean switch that widens a transfer's search to the lists of all companies.
 */
import type { SwitchArea } from '../../switches';

declare module '../../switches' {
  interface Switches {
    displayAllOU: boolean;
  }
}

export default {
  title: 'Employee movements',
  switches: { displayAllOU: { says: 'a transfer searches the lists of all companies' } },
} satisfies SwitchArea;
