/*
 * Mounts form rows on a reactive record in the test document, works them through clicks and input
 * events, and checks what the record then holds, what is drawn and which changes are told. `show`
 * builds a single row and returns its record with the log of changes; cases that need several rows
 * or another component go through `mount` directly. The office is connected anew before each test.
 * Tests that need answers of their own set them before mounting, so that the first question
 * already gets them.
 */
import { createApp, h, nextTick, reactive, ref, type VNode } from 'vue';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import AddressBlock, { type AddressRecord } from '@/controls/address/AddressBlock.vue';
import NumberStepper from '@/controls/choices/NumberStepper.vue';
import { acGetCode } from '@/core/values/lookupValues';
import { connectOffice } from '../../../tests/unit/office';
import { findMissing } from '../requiredItems';
import { requiredItemsOf, type FieldDescriptor, type OpenRecord } from './descriptor';
import type { FieldKind } from './meaning';
import FieldFacts from './FieldFacts.vue';
import FieldRow from './FieldRow.vue';

let office: Awaited<ReturnType<typeof connectOffice>>;
beforeEach(async () => {
  office = await connectOffice({ signedInAs: 'manager' });
});

const resolvePath = 'HelpSearch/AutoCompleteMultipleValue.ashx';
/**
 * The `!` only quiets the type: without a match this gives null, which the waiting callers rely on
 * to try again. With several matches the first in the document counts.
 */
const find = <Found extends HTMLElement>(selector: string) => document.querySelector<Found>(selector)!;
/**
 * The suffix lands at the end of the whole selector, so in a list with commas it would cover only
 * the last part.
 */
const tap = async (selector: string) => (await vi.waitUntil(() => find(`${selector}:not(:disabled)`), 2000)).click();

function mount(render: () => VNode | VNode[]): void {
  const app = createApp(render);
  app.mount(document.body.appendChild(document.createElement('div')));
  // Works only while a test is running. Vue takes out its own nodes first; emptying the body then
  // removes the container, which `unmount` leaves behind.
  onTestFinished(() => {
    app.unmount();
    document.body.innerHTML = '';
  });
}

/** `changes` notes each change with what the record held at that moment. */
function show(field: Omit<FieldDescriptor, 'name' | 'label'>, value: unknown) {
  const record = reactive<OpenRecord>({ value });
  const changes: unknown[][] = [];
  // `record.value` is read at the moment of the call, so a third entry equal to the first shows
  // that the record was written before the change was told.
  const onChange = (now: unknown, former: unknown) => changes.push([now, former, record.value]);
  const described = { name: 'value', label: 'Field', ...field };
  mount(() => h(FieldRow<OpenRecord>, { field: described, record, onChange }));
  return { record, changes };
}

async function type(text: string, caret = text.length): Promise<HTMLInputElement> {
  const input = find<HTMLInputElement>('input');
  input.value = text;
  // Setting `value` from a script moves the caret and fires no event. The caret is therefore
  // placed afterwards, and before the event whose handler may read it.
  input.setSelectionRange(caret, caret);
  input.dispatchEvent(new Event('input'));
  await nextTick();
  return input;
}

test('a code that gets its name is no change; a pick and Clear are', async () => {
  const { record, changes } = show(
    { kind: 'lookup', settings: { helpCode: 'LVEMP00002', xmlParam: '10010', clearable: true } },
    'SICK',
  );
  await vi.waitFor(() => expect(record.value).toContain('Sick leave'));
  expect(changes).toEqual([]);
  await tap('.popup-block');
  await tap('.btnClear');
  // However the two taps on Clear are taken, the log below must hold just one entry for them.
  await tap('.btnClear');
  await tap('.choice-row:not(:first-child)');
  const picked = acGetCode(record.value);
  expect(picked).not.toBe('');
  // Compared by code, as the record may hold the code together with its name.
  expect(changes.map(change => change.map(acGetCode))).toEqual([
    ['', 'SICK', ''],
    [picked, '', picked],
  ]);
});

test('a code that came as a number is the choice that it stands for', () => {
  const choices = ['0', '1'].map(value => ({ value, text: value }));
  // The record holds the number 1 and the choices the texts '0' and '1', so a strict comparison
  // would tick neither.
  show({ kind: 'radio', settings: { choices } }, 1);
  const chosen = [...document.querySelectorAll('[role=radio]')].map(choice => choice.getAttribute('aria-checked'));
  expect(chosen).toEqual(['false', 'true']);
});

test('a date stays as it came through an untouched Done; a cleared one is a change', async () => {
  const { record, changes } = show({ kind: 'date', settings: { clearable: true } }, '04/03/2026');
  await tap('.popup-block');
  await tap('.btnDone');
  // Waits until the sheet counts as closed, so that a write made by Done or while closing is not
  // missed.
  await vi.waitFor(() => expect(find('.popup-block').getAttribute('aria-expanded')).toBe('false'), 2000);
  expect([record.value, changes]).toEqual(['04/03/2026', []]);
  await tap('.popup-block');
  await nextTick();
  // Vue keeps a leaving element in the document until its transition ends. Without the `:not`, the
  // tap could hit the sheet closed before.
  await tap('.layer:not(.layer-leave-active) .btnClear');
  await tap('.layer:not(.layer-leave-active) .btnDone');
  expect(changes).toEqual([['', '04/03/2026', '']]);
});

