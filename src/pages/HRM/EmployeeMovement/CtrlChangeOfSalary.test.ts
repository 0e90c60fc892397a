/*
 * Drives the change-of-salary screen from picking an employee to sending, against a sandbox office
 * that keeps the calls made to it and can be told what to answer. `raise` fills in a request up to
 * its summary, and `saved` sends such a request so that further screens can be opened on it. The
 * groups follow a request's life: a new one, the defaults proposed while it is typed, and a saved
 * one that is approved or cancelled. Between them stand the cases of a user who may only look and
 * of a second employee picked too soon. Many expectations put several facts in one array, so a
 * failure shows them together.
 */
import { today } from '@sandbox/company/days';
import { requestStore } from '@sandbox/company/requests';
import { envelope, messageList } from '@sandbox/replies';
import { describe, expect, test, vi } from 'vitest';
import type { ApprovalCallback } from '@/requests/handOver';
import {
  answerQuestion,
  handOver,
  heldReply,
  kyaw,
  malee,
  openMovement,
  proposes,
} from '../../../../tests/unit/movements';
import { connectOffice, letOnlyView } from '../../../../tests/unit/office';
import { picked, readMessages } from '../../../../tests/unit/screens';
import { CtrlChangeOfSalary } from './CtrlChangeOfSalary';

const handler = 'HRM/Handler/Movement/ChangeOfSalaryHandler.ashx';
/**
 * The day from which the employee's present pay counts, taken from the sandbox's own day: a
 * `today()` of 2030-05-17 gives 2030-01-01.
 */
const newYear = `${today().slice(0, 4)}-01-01`;

/**
 * The order counts. Picking the employee loads the record, and a new date asks for a proposed
 * salary, so the salary is typed last; typed earlier, it could be replaced by a load or a
 * proposal.
 */
async function raise(salary: string) {
  const user = await openMovement(CtrlChangeOfSalary, 'SAL');
  await user.pick(malee);
  await user.change('NewEffectiveDate', '2031-02-01');
  await user.change('HR05_Salary', salary);
  await user.toSummary();
  return user;
}

