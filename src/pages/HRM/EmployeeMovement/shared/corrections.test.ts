/*
 * Plays entries on the movement screens against a simulated office and checks that the record
 * depends on the picks that stand, not on the way that led to them. Two tests draw repeatable
 * random histories from one table of screens: in the first, wrong picks come before right ones; in
 * the second, replies come late, out of order or as failures. The others play fixed histories
 * whose outcome is known, mostly about the salary, which may be typed, proposed or the former one.
 */
import type { Call } from '@sandbox/call';
import defaults from '@sandbox/handlers/movement/defaults';
import { expect, test } from 'vitest';
import { mapValues } from '@/core/values/records';
import { reduced } from '@/core/values/lookupValues';
import { defaultsHandler, heldReply, kyaw, openMovement, proposes } from '../../../../../tests/unit/movements';
import { connectOffice, type Office } from '../../../../../tests/unit/office';
import { picked } from '../../../../../tests/unit/screens';
import { CtrlChangeOfAssignment } from '../CtrlChangeOfAssignment';
import { CtrlChangeOfSalary } from '../CtrlChangeOfSalary';
import { CtrlTransfer } from '../CtrlTransfer';

type Step = [name: string, value: string];

const employment: [string, string[]][] = [
  ['OU03_FunctionCode', ['SAL', 'MKT', 'LOG', 'FIN']],
  ['OU04_PositionCode', ['MGR', 'SOF', 'REP', 'OPR']],
  ['OU06_GradeCode', ['G5', 'G6', 'G7']],
  ['OU11_LocationCode', ['BKK', 'PEN', 'SKN', 'YGN']],
  ['HR28_EmployeeType', ['PERM', 'DAILY']],
  ['HR05_Salary', ['33000.00', '50000.00']],
  ['OU21_SalaryPlanCode', ['OFFICE', 'PLANT', 'CSTM']],
];
const days = ['2031-02-01', '2031-02-02'];

/**
 * Both tables begin with the effective date, because the second random test takes the first field
 * as its first step and enters a date there.
 */
const screens = {
  assignment: { type: 'ASG', controller: CtrlChangeOfAssignment, fields: [['NewEffectiveDate', days], ...employment] },
  transfer: {
    type: 'TRF',
    controller: CtrlTransfer,
    fields: [
      ['HR61_EffectiveDateFrom', days],
      ['OU01_OUCode', ['LBL', 'LBT']],
      ...employment,
      ['PY24_CompanyOBCode', ['OB-RVB', 'OB-ANY']],
      ['PY20_BankCode', ['RVB', 'ORB', 'STB']],
      ['PY30_AccountCode', ['111', '222']],
    ],
  },
} as const;

/**
 * A text that starts with a capital letter stands for a picked code. Dates, amounts and accounts
 * such as 111 are entered as plain text.
 */
const entryOf = (text: string) => (/^[A-Z]/.test(text) ? picked(text, { Extra1: text === 'DAILY' ? 'D' : 'M' }) : text);

/** Always the same numbers for the same seed. */
function dice(seed: number) {
  // The modulus is prime and these seeds are small, so the state never becomes zero, and the
  // product stays below 2^53, so it is exact. Seed 1 starts at 7919, moves to 382258049, and
  // roll(3) gives 2.
  let state = seed * 7919;
  return (sides: number) => (state = (state * 48_271) % 2_147_483_647) % sides;
}

/**
 * Two screens with eight seeds each make 16 cases.
 */
const cases = Object.keys(screens).flatMap(name =>
  [1, 2, 3, 4, 5, 6, 7, 8].map(seed => [name as keyof typeof screens, seed] as const),
);

test.each(cases)('a wrong pick that is corrected leaves nothing behind: %s, history %i', async (name, seed) => {
  const { type, controller, fields } = screens[name];
  const roll = dice(seed);
  const atOnce: Step[] = [];
  const corrected: Step[] = [];
  for (const [field, values] of fields) {
    const any = (): Step => [field, values[roll(values.length)]!];
    // Without the company there is nothing to transfer to.
    if (field !== 'OU01_OUCode' && roll(3) === 0) continue;
    // The dice decide once on none, one or two wrong picks. With two, the corrected history has
    // three steps for this field and the other history only the last of them. A wrong pick can by
    // chance equal the right one.
    for (let wrong = roll(3); wrong > 0; wrong--) corrected.push(any());
    const right = any();
    atOnce.push(right);
    corrected.push(right);
  }

  async function fill(steps: Step[]) {
    const { pick, change, record } = await openMovement(controller as typeof CtrlTransfer, type);
    await pick(kyaw);
    for (const [field, text] of steps) await change(field, entryOf(text));
    return mapValues(record(), reduced);
  }
  // The steps serve as the message of a failure, since the title shows no more than the seed.
  expect(await fill(corrected), JSON.stringify(corrected)).toEqual(await fill(atOnce));
});

