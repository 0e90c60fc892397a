/*
 * Holds the catalogue of menus, decides which of them a user may open, and arranges those for one
 * role into the trees that the home screen, the More list and the tab bar show. The grant files
 * are read once on loading: their added menus join the catalogue, while their granted checks run
 * at each call of menusOf. hierarchyOf starts from menusOf and keeps what is open under the given
 * role, so a menu has to pass there before a group or shortcut can show it. Withheld codes are
 * read from the user, not from the files.
 */
import type { Office } from '../call';
import type { RoleId, User } from './users';

/** A menu that the back office grants; the roles are those under which it may be opened. */
export interface Menu {
  /**
   * Groups, favourites, shortcuts and grants refer to a menu by this exact code. A code in groups
   * or shortcuts that matches no menu is dropped without an error.
   */
  code: string;
  nameI: string;
  nameL: string;
  /**
   * One role in common with the user is enough for menusOf; hierarchyOf then asks for the very
   * role that it is called with.
   */
  roles: RoleId[];
  /** The back-office page that the menu opens instead of a screen of the app. */
  url?: string;
  /**
   * Left out, rather than false, on menus made by menusFor without that trait.
   */
  secondPassword?: boolean;
}

/** What an area changes about the menus. Each file in `menuGrants/` brings its own as its default export. */
export interface MenuGrants {
  /** More menus; one with a `group` shows among that group's members. */
  added?: (Menu & { group?: string })[];
  /** By menu code: whether an employee has it at the moment, in all of their roles. */
  granted?: Record<string, (office: Office, employeeId: string) => boolean>;
  /** Menu codes by user id: those that a user lacks in all of their roles. */
  withheld?: Record<string, string[]>;
  /** Menus that a user has as tiles on the home screen, beyond those of the role. */
  favorites?: Record<string, string[]>;
}

/**
 * Eager loading makes the grants available at once, which the catalogue below needs while this
 * module is still being evaluated. A new file in the folder takes part without being listed
 * anywhere.
 */
const grants = Object.values(import.meta.glob<MenuGrants>('./menuGrants/*.ts', { import: 'default', eager: true }));
/**
 * The optional group stays on these entries, as hierarchyOf looks for it here and not in the
 * catalogue.
 */
const added = grants.flatMap(file => file.added ?? []);

/** The menus that a user lacks from the start. */
export const withheldFrom = (userId: string) => grants.flatMap(file => file.withheld?.[userId] ?? []);

/**
 * The menus of one menusFor call share one of these arrays, so changing it in place would change
 * the roles of them all.
 */
const everyone: RoleId[] = ['EMP', 'MGR', 'ADM'];
const leaders: RoleId[] = ['MGR', 'ADM'];
const personal: RoleId[] = ['EMP', 'MGR'];
const administrators: RoleId[] = ['ADM'];

/**
 * A row takes one trait at most, so a menu cannot both open a page and ask for the second password
 * by this route.
 */
type Row = [code: string, nameI: string, nameL: string, traits?: 'page' | 'coupons' | 'secondPassword'];

/**
 * Spreading false adds nothing, so a menu without a trait has neither url nor secondPassword as a
 * key. The page trait builds the address from the code: CL00000001 gives
 * ~/Web/Page.aspx?menu=CL00000001.
 */
const menusFor = (roles: RoleId[], rows: Row[]): Menu[] =>
  rows.map(([code, nameI, nameL, traits]) => ({
    code,
    nameI,
    nameL,
    roles,
    ...(traits === 'page' && { url: `~/Web/Page.aspx?menu=${code}` }),
    ...(traits === 'coupons' && { url: '~/TB/Coupon.aspx?campaign=COFFEE' }),
    ...(traits === 'secondPassword' && { secondPassword: true }),
  }));

