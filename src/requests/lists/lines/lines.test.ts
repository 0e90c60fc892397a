/*
 * Checks the texts that the lists show for a request, along with the status marks and the grouping
 * of time sheet hours. Most cases send a bare row through `read`, which finds the builder by
 * `kindOf` and flattens its lines to strings; one test fetches rows from the sandbox office
 * instead and reads them for both lists. Language and texts are shared by the whole module, so a
 * test that changes them has to put them back with `onTestFinished`.
 */
import { requestKinds as filedKinds } from '@sandbox/company/requestRow';
import { onTestFinished, expect, test } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { requestKinds } from '@/core/known/requestKinds';
import { setServerTexts, switchTable } from '@/texts';
import { connectOffice } from '../../../../tests/unit/office';
import { kindOf } from '../kinds';
import type { ESSListItem } from '../row';
import { statusMark, statusText } from '../status';
import { readTimeSheet } from '../timeSheet';
import { askPage } from '../wire';

// The expected labels, such as "New" and "Requested", are English, so the table has to be in place
// before the first test runs.
await switchTable('en-US');

/** What the list says, one text a line. */
function read(row: object, isOwn = false): string[] {
  const lines = kindOf((row as ESSListItem).ESSType).lines(row as ESSListItem, isOwn);
  // Label, former value and text are put together in this order: "Insurance", "1,234.50 THB" and
  // "2,000.00 THB" give "Insurance 1,234.50 THB > 2,000.00 THB". The empty array drops a `false`
  // and a line without a text alike.
  return lines.flatMap(line =>
    line && line.text ? [[line.label, line.from && `${line.from} >`, line.text].filter(Boolean).join(' ')] : [],
  );
}

test('times name their dates as soon as one is not the day of the request', () => {
  // The request's own date is in the ISO form, those of the slots have the day first. They are
  // compared as days, so 05/03/2024 counts as 2024-03-05.
  const adjusted = {
    ESSType: 'EDT',
    EffectiveDateString: '2024-03-05',
    NewActualIN1: '05/03/2024',
    NewActualTimeIN1: '08:00',
    NewActualTimeOUT1: '17:00',
    NewActualIN2: '06/03/2024',
    NewActualTimeIN2: '01:00',
    NewActualTimeOUT2: '03:00',
  };
  // The second slot is on 6 March, which makes the first one name its date as well, although that
  // is the request's own.
  expect(read(adjusted)).toEqual(['[1] 05.03.2024 08:00-17:00', '[2] 06.03.2024 01:00-03:00']);
  // So many milliseconds before 1970 is the first day of the year 1, which stands for "no date".
  const noDate = '/Date(-62135596800000)/';
  // A slot without a date does not count as being on another day, so the first slot loses its date
  // again.
  expect(read({ ...adjusted, NewActualIN2: noDate, NewActualIN3: noDate })[0]).toBe('[1] 08:00-17:00');
  // A slot with only an end is kept in one's own list alone. It keeps its number 3 although it is
  // the only one left.
  expect(read({ ESSType: 'EDT', NewActualTimeOUT3: '17:00' }, true)).toEqual(['[3] -17:00']);
});

