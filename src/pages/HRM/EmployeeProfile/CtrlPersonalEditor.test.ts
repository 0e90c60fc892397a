/*
 * Runs the personal editor against a simulated office and checks what it shows, what it refuses
 * and what it sends. Most tests go through `open`, which bends the stored record and the field
 * settings in the reply before the editor is visited; they then edit the record and read the
 * summary from `run` or the rows from `sent`. The approver's tests visit the editor with a
 * hand-over instead, and a second handler supplies the profile that the request is compared with.
 * Answers and switches belong to the office and hold for whatever is asked afterwards, so the
 * order of steps within a test matters.
 */
import { requestStore, type CompanyRequest, type RequestStore } from '@sandbox/company/requests';
import { profileOf } from '@sandbox/profile/records';
import { expect, test, vi } from 'vitest';
import { openDialogs } from '@/core/screens/dialogs';
import { isLookupValue } from '@/core/values/lookupValues';
import { fieldSettings, type OpenRecord } from '@/requests/fields/descriptor';
import type { ApprovalCallback } from '@/requests/handOver';
import { isSure } from '@/requests/shown';
import { connectOffice } from '../../../../tests/unit/office';
import { bendReplies, said, visitEditor } from '../../../../tests/unit/profileEditors';
import { comeBack, picked, readDialog } from '../../../../tests/unit/screens';
import { CtrlPersonalEditor } from './CtrlPersonalEditor';
import { isTabChanged } from './editor/useEditor';
import { compareWith } from './personal/comparison';
import { prepareData } from './viewer/profile';

// Vitest hoists this call above the imports, so the factory has to import its replacement itself
// and cannot use a name imported at the top.
vi.mock('@/device/returns', async () => (await import('../../../../tests/unit/screens')).returning);

const path = 'Handler/EmpProfilePersonal.ashx';
const unchanged = 'I Cannot save because data is not change';

interface Reply {
  data?: { HR01_EmployeeInformation: OpenRecord[] };
  fieldconfig: OpenRecord;
}

/** With an effective date, so that only the test changes anything. */
async function open(stored: OpenRecord = {}, config: OpenRecord = {}, user = 'employee') {
  const office = await connectOffice({ signedInAs: user });
  // Submits go to the same handler as the load, so a reply without data is passed on untouched.
  bendReplies<Reply>(path, ({ data, fieldconfig }) => {
    if (!data) return;
    // The stored values are spread after the date, so a test can still take the date away, as with
    // `HR01_NewEffectiveDate: null`.
    Object.assign(data.HR01_EmployeeInformation[0]!, { HR01_NewEffectiveDate: '2030-01-01', ...stored });
    Object.assign(fieldconfig, config);
  });
  const visit = await visitEditor(office, CtrlPersonalEditor);
  const { record, blocks } = visit.form().addresses;
  return {
    ...visit,
    office,
    record,
    pickPlace(kind: string, part: 'Country' | 'Province' | 'ZipCode', value: string) {
      // The former value has to be read before the assignment, because `onChange` expects it and
      // the record no longer holds it afterwards.
      const former = record[`HR04_${kind}${part}`];
      record[`HR04_${kind}${part}`] = value;
      blocks.find(block => block.kind === kind)!.onChange(part, former);
    },
    tick(name: string, isOn = true) {
      // A tick has two states, so the former one that `onChange` is given is simply the opposite
      // of the new one.
      record[name] = isOn;
      const boxes = blocks.flatMap(({ groups }) => groups.flatMap(({ fields }) => fields));
      boxes.find(box => box.name === name)!.onChange!(record, !isOn);
    },
  };
}