describe('a new request', () => {
  // The id is put on the record by hand: it must not make a new request behave like a saved one,
  // whose way back could differ. The payment step comes last before the summary, so one step back
  // lands there.
  test('goes back one step from its summary, although the record bears the id of an earlier one', async () => {
    const { screen, record } = await raise('31000.00');
    record().HR61_TransactionID = 'T1';
    screen.slidePrev();
    expect(screen.step.value.name).toBe('paymentInfo');
  });

  test('goes out whole, with codes, and again unchanged once it is confirmed', async () => {
    const { office, screen, enter, summary, commands } = await raise('40000.00');
    enter('HR61_MovementReason', picked('MERIT'));
    // Currency and frequency are unchanged and so have no old value, yet they are listed, because
    // one changed pay field keeps the whole payment section. The picked values show their
    // descriptions here, while the body below carries only codes.
    expect(summary()).toEqual({
      'Movement reason': [undefined, '<MERIT>'],
      'New effective date': [undefined, '01.02.2031'],
      'Salary': ['30000.00', '40000.00'],
      'Currency': [undefined, '<THB>'],
      'Rate frequency': [undefined, '<M>'],
    });

    // The command waits for the answer to the question, so both must run side by side; awaiting
    // the command first would leave nobody to answer. It ends in two calls with mode SUB, one
    // before and one after the answer.
    await Promise.all([screen.btnCommand('SUB'), answerQuestion(true)]);
    const [first, second] = office.sent(handler).filter(call => call.field('mode') === 'SUB');
    expect(second!.body).toEqual(first!.body);
    // Only the named keys are compared, but arrays must agree in length, so `{}` stands for a
    // second allowance of whatever content. `HR05_IsEdit` shows that an empty value goes out as ''
    // and is not left out.
    expect(first!.body).toMatchObject({
      ChangeOfSalary: [
        {
          HR01_EmployeeID: malee,
          HR01_EmployeeName: malee,
          HR61_MovementReason: 'MERIT',
          HR05_EffectiveDateFrom: newYear,
          NewEffectiveDateDesc: '01.02.2031',
          HR05_Sequence: 1,
          HR05_IsEdit: '',
        },
      ],
      AdditionalAllowances: [
        { PY09_CompensationCode: 'PHONE', HR41_Amount: 500, HR41_Sequence: 0, SDataState: 'U' },
        {},
      ],
      Attachments: [],
    });
    expect([readMessages(), screen.isLocked.value, commands()]).toEqual([['The request is on its way.'], true, []]);
  });

  test('stays as it was typed when the question is declined, the company refuses or the line breaks', async () => {
    const { office, screen, record, commands } = await raise('40000.00');
    await Promise.all([screen.btnCommand('SUB'), answerQuestion(false)]);
    for (const trouble of ['refusal', 'noNetwork'] as const) {
      // The switches are not turned back, so the second round runs with both set.
      office.switches[trouble] = true;
      await screen.btnCommand('SUB');
      // Exactly one message is wanted in each round, so nothing may be left over from the round
      // before or from the declined question.
      await vi.waitFor(() => expect(readMessages()).toHaveLength(1));
    }
    expect([record().HR05_Salary, commands()]).toEqual(['40000.00', ['SUB']]);
  });

  test('names the first missing field at Next, and takes 0 for missing', async () => {
    const { screen, pick, change, enter } = await openMovement(CtrlChangeOfSalary, 'SAL');
    // The comma makes the function await the move before it reads messages and position. A result
    // of just ['2/2'] therefore means that the step was left without complaint.
    const next = async () => (await screen.slideNext(), [...readMessages(), screen.counter.value]);
    expect(await next()).toEqual(['Please insert Employee', '1/2']);
    await pick(malee);
    expect(await next()).toEqual(['Please insert New effective date', '1/2']);
    await change('NewEffectiveDate', '2031-02-01');
    expect(await next()).toEqual(['2/2']);
    // Both currency and salary are missing now, yet only the salary is named, since it stands
    // first among the checked columns of the payment step.
    enter('CM25_CurrencyCode', '');
    enter('HR05_Salary', '0.00');
    expect(await next()).toEqual(['Please insert Salary', '2/2']);
  });

  test('can be the first one of an employee', async () => {
    const { office, screen, pick, enter, change, toSummary } = await openMovement(CtrlChangeOfSalary, 'SAL');
    // Set before the employee is picked, as picking is what loads the record. The empty list
    // stands for an employee without any salary record, so the pay fields are all filled in by
    // hand below.
    office.answer(handler, () => envelope({ ChangeOfSalary: [] }));
    await pick(malee);
    await change('NewEffectiveDate', '2031-02-01');
    enter('HR61_ReferenceNo', '[2027]');
    enter('CM25_CurrencyCode', picked('THB'));
    await change('HR05_RateFrequency', picked('M'));
    // Typed after the frequency, whose change asks for a default salary.
    enter('HR05_Salary', '30000.00');
    await toSummary();
    await screen.btnCommand('SUB');
    // The typed reference number must keep its brackets, while the picked currency beside it is
    // cut down to its code.
    const [sent] = office.sent(handler).at(-1)!.body.ChangeOfSalary as object[];
    expect(sent).toMatchObject({ HR01_EmployeeID: malee, HR61_ReferenceNo: '[2027]', CM25_CurrencyCode: 'THB' });
  });

  test('shows no pay that differs only in its zeros', async () => {
    // The loaded salary is the number 30000 and the typed one the text '30000.00'. They count as
    // equal, so no pay field is changed and the whole payment section drops out of the summary.
    expect(Object.keys((await raise('30000.00')).summary())).toEqual(['New effective date']);
  });

  // The kind REV has no payment step, so the counter says 1/1 and a single Next reaches the
  // summary. Without pay there is nothing to propose, even though a new date was entered.
  test('without a payment section has one step, and asks for no defaults', async () => {
    const { screen, pick, change, asked } = await openMovement(CtrlChangeOfSalary, 'REV');
    await pick(malee);
    await change('NewEffectiveDate', '2031-02-01');
    expect(screen.counter.value).toBe('1/1');
    await screen.slideNext();
    expect([screen.isSummary.value, asked('DEFAULTSALRY'), asked('FIXALLOWANCE')]).toEqual([true, [], []]);
  });
});

