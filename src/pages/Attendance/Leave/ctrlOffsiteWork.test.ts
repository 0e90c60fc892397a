import { dayAfter } from '@sandbox/company/days';
import { requestStore } from '@sandbox/company/requests';
import { beforeEach, expect, test, vi } from 'vitest';
import { closePopups } from '@/core/screens/popups';
import type { StateParams } from '@/core/screens/states';
import { findMissing } from '@/requests/requiredItems';
import { monday } from '../../../../tests/unit/attendance';
import { amendGet } from '../../../../tests/unit/line';
import { connectOffice, type Office } from '../../../../tests/unit/office';
import { visit } from '../../../../tests/unit/screens';
import { ctrlOffsiteWork } from './ctrlOffsiteWork';

const handler = 'ESS/ETime/Hospital/CalendarDataprovider.aspx';
const [first, second] = [monday, dayAfter(monday)];

beforeEach(() => closePopups());

async function open(params: StateParams, prepare?: (office: Office) => unknown) {
  const office = await connectOffice({ signedInAs: 'employee' });
  // Answers and filed requests must be in place before the visit, as the form begins to load with
  // it.
  prepare?.(office);
  const request = visit(() => ctrlOffsiteWork(params));
  // With a sent request on the same day, the last slide is the new one, which need not be the
  // slide in view.
  const form = request.slides.value.at(-1)!;
  // Both are needed: while no type is chosen, `isCounting` does not wait for the record.
  const settled = () =>
    vi.waitFor(() => expect([form.loaded.state.value, form.isCounting.value]).toEqual(['ready', false]), 3000);
  await settled();
  return {
    office,
    request,
    form,
    settled,
    buttons: () => request.buttons.value.map(({ command }) => command).join(' '),
    // Reads the latest call only, so it belongs right after the command whose data is checked.
    posted: () => JSON.parse(decodeURIComponent(office.sent(handler).at(-1)!.field('data'))),
  };
}

const view = (transactionID: string) => ({ effectiveDate: first, params: { modeGet: true, transactionID } });

/**
 * Files a sent request by day over both days, which the tests find again by its ID "TWO".
 */
function fileTwoDays(office: Office) {
  const record = { OWType: 'WFH01', DateFrom: first, DateTo: second, OWBaseType: 'D' };
  const filed = { id: 'TWO', kind: 'OFFS', employeeId: '10010', dates: [first, second], record };
  requestStore(office).submit({ ...filed, title: ['', ''] });
}

test('a new one is chosen from tiles, and goes out under its own field names', async () => {
  const { office, request, form, settled, posted } = await open({ effectiveDate: [first] });
  expect(form.types.value.map(({ IconName }) => IconName)).toEqual([
    'emojiWFH',
    'emojiOffsitework',
    'emojiOffsitework',
  ]);
  form.selectedOWType('VISIT');
  // The type's rules must have come first, as they replace a base type that they do not allow.
  await settled();
  // Half a day needs a session: "W" is none of the company's codes, so the form takes "F", and the
  // unit becomes 0.5.
  form.selectedOWBaseType('S');
  form.leave.LVRemark = 'Two shops';
  await settled();
  await request.btnCommand('SUB');
  expect(posted()).toMatchObject({
    Mode: 'OW',
    OWType: 'VISIT',
    OWBaseType: 'S',
    OWSessionType: 'F',
    OWRemark: 'Two shops',
    OWIsRequireRemark: true,
    OWMinutesLimited: '30',
    OWUnit: 0.5,
    OffsUnit: '0.5 days and 0 hours',
    OWCheckedDeclaration: false,
  });
  // Names that belong to a leave's record. Only the two below may go out unchanged; the others
  // must have been renamed or left out.
  const ofLeave = /^(LV|BaseType|SessionType|RefDate|LeaveUnit|hasRequiredDoc|requiredDoc)/;
  expect(Object.keys(posted()).filter(name => ofLeave.test(name))).toEqual(['LVEmpInformation', 'LVCantRequestLeave']);
  // `param4` would hold the period, which only a leave sends along to look up its reasons.
  expect(form.searches.value.reason).not.toHaveProperty('param4');
  expect(requestStore(office).waitingFor('10005', 'OFFS')[0]?.dates).toEqual([first]);
});

