/** What covers a screen while its first data loads. */
type PageLoader = 'disabled' | 'box' | 'list' | 'feed' | 'thumbnails' | 'orgchart';

/**
 * Any top-level key is allowed, so a screen can declare defaults such as `effectiveDate` or
 * `lstItem` beside the nested `params`. If `params` is present it has to be an object, and a row
 * may leave it out, as 'goRegister' does with `{}`. Values are `unknown`, so whoever reads one has
 * to narrow it first.
 */
export type StateParams = Record<string, unknown> & { params?: Record<string, unknown> };

/**
 * Each trait is optional and an absent one counts as false, so readers test for truth, as
 * `!!state.underStatusBar` does. `Entry` extends this type, which puts the traits flat beside the
 * address and not in an object of their own. A new trait therefore must not share a name with a
 * field of `Entry`.
 */
interface Traits {
  /** Belongs to the road into the app: an hour away from it starts the app anew. */
  signIn?: boolean;
  /** Nothing lies behind it: the phone's Back key offers to leave the app. */
  lastScreen?: boolean;
  /**
   * The page reaches up behind the phone's status bar. On a phone each visit switches the overlay
   * on or off by this flag, so a screen without it gets the plain bar back after one that has it.
   * An unforced `setOverlayStatusBar(true)` also takes effect only where the flag is set.
   */
  underStatusBar?: boolean;
  /** Worth a look at the server's certificate before secrets travel. */
  checksCertificate?: boolean;
  /** Shown only behind the second password, and locked again when the app is left. */
  secondPassword?: boolean;
  /** Holds what the user types: a tab or a tapped push message asks before it leads away. */
  form?: boolean;
}

/**
 * What each row of `table` has to provide. The screen's name is missing here because it is the
 * row's key; `ScreenState` adds it when `states` is built. Neither `address` nor `screenCode`
 * identifies a screen: '/myteamprofile' serves two rows, and 'EHRM000081' guards several.
 */
interface Entry extends Traits {
  /** The screen's piece of the address line. */
  address: string;
  /** The menu that guards the screen; empty when none does. */
  screenCode: string;
  /** File below `pages/`. */
  page: string;
  /**
   * Required, unlike the traits, so a new row has to decide what the user sees during the first
   * load. A misspelt kind fails the type check, since only the members of `PageLoader` pass.
   */
  loader: PageLoader;
  /** The parameters that reach the screen, with their defaults. */
  params: StateParams;
}

/**
 * Builds one row and keeps the exact type of its traits. `Own` is inferred from the last argument,
 * so a row given `form` has the type `Entry & { form: true }`, which `FormName` later relies on; a
 * plain `Entry` as the return type would reduce that to an optional boolean. Without traits,
 * spreading `undefined` adds nothing. The traits are spread last, so they would win over a field
 * of the same name.
 */
const screen = <Own extends Traits>(
  address: string,
  screenCode: string,
  page: string,
  loader: PageLoader,
  params: StateParams = {},
  traits?: Own,
): Entry & Own => ({
  address,
  screenCode,
  page,
  loader,
  params,
  ...(traits as Own),
});

/**
 * One object shared by all the rows that name it: `screen` stores the reference, and the spread in
 * `states` copies only the outer level. 'goLogin' and 'goTabMenu.goHome', for example, hold the
 * very same defaults. Treat it as read-only, for a value written into it would show up as a
 * default of every other screen that uses it. Rows with defaults of their own pass a separate
 * object.
 */
const params: StateParams = { params: {} };
/** The picked days and the calendar's context, for requests that a calendar opens. */
const dated = { effectiveDate: [], metadata: {} };
/**
 * `as const` keeps the type at `true`. Without it the property would widen to `boolean`, the
 * condition in `FormName` would fail for the rows that use this constant, and their names would
 * drop out of that union, although the flag at run time stayed the same.
 */
const form = { form: true } as const;