test('being shown changes nothing: named codes, rewritten dates, the age, a blank card, a cash option', async () => {
  const { record, list, run, office } = await open({ PY30_PaymentOption: picked('CA'), PY30_AccountCode: '1-2' });
  // The age arrives some time after opening. Waiting for it makes sure that its arrival is among
  // the things that must not count as a change.
  await vi.waitUntil(() => record.HR09_AgeDesc);
  Object.assign(record, { HR03_BirthDate: '1994-06-18', HR04_REAProvince: picked('10') });
  list('Card').rows()[0]!.HR06_ExpireDate = '2031-06-17';
  list('Card').addItem();
  // The bank stays although cash is stored: it is emptied when somebody picks cash, not when a
  // record is shown with it. The single request is the load, so nothing was submitted.
  expect([await run(), record.PY20_BankCode, office.sent(path).length]).toEqual([unchanged, 'RVB', 1]);
});

test("today's date and the default country fill what is empty, and empty nothing", async () => {
  const { record, run, sent } = await open({ HR01_NewEffectiveDate: null, HR04_REACountry: '', Unheard: [1] });
  // The default country is written straight into the record and not through the block's
  // `onChange`, which is why the state within it survives.
  expect(record).toMatchObject({ HR04_REACountry: expect.stringContaining('TH'), HR04_REAState: 'C' });
  expect(await run()).toMatch(/^S/);
  // The reply held the date as null, so filling it in makes the record differ and gives `E`. A
  // field that the editor has never heard of goes back with the rest.
  expect(sent(path, 'HR01_EmployeeInformation')).toMatchObject([
    { SDataState: 'E', HR01_NewEffectiveDate: expect.stringMatching(/^\d{4}-/), Unheard: [1] },
  ]);
});

test('another bank empties its branch and account and brings its mask, also on the way back', async () => {
  const { record, enter, fieldOf, run, sent } = await open({ PY20_BankCode: 'ORB' });
  const mask = () => (fieldSettings(fieldOf(record, 'PY30_AccountCode'), record) as { mask: string }).mask;
  expect(mask()).toBe('9999-9999-9999');
  // The stored bank is picked again, now with its name. That is the same code, so branch and
  // account must stay.
  enter(record, { PY20_BankCode: picked('ORB') });
  expect(record.PY21_BranchCode).toBe('RVB-001');
  enter(record, { PY20_BankCode: picked('RVB'), PY21_BranchCode: picked('RVB-002'), PY30_AccountCode: '1' });
  expect(mask()).toBe('999-9-99999-9');
  // The way back to the stored bank is a change like any other: branch and account are emptied
  // again and are missed one after the other, the branch first.
  enter(record, { PY20_BankCode: picked('ORB') });
  expect(await run()).toBe('E Please insert Branch');
  enter(record, { PY21_BranchCode: picked('ORB-001') });
  expect(await run()).toBe('E Please insert Account number');
  enter(record, { PY30_AccountCode: '1111-2222-3333' });
  await run();
  // The hyphens of the mask are dropped on sending, so 1111-2222-3333 leaves as 111122223333.
  expect(sent(path, 'HR01_EmployeeInformation')[0]).toMatchObject({
    PY30_AccountCode: '111122223333',
    PY20_BankCode: picked('ORB'),
  });
});

test('what cannot be filled stops nothing', async () => {
  const required = { IsRequired: true };
  // Three required fields are blank and out of reach: one because cash is picked below, one hidden
  // and one read-only. A gap counts only where `canFill` agrees.
  const { record, enter, run } = await open(
    { HR03_LineID: '', HR03_Email: '' },
    {
      PY20_BankCode: required,
      HR03_LineID: { ...required, IsVisible: false },
      HR03_Email: { ...required, IsReadonly: true },
    },
  );
  // Picking cash empties the bank fields, and a title picked in one language sets its counterpart
  // to the plain code.
  enter(record, { PY30_PaymentOption: picked('CA'), HR01_TitleNameI: picked('DR') });
  expect(record).toMatchObject({ PY20_BankCode: '', PY30_AccountType: '', HR01_TitleNameL: 'DR' });
  expect(await run()).toMatch(/^S/);
});

