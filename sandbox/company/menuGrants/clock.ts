import type { MenuGrants } from '../menus';

export default {
  // The one has no time log, the other no time clock.
  withheld: { lb0016: ['ETM0000130'], lb0019: ['ETM0000122'] },
} satisfies MenuGrants;