// prettier-ignore
export const menus: Menu[] = [
  ...menusFor(everyone, [
    ['EHRM000092', 'My profile', 'ข้อมูลส่วนตัว'],
    ['EHRM000093', 'Personal details', 'ข้อมูลบุคคล'],
    ['EHRM000094', 'Professional details', 'ข้อมูลอาชีพ'],
    ['EHRM000095', 'Family', 'ครอบครัว'],
    ['EHRM000134', 'Additional details', 'ข้อมูลเพิ่มเติม'],
    ['ESS0000H13', 'Calendar', 'ปฏิทิน'],
    ['ETMH000001', 'Roster', 'ตารางกะ'],
    ['ESS0000H19', 'Notifications', 'แจ้งเตือน'],
    ['ME00000004', 'Approvals', 'รายการอนุมัติ'],
    ['ME00000005', 'My requests', 'คำขอของฉัน'],
    ['ESS0000H01', 'Leave', 'การลา'],
    ['EME0000001', 'Leave request', 'ขอลา'],
    ['ELVH000001', 'Leave request', 'ขอลา'],
    ['ELVH000002', 'Off-site work', 'ทำงานนอกสถานที่'],
    ['ELV0000003', 'Leave balance', 'วันลาคงเหลือ'],
    ['ESS0000H02', 'Time', 'เวลา'],
    ['ETM0000122', 'Clock in/out', 'ลงเวลา'],
    ['EME0000005', 'Time request', 'ขอปรับเวลา'],
    ['ETMH000002', 'Time request', 'ขอปรับเวลา'],
    ['ETMH000003', 'Shift exchange', 'แลกกะ'],
    ['ETMH000009', 'Plan day off', 'วางแผนวันหยุด'],
    ['ETM0000130', 'Time log', 'ประวัติการลงเวลา'],
    ['ESS0000H06', 'Payroll', 'เงินเดือน'],
    ['EPY0000001', 'Payslip', 'สลิปเงินเดือน', 'secondPassword'],
    ['EPY0000032', 'E-payslip', 'สลิปอิเล็กทรอนิกส์', 'secondPassword'],
    ['TX00000023', 'Tax allowance', 'ลดหย่อนภาษี'],
    ['EPY0000030', 'Tax certificate', 'หนังสือรับรองภาษี', 'secondPassword'],
    ['EPY0000031', 'Provident fund statement', 'ใบแจ้งยอดกองทุน', 'secondPassword'],
    ['ESS0000H07', 'Benefits', 'สวัสดิการ'],
    ['EHRM000100', 'Flexible benefits', 'สวัสดิการยืดหยุ่น'],
    ['EHRM000099', 'Insurance plan', 'แผนประกัน'],
    ['EHRM000097', 'Provident fund', 'กองทุนสำรองเลี้ยงชีพ'],
    ['TB00000056', 'Benefit sheet', 'ใบสรุปสวัสดิการ', 'secondPassword'],
    ['TBSPCP0001', 'Coupons', 'คูปอง', 'coupons'],
    ['ESS0000H15', 'Claims', 'เบิกค่าใช้จ่าย'],
    ['TB00000021', 'Claim request', 'ขอเบิก'],
    ['ESS0000H11', 'Personnel', 'งานบุคคล'],
    ['HRM0000040', 'Document request', 'ขอเอกสาร'],
    ['ESS0000H21', 'My documents', 'เอกสารของฉัน', 'secondPassword'],
    ['HRM0000075', 'Name card', 'นามบัตร'],
    ['EHRM000117', 'Organisation chart', 'ผังองค์กร'],
    ['ORG000002', 'Organisation chart', 'ผังองค์กร'],
    ['SURVEY0001', 'Surveys', 'แบบสำรวจ'],
    ['CL00000000', 'Collaboration', 'ร่วมงานกัน'],
    ['CL00000001', 'Activities', 'กิจกรรม', 'page'],
    ['CL00000002', 'Blog', 'บล็อก', 'page'],
    ['CL00000003', 'Birthdays', 'วันเกิด'],
    ['MYTEAM', 'My team', 'ทีมของฉัน'],
    ['NB00000000', 'Onboarding', 'เริ่มงานใหม่'],
    ['HRM0000070', 'First days', 'วันแรกของการทำงาน'],
    ['PMS0000H01', 'Performance', 'ผลการปฏิบัติงาน'],
    ['PMS0000007', 'Objectives', 'เป้าหมาย', 'page'],
    ['PMS0000013', 'Evaluation', 'ประเมินผล', 'page'],
    ['ESS0000H14', 'Learning', 'การเรียนรู้', 'page'],
  ]),
  ...menusFor(personal, [['CM00000117', 'User guide', 'คู่มือการใช้งาน', 'page']]),
  ...menusFor(leaders, [
    ['ETM0000129', 'Team attendance', 'เวลาของทีม'],
    ['EHRM000081', 'Employee movement', 'การเปลี่ยนแปลงสถานภาพ'],
    ['EHRM000054', 'Change of assignment', 'เปลี่ยนหน้าที่'],
    ['EHRM000089', 'Change of salary', 'ปรับเงินเดือน'],
    ['EHRM000101', 'Change of join date', 'เปลี่ยนวันเริ่มงาน'],
    ['HRM0000071', 'Probation', 'ทดลองงาน'],
    ['MP00000021', 'Manpower', 'อัตรากำลัง'],
    ['MP00000022', 'Additional resource', 'ขออัตราเพิ่ม'],
  ]),
  ...menusFor(administrators, [
    ['EHRM000001', 'Employee profiles', 'ข้อมูลพนักงาน'],
    ['LV00000009', 'Leave balances', 'วันลาคงเหลือพนักงาน'],
    ['HRM0000072', 'Probation administration', 'จัดการทดลองงาน'],
    ['TMA0000013', 'Clock locations', 'จุดลงเวลา'],
    ['TMA0000014', 'Clock location groups', 'กลุ่มจุดลงเวลา'],
    ['RM000000H5', 'Recruiting', 'สรรหา'],
    ['RM00000007', 'Recruitment requests', 'คำขอสรรหา', 'page'],
    ['RM00000008', 'Applicants', 'ผู้สมัคร', 'page'],
  ]),
  ...added,
];