test('addresses follow each other, and a place empties those within it', async () => {
  const { record, pickPlace, tick } = await open();
  pickPlace('REA', 'Province', picked('10'));
  // Province 10 is the stored one, and clearing the country does not empty the city either, so
  // `BKR` outlives both steps.
  pickPlace('REA', 'Country', '');
  expect(record.HR04_REACity).toBe('BKR');
  // A province other than the stored one empties the district below it but not the state above it,
  // and MAA takes the new province over.
  pickPlace('REA', 'Province', picked('74'));
  expect(record).toMatchObject({ HR04_REAState: 'C', HR04_READistrict: '', HR04_MAAProvince: picked('74') });
  // MAA copies PEA, and PEA copied REA until this tick went. The post code 74000 therefore reaches
  // MAA and leaves REA at 10500.
  tick('HR04_PEASameREA', false);
  pickPlace('PEA', 'ZipCode', '74000');
  expect([record.HR04_REAZipCode, record.HR04_MAAZipCode]).toEqual(['10500', '74000']);
  // The two ticks of MAA exclude each other: setting this one clears `HR04_MAASamePEA`, and 74000
  // gives way to the 10500 of REA.
  tick('HR04_MAASameREA');
  expect([record.HR04_MAASamePEA, record.HR04_MAAZipCode]).toEqual([false, '10500']);
});

test('an address of which only the tick is stored is a copy once the tick goes', async () => {
  const none = { HR04_PEACountry: '', HR04_PEAZipCode: null, HR04_MAACountry: '', HR04_MAAZipCode: null };
  // Ticks may be stored as 1 or as `Y`, and both count. The country runs down the chain from REA
  // to PEA and on to MAA.
  const { record, tick } = await open({ ...none, HR04_REACountry: 'JP', HR04_PEASameREA: 1, HR04_MAASamePEA: 'Y' });
  expect([record.HR04_PEACountry, record.HR04_MAACountry]).toEqual(['JP', 'JP']);
  // Without the tick the copied values stay as the address's own, so MAA keeps 10500 although null
  // was stored.
  tick('HR04_MAASamePEA', false);
  expect([record.HR04_PEAZipCode, record.HR04_MAAZipCode]).toEqual(['10500', '10500']);
});

test('without an answer no age stands beside another birth date', async () => {
  const { office, record, enter } = await open();
  await vi.waitUntil(() => record.HR09_AgeDesc);
  // Set only after the first age has come, so that just the question about the new birth date
  // fails.
  office.answer('HelpSearch/acGetEmployeeAge.ashx', () => new Response('', { status: 500 }));
  enter(record, { HR03_BirthDate: '1990-01-01' });
  // Checked without waiting: the former age has to go as soon as the date changes, not when an
  // answer or a failure arrives.
  expect(record.HR09_AgeDesc).toBe('');
});

test('an address is checked once it holds more than the default country', async () => {
  const { pickPlace, run, editor } = await open({}, {}, 'lb0039');
  expect(await run()).toBe(unchanged);
  // One post code is enough for the address to count as begun, and from then on its missing parts
  // are asked for.
  pickPlace('PEA', 'ZipCode', '74000');
  expect(await run()).toBe('E Please insert Address in Thai In Present address');
  // Index 4 is the Address tab, counted from 0 after general data, contact data, payment and
  // cards. A refusal also opens the tab that holds the gap.
  expect(editor.activeTab.value).toBe(4);
});

