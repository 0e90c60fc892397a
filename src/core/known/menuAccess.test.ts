import { expect, test } from 'vitest';
import { opensUnderRole } from './menuAccess';

const menus = [
  { MenuCode: 'OPEN' },
  null,
  { MenuCode: 'TWICE', MenuToRole: { STAFF: {} } },
  { MenuCode: 'TWICE', MenuToRole: { MANAGER: null } },
];

test.each([
  ['a menu for any role', menus, 'OPEN', true],
  ['a role that the last record names', menus, 'TWICE', true],
  ['a role that it does not name', menus.slice(0, 3), 'TWICE', false],
  ['the same by menu code', { TWICE: menus[2]! }, 'TWICE', false],
  ['a menu without a record', menus, 'OTHER', true],
  ['nobody signed in', null, 'OPEN', true],
])('%s', (_, access, menuCode, opens) => {
  expect(opensUnderRole(access, menuCode, 'MANAGER')).toBe(opens);
});
