import { expect, test } from 'vitest';
import { mapValues } from '@/core/values/records';
import { reduced } from '@/core/values/lookupValues';
import { kyaw, openMovement } from '../../../../../tests/unit/movements';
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

/** Always the same numbers for the same seed. */
function dice(seed: number) {
  let state = seed * 7919;
  return (sides: number) => (state = (state * 48_271) % 2_147_483_647) % sides;
}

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
    for (let wrong = roll(3); wrong > 0; wrong--) corrected.push(any());
    const right = any();
    atOnce.push(right);
    corrected.push(right);
  }

  async function fill(steps: Step[]) {
    const { pick, change, record } = await openMovement(controller as typeof CtrlTransfer, type);
    await pick(kyaw);
    for (const [field, code] of steps)
      await change(field, /^[A-Z]/.test(code) ? picked(code, { Extra1: code === 'DAILY' ? 'D' : 'M' }) : code);
    return mapValues(record(), reduced);
  }
  expect(await fill(corrected), JSON.stringify(corrected)).toEqual(await fill(atOnce));
});

const [wrongPosition, wrongPlace] = [
  ['OU04_PositionCode', 'OPR'],
  ['OU11_LocationCode', 'SKN'],
] as const;

test.each([
  ['confirms what the wrong one has brought', wrongPosition, ['OU21_SalaryPlanCode', 'PLANT']],
  ['puts right what the wrong one has changed', wrongPlace, ['OU04_PositionCode', 'former']],
] as const)('a pick that %s ends as without it', async (_, [wrong, code], [name, own]) => {
  async function fill(isMistaken: boolean) {
    const { pick, change, record } = await openMovement(CtrlChangeOfAssignment, 'ASG');
    await pick(kyaw);
    const former = { ...record() };
    if (isMistaken) await change(wrong, picked(code));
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
    expect(record().HR05_Salary).toBe('33000.00');
    await change('HR05_RateFrequency', picked('D'));
    expect(record().HR05_Salary).toBe(1000);
  },
);