test('contacts take the first free number, are checked while blank, and may live with the employee', async () => {
  const { list, enter, run, sent } = await open();
  const contacts = list('EMC');
  // With the stored contact these three make four, which is the limit. The last one gets no name
  // here because it is only needed to fill the list.
  const [second, third] = [contacts.addItem(), contacts.addItem(), contacts.addItem()];
  expect(contacts.canAdd()).toBe(false);
  contacts.deleteItem(third);
  // Number 3 was freed by the deletion while 4 is still taken, so the new contact gets 3 and not
  // 5.
  expect(contacts.addItem().HR40_OrderNo).toBe(3);
  // `slice` gives a new array, so deleting rows does not disturb the loop. The stored contact and
  // the blank second one remain.
  for (const row of contacts.rows().slice(2)) contacts.deleteItem(row);
  expect(await run()).toBe('E Please insert Full name No. 2');
  enter(second, { HR40_FullName: 'Anong', HR40_Mobile: '1', HR40_Address1: 'Elsewhere', IsSameEmpAddressType: true });
  expect([await run(), second.HR40_Address1]).toEqual(['E Please insert Which address No. 2', '']);
  // The typed address was hidden by the tick, not lost: it must come back when the tick goes.
  enter(second, { IsSameEmpAddressType: false });
  expect(second.HR40_Address1).toBe('Elsewhere');
  enter(second, { IsSameEmpAddressType: true, HR40_SameEmpAddressType: picked('REG') });
  await run();
  expect(sent(path, 'EmergencyContact')).toMatchObject([
    { SDataState: 'U' },
    { SDataState: 'A', HR40_Address1: '10/1 Si Lom Road' },
  ]);
  // Only contacts were touched, so the employee's own record still goes along, but as unchanged.
  expect(sent(path, 'HR01_EmployeeInformation')[0]!.SDataState).toBe('U');
});

test('a refused or broken submit keeps the input, and a deletion undone meanwhile is none', async () => {
  const { office, record, list, enter, run, sent, buttons, editor } = await open();
  const [identity, passport] = list('Card').rows();
  // The identity card may not be deleted, the passport may.
  expect([identity, passport].map(card => list('Card').canDelete(card!))).toEqual([false, true]);
  enter(record, { HR03_LineID: 'lee' });
  list('Card').deleteItem(passport!);
  office.switches.refusal = true;
  expect(await run()).toMatch(/^E The company/);
  expect(sent(path, 'HR06_EmployeeCard').map(card => card.SDataState)).toEqual(['U', 'D']);
  Object.assign(office.switches, { refusal: false, noNetwork: true });
  // Without a network nobody knows whether the submit arrived, which is why the next attempt asks
  // before it sends again.
  expect(await run()).toMatch(/^E .*may have arrived/);

  office.switches.noNetwork = false;
  list('Card').undo(passport!);
  // `run` does not finish until that question is answered, so both are started together and
  // awaited as a pair.
  const [outcome] = await Promise.all([run(), readDialog('Send it again?', 1)]);
  expect(outcome).toMatch(/^S/);
  // An earlier attempt sent the passport as `D`. After the undo it must go as `U`, with no trace
  // of the deletion.
  expect(sent(path, 'HR06_EmployeeCard').map(card => card.SDataState)).toEqual(['U', 'U']);
  expect([buttons(), editor.isLocked.value]).toEqual(['', true]);
  // Approving the request in the simulated office shows that the input reached the profile as it
  // was entered.
  requestStore(office).decide(requestStore(office).requestsOf('10010', 'INF')[0]!, true);
  expect(profileOf(office, '10010').information[0]!.HR03_LineID).toBe('lee');
});

test('a pending request is locked, gets no defaults, and goes back as it came', async () => {
  const stored = { HR01_NewEffectiveDate: '', HR04_MAACountry: '', HR03_Mobile: '' };
  const { record, editor, buttons, run, sent } = await open(stored, {}, 'lb0018');
  expect([buttons(), editor.isLocked.value]).toEqual(['RQC', true]);
  // The choice is put in with its name, as the form does when it names codes, yet below it has to
  // leave as the bare `TH`.
  record.HR01_Race = picked('TH');
  expect(await run('RQC')).toMatch(/^S/);
  expect(sent(path, 'HR01_EmployeeInformation')).toMatchObject([{ ...stored, HR01_Race: 'TH' }]);
  // The rows of a pending request keep the states they came with instead of being compared afresh.
  expect(sent(path, 'EmergencyContact').map(row => row.SDataState)).toEqual(['D', 'A']);
});