describe('defaults', () => {
  // Three dates are entered in turn. The salary for the first is held back until the second has
  // been answered, and the third shows that a further round of proposals takes the place of the
  // earlier one.
  test('count only from the latest request, are waited for, and replace the former allowances', async () => {
    const { office, screen, pick, enter, change, record, asked, toSummary } = await openMovement(
      CtrlChangeOfSalary,
      'SAL',
    );
    await pick(malee);
    const slow = heldReply();
    proposes(office, {
      DEFAULTSALRY: call => (call.field('effdate') === '2031-01-01' ? slow.promise : { dfsalary: 31_000 }),
      // HOUSING comes with no previous amount and so counts as changed. POSITION goes from 500 to
      // '500.00', the same amount, and must not be shown as a change.
      FIXALLOWANCE: () => ({
        FixAllowances: [
          { CompensationCode: 'HOUSING', CurrencyCode: 'THB', NewAmount: '900' },
          { CompensationCode: 'POSITION', CurrencyCode: 'THB', PreviousAmount: 500, NewAmount: '500.00' },
        ],
      }),
    });
    enter('NewEffectiveDate', '2031-01-01');
    // The questions for the first date must be out before the second date is entered, or there
    // would be no late answer to ignore.
    await vi.waitFor(() => expect(asked('FIXALLOWANCE')).toHaveLength(1));
    enter('NewEffectiveDate', '2031-02-01');
    // Going on has to wait for the proposals of the second date, so 31000 is already in the record
    // when the held answer of 1 arrives and must be dropped.
    await screen.slideNext();
    slow.resolve({ dfsalary: 1 });
    expect(record().HR05_Salary).toBe(31_000);
    await change('NewEffectiveDate', '2031-03-01');
    // Index 0 is the question for the first date. `date` must be missing altogether from the body,
    // not merely empty.
    expect(asked('DEFAULTSALRY')[0]!.body).toMatchObject({ empid: malee, ratefreq: 'M' });
    expect(asked('DEFAULTSALRY')[0]!.body).not.toHaveProperty('date');
    // The office is told the start of the present pay and the codes of the additional allowances
    // the employee already has.
    expect(asked('FIXALLOWANCE')[0]!.body).toMatchObject({ oldEffdate: newYear, adAllowance: ['PHONE', 'FUEL'] });

    await toSummary();
    await screen.btnCommand('SUB');
    // Exactly three packaged allowances are wanted, though they were proposed for more than one
    // date. HOUSING arrives as the text '900' and leaves as the number 900, with a current amount
    // of 0 and the state 'A' of an added row.
    expect(office.sent(handler).at(-1)!.body).toMatchObject({
      ChangeOfSalary: [{ HR05_Salary: 31_000 }],
      PackageAllowances: [
        { PY09_CompensationCode: 'LIVING', SDataState: 'U' },
        { PY09_CompensationCode: 'HOUSING', HR41_Mode: 'P', HR41_CurrentAmount: 0, HR41_Amount: 900, SDataState: 'A' },
        { PY09_CompensationCode: 'POSITION' },
      ],
    });
    // LIVING is untouched and POSITION keeps its amount, which leaves HOUSING alone.
    expect(screen.allowance.changed.value.map(row => row.PY09_CompensationCode)).toEqual(['HOUSING']);
  });

  test.each([
    ['0', { dfsalary: 0 }],
    ['nothing', {}],
    ['a failure', new Response('', { status: 500 })],
  ])('that bring %s keep the salary, quietly', async (_, reply) => {
    const { office, pick, change, record } = await openMovement(CtrlChangeOfSalary, 'SAL');
    await pick(malee);
    proposes(office, { DEFAULTSALRY: () => reply });
    // The frequency asks for the salary only; the allowances hang on the date. The salary stays
    // the loaded number 30000 and no message appears, whichever of the three replies comes.
    await change('HR05_RateFrequency', picked('D'));
    expect([record().HR05_Salary, readMessages()]).toEqual([30_000, []]);
  });

  test('follow a loaded record only when it holds a new date', async () => {
    const { office, pick, change, asked } = await openMovement(CtrlChangeOfSalary, 'SAL');
    await pick(malee);
    // The loaded record has a frequency but no new date, and a frequency that comes with a load
    // asks nothing.
    expect(asked('DEFAULTSALRY')).toEqual([]);
    office.answer(handler, () => envelope({ ChangeOfSalary: [{ NewEffectiveDate: '01/02/2031' }] }));
    await pick(kyaw);
    // The stored day reads day first: 01/02/2031 is the first of February.
    expect(asked('DEFAULTSALRY').map(({ body }) => body)).toMatchObject([{ empid: kyaw, effdate: '2031-02-01' }]);
    // That is how a stored record says "no date".
    for (const [employee, none] of [
      [malee, '/Date(-62135596800000)/'],
      [kyaw, '0001-01-01T00:00:00'],
    ] as const) {
      // The employees alternate, beginning with the one not on screen, so each pick is a real
      // change and loads again.
      office.answer(handler, () => envelope({ ChangeOfSalary: [{ NewEffectiveDate: none }] }));
      await pick(employee);
    }
    // The one question counted is that of the record with a real date.
    expect(asked('DEFAULTSALRY')).toHaveLength(1);
    await change('HR05_RateFrequency', picked('D'));
    // A change of frequency asks even while there is no new date, and then sends an empty
    // `effdate`.
    expect(asked('DEFAULTSALRY').at(-1)!.body).toMatchObject({ effdate: '' });
  });
});

test('who may only look can pick an employee and read on, but enter and submit nothing', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  letOnlyView('EHRM000089');
  const { screen, pick, stateOf, summary, toSummary, commands } = await openMovement(CtrlChangeOfSalary, 'SAL', {
    office,
  });
  await pick(malee);
  // The employee field stays open, or there would be no way to choose whose record to read; the
  // date and the salary are locked.
  const locked = ['HR01_EmployeeID', 'NewEffectiveDate', 'HR05_Salary'].map(name => stateOf(name).readonly);
  expect([screen.isLookOnly.value, locked]).toEqual([true, [false, true, true]]);
  await toSummary();
  // Nothing has changed, so the summary lists the salary only once all details are asked for, and
  // without an old value.
  screen.showAllDetail.value = true;
  expect([summary().Salary, commands()]).toEqual([[undefined, '30000.00'], []]);
});

