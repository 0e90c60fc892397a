/*
 * Adds the switches of the time clock: two with a list of choices, for proof and for buttons, and
 * two booleans that stand for services being down.
 */
import type { SwitchArea } from '../../switches';

declare module '../../switches' {
  interface Switches {
    clockPhoto: 'N' | 'Y' | 'R';
    /**
     * The empty string is a choice of its own, "no", and is falsy, unlike the three that prescribe
     * buttons.
     */
    clockType: '' | 'I' | 'O' | 'B';
    geocodingDown: boolean;
    timeServiceDown: boolean;
  }
}

export default {
  title: 'The time clock',
  switches: {
    clockPhoto: {
      says: 'a clock needs proof',
      choices: [
        ['N', 'no'],
        ['Y', 'a photo'],
        ['R', 'a face check'],
      ],
    },
    clockType: {
      says: 'the buttons are prescribed',
      choices: [
        ['', 'no'],
        ['I', 'only In'],
        ['O', 'only Out'],
        ['B', 'both'],
      ],
    },
    geocodingDown: { says: 'addresses cannot be looked up' },
    timeServiceDown: { says: 'the time service is down' },
  },
} satisfies SwitchArea;