// prettier-ignore
const table = {
  'goRegister': screen('/register', '', 'SignIn/register', 'disabled', {}, { signIn: true, lastScreen: true, underStatusBar: true }),
  'goManualRegister': screen('/manualregister', '', 'SignIn/manualRegister', 'disabled', {}, { signIn: true }),
  'goLogin': screen('/login', '', 'SignIn/login', 'disabled', params, { signIn: true, lastScreen: true, underStatusBar: true }),
  'goMultipleFactorAuthentication': screen('/multipleFactorAuthentication', '', 'Security/multipleFactorAuthentication', 'disabled', params),
  'goForceChangePassword': screen('/forcechangepassword', '', 'Security/forceChangePassword', 'box', {}, { signIn: true }),
  'goAcceptablePolicy': screen('/acceptablePolicy', '', 'Security/acceptablePolicy', 'disabled', params),
  'goConsentPolicy': screen('/consentPolicy', '', 'Security/consentPolicy', 'disabled', params),
  'goForgotPassword': screen('/forgotpassword', '', 'Security/forgotPassword', 'box', params, { signIn: true, checksCertificate: true }),
  'goForgotPasscode': screen('/forgotpasscode', '', 'Security/forgotPasscode', 'disabled', params, { signIn: true }),
  'goManagePasscode': screen('/managepasscode', '', 'Security/managePasscode', 'disabled', params),
  'goOfflineMode': screen('/offlinemode', '', 'Security/offlineMode', 'disabled', {}, { underStatusBar: true }),
  'goMaintenance': screen('/maintenance', '', 'Security/maintenance', 'disabled', {}, { lastScreen: true }),
  'goSetting': screen('/setting', '', 'Setting/setting', 'disabled'),
  'goTabMenu.goHome': screen('/home', '', 'Menu/home', 'disabled', params, { lastScreen: true }),
  'goTabMenu.moreMenu': screen('/moremenu', '', 'Menu/moreMenu', 'disabled'),
  'goTabMenu.pageViewer': screen('/pageViewer', '', 'Master/pageViewer', 'disabled', params),
  'goTabMenu.goPreference': screen('/preference', '', 'Setting/preference', 'disabled'),
  'goTabMenu.goAbout': screen('/about', '', 'Setting/about', 'disabled'),
  'goTabMenu.goLoginPassword2': screen('/loginPassword2', '', 'Security/loginPassword2', 'disabled', params),
  'goTabMenu.goChangePassword': screen('/changepassword', '', 'Security/changePassword', 'box', params, { checksCertificate: true }),
  'goTabMenu.goChangePin': screen('/changepin', '', 'Security/changePin', 'box', params, { checksCertificate: true }),
  'goTabMenu.landingPageLeave': screen('/landingPageLeave', 'ESS0000H01', 'Attendance/Leave/landingPageLeave', 'disabled'),
  'goTabMenu.landingPageTime': screen('/landingPageTime', 'ESS0000H02', 'Attendance/Time/landingPageTime', 'disabled'),
  'goTabMenu.landingPageBenefit': screen('/landingPageBenefit', 'ESS0000H07', 'Benefit/landingPageBenefit', 'thumbnails', params),
  'goTabMenu.landingPageClaim': screen('/landingPageClaim', 'ESS0000H15', 'Benefit/landingPageClaim', 'thumbnails', params),
  'goTabMenu.landingPagePersonnel': screen('/landingPagePersonnel', 'ESS0000H11', 'HRM/landingPagePersonnel', 'disabled'),
  'goTabMenu.landingPagePayroll': screen('/landingPagePayroll', 'ESS0000H06', 'Payroll/landingPagePayroll', 'disabled'),
  'goTabMenu.landingPageSurvey': screen('/landingpagesurvey', 'SURVEY0001', 'Survey/landingPageSurvey', 'box', params),
  'goTabMenu.landingPageOnboarding': screen('/landingPageOnboarding', 'NB00000000', 'Onboarding/landingPageOnboarding', 'box'),
  'goTabMenu.landingPageCollaboration': screen('/landingPageCollaboration', 'CL00000000', 'Collaboration/landingPageCollaboration', 'disabled'),
  'goTabMenu.landingPagePerformance': screen('/landingPagePerformance', 'PMS0000H01', 'Performance/landingPagePerformance', 'disabled'),
  'goTabMenu.landingPage': screen('/landingPage', '', 'Master/landingPage', 'disabled', params),
  'goTabMenu.calendar': screen('/calendar', 'ESS0000H13', 'Attendance/myCalendar', 'box'),
  'goTabMenu.calendar2': screen('/calendar2', 'ETMH000001', 'Attendance/myCalendar2', 'thumbnails'),
  'goTabMenu.leavebalance': screen('/leavebalance', 'ELV0000003', 'Attendance/Leave/leavebalance', 'list'),
  'goTabMenu.leavebalanceAdmin': screen('/leavebalanceadmin', 'LV00000009', 'Attendance/Leave/leavebalance', 'list', { params: { screenCode: 'LV00000009' } }),
  'goTabMenu.leave': screen('/leaverequest', 'EME0000001', 'Attendance/Leave/leaveRequest', 'box', { ...dated, params: { newLeave: true } }, form),
  'goTabMenu.leave2': screen('/leaverequest2', 'ELVH000001', 'Attendance/Leave/leaveRequest', 'box', { ...dated, params: { screenCode: 'ETMH000001', subScreenCode: 'ELVH000001', newLeave: true } }, form),
  'goTabMenu.offsiteWork': screen('/offsitework', 'ELVH000002', 'Attendance/Leave/OffsiteWork', 'box', { ...dated, params: { newLeave: true } }, form),
  'goTabMenu.timeentry': screen('/timeentryrequest', 'EME0000005', 'Attendance/Time/timeRequest', 'list', { ...dated, params: {} }, form),
  'goTabMenu.timeentry2': screen('/timeentryrequest2', 'ETMH000002', 'Attendance/Time/timeRequest', 'list', { ...dated, params: { screenCode: 'ETMH000001', subScreenCode: 'ETMH000002' } }, form),
  'goTabMenu.shiftExchange': screen('/shiftexchange', 'ETMH000003', 'Attendance/Time/ShiftExchange', 'box', { ...dated, params: {} }, form),
  'goTabMenu.planDayOff': screen('/plandayoff', 'ETMH000009', 'Attendance/Time/PlanDayOff', 'box', { ...dated, params: {} }, form),
  'goTabMenu.clockinout': screen('/clockinout', 'ETM0000122', 'Attendance/Time/ClockINOUT/clockInOut', 'disabled', { ...dated, params: {} }, { underStatusBar: true }),
  'goTabMenu.clockLocationSetting': screen('/clocklocationsetting', 'TMA0000013', 'Attendance/Time/ClockINOUT/timeclockLocationMaster', 'list'),
  'goTabMenu.clockLocationMapping': screen('/clocklocationmapping', 'TMA0000014', 'Attendance/Time/ClockINOUT/timeclockLocationMapping', 'list'),
  'goTabMenu.timeclockHistory': screen('/timeclockhistory', 'ETM0000130', 'Attendance/Time/ClockINOUT/timeclockHistory', 'disabled'),
  'goTabMenu.teamAttendance': screen('/teamattendance', 'ETM0000129', 'Attendance/Time/teamAttendance', 'feed'),
  'goTabMenu.mapsViewer': screen('/mapsviewer', '', 'Attendance/Time/ClockINOUT/mapsViewer', 'disabled', params),
  'goTabMenu.hmsMapsViewer': screen('/hmsmapsviewer', '', 'Attendance/Time/ClockINOUT/hmsMapsViewer', 'disabled', params),
  'goTabMenu.ClaimRequest': screen('/claimrequest', 'TB00000021', 'Benefit/claimRequest', 'box', params, form),
  'goTabMenu.BenefitRequest': screen('/benefitrequest', '', 'Benefit/BenefitRequest', 'box', params, form),
  'goTabMenu.flexiBenefitRequest': screen('/flexibenefitrequest', 'EHRM000099', 'Benefit/flexiBenefitRequest', 'box', { lstItem: undefined, params: {} }, form),
  'goTabMenu.providentFundRequest': screen('/providentfundrequest', 'EHRM000097', 'Benefit/providentFundRequest', 'feed', params, form),
  'goTabMenu.flexiBenefitPointRequest': screen('/flexibenefitpointrequest', 'EHRM000100', 'Benefit/flexiBenefitPointRequest', 'list', params, form),
  'goTabMenu.flexiPointDetail': screen('/flexipointdetail', '', 'Benefit/flexiPointDetail', 'thumbnails', params),
  'goTabMenu.flexiTotalReward': screen('/flexitotalreward', '', 'Benefit/flexiTotalReward', 'box', params),
  'goTabMenu.coupon': screen('/coupon', 'TBSPCP0001', 'Benefit/coupon', 'disabled', params),
  'goTabMenu.listnotification': screen('/listnotification', 'ESS0000H19', 'ESS/listNotification', 'list'),
  'goTabMenu.pending': screen('/pendingapproval', 'ME00000004', 'Master/tabESSApproval', 'list', params),
  'goTabMenu.myrequest': screen('/myrequest', 'ME00000005', 'Master/tabMyRequest', 'list', params),
  'goTabMenu.inbox': screen('/inbox', '', 'Master/tabInbox', 'list', params),
  'goTabMenu.goPayslip': screen('/payslip', 'EPY0000001', 'Payroll/payslip', 'box', {}, { checksCertificate: true, secondPassword: true }),
  'goTabMenu.goEPayslip': screen('/epayslip', 'EPY0000032', 'Payroll/e-payslip', 'box', {}, { checksCertificate: true, secondPassword: true }),
  'goTabMenu.taxAllowance': screen('/taxallowance', 'TX00000023', 'Payroll/taxAllowance', 'list', params, form),
  'goTabMenu.documentRequest': screen('/documentrequest', 'HRM0000040', 'HRM/Document/documentRequest', 'box', params, form),
  'goTabMenu.myDocument': screen('/mydocument', 'ESS0000H21', 'HRM/Document/myDocument', 'box', params, { checksCertificate: true, secondPassword: true }),
  'goTabMenu.documentViewer': screen('/documentviewer', '', 'HRM/Document/documentViewer', 'disabled', params, { checksCertificate: true, secondPassword: true }),
  'goTabMenu.MyTeamProfile': screen('/myteamprofile', 'EHRM000092', 'HRM/EmployeeProfile/mpfTeam', 'feed', params),
  'goTabMenu.MyTeamProfileAdmin': screen('/myteamprofile', 'EHRM000001', 'HRM/EmployeeProfile/mpfTeam', 'feed', { params: { screenCode: 'EHRM000001' } }),
  'goTabMenu.MyTeamBirthday': screen('/myteambirthday', 'MYTEAM', 'HRM/MyTeam/landingPageBirthday', 'list', { params: { screenCode: 'MYTEAM' } }),
  'goTabMenu.MyCard': screen('/mycard', 'HRM0000075', 'HRM/MyCard/myCard', 'thumbnails', params, { underStatusBar: true }),
  'goTabMenu.PersonalEditor': screen('/personaleditor', 'EHRM000093', 'HRM/EmployeeProfile/personalEditor', 'box', params, form),
  'goTabMenu.ProfessionalEditor': screen('/professionaleditor', 'EHRM000094', 'HRM/EmployeeProfile/professionalEditor', 'box', params, form),
  'goTabMenu.FamilyEditor': screen('/family', 'EHRM000095', 'HRM/EmployeeProfile/familyEditor', 'box', params, form),
  'goTabMenu.FamilyEditor2': screen('/family2', 'EHRM000095', 'HRM/EmployeeProfile/familyEditor2', 'box', params, form),
  'goTabMenu.AdditionaldetailsEditor': screen('/additionaldetailsEditor', 'EHRM000134', 'HRM/EmployeeProfile/additionaldetailsEditor', 'box', params, form),
  'goTabMenu.orgChart': screen('/orgchart', 'ORG000002', 'HRM/Organization/organizationChart', 'orgchart', params),
  'goTabMenu.employeeMovement': screen('/employeemovement', 'EHRM000081', 'HRM/EmployeeMovement/employeeMovement', 'list', params),
  'goTabMenu.transfer': screen('/transfer', 'EHRM000081', 'HRM/EmployeeMovement/Transfer', 'feed', params, form),
  'goTabMenu.changeJoinDate': screen('/changejoindate', 'EHRM000101', 'HRM/EmployeeMovement/changeJoinDate', 'feed', params, form),
  'goTabMenu.changeSalary': screen('/changeofsalary', 'EHRM000089', 'HRM/EmployeeMovement/changeOfSalary', 'feed', params, form),
  'goTabMenu.termination': screen('/termination', 'EHRM000081', 'HRM/EmployeeMovement/termination', 'feed', params, form),
  'goTabMenu.changeOfAssignment': screen('/changeofassignment', 'EHRM000054', 'HRM/EmployeeMovement/changeOfAssignment', 'feed', params, form),
  'goTabMenu.probationView': screen('/probationview', 'EHRM000081', 'HRM/Probation/probationView', 'list', params),
  'goTabMenu.probationViewAdmin': screen('/probationviewadmin', 'HRM0000072', 'HRM/Probation/probationViewAdmin', 'list', params),
  'goTabMenu.probationEvaluation': screen('/probationEvaluation', 'EHRM000081', 'HRM/Probation/probationEvaluation', 'thumbnails', params, form),
  'goTabMenu.manpowerView': screen('/manpowerview', 'MP00000021', 'HRM/Manpower/manpowerView', 'disabled', { params: { GetTopLayer: true } }),
  'goTabMenu.budgetRequest': screen('/budgetrequest', '', 'HRM/Manpower/budgetRequest', 'disabled', { ...dated, params: {} }, form),
  'goTabMenu.additionalResource': screen('/additionalresource', 'MP00000022', 'HRM/Manpower/additionalResource', 'disabled', { ...dated, params: {} }, form),
  'goTabMenu.generalSurvey': screen('/generalsurvey', 'SURVEY0001', 'Survey/generalSurvey', 'feed', params, form),
  'goTabMenu.uniformSurvey': screen('/uniformsurvey', 'SURVEY0001', 'Survey/uniformSurvey', 'thumbnails', params, form),
  'goTabMenu.onboarding': screen('/onboarding', 'HRM0000070', 'Onboarding/onboarding', 'disabled'),
} satisfies Record<string, Entry>;