test('the approver decides until a decision is taken', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  // Each decision takes the next summary: the first is refused and leaves both buttons standing,
  // the second succeeds and removes them.
  const summaries = ['E', 'S'];
  const $callback: ApprovalCallback = (_, done) => done({ Summary: summaries.shift() });
  const handOver = { HR01_EmployeeID: '10018', modeGet: true, isEssApproval: true, $callback };
  bendReplies<{ transaction: OpenRecord[] }>(path, ({ transaction }) => (transaction[0]!.HR60_Status = 'QC'));
  const { editor, buttons, run } = await visitEditor(office, CtrlPersonalEditor, handOver);
  expect(editor.isLocked.value).toBe(true);
  expect(office.sent(path)[0]!.body).toMatchObject({ IsApprove: 'true', TransactionID: '', ScreenCode: 'EHRM000093' });
  await run('APR');
  expect(buttons()).toBe('REJ APR');
  await run('APR');
  expect(buttons()).toBe('');
});

test.each([
  ['approved', (requests: RequestStore, request: CompanyRequest) => requests.decide(request, true)],
  ['withdrawn', (_: RequestStore, request: CompanyRequest) => (request.status = 'C')],
])('a change that has been %s meanwhile is not offered to the approver again', async (_, change) => {
  const office = await connectOffice({ signedInAs: 'manager' });
  const requests = requestStore(office);
  const handOver = { HR01_EmployeeID: '10018', modeGet: true, isEssApproval: true };
  const { buttons } = await visitEditor(office, CtrlPersonalEditor, handOver);
  expect(buttons()).toBe('REJ APR');
  // This happens outside the editor, which finds out when the approver returns and then has to
  // withdraw its buttons.
  change(requests, requests.requestsOf('10018', 'INF')[0]!);
  comeBack();
  await readDialog('no longer waits for your decision');
  expect(buttons()).toBe('');
});

test('an approver who comes back decides at once, also when what stands today cannot be loaded again', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  const decided = vi.fn();
  // `shown` is what the editor hands over as displayed, and `isSure` tells whether the decision
  // may go ahead on it.
  const $callback: ApprovalCallback = async (_, __, shown) => decided(await isSure(shown!));
  const handOver = { HR01_EmployeeID: '10018', modeGet: true, isEssApproval: true, $callback };
  const { editor } = await visitEditor(office, CtrlPersonalEditor, handOver);
  // Set after the visit, so the first profile did load and only the reload fails. The editor then
  // falls back on the profile it kept.
  office.answer('K5/SysHandler/MobileEmpProfile.ashx', () => new Response('', { status: 500 }));
  comeBack();
  await editor.btnCommand('APR');
  await vi.waitFor(() => expect(decided).toHaveBeenCalledWith(true));
});

test('the approver sees which account is to go, and where else something changes', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  const handOver = { HR01_EmployeeID: '10018', HR01_EmployeeName: 'Ratchanee', modeGet: true, isEssApproval: true };
  const { editor, form, fieldOf, record } = await approve(handOver);
  const changedTabs = () =>
    form()
      .tabs.filter(isTabChanged)
      .map(({ key }) => key);
  // Names for the codes are fetched without holding up the form, and the bank can be compared by
  // name only once they are there.
  await vi.waitUntil(() => isLookupValue(record().PY20_BankCode));
  expect(changedTabs()).toEqual(['PersonalContact', 'PaymentMethod', 'EMC']);
  const { formerOf } = form().tabs.find(({ key }) => key === 'PaymentMethod')!.part!;
  const formers = ['PY20_BankCode', 'PY30_AccountCode', 'PY30_AccountType'].map(name =>
    formerOf!(fieldOf(record(), name)),
  );
  // The profile holds no type of account, so there is no former value to show for it.
  expect(formers).toEqual(['Riverside Bank', '1234510018', undefined]);
  expect(editor.employee).toMatchObject({ modelValue: '10018', name: 'Ratchanee' });

  // This is the former number 1234510018 with hyphens, so it no longer counts as replaced. The tab
  // stays marked because the bank still differs.
  record().PY30_AccountCode = '123-4-51001-8';
  record().HR04_REAAddressI1 = record().HR04_REAAddressL1 = '7 Harbour Lane';
  expect([formerOf!(fieldOf(record(), 'PY30_AccountCode')), changedTabs()]).toEqual([
    undefined,
    ['PersonalContact', 'PaymentMethod', 'Address', 'EMC'],
  ]);

  office.answer('K5/SysHandler/MobileEmpProfile.ashx', () => new Response('', { status: 500 }));
  const alone = await approve(handOver);
  // Without a profile neither fields nor addresses can be compared. The tab still marked is a
  // list, whose rows carry their own state.
  expect([alone.editor.load.state.value, alone.form().tabs.filter(isTabChanged).length]).toEqual(['ready', 1]);

  async function approve(params: object) {
    const visit = await visitEditor(office, CtrlPersonalEditor, params);
    return { ...visit, record: () => visit.form().addresses.record };
  }
});