/** Every menu that a user may open under one of their roles. */
export function menusOf(office: Office, user: User): Menu[] {
  // One file that says yes is enough. A no takes nothing away: the menu then keeps its own roles,
  // so a manager has HRM0000071 whatever the check answers.
  const isGranted = (code: string) => grants.some(file => file.granted?.[code]?.(office, user.employeeId));
  // A granted menu is copied with all of the user's roles, which leaves the shared catalogue as it
  // is for other users. The filter comes after the grants, so a withheld code wins over a granted
  // one.
  return menus
    .map(menu => (isGranted(menu.code) ? { ...menu, roles: user.roles } : menu))
    .filter(({ code, roles }) => !user.withheldMenus.includes(code) && roles.some(role => user.roles.includes(role)));
}

/** How the menus are arranged: a code alone, or a group with its members. */
const groups: (string | [string, ...string[]])[] = [
  'ESS0000H13',
  'ETMH000001',
  'EHRM000092',
  ['ESS0000H19', 'ME00000004', 'ME00000005'],
  ['ESS0000H01', 'EME0000001', 'ELV0000003', 'LV00000009'],
  [
    'ESS0000H02',
    'ETM0000122',
    'EME0000005',
    'ETM0000130',
    'ETMH000003',
    'ETMH000009',
    'ETM0000129',
    'TMA0000013',
    'TMA0000014',
  ],
  ['ESS0000H06', 'EPY0000001', 'EPY0000032', 'TX00000023', 'EPY0000030', 'EPY0000031'],
  ['ESS0000H07', 'EHRM000100', 'EHRM000099', 'EHRM000097', 'TB00000056', 'TBSPCP0001'],
  'ESS0000H15',
  [
    'ESS0000H11',
    'HRM0000040',
    'ESS0000H21',
    'HRM0000075',
    'EHRM000117',
    'EHRM000081',
    'HRM0000071',
    'HRM0000072',
    'MP00000021',
  ],
  'SURVEY0001',
  ['CL00000000', 'CL00000001', 'CL00000002', 'CL00000003'],
  ['NB00000000', 'HRM0000070'],
  ['PMS0000H01', 'PMS0000007', 'PMS0000013'],
  'ESS0000H14',
  ['RM000000H5', 'RM00000007', 'RM00000008'],
];

