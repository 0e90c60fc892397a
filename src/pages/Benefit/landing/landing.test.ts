/*
 * Drives both landing page controllers against a sandbox office and checks which requests they
 * send, what they show and where a tap leads. Navigation and the system browser are mocked, so a
 * tap is judged by the arguments that reach goto or openSystemBrowser. The tests share these
 * mocks, so those that judge goto clear it first, or calls from earlier would count.
 */
import { envelope } from '@sandbox/replies';
import { openLoaded, untilLoaded } from '../../../../tests/unit/screens';
import { connectOffice } from '../../../../tests/unit/office';
import { expect, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { findMenuAccess } from '@/core/known/menuAccess';
import { goto } from '@/core/screens/navigation';
import { openSystemBrowser } from '@/device/windows';
import { CtrlLandingPageBenefit, type BenefitScreen } from './CtrlLandingPageBenefit';
import { CtrlLandingPageClaim } from './CtrlLandingPageClaim';
import { coreBenefit, insurancePlan } from './statement';

// Only goto is replaced; the rest of the navigation module stays real for the code that uses it.
// Vitest moves vi.mock above the imports, so the controllers get the mock.
vi.mock('@/core/screens/navigation', async original => ({ ...(await original<object>()), goto: vi.fn() }));
vi.mock('@/device/windows');

const path = 'TB/Handler/TotalBenefitHandler.ashx';
/**
 * The lookup form of a picked employee: JSON text, as opposed to the plain id. Extra1 comes back
 * as HR01_EmployeeCode and Desc as HR01_EmployeeName.
 */
const malee = JSON.stringify([{ Code: '10010', Desc: 'Malee', Extra1: 'LB0010', EmployeeImageCode: 'photo' }]);
const open = (params = {}) => openLoaded(() => CtrlLandingPageBenefit({ params }));

test('the statement is that of the entry, then of the last one picked, and without one the own', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  const screen = await open({ HR01_EmployeeID: '10010' });
  // Three picks without waiting in between, so the last one, which is empty, must decide what ends
  // up on screen.
  for (const value of [malee, '10018', '']) screen.accEmpID.value = value;
  await untilLoaded(screen.loaded);
  const asked = office.sent(path).map(call => call.field('EmployeeID'));
  // The first request is for the entry's employee, the last for 10005, the signed-in manager. The
  // value malee is 10010 as well, so picking it causes no second request for that id.
  expect([asked[0], asked.at(-1), asked.filter(id => id === '10010').length]).toEqual(['10010', '10005', 1]);
  expect([screen.accEmpID.value, screen.privileges.value.length]).toEqual(['10005', 2]);
});

test("for another employee nothing opens that the menu does not allow, and the privileges aren't shown", async () => {
  await connectOffice({ signedInAs: 'manager' });
  // Switching this off affects other employees only: further down, the claim page still lists both
  // groups for the manager and none for 10010.
  for (const menu of ['TB00000021', 'EHRM000097'])
    findMenuAccess(AppRoot.SecurityDetail!.MenuAccess, menu)!.DisplayEmployeeID = false;
  vi.mocked(goto).mockClear();
  const screen = await open({ HR01_EmployeeID: '10010' });
  await Promise.all([
    screen.claim(coreBenefit({ Code: 'GLS', CanClaim: true })),
    screen.pickClaim('TRV'),
    screen.openFund(),
  ]);
  expect([screen.shows.value.claimPicker, screen.opensFund.value, screen.privileges.value]).toEqual([false, false, []]);
  expect(goto).not.toHaveBeenCalled();

  const claims = await openLoaded(CtrlLandingPageClaim);
  expect(claims.groups.value.map(group => group.Name)).toEqual(['Business expenses', 'Health and family']);
  claims.accEmpID.value = malee;
  await untilLoaded(claims.loaded);
  expect(claims.groups.value).toEqual([]);
  const comeBackTo = await openLoaded(() => CtrlLandingPageClaim({ params: { HR01_EmployeeID: '10010' } }));
  // An id given at the start is held to the same rule as one picked later.
  expect([comeBackTo.accEmpID.value, comeBackTo.groups.value]).toEqual(['10010', []]);
});

/**
 * Expected in each goto call of the table below, with more added on top where the row has it.
 */
const whose = { HR01_EmployeeID: '10010', EmployeeImageCode: 'photo' };
const viewed = { modeGet: true, HR01_EmployeeCode: 'LB0010', HR01_EmployeeName: 'Malee' };

// prettier-ignore
test.each<[string, object, (screen: BenefitScreen) => unknown, string?, object?]>([
  ['a claim', {}, screen => screen.claim(coreBenefit({ Code: 'A', CanClaim: 'Y' })), 'ClaimRequest', { ReimbursementType: 'A', ReimbursementGroup: '' }],
  ['what cannot be claimed', {}, screen => screen.claim(coreBenefit({ Code: 'A', CanClaim: 'N' }))],
  ['the picker', {}, screen => screen.pickClaim('B'), 'ClaimRequest', { ReimbursementType: 'B', ReimbursementGroup: 'G' }],
  ['the fund', { ProvidentFund: { Status: 'W' } }, screen => screen.openFund(), 'providentFundRequest'],
  ['a waiting fund', { ProvidentFund: { Status: 'FA' } }, screen => screen.openFund(), 'providentFundRequest', viewed],
  ['a plan', {}, screen => screen.openPlan(insurancePlan({ AllowEdit: true, AllowEditInRange: true })), 'flexiBenefitRequest'],
  ['a plan among points', { IsFlexiBenefitPoint: 1 }, screen => screen.openPlan(insurancePlan({ AllowEdit: true })), 'flexiBenefitRequest', { AllowEditInRange: false }],
  ['a closed plan', {}, screen => screen.openPlan(insurancePlan({ AllowEdit: false }))],
  ['points in time', { FlexiBenefit: { Flexis: { EnrollDayLeft: '3' } } }, screen => screen.openPoints(), 'flexiBenefitPointRequest'],
  ['points too late', {}, screen => screen.openPoints(), 'flexiPointDetail'],
])('a tap on %s', async (_, Statement, tap, state, more) => {
  const office = await connectOffice({ signedInAs: 'manager' });
  // The group is hidden, yet pickClaim must find its type B and pass on the group G. Statement
  // holds just the fields that the row is about.
  office.answer(path, () => envelope({ Statement, Claim: [{ IsVisible: false, Types: [{ Code: 'B', GroupCode: 'G' }] }] }));
  const screen = await open({ HR01_EmployeeID: malee });
  vi.mocked(goto).mockClear();
  tap(screen);
  // A row without a state expects no call at all; the others expect exactly one, so navigating
  // twice would fail as well.
  expect(vi.mocked(goto).mock.calls).toEqual(state ? [[`goTabMenu.${state}`, { params: { ...whose, ...more } }]] : []);
});

test('a flexible service opens in the browser, within the session, if it has a page', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  // Empty lists are left out and FlexibleServices comes first in order, so the first list is the
  // services as long as this employee has some.
  const [services] = (await open()).lists.value;
  services!.open(coreBenefit({ ServicesLink: 'Gym.aspx?id=' }));
  expect([null, 'Gym.aspx'].map(ServicesLink => services!.opens(coreBenefit({ ServicesLink })))).toEqual([false, true]);
  expect(openSystemBrowser).toHaveBeenCalledWith(`${office.address}Gym.aspx?id=${AppRoot.fssid}`);
});