/** The office proposes what this says for the salary, and all else as usual. */
const paying = (office: Office, salaryOf: (call: Call) => number, line?: () => Promise<Response | undefined>) =>
  office.answer(defaultsHandler, async call => {
    // Awaited before any question is looked at, so a test can hold back or fail every reply of
    // this handler, not just the salary.
    const failure = await line?.();
    if (failure) return failure;
    return call.field('MMTYPE') === 'DEFAULTSALRY' ? { dfsalary: salaryOf(call) } : defaults[defaultsHandler](call);
  });

const isDaily = (call: Call) => (call.field('ratefreq') || call.field('ratefrequency')) === 'D';
/**
 * G6 gives 54000 by the month and 1800 by the day. Without a grade G4 counts, which gives 36000 or
 * 1200.
 */
const payOf = (grade: unknown, daily: boolean) => Number(String(grade || 'G4').slice(1)) * (daily ? 300 : 9000);

/**
 * The salary is not among these fields: nobody types one in this test, so the final one has to
 * follow from the proposals.
 */
const causes: [string, string[]][] = [
  ['OU04_PositionCode', ['MGR', 'SOF', 'REP', 'OPR']],
  ['OU11_LocationCode', ['BKK', 'PEN', 'SKN']],
  ['HR28_EmployeeType', ['PERM', 'DAILY']],
  ['HR05_RateFrequency', ['M', 'D']],
];

test.each(cases)(
  'late, out of order or at another try, replies lead to the right salary: %s, history %i',
  async (...row) => {
    const [name, seed] = row;
    const { type, controller, fields } = screens[name];
    // The offset gives other histories than the test above has for the same seed.
    const roll = dice(seed + 100);
    const office = await connectOffice({ signedInAs: 'manager' });
    // One function for each request that is held; calling it lets the reply go.
    const waiting: (() => void)[] = [];
    let isDown = false;
    const line = async () => {
      await new Promise<void>(go => waiting.push(go));
      // Looked at only when the reply is let go, so a request sent while the line was up can still
      // fail, and one sent while it was down can succeed.
      return isDown ? new Response('', { status: 500 }) : undefined;
    };
    paying(office, call => payOf(call.field('gradecode'), isDaily(call)), line);
    const pause = () => new Promise(resolve => setTimeout(resolve, 5));
    async function answerSome(most: number) {
      for (let left = most; left > 0 && waiting.length; left--) {
        // Takes a random one out of the queue, so that replies overtake each other.
        waiting.splice(roll(waiting.length), 1)[0]!();
        // Gives the screen time to take in the reply and to ask what follows from it; those
        // requests join the queue while the loop still runs.
        await pause();
      }
    }

    const { screen, pick, enter, record } = await openMovement(controller as typeof CtrlTransfer, type, { office });
    await pick(kyaw);
    const steps: Step[] = [[fields[0][0], days[0]!]];
    if (name === 'transfer') steps.push(['OU01_OUCode', 'LBL']);
    for (let count = 0; count < 4; count++) {
      const [field, values] = causes[roll(causes.length)]!;
      steps.push([field, values[roll(values.length)]!]);
    }
    for (const [field, text] of steps) {
      isDown = roll(4) === 0;
      enter(field, entryOf(text));
      await pause();
      // Lets go of three replies at most, so some may still be held when the next pick is made.
      await answerSome(roll(4));
    }
    isDown = false;
    // One round may not do: a reply to a retried question can lead to new questions, which are
    // held as well. It ends when nothing waits and the screen lacks no proposal.
    do {
      screen.retryDefaults();
      await pause();
      await answerSome(99);
    } while (waiting.length || screen.lacksDefaults.value);
    await screen.settled();
    const { HR05_Salary, OU06_GradeCode, HR05_RateFrequency } = mapValues(record(), reduced);
    // Worked out from the grade and the frequency that the record has in the end, whichever
    // replies brought them. With G5 and D it must be 1500.
    expect(HR05_Salary, JSON.stringify(steps)).toBe(payOf(OU06_GradeCode, HR05_RateFrequency === 'D'));
  },
);

const [wrongPosition, wrongPlace] = [
  ['OU04_PositionCode', 'OPR'],
  ['OU11_LocationCode', 'SKN'],
] as const;

