/*
 * Tests the document request screen against a simulated back office: which rows and required
 * fields a type's flags bring, how replies lock the screen, what is sent, and what a change of
 * field clears. Most tests prepare the office first, open the screen through `open`, which waits
 * for the setup to load, and then run a command or change a field. The last two mount components,
 * to see the texts on the page.
 */
import { connectOffice } from '../../../../tests/unit/office';
import { picked, readMessages, untilLoaded, visit } from '../../../../tests/unit/screens';
import { messageList } from '@sandbox/replies';
import { expect, onTestFinished, test, vi } from 'vitest';
import { createApp } from 'vue';
import { AppRoot } from '@/AppRoot';
import FieldFacts from '@/requests/fields/FieldFacts.vue';
import { CtrlDocumentRequest, type DocumentRequestParams } from './CtrlDocumentRequest';
import DocumentRequest from './documentRequest.vue';
import { documentRequestPath } from './request/setup';

async function open(params?: DocumentRequestParams) {
  const screen = visit(() => CtrlDocumentRequest(params));
  await untilLoaded(screen.setup);
  return screen;
}

/** A back office with one type of these flags, whose commands get `reply`. */
async function withFlags(
  flags: string,
  { knowsDisease = true, Master = {}, reply = {} as object, encodes = false } = {},
) {
  const office = await connectOffice({ signedInAs: 'employee' });
  // The diseases are known to the screen through `PropertiesInfo`, so null stands for an office
  // without them. `Unknown: null` is there to show what becomes of a null field on its way back.
  const setup = {
    PropertiesInfo: knowsDisease ? { HR46_Disease: 'x' } : null,
    Model: { Master: { HR46_DocumentType: 'X', HR01_EmployeeID: '10010', Unknown: null, ...Master }, Detail: null },
    MetaData: {
      DocumentType: [{ CM04_GeneralCode: 'X', CM04_Extra1: flags }],
      CheckSpecialChar: [{ CheckSpecialChar: encodes }],
    },
  };
  // Loading and commands share one path. Only a command carries the field `data`, so its presence
  // decides between the setup and `reply`.
  office.answer(documentRequestPath, call => (call.field('data') ? reply : setup));
  return office;
}

const sent = messageList('S', 'Sent');

// prettier-ignore
test.each([
  ['L', true, 'Document language', 'Please insert Document language'],
  ['C', true, 'Country', 'Please insert Country'],
  ['e', true, 'Embassy country', 'Sent'],
  ['D', true, 'Date range,Date range to', 'Please insert Date range - Date range to'],
  ['H', false, 'Hospital', 'Please insert Hospital'],
  ['O', true, 'Hospital', 'Please insert Hospital'],
  ['OI', false, '', 'Sent'],
  ['I', true, 'Disease', 'Please insert Disease'],
  ['t', true, 'Required visit date', 'Please insert Required visit date'],
  ['R', true, 'Reason', 'Please insert Reason'],
  ['W', true, 'Warrantee name,Gender', 'Sent'],
  ['aS', true, 'Accommodation', 'Sent'],
])('the flags %s (diseases known: %s) show "%s"', async (flags, knowsDisease, labels, said) => {
  await withFlags(flags, { knowsDisease, reply: sent });
  const screen = await open();
  // The rows and the warrantee's rows are joined into one text, so both the labels and their order
  // are compared; no rows at all give an empty text.
  expect(String([...screen.rows.value, ...screen.warrantee.value].map(({ label }) => label))).toBe(labels);
  await screen.btnCommand('SUB');
  expect(readMessages()).toEqual([said]);
});

// `Summary` contradicts the lists on purpose: "E" with a warning still locks, and "S" with an
// error does not. The last reply has no lists at all and must not count as success, though one
// message is still shown.
test.each([
  [{ ...messageList('W', 'Late'), Summary: 'E' }, true],
  [messageList('I', 'Noted'), true],
  [{ ...messageList('E', 'No'), Summary: 'S' }, false],
  [{ Summary: 'S' }, false],
])('the lists of a reply decide whether the screen locks (%#)', async (reply, locks) => {
  await withFlags('', { reply });
  const screen = await open();
  await screen.btnCommand('SUB');
  expect([screen.DisableContent.value, readMessages().length]).toEqual([locks, 1]);
});