/**
 * This is the 1234510018 of the request with hyphens. The numbers agree, so the cases that vary
 * only the bank's name test nothing else.
 */
const account = (PY20_BankDesc: string | null) => ({ PY20_BankDesc, PY30_AccountCode: '123-4-51001-8' });

// After the expected tabs, a row gives what the request and then the profile hold beyond the
// common data. A column left out becomes an empty object, but null stays null: nothing is spread
// into the reply, and the profile counts as not loaded.
test.each<[string, expected: string[], asked?: OpenRecord, today?: object | null]>([
  ['nothing, though the list of banks names their codes', []],
  ['an account', ['PaymentMethod'], { PY30_AccountCode: '520044447777' }],
  ['a post code', ['Address'], { HR04_REAZipCode: '74000' }],
  ['the second line of an address', ['Address'], { HR04_REAAddressL2: 'Floor 3' }],
  ['the first account', ['PaymentMethod'], {}, { Payment: null }],
  [
    'the account that the profile lists second',
    [],
    {},
    { Payment: [{ PY30_AccountCode: '1' }, account('RIVERSIDE BANK')] },
  ],
  ['a bank that the profile writes in Thai', [], {}, { Payment: [account('ธนาคารริเวอร์ไซด์')] }],
  ['a bank that it does not write at all', [], {}, { Payment: [account(null)] }],
  [
    'the bank, whose code is a number',
    ['PaymentMethod'],
    { PY20_BankCode: picked('014', { Desc: 'ธนาคารกล้วยไม้' }) },
    { Payment: [account('ธนาคารริมน้ำ')] },
  ],
  ['something that nobody can tell', [], { PY30_AccountCode: '1' }, null],
])('a waiting request changes %s', async (_, expected, asked = {}, today = {}) => {
  const office = await connectOffice({ signedInAs: 'manager' });
  const information = { PY20_BankCode: 'RVB', PY30_AccountCode: 1234510018, HR04_REAAddressL1: '1 Rama Road' };
  office.answer(path, () => ({
    data: { HR01_EmployeeInformation: [{ ...information, HR04_REAZipCode: '10500', HR04_PEASameREA: 1, ...asked }] },
    transaction: null,
  }));
  // The profile has each address as one text, the request has it in fields. `1 Rama Road` and
  // 10500 occur in that text, 74000 and `Floor 3` do not.
  office.answer('K5/SysHandler/MobileEmpProfile.ashx', () => ({
    ...(today && {
      Payment: [account('Riverside Bank')],
      Addr: ['Registered address', 'Living address'].map(HR04_AddressTypeDesc => ({
        HR04_AddressTypeDesc,
        HR04_AddressDetail: '1 Rama Road, Bangkok 10500',
      })),
      MovementFieldConfig: [{ HR55_FieldName: 'PaymentMethod', HR55_isVisible: 'Y' }],
      ...today,
    }),
    Information: null,
  }));
  const { editor, form } = await visitEditor(office, CtrlPersonalEditor, {
    HR01_EmployeeID: '10018',
    isEssApproval: true,
  });
  const { record } = form().addresses;
  // Codes are named only where there is a profile to compare with, so without one there is nothing
  // to wait for.
  await vi.waitUntil(() => isLookupValue(record.PY20_BankCode) || !today);
  const changed = form().tabs.filter(isTabChanged);
  expect(changed.map(({ key }) => key)).toEqual(expected);
  expect(form().caution).toMatch(
    today ? /look at every tab: some/ : /could not be loaded, so please look at every tab/,
  );
  // The editor opens at the first changed tab, or at the first tab if none is marked.
  expect(form().tabs[editor.activeTab.value]!.key).toBe(expected[0] ?? 'GeneralInfo');
  // Nor is a day made up, though no status has come.
  expect(record.HR01_NewEffectiveDate).toBeUndefined();
});

