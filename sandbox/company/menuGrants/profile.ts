/*
 * Adds the Assets menu for all three roles; having no group, it can be opened but hierarchyOf
 * places it nowhere.
 */
import type { MenuGrants } from '../menus';

export default {
  added: [{ code: 'EHRM000119', nameI: 'Assets', nameL: 'ทรัพย์สิน', roles: ['EMP', 'MGR', 'ADM'] }],
} satisfies MenuGrants;