// In the first case the user picks the very plan that the wrong position has brought, so it must
// stay when that position goes. In the second the user takes back the position that the wrong
// place has changed.
test.each([
  ['confirms what the wrong one has brought', wrongPosition, ['OU21_SalaryPlanCode', 'PLANT']],
  ['puts right what the wrong one has changed', wrongPlace, ['OU04_PositionCode', 'former']],
] as const)('a pick that %s ends as without it', async (_, [wrong, code], [name, own]) => {
  async function fill(isMistaken: boolean) {
    const { pick, change, record } = await openMovement(CtrlChangeOfAssignment, 'ASG');
    await pick(kyaw);
    const former = { ...record() };
    if (isMistaken) await change(wrong, picked(code));
    // The former value comes from the copy, because the wrong pick may have changed the field in
    // the record by now.
    await change(name, own === 'former' ? former[name] : picked(own));
    if (isMistaken) await change(wrong, former[wrong]);
    return mapValues(record(), reduced);
  }
  expect(await fill(true)).toEqual(await fill(false));
});

test('two picks that put right what a wrong one has changed go with it', async () => {
  const { pick, change, record } = await openMovement(CtrlChangeOfAssignment, 'ASG');
  await pick(kyaw);
  const former = mapValues(record(), reduced);
  await change('OU11_LocationCode', picked('SKN'));
  // The location comes last: function and position are put back while the wrong one still stands,
  // and its correction must leave them as they are.
  for (const name of ['OU03_FunctionCode', 'OU04_PositionCode', 'OU11_LocationCode']) await change(name, former[name]);
  expect(mapValues(record(), reduced)).toEqual(former);
});

test.each([
  ['salary', 'SAL', CtrlChangeOfSalary, 'NewEffectiveDate'],
  ['assignment', 'ASG', CtrlChangeOfAssignment, 'NewEffectiveDate'],
  ['transfer', 'TRF', CtrlTransfer, 'HR61_EffectiveDateFrom'],
] as const)(
  'another date keeps the salary that was typed, another rate frequency may propose one: %s',
  async (...row) => {
    const [, type, controller, date] = row;
    const { pick, change, record } = await openMovement(controller as typeof CtrlTransfer, type);
    await pick(kyaw);
    await change(date, '2031-02-01');
    await change('HR05_Salary', '33000.00');
    await change(date, '2031-02-02');
    // Still the text as it was typed. A proposal is a number, like the 1000 below.
    expect(record().HR05_Salary).toBe('33000.00');
    await change('HR05_RateFrequency', picked('D'));
    expect(record().HR05_Salary).toBe(1000);
  },
);

const [first, second, withoutPay] = ['2031-02-01', '2031-02-02', '2031-02-03'] as const;

// The entries are played in order, and the last column is the salary that must remain. With
// withoutPay, MGR, 60000 and SOF, the office proposes 0, then 90000, then 0 again, so the typed
// 60000 stands.
test.each([
  ['typed', 'a wrong position, which the place has confirmed', ['MGR', 'BKK', '33000.00', 'REP'], '33000.00'],
  ['typed', 'a wrong position between twice the right one', ['SOF', '50000', 'MGR', 'SOF'], '50000'],
  ['typed', 'a wrong frequency, and another date', [first, '33000.00', 'D', second, 'M'], '33000.00'],
  ['typed', 'another date, whose proposal it had put right', [first, '30000', second], '30000'],
  ['former', 'a date without a proposal after one that had one', [first, withoutPay], 30_000],
  ['former', 'a wrong position, the only one with a proposal', [withoutPay, 'MGR', 'BKK', 'REP'], 30_000],
  ['proposed', 'a frequency, and another date without a proposal', [first, 'D', withoutPay], 31_000 / 30],
  ['typed', 'a wrong position before one without a proposal', [withoutPay, 'MGR', '60000', 'SOF'], '60000'],
  ['proposed', 'another date', ['33000.00', 'SOF', first, second], 32_000],
  ['typed', 'a type of employee about which nobody asks, and a date', ['33000', 'TEMP', first], '33000'],
  ['proposed', 'a wrong frequency, for which one was typed', [first, 'D', '12000', 'M'], 31_000],
  ['typed', 'a wrong frequency, for which another was typed', [first, '33000.00', 'D', '12000', 'M'], '33000.00'],
  ['typed', 'a wrong frequency where the company proposes none', [withoutPay, 'D', '33000.00', 'M'], '33000.00'],
])('the %s salary counts after %s', async (_, __, entries, salary) => {
  const { office, pick, change, record } = await openMovement(CtrlChangeOfAssignment, 'ASG');
  await pick(kyaw);
  const proposals: Record<string, number> = { MGR: 90_000, [first]: 31_000, [second]: 32_000, [withoutPay]: 0 };
  // The position goes before the date, and 30000 counts where neither is listed. The 0 of
  // withoutPay passes the ?? operator and reaches the screen as no proposal; with || it would turn
  // into 30000.
  const salaryOf = (call: Call) => proposals[call.field('positioncode')] ?? proposals[call.field('effdate')] ?? 30_000;
  paying(office, call => salaryOf(call) / (isDaily(call) ? 30 : 1));
  // The form of an entry alone tells its field: a date has a hyphen after its first digits, a
  // salary starts with five digits, and the anchors keep MGR from being taken for the frequency M.
  const fields: [string, RegExp][] = [
    ['OU04_PositionCode', /^(MGR|SOF|REP)$/],
    ['OU11_LocationCode', /^BKK$/],
    ['HR28_EmployeeType', /^TEMP$/],
    ['HR05_RateFrequency', /^[MD]$/],
    ['NewEffectiveDate', /^\d+-/],
    ['HR05_Salary', /^\d{5}/],
  ];
  for (const text of entries) await change(fields.find(([, known]) => known.test(text))![0], entryOf(text));
  expect(record().HR05_Salary).toBe(salary);
});