test('holds nothing of one employee once another is picked, whatever becomes of that load', async () => {
  const { office, screen, pick, enter, record } = await openMovement(CtrlChangeOfSalary, 'SAL');
  await pick(malee);
  const late = heldReply();
  proposes(office, { DEFAULTSALRY: () => late.promise });
  // Entered without waiting for the outcome, so the proposal is still open when the next employee
  // is picked.
  enter('NewEffectiveDate', '2031-02-01');

  await pick('10002');
  // The answer belongs to the former employee. Neither his salary nor any other of his values may
  // turn up in the record below.
  late.resolve({ dfsalary: 30_000 });
  expect(readMessages()).toEqual(['You have no access to this employee.']);
  await screen.slideNext();
  // The failed load holds the screen on its first step.
  expect([screen.employeeState.value, screen.position.value]).toEqual(['failed', 0]);
  // A full comparison, unlike most others here: any further key would be left over from the
  // employee before.
  expect(record()).toEqual({ HR01_EmployeeID: picked('10002'), HR61_MovementType: 'SAL', FixAllowances: [] });

  // With this manager the office lets the employee be read, so the same pick succeeds on `retry`
  // without being made again.
  office.company.employee('10002')!.managerId = '10005';
  await screen.retry();
  expect(record()).toMatchObject({ HR01_EmployeeID: '10002', HR05_Salary: 180_000 });
});

describe('a saved request', () => {
  // Hands on the office that now holds the request, so that new screens can load it. The rise to
  // 33000 goes out without the question that 40000 brings up, so nothing has to be answered here.
  async function saved() {
    const { office, screen } = await raise('33000.00');
    await screen.btnCommand('SUB');
    readMessages();
    return office;
  }

  test('shows old and new to the approver, who cannot cancel it and decides once', async () => {
    const office = await saved();
    const $callback = vi.fn<ApprovalCallback>((_, done) => done(messageList('S', 'Done.')));
    const params = handOver(office, malee, { isEssApproval: true, $callback });
    const { screen, summary, commands } = await openMovement(CtrlChangeOfSalary, 'SAL', { office, params });
    expect(summary()).toMatchObject({
      'Salary': ['30000.00', '33000.00'],
      'New effective date': [undefined, '01.02.2031'],
    });
    expect(commands()).toEqual(['REJ', 'APR']);
    // Opening a saved request calls the handler twice, first for the request and then for the
    // present pay. The last call but one is therefore the one that bears the effective date.
    expect(office.sent(handler).at(-2)!.field('HR61_EffectiveDate')).toBe(params.item!.EffectiveDateFrom);
    // Not awaited on purpose of the check: the callback must have been called by the time the next
    // line runs. It answers at once, after which no command is left.
    screen.btnCommand('APR');
    expect($callback.mock.calls[0]![0]).toMatchObject({ isApprove: true, approverRemark: '' });
    expect(commands()).toEqual([]);
  });

  test('shows no old pay once it is approved, and can then be asked to be cancelled', async () => {
    const office = await saved();
    const [request] = requestStore(office).requestsOf(malee, 'MM');
    requestStore(office).decide(request!, true);
    // A function, because the request is opened twice and the second screen must load what was
    // decided in between.
    const view = () => openMovement(CtrlChangeOfSalary, 'SAL', { office, params: handOver(office, malee) });
    const { screen, summary } = await view();
    expect(summary().Salary).toEqual([undefined, '33000.00']);
    await screen.btnCommand('RQC');
    expect(request!.status).toBe('QC');
    requestStore(office).decide(request!, false);
    // Declining the cancellation leaves the new pay in force, so the old one must still be
    // missing.
    expect([request!.status, (await view()).summary().Salary]).toEqual(['QR', [undefined, '33000.00']]);
  });

  test('offers nothing while it, or the configuration, could not be loaded', async () => {
    const office = await connectOffice({ signedInAs: 'manager' });
    const params = handOver(office, malee, { isEssApproval: true });
    office.switches.noNetwork = true;
    const { screen, commands } = await openMovement(CtrlChangeOfSalary, 'SAL', { office, params });
    expect([screen.state.value, commands()]).toEqual(['failed', []]);
    office.switches.noNetwork = false;
    await screen.retry();
    // The commands need not be there as soon as `retry` ends, hence the wait.
    await vi.waitFor(() => expect(commands()).toEqual(['REJ', 'APR']));
  });
});
