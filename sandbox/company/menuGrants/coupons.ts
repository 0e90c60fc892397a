import type { MenuGrants } from '../menus';

export default {
  // No list of menus shows the coupons.
  favorites: { lb0030: ['TBSPCP0001'] },
} satisfies MenuGrants;
