import type { MenuGrants } from '../menus';

export default {
  // Ratchanee has no roster, so the lists open her requests in the standard edition.
  withheld: { lb0018: ['ETMH000001', 'ETMH000002', 'ETMH000003', 'ETMH000009', 'ELVH000001', 'ELVH000002'] },
} satisfies MenuGrants;