/**
 * Shared with the last test, where the record's 'M' must be read as "Male".
 */
const choices = [{ value: 'M', text: 'Male' }];
// Each row gives the kind, its settings, the selectors tapped in turn and the value expected. For
// an amount, Done alone turns the empty text into '0.00' and counts as a change, unlike an
// untouched Done on a date.
test.each([
  ['radio', { choices }, ['[role=radio]'], 'M'],
  ['dropdown', { source: choices }, ['.popup-block', '.choice-row'], 'M'],
  ['amount', {}, ['.popup-block', '.btnDone'], '0.00'],
  ['toggle', {}, ['[role=switch]'], true],
  ['check', {}, ['[role=checkbox]'], true],
] as const)('a %s tells the change once', async (kind, settings, taps, value) => {
  const { changes } = show({ kind, settings }, '');
  for (const selector of taps) await tap(selector);
  await vi.waitFor(() => expect(changes).toEqual([[value, '', value]]), 2000);
});

test('a code that the list does not know stays, is shown, and is asked for again with another parameter', async () => {
  office.answer(resolvePath, call => (call.field('Param1') === 'TH' ? [{ Code: 'A', Desc: 'Alpha' }] : []));
  const { record } = show(
    { kind: 'lookup', settings: (row: OpenRecord) => ({ multiple: true, param1: row.land }) },
    'A,B',
  );
  await vi.waitFor(() => expect(find('.popup-text').textContent).toBe('A\nB'));
  expect(record.value).toBe('A,B');
  // `land` is not on the record at first. The reactive proxy tracks the missing key too, so adding
  // it lets the settings function run again with 'TH'.
  record.land = 'TH';
  await vi.waitFor(() => expect(find('.popup-text').textContent).toBe('Alpha\nB'));
});

test('a record that arrives after its form is resolved with its own parameters, once', async () => {
  office.answer('K5/SysHandler/MobileZAddress.ashx', () => ({ data: { ShowCountry: true, ShowState: true } }));
  // The country is named by its own code, the state only when asked for with 'TH' as its
  // parameter. A state asked for without its country would stay unnamed.
  office.answer(resolvePath, call =>
    call.field('Code') === 'TH' || call.field('Param1') === 'TH' ? [{ Code: call.field('Code'), Desc: 'Named' }] : [],
  );
  const address = ref<AddressRecord>({});
  const resource = { ZipCode: '', SameAsRegisterAddress: '' };
  // No update listener is passed, so the names found have to be written into the object itself,
  // which `ref` makes deeply reactive.
  mount(() => h(AddressBlock, { resource, modelValue: address.value }));
  await vi.waitUntil(() => find('.lookup'));
  address.value = { HR04_REACountry: 'TH', HR04_REAState: 'C' };
  await vi.waitFor(() => expect(address.value.HR04_REAState).toContain('Named'));
  // One question for the country and one for the state. Asking for the state too early would add a
  // third.
  expect(office.sent(resolvePath)).toHaveLength(2);
});

// The columns are the stored value, the text and caret after typing, then the value held, the text
// shown and the caret. The mask takes ten digits. In '1923-4-56789-0' the 9 is an eleventh, so it
// is dropped and the caret goes back from 2 to 1. A stored number of twelve digits may shrink to
// eleven but not grow to thirteen.
test.each([
  ['puts separators in', '', '1234', 4, '123-4', '123-4', 5],
  ['takes Thai digits', '123', '123๔', 4, '123-4', '123-4', 5],
  ['refuses a letter', '123', '123a', 4, '123', '123', 3],
  ['refuses a digit too many', '1234567890', '123-4-56789-01', 14, '1234567890', '123-4-56789-0', 13],
  ['pushes no digit out', '1234567890', '1923-4-56789-0', 2, '1234567890', '123-4-56789-0', 1],
  ['keeps the caret in the middle', '123-4-5', '1293-4-5', 3, '129-3-45', '129-3-45', 3],
  ['cuts no stored number short', '123456789012', '12345678901', 11, '12345678901', '12345678901', 11],
  ['adds nothing to one that is too long', '123456789012', '1234567890123', 13, '123456789012', '123456789012', 12],
])('a mask %s', async (_, stored, typed, caret, held, shown, place) => {
  const { record } = show({ kind: 'masked', settings: { mask: '999-9-99999-9' } }, stored);
  await nextTick();
  // Drawing alone must not write to the record, even where the mask would show the value with
  // separators.
  expect(record.value).toBe(stored);
  const input = await type(typed, caret);
  expect([record.value, input.value, input.selectionStart]).toEqual([held, shown, place]);
});