/**
 * These codes set the Favorite flag of top-level items. They are first entries of groups, since
 * the entries of a SubMenu carry no such flag.
 */
const favorites: Record<RoleId, string[]> = {
  EMP: [
    'ETMH000001',
    'ESS0000H01',
    'ESS0000H02',
    'ESS0000H06',
    'ESS0000H07',
    'ESS0000H15',
    'ESS0000H11',
    'SURVEY0001',
    'EHRM000092',
  ],
  MGR: ['ETMH000001', 'ESS0000H01', 'ESS0000H02', 'ESS0000H06', 'ESS0000H15', 'ESS0000H11', 'PMS0000H01', 'EHRM000092'],
  ADM: ['ESS0000H01', 'ESS0000H02', 'ESS0000H11', 'RM000000H5', 'EHRM000092'],
};

/** The tab bar, between Home and More. */
const shortcuts: Record<RoleId, string[]> = {
  EMP: ['ESS0000H13', 'ETM0000122', 'ESS0000H19'],
  MGR: ['ESS0000H13', 'ETM0000129', 'ESS0000H19'],
  ADM: ['ESS0000H13', 'ESS0000H19'],
};

/**
 * The menus as one role sees them. A user with several roles gets a different answer for each, as
 * both the open menus and the favourites depend on the role.
 */
export function hierarchyOf(office: Office, user: User, role: RoleId) {
  const open = menusOf(office, user).filter(({ roles }) => roles.includes(role));
  const isOpen = (code: string) => open.some(menu => menu.code === code);
  // The group named by an added menu has to be the first code of an entry in groups, or the menu
  // is open but has no place in the tree.
  const addedTo = (group: string) => added.filter(menu => menu.group === group).map(({ code }) => code);
  // Sequence counts from 1, index from 0. Without open members SubMenu is null, not an empty list;
  // shortcuts and a user's own tiles pass no members, so ESS0000H19 has a SubMenu in the tree but
  // none in the tab bar.
  const item = (code: string, index: number, members: string[] = []) => ({
    MenuCode: code,
    Sequence: index + 1,
    Favorite: favorites[role].includes(code),
    SubMenu: members.length ? members.map((member, place) => ({ MenuCode: member, Sequence: place + 1 })) : null,
  });
  // A group stands or falls with its first code: when that is closed, its members go too, even
  // open ones. Filtering before numbering leaves no gaps in Sequence. Added menus follow the
  // group's own members, and closed members drop out singly, so the time group of a user without
  // ETM0000122 stays and starts with EME0000005.
  const tree = groups
    .map(group => (typeof group === 'string' ? [group] : group))
    .filter(([code]) => isOpen(code!))
    .map(([code, ...members], index) => item(code!, index, [...members, ...addedTo(code!)].filter(isOpen)));
  // Favorite is set after the spread because the role's list, which item consults, need not
  // contain these codes.
  const ownFavorites = grants
    .flatMap(file => file.favorites?.[user.id] ?? [])
    .map((code, index) => ({ ...item(code, index), Favorite: true }));
  // Own tiles go into MyMenu alone, ahead of the tree. Such a code may also be a member of a
  // group, as ETMH000003 is under ESS0000H02. Shortcuts are filtered before they are numbered: an
  // employee without ETM0000122 gets the calendar as 1 and notifications as 2.
  return {
    MoreMenu: tree,
    MyMenu: [...ownFavorites, ...tree],
    ShortcutMenu: shortcuts[role].filter(isOpen).map((code, index) => item(code, index)),
  };
}
