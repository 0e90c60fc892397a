/*
 * Adds two switches for the name card, one that picks its layout and one that forbids keeping its
 * codes.
 */
import type { SwitchArea } from '../../switches';

declare module '../../switches' {
  interface Switches {
    /**
     * The choices are built from the numbers 1 to 5, so 3 becomes the pair of 3 and "layout 3".
     * The type alone would admit other numbers.
     */
    cardLayout: number;
    noCardScreenshots: boolean;
  }
}

export default {
  title: 'Name card',
  switches: {
    cardLayout: {
      says: 'the name card has another layout',
      choices: [1, 2, 3, 4, 5].map(layout => [layout, `layout ${layout}`]),
    },
    noCardScreenshots: { says: 'its codes may be neither saved nor photographed' },
  },
} satisfies SwitchArea;
