/*
 * Runs the flexible benefit screens against a test office and checks what they show and what they
 * send. Some tests use the office's own data, others give a fixed answer to pin down edge cases.
 * Expected balances are written as sums where that shows which choice costs what.
 */
import { requestStore } from '@sandbox/company/requests';
import { commandsOf, lastSaid, openLoaded, untilLoaded } from '../../../../tests/unit/screens';
import { connectOffice } from '../../../../tests/unit/office';
import { expect, test, vi } from 'vitest';
import { CtrlFlexiBenefitPointRequest } from './CtrlFlexiBenefitPointRequest';
import { CtrlFlexiBenefitRequest } from './CtrlFlexiBenefitRequest';
import { CtrlFlexiPointDetail } from './CtrlFlexiPointDetail';
import { ctrlFlexiTotalReward } from './ctrlFlexiTotalReward';
import { choosePlan, offeredFamily } from './enrolment';

const flexi = 'TB/Handler/FlexiBenefitHandler.ashx';
const benefit = 'TB/Handler/TotalBenefitHandler.ashx';
const year = new Date().getFullYear();

test('points follow plan, family and units, and a closed sheet changes nothing', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  const screen = await openLoaded(() => CtrlFlexiBenefitPointRequest({ params: { HR01_EmployeeID: '10010' } }));
  const { model, balance } = screen;
  const [dental, life] = [model.FlexiPointDetail[0]!, model.FlexiPointDetail[1]!];
  // Edits both kinds of line in one go. The dental sheet marks every offered member but the first,
  // the life sheet sets the units, and both are closed the same way. The result is the balance
  // afterwards.
  const edit = (isKept: boolean, units: number) => {
    screen.openSheet(dental);
    for (const row of offeredFamily(model, dental).slice(1)) row.isSelectedTemp = true;
    screen.closeSheet(isKept);
    screen.openSheet(life);
    life.TB14_ActualInsuranceUnitTemp = units;
    screen.closeSheet(isKept);
    return balance.value;
  };
  // The entries run in order on the same screen. Dropped edits leave 8500; kept ones take 1600 for
  // the family and 1200 for three units at 400.
  expect([balance.value, edit(false, 3), edit(true, 3)]).toEqual([8500, 8500, 8500 - 1600 - 1200]);

  // The third plan costs 3000 and clears the family marks, while the three life units stay: 10,000
  // - 3000 - 1200 = 5800.
  choosePlan(model, dental, screen.plansOf(dental)[2]!);
  expect([balance.value, model.FlexiPointFamily.some(row => row.isSelected)]).toEqual([10_000 - 3000 - 1200, false]);

  // The new plan's family costs 2501 and twenty units cost 8000, so 10,000 - 3000 - 2501 - 8000 =
  // -3501. The screen allows this and leaves the refusal to the office.
  expect(edit(true, 20)).toBe(-3501);
  await screen.btnCommand('SUB');
  // A refused submission must leave the screen open, or the entry could not be corrected.
  expect([lastSaid(), screen.DisableContent.value]).toEqual([['You have too few points.'], false]);
  // One unit costs 400, which brings the balance back above zero; the family marks are still set
  // from the edit before.
  edit(true, 1);
  await screen.btnCommand('SUB');
  // The refused attempt was sent as well, so the last call is the one to look at.
  const sent = office.sent(flexi).at(-1)!;
  expect(sent.request.url).toContain('?mode=SubmitFlexiBenefit&menucode=EHRM000100&Action=SUB&EmployeeID=10010');
  expect(sent.body.FlexiPointDetail).toMatchObject([
    { TB14_UsedPointEmployee: 3000, TB51_ChooseFamily: true, TB14_UsedPointFamily: 2501, TB14_UsedPoint: 5501 },
    { TB14_ActualInsuranceUnit: 1, TB14_UsedPoint: 400 },
  ]);
  // After a taken submission the screen is locked and offers no button.
  expect(commandsOf(screen)).toEqual([]);
});

test('bare lines are charged from their rows; points spent to the last leave zero, and no units earn any', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  // Types come as numbers in the lines and as text in the family rows, to check that they still
  // match. The two lines of type 3 differ in their employee points: blank is filled with the
  // plan's 300, while 0 stays 0.
  const Data = {
    FlexiBenefit_Master: [{ TB13_EntitlementEnrollPoint: '300.3', TB13_BalanceEnrollPoint: '7' }],
    FlexiBenefit_Detail: [
      { TB02_ReimbursementType: 1, TB51_InsuranceType: 'C', TB14_UsedPointEmployee: '0.1', TB14_UsedPoint: null },
      { TB02_ReimbursementType: 2, TB51_InsuranceType: 'U', TB51_PointPerUnit: '50' },
      {
        TB02_ReimbursementType: 3,
        TB51_InsuranceType: 'C',
        TB14_ActualInsuranceCode: 'A',
        TB14_UsedPointEmployee: '',
        TB14_UsedPoint: 300,
      },
      {
        TB02_ReimbursementType: 3,
        TB51_InsuranceType: 'C',
        TB14_ActualInsuranceCode: 'A',
        TB14_UsedPointEmployee: 0,
      },
    ],
    FlexiBenefit_InsuranceMaster: [{ TB02_ReimbursementType: 3, TB51_InsuranceCode: 'A', TB51_PointPerUnit: '300' }],
    FlexiBenefit_Family: [
      { TB02_ReimbursementType: '1', TB51_PointPerUnit: '0.2', isSelected: 1 },
      { TB02_ReimbursementType: '1', TB51_PointPerUnit: 9, isSelected: '0' },
    ],
    Resource: null,
  };
  // The answer is built anew for each call, so the change to Data further down reaches the second
  // screen.
  office.answer(flexi, () => ({ Success: 'true', Data }));
  const open = () => openLoaded(() => CtrlFlexiBenefitPointRequest({}));
  const screen = await open();
  const units = screen.model.FlexiPointDetail[1]!;
  // The row marked 1 is charged and the one marked "0" is not: 0.1 + 0.2, without a floating-point
  // remainder.
  expect(screen.model.FlexiPointDetail[0]!.TB14_UsedPoint).toBe(0.3);
  const enter = (entered: number) => {
    screen.openSheet(units);
    units.TB14_ActualInsuranceUnitTemp = entered;
    screen.closeSheet(true);
    return [screen.balance.value, units.TB14_ActualInsuranceUnit];
  };
  // The other lines use exactly 300.3. One whole unit at 50 therefore leaves -50, and -2 becomes
  // no units and leaves 0. A -0 would fail here, since toEqual tells it from 0.
  expect([enter(1.5), enter(-2)]).toEqual([
    [-50, 1],
    [0, 0],
  ]);

  Data.FlexiBenefit_Detail = [];
  // Without lines the balance comes from the master row's 7, not from the entitlement of 300.3.
  expect((await open()).balance.value).toBe(7);
});

