import type { MenuGrants } from '../menus';

export default {
  // No list of menus shows these two; Ahmad trades shifts often enough to keep them on his home screen.
  favorites: { lb0019: ['ETMH000003', 'ETMH000009'] },
} satisfies MenuGrants;
