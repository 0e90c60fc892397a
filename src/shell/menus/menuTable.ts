/*
 * Holds what the app knows about each menu code: its icon, the screen it opens and the parameters
 * for that screen. Small builders make the table's entries, one for each way of opening a menu,
 * and menuDetail turns an entry into the detail that is joined with the user's record elsewhere.
 * Nothing here depends on the user: a code in the table is not thereby granted. The params are
 * functions, run at each lookup, because some need the menu's code or its name in the language in
 * use.
 */
import type { StateName } from '@/core/screens/states';
import type { MenuIconName } from './icons';
import type { MenuDetail, MenuLevel } from './types';

/**
 * A row of the table. What it leaves out is filled in by menuDetail, so a row states only what
 * differs from the usual.
 */
interface MenuEntry {
  icon: MenuIconName;
  /**
   * When empty, menuItem also drops the parameters, so neither a screen nor an address can be
   * opened.
   */
  state: StateName | '';
  /**
   * The names url and title are taken: menuItem sets them after these parameters and would
   * overwrite them.
   */
  params?: (menuCode: string, menuName: string) => Record<string, unknown>;
  /**
   * The only level that a row can fix. Levels 1 and 2 depend on where the menu stands in the
   * arrangement, so the caller gives them.
   */
  level?: 0;
  /**
   * Either true or left out; left out reads as false.
   */
  hiddenFromLandingPage?: true;
}

/**
 * Copies the given parameters at each lookup, so that no two details share one object. Without
 * any, params stays undefined and the detail gets an empty object.
 */
const screen = (icon: MenuIconName, state: StateName, given?: Record<string, unknown>): MenuEntry => ({
  icon,
  state,
  params: given && (() => ({ ...given })),
});

/** A page of the back office; its address comes with the user's access record. */
const page = (icon: MenuIconName): MenuEntry => ({ icon, state: 'goTabMenu.pageViewer' });

/** A group without a landing page of its own. */
const group = (icon: MenuIconName): MenuEntry => ({
  icon,
  state: 'goTabMenu.landingPage',
  // The landing page is shared by these groups and told by the code which one to show: ESS0000H26
  // gives { screenCode: 'ESS0000H26' }.
  params: screenCode => ({ screenCode }),
});

/** A screen behind the second password. */
const locked = (icon: MenuIconName, stateTo: StateName): MenuEntry => ({
  icon,
  state: 'goTabMenu.goLoginPassword2',
  // The state is that of the password screen; the real target travels along as stateTo. For
  // EPY0000001 that is 'goTabMenu.goPayslip', together with the menu's own code.
  params: menuCode => ({ stateTo, menuCode }),
});

/**
 * Like locked, but with one fixed target, the document viewer, which needs to be told which report
 * to show.
 */
const report = (icon: MenuIconName, ReportType: string): MenuEntry => ({
  icon,
  state: 'goTabMenu.goLoginPassword2',
  // The document takes the menu's name as the caller passes it. The menu code goes in twice, under
  // both names: EPY0000030 gives ReportType 'YearEnd' and 'EPY0000030' as screenCode and menuCode.
  params: (menuCode, DocumentName) => ({
    stateTo: 'goTabMenu.documentViewer',
    DocumentName,
    ReportType,
    screenCode: menuCode,
    menuCode,
  }),
});

/** Granted to tell what a user is entitled to; there is nothing to open. */
const nothing = (icon: MenuIconName): MenuEntry => ({ icon, state: '' });

/**
 * Level 0 wins over the caller's level, so such a menu gets neither a place in the panel nor one
 * of the tabs taken from the more menu. It still occurs in the flat list lstMoreMenu. The const
 * assertion keeps the type at 0; a plain number would not fit MenuEntry.
 */
const notInMoreMenu = { level: 0 } as const;
/**
 * Goes further than the one above: moreMenu also leaves these out of the SubMenu that landing
 * pages show.
 */
const fromCalendar = { level: 0, hiddenFromLandingPage: true } as const;

