import { createSandbox } from '@sandbox/index';
import { menusOf } from '@sandbox/company/menus';
import { demoPassword, demoPin } from '@sandbox/company/users';
import type { Page } from 'playwright-core';
import { states, type ScreenState, type StateName } from '@/core/screens/states';
import { appAddress, takeShortcut, type PhoneKind } from './browser';
import type { Shortcut } from './shortcut';

type Way = Pick<Shortcut, 'user' | 'params'>;

const movement = (MovementType: string, ESSMenuCode: string, SubMenuDescription: string): Way => ({
  params: { MovementType, ESSMenuCode, MenuDescription: 'Employee movement', SubMenuDescription },
});
const departments: Way = {
  params: { OU01_OUCode: 'EXE', OU08_HierarchyCode: 'MAIN', OU03_FunctionCode: 'DEPT', MP02_DisplayType: 'POS' },
};

/** What a screen needs to have something to show. A new one that opens by itself needs no line. */
// prettier-ignore
const ways: Partial<Record<StateName, Way>> = {
  'goMultipleFactorAuthentication': { user: 'questions' },
  'goForceChangePassword': { user: 'newpassword' },
  'goAcceptablePolicy': { user: 'policy' },
  'goConsentPolicy': { user: 'consent' },
  'goForgotPasscode': { params: { modeNew: true } },
  'goTabMenu.pageViewer': { params: { title: 'Privacy policy', url: '~/../public/portal/ApplicationPrivacyPolicy.html' } },
  'goTabMenu.landingPage': { user: 'admin', params: { screenCode: 'RM000000H5' } },
  'goTabMenu.ClaimRequest': { params: { ReimbursementType: 'TRV', ReimbursementGroup: 'EXP', HR01_EmployeeID: '10005' } },
  'goTabMenu.coupon': { params: { url: '~/TB/Coupon.aspx?campaign=COFFEE' } },
  'goTabMenu.pending': { params: { ESSType: 'LV', menuDescription: 'Leave' } },
  'goTabMenu.myrequest': { user: 'employee', params: { ESSType: 'LV', menuDescription: 'Leave' } },
  'goTabMenu.documentViewer': { params: { DocumentName: 'Tax certificate', ReportType: 'YearEnd', screenCode: 'EPY0000030' } },
  'goTabMenu.transfer': movement('TRF', 'EHRM000082', 'Transfer'),
  'goTabMenu.changeJoinDate': movement('JND', 'EHRM000101', 'Change of join date'),
  'goTabMenu.changeSalary': movement('SAL', 'EHRM000089', 'Change of salary'),
  'goTabMenu.termination': movement('TRM', 'EHRM000083', 'Termination'),
  'goTabMenu.changeOfAssignment': movement('ASG', 'EHRM000054', 'Change of assignment'),
  'goTabMenu.probationEvaluation': { params: { params: { EmployeeID: '10039', EvaluateType: 'PROB', ScreenCode: 'HRM0000071' } } },
  'goTabMenu.budgetRequest': departments,
  'goTabMenu.additionalResource': departments,
  'goTabMenu.generalSurvey': { params: { surveyCode: 'CANTEEN01', IsNew: true } },
  'goTabMenu.uniformSurvey': { params: { surveyCode: 'UNIFORM01', IsNew: true } },
};

const office = createSandbox();
const { company } = office;
/** The manager first: who has a team and approvals sees the most. */
const users = [company.user('manager')!, company.user('admin')!, ...company.users];

const holderOf = ({ screenCode }: ScreenState) =>
  users.find(user => menusOf(office, user).some(({ code }) => code === screenCode)) ?? users[0]!;

export interface Stop extends Way {
  state: ScreenState;
  user: string;
}

/** Every state, user by user, to sign in as seldom as possible. */
export const stops: Stop[] = [...states.values()]
  .map(state => ({ state, user: holderOf(state).id, ...ways[state.name] }))
  .sort((one, other) => one.user.localeCompare(other.user));

/** Where their users' sign-in leads by itself. */
const endsOfSignIn = ['goTabMenu.goHome', 'goAcceptablePolicy', 'goConsentPolicy'];

/** Registers the test build in a page, and gives back the way to take it to a stop. */
export async function startTour(
  page: Page,
  address: string,
  { lang, phone }: { lang?: string; phone?: PhoneKind } = {},
) {
  const take = (shortcut: Shortcut) => takeShortcut(page, '/shortcut.js', shortcut);
  await page.goto(appAddress(address, phone));
  await take({ environment: `${address}office/`, lang });
  /** Nobody after a failure or a screen outside of the frame, which may have ended the session. */
  let signedIn = '';

  return async function visit({ state, user, params }: Stop, beforeLastStep = async () => {}): Promise<void> {
    const signsIn = signedIn !== user;
    const endsThere = signsIn && endsOfSignIn.includes(state.name);
    signedIn = '';
    if (signsIn) {
      await take({ state: 'goLogin' });
      if (endsThere) await beforeLastStep();
      await take({ user, password: demoPassword });
    }
    if (state.secondPassword) {
      const menuCode = state.screenCode || params?.screenCode;
      await take({ state: 'goTabMenu.goLoginPassword2', params: { ...params, stateTo: state.name, menuCode } });
      const field = page.locator('.gate input');
      await field.fill(demoPin);
      await beforeLastStep();
      await field.press('Enter');
      await field.waitFor({ state: 'detached' });
    } else if (state.name === 'goConsentPolicy') {
      // Home leads there, with the consents that it has found.
      await page.waitForURL(`**${state.address}`);
    } else {
      if (!endsThere) await beforeLastStep();
      await take({ state: state.name, params });
    }
    if (state.inFrame) signedIn = user;
  };
}

/** Waits until the screen in view is of use. One that never will be is worth its picture. */
export async function untilOfUse(page: Page): Promise<void> {
  const patience = Date.now() + 15_000;
  while ((await page.evaluate(flaw)) && Date.now() < patience) await page.waitForTimeout(100);
}

/** Runs in the page: what keeps the screen in view from being of use; empty once nothing does. */
export function flaw(): string {
  const [screen, leaving] = document.querySelectorAll<HTMLElement>('.screen[aria-busy]');
  if (!screen || leaving) return 'no single screen';
  if (screen.querySelector('.broken-screen')) return 'a page that could not be drawn';
  const skeletons = [...screen.querySelectorAll('.skeleton-loading')];
  if (screen.ariaBusy === 'true' || skeletons.some(block => block.checkVisibility())) return 'a skeleton that stays';
  // The passcode pad lies above its screen, and is all that there is to it.
  const content = document.querySelector<HTMLElement>('.passcode') ?? screen.querySelector('main') ?? screen;
  return content.innerText.trim() || content.querySelector('iframe, canvas, img, input') ? '' : 'an empty page';
}