// Each case is a name, a row and the expected lines. `read` is called without `isOwn`, so these
// are the lines for whoever decides. Fields that a case leaves out are `undefined` and must not
// leave a trace in the text.
test.each<[string, object, string[]]>([
  [
    'a leave',
    {
      ESSType: 'LV',
      LeaveDesc: 'Annual leave',
      UnitDetail: '2 days',
      DateDetail: '05/03/2024 - 06/03/2024',
      Remark: 'Home',
    },
    ['Annual leave - 2 days', '05.03.2024 - 06.03.2024', 'Home'],
  ],
  [
    'an overtime',
    { ESSType: 'OT', TypeDesc: 'Paid', Unit: 2, OTTimeFrom1: '18:00', OTTimeTo1: '20:00', OTTimeFrom2: '21:00' },
    ['Paid 2 HR', '[1] 18:00-20:00'],
  ],
  ['an overtime without its hours', { ESSType: 'OT', TypeDesc: 'Paid', Unit: null }, ['Paid']],
  [
    'a shift without a second part',
    { ESSType: 'CSH', DayTypeDev: 'W', ShiftCodeDev: 'S1', DayType: 'X', ShiftCodeDesc: 'Off' },
    ['New Working day | S1', 'Current X | Off'],
  ],
  ['a date in the ISO form', { ESSType: 'CHDO', DateDetail: '2024-03-05T08:00:00.5+07:00' }, ['05.03.2024']],
  ['days in a row', { ESSType: 'CHDO', DateDetail: '05/03/2027, 8/3/2027' }, ['05.03.2027, 08.03.2027']],
  ['days without a blank', { ESSType: 'CHDO', DateDetail: '05/03/2027,08/03/2027' }, ['05.03.2027,08.03.2027']],
  [
    'a day that nobody can read',
    { ESSType: 'CHDO', DateDetail: 'Every Monday, 31/02/2027' },
    ['Every Monday, 31/02/2027'],
  ],
  ['no date at all', { ESSType: 'CHDO', DateDetail: '/Date(-62135596800000)/', ReasonDetail: 'Rest' }, ['Rest']],
  ['none as SQL has it', { ESSType: 'CHDO', DateDetail: '1900-01-01T00:00:00', ReasonDetail: 'Rest' }, ['Rest']],
  ['a present shift without a day type', { ESSType: 'CSH', DayType: null, ShiftCode: 'S2' }, ['Current S2']],
  [
    'a time sheet, whose hours are folded away',
    { ESSType: 'TS', DateDetail: '05/03/2024', Charge: 32, NonCharge: 8, Remark: 'With travel' },
    ['05.03.2024', 'With travel'],
  ],
  ['a claim', { ESSType: 'TC', BenefitClaimDesc: 'Taxi', Unit: '1234.5' }, ['Taxi', 'Requested 1,234.50']],
  [
    'a tax allowance',
    {
      ESSType: 'TAX',
      TX25_Year: '2024',
      TaxAllowanceDetail: [
        {
          Description: 'Insurance',
          ValueType: 'DEC',
          ValueFrom: '1234.5',
          ValueTo: 2000,
          MaritalStatusPrev: '',
          MaritalStatus: 'Married',
        },
        { Description: 'Unchanged', ValueType: 'NUM', ValueFrom: 1, ValueTo: '1' },
        { Description: 'Unchanged too', ValueType: 'DEC', ValueFrom: 1000, ValueTo: '1000.00' },
        {
          Description: 'Father',
          ValueType: 'CI',
          ValueFrom: 0,
          ValueTo: 1,
          TX26D_ValueFrom: null,
          TX26D_ValueTo: '1-23',
        },
      ],
    },
    [
      'Tax year 2024',
      'Marital status Without > Married',
      'Insurance 1,234.50 THB > 2,000.00 THB',
      'Father Deduct',
      'Father (ID card no.) Without > 1-23',
    ],
  ],
  [
    'a tax amount where there was none',
    {
      ESSType: 'TAX',
      TX25_Year: 2026,
      TaxAllowanceDetail: [{ Description: 'Life insurance', ValueType: 'DEC', ValueFrom: {}, ValueTo: 100_000 }],
    },
    ['Tax year 2026', 'Life insurance Without > 100,000.00 THB'],
  ],
  [
    'a refused insurance plan',
    { ESSType: 'FLEXI', TB51_InsuranceDescNew: 'Gold', ApproverRemark: 'Too late' },
    ['New Gold', 'Too late'],
  ],
])('%s reads', (_, row, expected) => {
  expect(read(row)).toEqual(expected);
});

test('the sandbox files every kind of request that the app knows', () => {
  // Both sides are sorted because only membership counts. The spread makes a copy, as `sort` would
  // otherwise reorder the shared `requestKinds`.
  expect(Object.keys(filedKinds).sort()).toEqual([...requestKinds].sort());
});