// In these rows a comma before two digits is a decimal point, '3,25' being 3.25, and before three
// digits a thousands separator, '1,500' being 1500.
test.each([
  ['3,25', 3.25],
  ['-12.5', -12.5],
  ['1,500', 1500],
  ['၇၂', 72],
  ['none', ''],
  ['', ''],
])('a number typed as "%s" is held as %j', async (typed, held) => {
  const { record } = show({ kind: 'number' }, '60');
  const input = find<HTMLInputElement>('input');
  input.dispatchEvent(new Event('focus'));
  await type(typed);
  expect(record.value).toBe(held);
  input.dispatchEvent(new Event('blur'));
  await nextTick();
  // Leaving the field rewrites it from the value held: '1,500' becomes '1500', and 'none' an empty
  // field without an invalid mark.
  expect([record.value, input.value, input.hasAttribute('aria-invalid')]).toEqual([held, String(held), false]);
});

test('rows follow the record, a key draws only its row, and only what can be entered is missing', async () => {
  const record = reactive<OpenRecord>({ option: '', account: '', job: '' });
  const fields: FieldDescriptor[] = [
    { name: 'option', kind: 'text', label: 'Option' },
    { name: 'job', kind: 'text', label: 'Job', required: true, readonly: true },
    { name: 'account', kind: 'text', label: 'Account', required: true, visible: row => row.option === 'BK' },
  ];
  const drawn = new Set<string>();
  // This render function hands the record on without reading its members, so typing redraws only
  // the rows that read `option` themselves.
  mount(() =>
    fields.map(field => h(FieldRow<OpenRecord>, { field, record, onVnodeUpdated: () => drawn.add(field.name) })),
  );
  const inputs = () => [...document.querySelectorAll('input')].map(input => input.readOnly);
  expect(inputs()).toEqual([false, true]);
  // `job` is required but read-only and `account` is still hidden, so neither counts as missing.
  expect(findMissing(requiredItemsOf(fields, record))).toBeUndefined();
  await type('BK');
  expect(inputs()).toEqual([false, true, false]);
  expect(findMissing(requiredItemsOf(fields, record))?.label).toBe('Account');
  // `account` is drawn again because its `visible` reads `option`; `job` depends on nothing that
  // changed.
  expect([...drawn].sort()).toEqual(['account', 'option']);
});

test.each<FieldKind>(['text', 'area', 'number', 'amount', 'masked', 'date', 'lookup'])(
  'in a field of the kind %s an empty record is nothing, and goes back as it came',
  async kind => {
    const { record } = show({ kind }, {});
    await nextTick();
    const input = document.querySelector<HTMLInputElement>('input, textarea');
    // A kind that draws no input passes the first check by the fallback, and is then judged by its
    // text, where an object turned into text would show "[object Object]".
    expect([input?.value ?? '', document.body.textContent]).toEqual(['', expect.not.stringContaining('object')]);
    expect(record.value).toEqual({});
  },
);

test('a stepper stops at its limit, and leaves a value beyond it alone', async () => {
  const count = ref<number | string | null | undefined>('3');
  mount(() =>
    h(NumberStepper, {
      'min': 1,
      'max': 2,
      'modelValue': count.value,
      'onUpdate:modelValue': now => (count.value = now),
    }),
  );
  const seen = [];
  // The start '3' lies above the limit: '+1' leaves it as the text it was, the first '−1' brings
  // it to 2. The labels use the minus sign, not a hyphen.
  for (const label of ['+1', '−1', '−1', '−1', '+1']) {
    find(`[aria-label="${label}"]`).click();
    await nextTick();
    seen.push(count.value);
  }
  expect(seen).toEqual(['3', 2, 1, 1, 2]);
});

test('of a sent record only what it holds is read, in words', async () => {
  const record: OpenRecord = {
    type: 'SICK',
    day: '2026-03-04',
    taxed: 'N',
    remark: '',
    sex: 'M',
    none: '0001-01-01T00:00:00',
  };
  const named = vi.fn();
  const fields: FieldDescriptor[] = [
    {
      name: 'type',
      kind: 'lookup',
      label: 'Type',
      settings: { helpCode: 'LVEMP00002', xmlParam: '10010', onlyDesc: true },
    },
    { name: 'day', kind: 'date', label: 'Day', required: true },
    { name: 'none', kind: 'date', label: 'None' },
    { name: 'taxed', kind: 'check', label: 'Taxed' },
    { name: 'remark', kind: 'area', label: 'Remark' },
    { name: 'sex', kind: 'radio', label: 'Sex', settings: { choices } },
  ];
  mount(() => h(FieldFacts<OpenRecord>, { fields, record, onNamed: named }));
  // The empty remark and the date in the year 1 are left out with their labels, while 'N' is a
  // value and reads "No".
  await vi.waitFor(() => expect(find('dl').textContent).toBe('TypeSick leaveDay04.03.2026TaxedNoSexMale'));
  expect(named).toHaveBeenCalledWith('type', expect.stringContaining('Sick leave'));
});
