import type { MenuGrants } from '../menus';

export default {
  // They are opened from the movement menu, and give their screens a sub-title and rights.
  added: [
    { code: 'EHRM000082', nameI: 'Transfer', nameL: 'โอนย้าย', roles: ['MGR', 'ADM'] },
    { code: 'EHRM000083', nameI: 'Termination', nameL: 'พ้นสภาพพนักงาน', roles: ['MGR', 'ADM'] },
  ],
} satisfies MenuGrants;