// The three accounts together cover all of `requestKinds`: two kinds are read from the samples of
// accounts of their own, the rest from the employee's.
test.each([
  ['employee', requestKinds.filter(kind => kind !== 'MM' && kind !== 'MP')],
  ['lb0006', ['MP']],
  ['admin', ['MM']],
])('every kind of request that the %s has filed can be read in both lists', async (signedInAs, kinds) => {
  await connectOffice({ signedInAs });
  const { signal } = new AbortController();
  for (const ESSType of kinds) {
    const { ESSApproval } = await askPage<{ ESSApproval: ESSListItem[] }>(
      { mode: 'GetListMyRequestMobile', ESSType },
      signal,
    );
    // Names the kind and the account when there are no samples, before `ESSApproval[0]!` is read
    // from an empty list.
    expect(ESSApproval, `samples of ${ESSType} by ${signedInAs}`).not.toEqual([]);
    // The same row is read both ways, as several builders choose other fields or keep other lines
    // by `isOwn`.
    for (const isOwn of [true, false]) {
      const text = read(ESSApproval[0]!, isOwn).join(' ');
      expect(text, ESSType).toMatch(/\w/);
      // Catches a value that reached the text unchecked: a missing field turned into a string, a
      // failed number, or an object such as "[object Object]".
      expect(text, ESSType).not.toMatch(/undefined|null|NaN|\[object/);
    }
  }
});

// The same checks with `isOwn` set. A leave with 0 units keeps its date, because only a missing
// `Unit` hides it. The `null` among the tax changes has to be skipped, and "1.00" counts as 1, so
// the mother goes from no deduction to "Deduct".
test.each<[string, object, string[]]>([
  ['a time sheet has its remarks', { ESSType: 'TS', Remark: 'Late', ApproverRemark: 'Fine' }, ['Late', 'Fine']],
  ['a leave of no units has its date', { ESSType: 'LV', Unit: 0, DateDetail: '05/03/2024' }, ['05.03.2024']],
  [
    'a tax value that was empty or is emptied is "without"',
    {
      ESSType: 'TAX',
      TX25_Year: 2024,
      TaxAllowanceDetail: [
        { Description: 'Children', ValueType: 'NUM', ValueFrom: null, ValueTo: 2 },
        null,
        { Description: 'Donation', ValueType: 'DEC', ValueFrom: '', ValueTo: '50' },
        { Description: 'Mother', ValueType: 'CI', ValueFrom: null, ValueTo: '1.00' },
      ],
    },
    ['Tax year 2024', 'Children Without > 2 Person', 'Donation Without > 50.00 THB', 'Mother Deduct'],
  ],
])("in one's own list %s", (_, row, expected) => {
  expect(read(row, true)).toEqual(expected);
});

test("a tax change names the identity card in the app's own words, whose language is the user's", () => {
  // The server has a text under the same key. The note takes the built-in one, so "Citizen card"
  // must not appear.
  setServerTexts(new Map([['IDCard', new Map([['en-US', 'Citizen card']])]]));
  onTestFinished(() => setServerTexts(new Map()));
  // With neither a type nor values, the card is the only difference. Its line is the last one,
  // since the answer that follows has no text and is dropped.
  const TaxAllowanceDetail = [{ Description: 'Father', TX26D_ValueFrom: '', TX26D_ValueTo: '1-23' }];
  expect(read({ ESSType: 'TAX', TX25_Year: 2024, TaxAllowanceDetail }).at(-1)).toContain('Father (ID card no.)');
});

test('years follow the calendar of the language', () => {
  AppRoot.Lang = 'th-TH';
  onTestFinished(() => void (AppRoot.Lang = 'en-US'));
  // The Thai calendar is 543 years ahead: 2024 + 543 = 2567. Both the bare tax year and the full
  // date have to follow it.
  expect(read({ ESSType: 'TAX', TX25_Year: '2024', DateDetail: '05/03/2024' })).toEqual([
    expect.stringContaining('2567'),
    '05.03.2567',
  ]);
});

test('a status counts once the back office has done its part', () => {
  const lookOf = (Status: string, ProcessStatus: string | null) =>
    statusMark({ Status, ProcessStatus } as ESSListItem)?.look;
  // The process status can overrule an approval: "A" alone looks good, with "F" it looks bad, and
  // with "X" there is no mark at all.
  expect([lookOf('QF', 'S'), lookOf('A', 'F'), lookOf('A', 'X'), lookOf('A', null)]).toEqual([
    'waiting',
    'bad',
    undefined,
    'good',
  ]);
  // The three descriptions differ, so that the result tells which field was taken.
  const claim = {
    ESSType: 'TC',
    Status: 'A',
    ProcessStatus: 'S',
    StatusDesc: 'Approved',
    ProcessStatusDesc: 'Sending',
    PaymentStatusDesc: 'Paid',
  } as unknown as ESSListItem;
  // One's own list shows the payment once the process status is "S" or missing, and the process
  // while it is "P". The approver's list shows the plain status.
  expect([
    statusText(claim, true),
    statusText(claim, false),
    statusText({ ...claim, ProcessStatus: 'P' }, true),
    statusText({ ...claim, ProcessStatus: null }, true),
  ]).toEqual(['Paid', 'Approved', 'Sending', 'Paid']);
});

test('the hours of a time sheet belong to their projects, in order; older back offices do not split them', () => {
  const project = (TM55_ProjectCode: string, TM55_Chargeable: string, ProjectOrder: number) => ({
    TM55_ProjectCode,
    TM55_Chargeable,
    ProjectOrder,
    TM55_Description: '',
    TM78_Unit: 1,
  });
  // The description is made of project and sequence, so "A2" in a result names exactly one item.
  const item = (TM55_ProjectCode: string, TM72_Chargeable: string, TM78_Sequence: number) => ({
    TM55_ProjectCode,
    TM72_Chargeable,
    TM78_Sequence,
    TM72_Description: `${TM55_ProjectCode}${TM78_Sequence}`,
    TM78_Unit: 1,
  });
  // B comes before A here but after it by `ProjectOrder`, and "charge" and "CHARGE" have to count
  // as the same.
  const projects = [project('B', 'charge', 2), project('A', 'CHARGE', 1), project('C', 'NonCharge', 1)];
  const TbItemDetail = [
    item('A', 'CHARGE', 2),
    item('A', 'CHARGE', 1),
    item('A', 'NONCHARGE', 3),
    item('', 'NONCHARGE', 1),
    item('', 'CHARGE', 2),
  ];
  // Reduces each half, charged and then uncharged, to its projects, each a code followed by its
  // tasks, and the number of items without a project.
  const names = ({ charged, uncharged }: ReturnType<typeof readTimeSheet>) =>
    [charged, uncharged].map(part => [
      part.projects.map(({ TM55_ProjectCode, ListProjectDetail }) => [
        TM55_ProjectCode,
        ...ListProjectDetail.map(task => task.TM72_Description),
      ]),
      part.unassigned.length,
    ]);
  // With the newer field an item has to match the project in both code and chargeability. "A3" is
  // not charged while A is, so A does not list it. The two items without a project are split, one
  // to each half.
  expect(names(readTimeSheet({ TbProjectMasterNew: projects, TbItemDetail }))).toEqual([
    [[['A', 'A1', 'A2'], ['B']], 1],
    [[['C']], 1],
  ]);
  // With the older field the code alone decides: A takes "A3" as well, and both items without a
  // project count as uncharged.
  expect(names(readTimeSheet({ TbProjectMaster: projects, TbItemDetail }))).toEqual([
    [[['A', 'A1', 'A2', 'A3'], ['B']], 0],
    [[['C']], 2],
  ]);
});