test.each([
  [[first], undefined],
  [[first, second], 'Attachment'],
])('the need for a document follows the unit: %j', async (effectiveDate, asked) => {
  const { form, settled } = await open({ effectiveDate });
  form.selectedOWType('COURSE');
  await settled();
  // `findMissing` gives nothing for one day, which stays below the type's limit for a document;
  // two days reach it.
  expect([form.leave.MultiDates, findMissing(form.requiredItems())?.label]).toEqual([effectiveDate.join(), asked]);
});

test("the record's own type is taken while none is chosen, and an earlier day leaves no range behind", async () => {
  // This reply names a type but offers no list, and the form must cope with both.
  const { form, settled } = await open({ effectiveDate: [second] }, office =>
    office.answer(handler, call =>
      call.field('saction') === 'get' ? [{ OWType: 'WFH01', OWReasonType: null }] : null,
    ),
  );
  expect([form.leave.LVType, form.leave.BaseType]).toEqual(['WFH01', 'D']);
  form.selectedOWType('VISIT');
  // The request began on the second day. Were its last day kept, as for a leave, the period would
  // run from the first day to the second.
  form.chooseDates(first);
  await settled();
  expect(form.leave).toMatchObject({ LVType: 'VISIT', DateFrom: first, DateTo: first });
});

test('a sent one keeps its type and its own period', async () => {
  const { request, form, buttons, posted } = await open(view('TWO'), fileTwoDays);
  // Both calls are ignored, since the type of an existing request is locked.
  form.selectedOWType('VISIT');
  form.selectedOWBaseType('S');
  expect([form.typeName.value, buttons()]).toEqual(['Work from home', 'APY2 SAVE']);
  await request.btnCommand('SAVE');
  expect(posted()).toMatchObject({ OWType: 'WFH01', OWBaseType: 'D', DateFrom: first, DateTo: second, OWStatus: 'P' });
});

test('a sent one names its type also where the code comes as a number', async () => {
  const { form } = await open(view('TWO'), office => {
    fileTwoDays(office);
    // The code is the number 7 in the record and in the list; both are turned into the text "7"
    // before they are compared.
    amendGet({ OWType: 7, OWReasonType: [{ Code: 7, Desc: 'Trade fair' }] });
  });
  expect(form.typeName.value).toBe('Trade fair');
});

test("the leave's fields in its record are not its own, and travel back as they came", async () => {
  const { request, form, buttons, posted } = await open(view('TWO'), office => {
    fileTwoDays(office);
    // The reply holds a leave's values beside the request's own. The type, base type and buttons
    // must still follow the OW fields, here "WFH01", "D" and status "P".
    amendGet({ LVType: null, LVStatus: 'A', BaseType: 'H' });
  });
  expect([form.typeName.value, buttons()]).toEqual(['Work from home', 'APY2 SAVE']);
  await request.btnCommand('SAVE');
  expect(posted()).toMatchObject({ OWType: 'WFH01', OWStatus: 'P', OWBaseType: 'D', LVType: '', LVStatus: 'A' });
});

test("a type's own last day goes with the type, and takes nobody away from a sent request", async () => {
  const { request, form, settled } = await open({ effectiveDate: [first] }, office => {
    fileTwoDays(office);
    // Only COURSE has a last day of its own; for other types the empty list makes the first day
    // the last one too.
    office.answer('HelpSearch/acLeaveDefaultEndDate.ashx', call =>
      call.field('LeaveCode') === 'COURSE' ? [{ Desc: second }] : [],
    );
  });
  form.selectedOWType('COURSE');
  await settled();
  // The new request now reaches the second day, yet the slide in view is still the sent one.
  expect([form.leave.DateTo, request.slide.value.transId]).toEqual([second, 'TWO']);
  // Choosing another type first sets the period back to the picked day. Otherwise the second day
  // would stay, and no new last day would be asked for.
  form.selectedOWType('VISIT');
  await settled();
  expect(form.leave.DateTo).toBe(first);
});

test('saving takes the right to submit', async () => {
  const { form, buttons } = await open(view('TWO'), office => {
    fileTwoDays(office);
    // SAVE and APY2 are granted but SUB is not, so the save button is gone and the attachment,
    // which needs SAVE or SUB on offer, is locked.
    office.answer('ESS/ETime/Hospital/MyCalendar.aspx', () => ({ AccessRight: { OW: { SAVE: true, APY2: true } } }));
  });
  expect([buttons(), form.isReadonly.value.attachment]).toEqual(['APY2', true]);
});