/**
 * The union of the keys of `table`, so a new row brings its name along and a removed one turns its
 * remaining uses into type errors. This works because the table is checked with `satisfies`; an
 * annotation as `Record<string, Entry>` would widen the keys to `string`, and any misspelt name
 * would pass.
 */
export type StateName = keyof typeof table;

/**
 * A row as the running app gets it from `states`, together with what follows from its key. The
 * traits are plain optional booleans here, since the rows are widened to `Entry` on the way into
 * the map. Types that depend on the exact traits of one screen have to be taken from `table`
 * instead, as `FormName` does.
 */
export interface ScreenState extends Entry {
  /**
   * Repeats the key of the map, so that code holding only the state can still tell which screen it
   * is; the screenshot rule compares it with 'goTabMenu.goLoginPassword2', for instance.
   */
  name: StateName;
  /**
   * Derived from the key alone: 'goTabMenu.goHome' gives true, 'goLogin' and 'goSetting' give
   * false. The dot belongs to the prefix. Renaming a row can therefore change this flag as well as
   * its name.
   */
  inFrame: boolean;
}

/** The screens on which something is asked for. */
export type FormName = {
  /**
   * Maps each name to itself if its row has `form` as the literal `true`, and to `never`
   * otherwise. The lookup with `[StateName]` then joins the results into a union, in which `never`
   * vanishes: 'goTabMenu.leave' stays, 'goTabMenu.calendar' goes. A row whose `form` is merely
   * typed `boolean` is left out too.
   */
  [Name in StateName]: (typeof table)[Name] extends { form: true } ? Name : never;
}[StateName];

/**
 * Built once, when the module loads, in the order of the table. `Object.entries` returns its keys
 * as plain strings, hence the cast, which holds because they come from `table` itself. `name` and
 * `inFrame` stand after the spread, so nothing in a row can override them. The map takes any
 * string as a key, which lets `isState` ask about unknown names; unlike an `in` test on the
 * object, it does not answer yes to inherited names such as 'toString'. `ReadonlyMap` forbids
 * changes only at compile time.
 */
export const states: ReadonlyMap<string, ScreenState> = new Map(
  Object.entries<Entry>(table).map(([name, entry]) => [
    name,
    { ...entry, name: name as StateName, inFrame: name.startsWith('goTabMenu.') },
  ]),
);

/** For a name that the back office has sent. */
export const isState = (name: string): name is StateName => states.has(name);