// SOF brings G6 and MGR brings G8. By the month MGR gives 8 × 9000 = 72000, and back at SOF the
// typed salary returns. By the day MGR gives 8 × 300 = 2400 and SOF 6 × 300 = 1800, since the
// salary was typed before the frequency was picked.
test.each([
  ['counts again for what its position has brought only then', 'M', 72_000, '50000.00'],
  ['does not count for a frequency picked since', 'D', 2400, 1800],
])('a salary typed before its position has answered %s', async (_, frequency, wrong, right) => {
  const { office, screen, pick, enter, change, record } = await openMovement(CtrlChangeOfAssignment, 'ASG');
  await pick(kyaw);
  const grades: Record<string, string> = { SOF: 'G6', MGR: 'G8' };
  const late = heldReply();
  proposes(office, {
    DEFAULTSALRY: async call => {
      await new Promise(answered => setTimeout(answered, 20));
      return { dfsalary: payOf(call.field('gradecode'), isDaily(call)) };
    },
    // Once resolved, the promise holds nothing back any more, so the later picks of MGR and SOF
    // are answered without delay.
    DEFAULTBYPOS: async call => ({ ...(await late.promise), gradecode: grades[call.field('positioncode')] }),
  });
  // The late reply about the position brings another grade.
  enter('OU06_GradeCode', picked('G5'));
  enter('OU04_PositionCode', picked('SOF'));
  enter('HR05_Salary', '50000.00');
  if (frequency === 'D') enter('HR05_RateFrequency', picked(frequency));
  late.resolve({});
  await screen.settled();
  expect(record()).toMatchObject({ OU06_GradeCode: 'G6', HR05_Salary: right });
  await change('OU04_PositionCode', picked('MGR'));
  expect(record().HR05_Salary).toBe(wrong);
  await change('OU04_PositionCode', picked('SOF'));
  expect(record().HR05_Salary).toBe(right);
});

test('a position keeps its salary while the line fails for another date', async () => {
  const { office, screen, pick, change, record } = await openMovement(CtrlChangeOfAssignment, 'ASG');
  await pick(kyaw);
  await change('NewEffectiveDate', first);
  proposes(office, { DEFAULTSALRY: () => ({ dfsalary: 45_000 }) });
  await change('OU04_PositionCode', picked('SOF'));
  // From here on the salary question fails, so the 45000 can only be what the position brought
  // before.
  proposes(office, { DEFAULTSALRY: () => new Response('', { status: 500 }) });
  await change('NewEffectiveDate', second);
  expect([record().HR05_Salary, screen.lacksDefaults.value]).toEqual([45_000, true]);
});

test('the package of a wrong position goes with it, also when no other comes', async () => {
  const { office, screen, pick, change, record } = await openMovement(CtrlChangeOfAssignment, 'ASG');
  await pick(kyaw);
  const former = record().OU04_PositionCode;
  // A function, so that the rows are read anew after each change.
  const rows = () => screen.allowance.packageRows.value.map(row => row.PY09_CompensationCode);
  const FixAllowances = [{ CompensationCode: 'POSITION', NewAmount: 3000 }];
  proposes(office, { FIXALLOWANCE: () => ({ FixAllowances }) });
  await change('OU04_PositionCode', picked('SOF'));
  await change('NewEffectiveDate', first);
  expect(rows()).toEqual(['LIVING', 'POSITION']);
  // No new package can replace the old one now: POSITION disappears only if the correction itself
  // takes it away.
  proposes(office, { FIXALLOWANCE: () => new Response('', { status: 500 }) });
  await change('OU04_PositionCode', former);
  expect(rows()).toEqual(['LIVING']);
});