// Each row gives a name, the entry parameters, the expected commands in order and whether the
// screen is read-only. Only a new request that can be submitted is not.
test.each([
  ['a new request', {}, ['InsuranceSubmit'], false],
  ['a closed enrolment', { AllowEditInRange: false }, [], true],
  ['a waiting request', { HR01_EmployeeID: '10018' }, ['INSURANCECANCEL'], true],
  ['an approval', { HR01_EmployeeID: '10018', isEssApproval: true, modeGet: true }, ['REJ', 'APR'], true],
  ["a stranger's refused load", { HR01_EmployeeID: '10001' }, [], true],
])('the insurance plan as %s', async (_, params, commands, isReadonly) => {
  const office = await connectOffice({ signedInAs: 'manager' });
  // Only the approval row has modeGet, so only it looks up the employee's stored request. For the
  // others this is false, and spreading it adds no transactionID.
  const transactionID = 'modeGet' in params && requestStore(office).requestsOf('10018', 'FLEXI')[0]!.id;
  const screen = await openLoaded(() =>
    CtrlFlexiBenefitRequest({ params: { ...params, ...(transactionID && { transactionID }) } }),
  );
  expect([commandsOf(screen), screen.isReadonly.value]).toEqual([commands, isReadonly]);
});

test('a request whose cancellation waits can only be read, and one for a plan that is gone names no other', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  const InsurancePlans = [{ Code: 'A' }, { Code: 'B' }];
  // Neither plan is marked as selected, and the status "QC" is neither empty nor "WA", so both
  // submitting and cancelling are ruled out.
  office.answer(flexi, () => ({ Success: true, Data: { TransactionStatus: 'QC', InsurancePlans } }));
  const item = { ESSType: 'FLEXI', TB51_InsuranceDescNew: 'Gold' };
  const params = { transactionID: 'T1', isEssApproval: true, modeGet: true, item };
  const waiting = await openLoaded(() => CtrlFlexiBenefitRequest({}));
  const approval = await openLoaded(() => CtrlFlexiBenefitRequest({ params }));
  // The empty selection shows that the first plan is not assumed once a status is there.
  expect([waiting.isReadonly.value, commandsOf(waiting), waiting.model.SelectedItem]).toEqual([true, [], '']);
  // No plan matches the empty selection, so the list is empty and the item that led here is
  // returned to name the request.
  expect([approval.shownPlans.value, approval.nameless.value]).toEqual([[], item]);
});

test("the point detail asks for the entry's employee, then for the usual year, and keeps its tab", async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  const screen = await openLoaded(() => CtrlFlexiPointDetail({ params: { HR01_EmployeeID: '10010' } }));
  // Changes tab and year after the first reply, to see that later replies leave both alone.
  Object.assign(screen.rootModel, {
    tabSelected: 'FlexiPointBalance',
    ddlEnrollmentYearSelected: `${year - 1}0101000000`,
  });
  // The figure belongs to the year before, so waiting for it makes sure that year's reply has
  // arrived before the calls are compared.
  await vi.waitFor(() => expect(screen.model.value.usedpoint.value).toBe(1300));
  // One call without a year, one for the usual year that the first reply set, and one for the year
  // picked above.
  expect(office.sent(benefit).map(call => [call.field('EmployeeID'), call.field('EffectiveDateFrom')])).toEqual([
    ['10010', ''],
    ['10010', `${year}-01-01 00:00:00`],
    ['10010', `${year - 1}-01-01 00:00:00`],
  ]);
  expect(screen.rootModel.tabSelected).toBe('FlexiPointBalance');
});

test('the total reward adds full amounts, begins with the last year and loads only for another', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  const screen = await openLoaded(() => ctrlFlexiTotalReward({}));
  const [salary] = screen.model.value;
  // The salary box has a formatted sum, its third line has no amount to show as money, and the
  // fifth box, for expenses, has no total by design.
  expect([salary!.total!.sum, salary!.lines[2]!.amount, screen.model.value[4]!.total]).toEqual([
    '432,000.75',
    '-',
    null,
  ]);
  // The first pick is the year already showing and is ignored; the second is a real change.
  for (const picked of [year, year - 1]) screen.year.value = String(picked);
  await untilLoaded(screen.loaded);
  // Two calls in all: the opening one without a year and the one for the year before.
  expect(office.sent(benefit).map(call => call.field('EffectiveDateFrom'))).toEqual(['', String(year - 1)]);
});