// The flags ask for a language and a date range that the record lacks, yet the deletion goes out,
// because a request with a status is no longer open for input. The null field comes back as an
// empty text instead of being dropped. Without a family code the stored request opens with the
// warrantee kind "OTH".
test('a sent request can be deleted whatever it lacks, and travels back whole', async () => {
  const office = await withFlags('LD', { Master: { HR46_Status: 'QC' }, reply: sent });
  const screen = await open({ transactionID: 'T1', type: 'X', modeGet: true });
  expect([screen.buttons.value, screen.warranteeType.value]).toEqual([
    [{ command: 'DEL', text: 'Cancel cancellation', look: 'soft' }],
    'OTH',
  ]);
  await screen.btnCommand('DEL');
  expect(JSON.parse(office.sent(documentRequestPath).at(-1)!.field('data')).Model.Master).toMatchObject({
    Unknown: '',
  });
});

// `encodeURI` turns the blanks into %20 and the percent sign into %25 but leaves "+" and "&"
// alone; the plus sign is then replaced by %2B, which gives the text expected here.
test('a plus sign survives the encoding that a company asks for', async () => {
  const office = await withFlags('', { Master: { HR46_RequestedRemark: 'A+ & 50 %' }, reply: sent, encodes: true });
  await (await open()).btnCommand('SUB');
  expect(office.sent(documentRequestPath).at(-1)!.field('data')).toContain('A%2B%20&%2050%20%25');
});

test('only a new choice of the user clears, and a later visit starts afresh without asking', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  office.switches.noNetwork = true;
  // An opening without a network leaves the setup unloaded, and so no buttons. The next opening
  // must recover from that.
  expect((await open()).buttons.value).toEqual([]);
  office.switches.noNetwork = false;
  const { record, changed } = await open();
  Object.assign(record.value, { HR46_WarranteeName: 'Ploy', HR46_RequestedRemark: 'Soon', HR46_SpecifyReason: 'Why' });
  // The new value is a picked entry and the former one a bare code, but both name 10010, so
  // nothing is cleared.
  changed('HR01_EmployeeID', picked('10010'), '10010');
  expect(record.value.HR46_WarranteeName).toBe('Ploy');
  // Another employee takes only the warrantee's fields along; the remark stays.
  changed('HR01_EmployeeID', picked('10011'), '10010');
  expect(record.value).toMatchObject({ HR46_WarranteeName: '', HR46_RequestedRemark: 'Soon' });
  // A new document type clears the remark too, while the specified reason is left as it was.
  changed('HR46_DocumentType', picked('WORK'), '');
  expect(record.value).toMatchObject({ HR46_RequestedRemark: '', HR46_SpecifyReason: 'Why' });

  // The edits of the earlier visit must not reach this one, although it uses the setup that was
  // already loaded: the count of calls stays at one.
  expect((await open()).record.value.HR46_SpecifyReason).toBeNull();
  expect(office.sent(documentRequestPath)).toHaveLength(1);
  // A setup is kept for one language, so after the switch the next opening has to ask again.
  AppRoot.Lang = 'th-TH';
  await open();
  expect(office.sent(documentRequestPath)).toHaveLength(2);
});

// The lookup finds nobody for the stored code. The page must still show a name and keep the code
// in the record, since the employee is a required field and sending would otherwise be refused.
test('a request stays that of its employee when the lookup cannot name him', async () => {
  const office = await withFlags('', { reply: sent });
  const namesOf = 'HelpSearch/AutoCompleteMultipleValue.ashx';
  office.answer(namesOf, () => []);
  const app = createApp(DocumentRequest);
  const page = document.createElement('div');
  app.mount(page);
  onTestFinished(() => (app.unmount(), void readMessages()));
  await vi.waitFor(() => expect(office.sent(namesOf).map(call => call.field('Code'))).toContain('10010'));
  await vi.waitFor(() => expect(page.querySelector('.lookup-person')!.textContent).toContain('Malee Thongdee'));
  page.querySelector<HTMLElement>('.request-buttons .btn:last-child')!.click();
  await vi.waitFor(() => expect(readMessages()).toEqual(['Sent']));
});

// The three forms are a bare day, a day with a time, and a millisecond count in `/Date(...)/`. The
// count is made from local midnight, so the expected day holds in whichever time zone the test
// runs.
test.each(['2024-01-25', '2024-01-25T00:00:00', `/Date(${new Date(2024, 0, 25).getTime()})/`])(
  'a sent request shows its date %s as a day',
  HR46_AsOfDate => {
    const fields = [{ name: 'HR46_AsOfDate', kind: 'date', label: '' }];
    const page = document.createElement('div');
    createApp(FieldFacts, { fields, record: { HR46_AsOfDate } }).mount(page);
    expect(page.textContent).toBe('25.01.2024');
  },
);
