import type { MenuGrants } from '../menus';

export default {
  // Who is on probation follows it, although the menu is the evaluators'.
  granted: { lb0039: ['HRM0000071'] },
} satisfies MenuGrants;