test.each<[string, record: OpenRecord, formers: (string | undefined)[]]>([
  [
    'another number at the bank that the profile lists second',
    { PY20_BankCode: picked('RVB', { Desc: 'Riverside Bank' }), PY30_AccountCode: '3' },
    [undefined, '2'],
  ],
  ['cash in place of an account', { PY20_BankCode: '', PY30_AccountCode: '' }, ['Orchid Savings Bank', '1']],
])('%s replaces just that', (_, record, formers) => {
  const profile = prepareData({
    Payment: ['Orchid Savings Bank', 'Riverside Bank'].map((PY20_BankDesc, index) => ({
      PY20_BankDesc,
      PY30_AccountCode: index + 1,
    })),
  });
  // RVB matches the second account by name, so 3 replaces 2 and the bank counts as kept. With both
  // fields empty the first account is what goes: its bank and its number 1.
  const { formerOf } = compareWith(profile, record)!;
  const kinds = { PY20_BankCode: 'lookup', PY30_AccountCode: 'masked' } as const;
  expect(Object.entries(kinds).map(([name, kind]) => formerOf({ name, kind, label: '' }))).toEqual(formers);
});

test('nothing is loaded without the menu, and no form shown without the layout of addresses', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  await visitEditor(office, CtrlPersonalEditor, { screencode: 'EHRM000001' });
  expect(openDialogs[0]!.content).toMatchObject({ message: 'You have no access for this menu.' });
  // The missing menu is found out before anything is asked of the handler, so no request may have
  // been sent.
  expect([said(), office.sent(path)]).toEqual(['', []]);

  office.answer('K5/SysHandler/MobileZAddress.ashx', () => new Response('', { status: 500 }));
  const { editor, buttons } = await visitEditor(office, CtrlPersonalEditor);
  expect([editor.load.state.value, editor.form.value, buttons()]).toEqual(['failed', undefined, '']);
});

// The three spell the same midnight: the last lies 25200000 ms, or 7 hours, before the second,
// which is what its offset of +0700 makes up for.
test.each(['1900-01-01T00:00:00', '/Date(-2208988800000)/', '/Date(-2209014000000+0700)/'])(
  '%s, of 1900, is no date either, but holds nobody up who cannot know the right one',
  async none => {
    const { record, run } = await open({ HR01_NewEffectiveDate: none, HR03_BirthDate: none });
    // The effective date is replaced by today's, while the birth date stays as it came and does
    // not stop the submit.
    expect([record.HR01_NewEffectiveDate, record.HR03_BirthDate]).toEqual([expect.stringMatching(/^2\d{3}-/), none]);
    expect(await run()).toMatch(/^S /);
  },
);

// Unlike the dates of 1900, these make a birth date count as missing, so the submit is refused.
test.each(['/Date(-62135596800000)/', '0001-01-01T00:00:00'])('%s is no date: filled in, or missed', async none => {
  const { record, run } = await open({ HR01_NewEffectiveDate: none, HR03_BirthDate: none });
  expect(record.HR01_NewEffectiveDate).toMatch(/^2\d{3}-/);
  expect(await run()).toBe('E Please insert Date of birth');
});