// prettier-ignore
const table: Record<string, MenuEntry> = {
  ESS0000H19: screen('notification', 'goTabMenu.listnotification'),
  ME00000004: { ...screen('pending', 'goTabMenu.pending'), ...notInMoreMenu },
  ME00000005: { ...screen('myrequest', 'goTabMenu.myrequest'), ...notInMoreMenu },
  ME00000006: page('home'),

  ESS0000H13: screen('calendar', 'goTabMenu.calendar'),
  ETMH000001: screen('roster', 'goTabMenu.calendar2'),
  ESS0000H25: page('my-calendar'),

  ESS0000H01: screen('leaverequest', 'goTabMenu.landingPageLeave'),
  ESS0000H26: group('leaverequest'),
  ELV0000003: screen('leavebalance', 'goTabMenu.leavebalance'),
  LV00000009: screen('leavebalance', 'goTabMenu.leavebalanceAdmin'),
  EME0000001: screen('leaverequest', 'goTabMenu.leave'),
  ELVH000001: screen('leaverequest', 'goTabMenu.leave2'),
  ELV0000040: page('leaverequest'),

  ESS0000H02: screen('time', 'goTabMenu.landingPageTime'),
  ESS0000H27: group('time'),
  EME0000005: screen('timerequest', 'goTabMenu.timeentry'),
  ETMH000002: screen('timerequest', 'goTabMenu.timeentry2'),
  ETM0000140: page('timerequest'),
  ETMH000003: { ...screen('shiftexchange', 'goTabMenu.shiftExchange'), ...fromCalendar },
  ETMH000009: { ...screen('plandayoff', 'goTabMenu.planDayOff'), ...fromCalendar },
  ETM0000122: screen('clockinout', 'goTabMenu.clockinout'),
  ETM0000130: screen('timeclock-history', 'goTabMenu.timeclockHistory'),
  ETM0000129: screen('team-attendance', 'goTabMenu.teamAttendance'),
  TMA0000013: screen('clock-location-setting', 'goTabMenu.clockLocationSetting'),
  TMA0000014: screen('clock-location-mapping', 'goTabMenu.clockLocationMapping'),

  ESS0000H06: screen('payroll', 'goTabMenu.landingPagePayroll'),
  EPY0000001: locked('payslip', 'goTabMenu.goPayslip'),
  EPY0000032: locked('e-payslip', 'goTabMenu.goEPayslip'),
  EPY0000030: report('tax-form', 'YearEnd'),
  EPY0000031: report('pf', 'PFStatement'),
  TX00000023: screen('taxallowance', 'goTabMenu.taxAllowance'),

  ESS0000H07: screen('benefit', 'goTabMenu.landingPageBenefit', { tabStatement: true }),
  EHRM000097: screen('provident-fund', 'goTabMenu.landingPageBenefit', { tabStatement: true, tabScroll: 'PF' }),
  EHRM000099: screen('insurance-plan', 'goTabMenu.landingPageBenefit', { tabStatement: true, tabScroll: 'Flexi' }),
  EHRM000100: screen('flexi-benefit', 'goTabMenu.landingPageBenefit', { tabScroll: 'Flexi' }),
  TB00000056: report('benefit-sheet', 'BenefitSheet'),
  ESS0000H15: screen('claim', 'goTabMenu.landingPageClaim'),
  TB00000021: screen('claim', 'goTabMenu.landingPageClaim'),
  TBSPCP0001: { ...screen('coupon', 'goTabMenu.coupon'), ...notInMoreMenu },
  TB00000H18: { ...nothing('special-privilege'), ...notInMoreMenu },
  EHRM000130: { ...nothing('core-benefit'), ...notInMoreMenu },
  EHRM000131: { ...nothing('allowance'), ...notInMoreMenu },

  ESS0000H11: screen('personnel', 'goTabMenu.landingPagePersonnel'),
  ESS0000H24: group('personnel'),
  EHRM000092: screen('myprofile', 'goTabMenu.MyTeamProfile'),
  HRM0000090: page('myprofile'),
  HRM0000075: screen('mycard', 'goTabMenu.MyCard'),
  HRM0000040: screen('docrequest', 'goTabMenu.documentRequest'),
  ESS0000H21: locked('mydocument', 'goTabMenu.myDocument'),
  EHRM000081: screen('employee-movement', 'goTabMenu.employeeMovement'),
  HRM0000071: screen('probation', 'goTabMenu.probationView'),
  HRM0000072: screen('probation', 'goTabMenu.probationViewAdmin'),
  ORG00000H4: group('orgchart'),
  EHRM000117: screen('orgchart', 'goTabMenu.orgChart'),
  ORG0000025: page('orgchart'),

  CL00000000: screen('collaboration', 'goTabMenu.landingPageCollaboration'),
  CL00000001: page('activity'),
  CL00000002: page('blog'),
  CL00000003: screen('birthday', 'goTabMenu.MyTeamBirthday'),
  SURVEY0001: screen('survey', 'goTabMenu.landingPageSurvey'),
  NB00000000: screen('onboarding', 'goTabMenu.landingPageOnboarding'),
  HRM0000070: screen('onboarding', 'goTabMenu.onboarding'),
  ESS0000H14: page('learning'),
  ANG0000LRN: page('learning'),

  PMS0000H01: screen('performance', 'goTabMenu.landingPagePerformance'),
  PMS0000H03: group('performance'),
  ANG0000PMS: nothing('performance'),
  PMS0000007: page('objective-setting'),
  PMS0000010: page('pms-period'),
  PMS0000011: page('pms-okr'),
  PMS0000012: page('pms-planning'),
  PMS0000013: page('pms-evaluation'),
  PMS0000014: page('pms-calibration'),
  PMS0000015: page('succession-planning'),

  MP00000021: screen('manpower', 'goTabMenu.manpowerView'),
  RM000000H4: page('recruiting'),
  RM000000H5: group('recruiting'),
  RM00000006: page('manpower'),
  RM00000007: page('recruitment-request'),
  RM00000008: page('applicant'),

  ESS0000H23: group('health'),
  HP00000001: page('health-personal-record'),
  HP00000002: page('health-telepharmacy'),
  HP00000003: page('health-nearby-stores'),
};

/** What a menu looks like and opens; null for a code that the app has no menu for. */
export function menuDetail(menuCode: string, level: MenuLevel, menuName: string): MenuDetail | null {
  // Codes come from outside, and a plain object also answers to inherited names:
  // table['constructor'] would yield a function instead of nothing.
  if (!Object.hasOwn(table, menuCode)) return null;
  const entry = table[menuCode]!;
  // The level is filled in with ?? because 0 is a real value: ME00000004 asked for at level 2
  // stays at 0, where || would return 2. The parameters are wrapped once more in params, the shape
  // that menuItem unpacks to add the address and the title.
  return {
    icon: entry.icon,
    state: entry.state,
    params: entry.params ? { params: entry.params(menuCode, menuName) } : {},
    level: entry.level ?? level,
    hiddenFromLandingPage: entry.hiddenFromLandingPage ?? false,
  };
}
