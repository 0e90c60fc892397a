/*
 * Mounts a single generated field over a reactive scope, types into it and checks what the record
 * then holds. `type` sends focus and input, `leave` sends blur; limits, rounding and the final
 * notation are settled on leaving, so most results are read only after both. Further tests cover
 * expressions that lock a field or feed a lookup's request, and types that draw nothing. The last
 * ones call `assign`, `convertCurrency`, `writeAmount` and `digits` directly, without a page.
 */
import { createApp, h, nextTick, reactive } from 'vue';
import { describe, expect, onTestFinished, test, vi } from 'vitest';
import { connectOffice } from '../../../tests/unit/office';
import GeneratedField, { type FieldDescription } from './GeneratedField.vue';
import { assign } from './named';
import { convertCurrency, digits, writeAmount, type AmountField } from './typingRules';

/** A field of a screen whose record holds its value as `model.rows[0].Value`. */
function show(field: FieldDescription, Value: unknown = '', more: Record<string, unknown> = {}) {
  // `more` lies beside `model` at the top of the scope, where expressions reach it by bare name,
  // as in `kind`. The scope is reactive, so a later change by a test redraws the field.
  const scope = reactive({ model: { rows: [{ Value }] }, ...more });
  const page = document.body.appendChild(document.createElement('div'));
  const app = createApp({ render: () => h(GeneratedField, { mdvalue: 'model.rows[0].Value', scope, ...field }) });
  app.mount(page);
  onTestFinished(() => {
    app.unmount();
    document.body.innerHTML = '';
  });
  const input = () => page.querySelector('input')!;
  return {
    scope,
    page,
    input,
    value: () => scope.model.rows[0]!.Value,
    async type(text: string) {
      // Focus comes first because an amount then swaps its formatted text for the plain one, which
      // would overwrite text set earlier.
      input().dispatchEvent(new Event('focus'));
      await nextTick();
      input().value = text;
      input().dispatchEvent(new Event('input'));
      await nextTick();
      await nextTick();
    },
    async leave() {
      input().dispatchEvent(new Event('blur'));
      await nextTick();
    },
  };
}

// The rows give type, typed text, extra description and held value. For currency and decimal, a
// lone comma before three digits separates thousands ("1,234" is 1,234.00), but before one or two
// it is the decimal sign ("12,50" is 12.50). In `cdecimal` it is the decimal sign even before
// three: "13,756" is 13.756000. There `mdparam1` sets the number of decimals, two if absent.
// Currency has a default maximum that a `maxvalue` of "0" lifts. An empty currency becomes zero,
// an empty decimal stays empty, and an unreadable `conditionclear` clears nothing.
test.each<[string, string, Partial<FieldDescription>, unknown]>([
  ['CURRENCY', '1234.5', {}, '1,234.50'],
  ['currency', '250', { maxvalue: 100 }, '100.00'],
  ['currency', '1000000000', {}, '999,999,999.00'],
  ['currency', '1000000000', { maxvalue: '0' }, '1,000,000,000.00'],
  ['currency', '12.5', { mdparam1: 'GGN0009' }, '12.50'],
  ['currency', '', {}, '0.00'],
  ['currency', 'none', {}, '0.00'],
  ['decimal', '7', {}, '7.00'],
  ['decimal', '1,500.5x', {}, '1,500.50'],
  ['decimal', '', {}, ''],
  ['decimal', 'none', {}, ''],
  ['decimal', '-5', {}, '-5.00'],
  ['currency', '12,50', {}, '12.50'],
  ['currency', '1,234', {}, '1,234.00'],
  ['currency', '1,234,567', {}, '1,234,567.00'],
  ['decimal', '7,5', {}, '7.50'],
  ['currency', 'THB 1,234,567.00', {}, '1,234,567.00'],
  ['decimal', '၁၂၃.၅', {}, '123.50'],
  ['decimal', '-5', { conditionclear: 'value<0' }, ''],
  ['decimal', '5', { conditionclear: 'value <' }, '5.00'],
  ['cdecimal', '13.7563', { mdparam1: 8 }, '13.75630000'],
  ['cdecimal', '-13,7563', { mdparam1: 4 }, '-13.7563'],
  ['cdecimal', '13,756', { mdparam1: 6 }, '13.756000'],
  ['cdecimal', '1234.5', {}, '1234.50'],
  ['cdecimal', '12.5', { mdparam1: 0 }, '13'],
  ['numeric', '2.5', {}, '3'],
  ['numeric', '1,200', {}, '1200'],
  ['yearbox', '20261', {}, 2026],
  ['yearbox', '๒๕๖๙', {}, 2569],
  ['yearbox', 'soon', {}, null],
  ['identitycard', '01234567890123', {}, '0123456789012'],
  ['identitycard', '1-2345-67890-12-3', {}, '1234567890123'],
])('%s: "%s" typed within %o becomes %j', async (type, text, more, value) => {
  // The record starts at 9, which no row expects, so a field that writes nothing fails. `toBe`
  // also tells the number 2026 from the text "2026".
  const field = show({ type, ...more }, 9);
  await field.type(text);
  await field.leave();
  expect(field.value()).toBe(value);
});

// Focus and blur without typing must leave the number 1500.5 itself, not its formatted text. While
// typing, "12" is held as it stands, but "12.5" is held as empty until the field is left, and only
// then becomes "12.50".
test('an amount is empty while its text holds more than digits, and a visit changes nothing', async () => {
  const field = show({ type: 'currency' }, 1500.5);
  expect(field.input().value).toBe('1,500.50');
  field.input().dispatchEvent(new Event('focus'));
  await nextTick();
  expect(field.input().value).toBe('1500.5');
  await field.leave();
  expect(field.value()).toBe(1500.5);
  await field.type('12');
  expect(field.value()).toBe('12');
  await field.type('12.5');
  expect(field.value()).toBe('');
  await field.leave();
  expect([field.value(), field.input().value]).toEqual(['12.50', '12.50']);
});

test('an amount entered by the Tab key is still selected, so that typing replaces it', async () => {
  const field = show({ type: 'currency' }, 300);
  // The Tab key selects the text before the field reacts to focus. The field then replaces
  // "300.00" by "300", which would drop the selection unless it is made again, here from 0 to 3.
  field.input().select();
  field.input().dispatchEvent(new Event('focus'));
  await nextTick();
  await nextTick();
  const { value, selectionStart, selectionEnd } = field.input();
  expect([value, selectionStart, selectionEnd]).toEqual(['300', 0, 3]);
});

// The record gets null, while the user keeps "20a" in view to correct it.
test('a text that cannot be read stays, marked as wrong, until another value arrives', async () => {
  const field = show({ type: 'yearbox' }, 2025);
  await field.type('20a');
  await field.leave();
  expect([field.value(), field.input().value, field.input().getAttribute('aria-invalid')]).toEqual([
    null,
    '20a',
    'true',
  ]);
  // Written straight to the record, as a screen's own code would do. The new value replaces both
  // the unreadable text and its mark.
  field.scope.model.rows[0]!.Value = 2027;
  await nextTick();
  await nextTick();
  expect([field.input().value, field.input().hasAttribute('aria-invalid')]).toEqual(['2027', false]);
});

test('a card number that arrives as a number is shown by its digits', () => {
  expect(show({ type: 'identitycard' }, 1234567890123).input().value).toBe('1234567890123');
});

describe('expressions of the description', () => {
  // The expression calls `Status()` although the scope holds a plain string, so the reader of
  // expressions must accept that notation. It is read again when the scope changes.
  test('lock the field, and unlock it', async () => {
    const field = show({ type: 'textbox', isreadonly: "Status() != 'C'" }, '', { Status: 'WA' });
    expect(field.input().readOnly).toBe(true);
    Object.assign(field.scope, { Status: 'C' });
    await nextTick();
    expect(field.input().readOnly).toBe(false);
  });

  // `dynparam1` is looked up in the scope, where `kind` gives TRAVEL, while `mdparam1` is sent
  // literally and wins. `dynparam2` points at a property that the record lacks, and is sent as an
  // empty text.
  test.each([
    [{}, 'TRAVEL'],
    [{ mdparam1: 'GGN0009' }, 'GGN0009'],
  ])('give a lookup its parameters, unless %o fixes the first', async (more, first) => {
    const office = await connectOffice({ signedInAs: 'employee' });
    const field = show(
      { type: 'autocomplete', mdhelpcode: 'CMGMC00001', dynparam1: 'kind', dynparam2: 'model.rows[0].Other', ...more },
      '',
      { kind: 'TRAVEL' },
    );
    field.page.querySelector<HTMLElement>('.popup-block')!.click();
    await vi.waitFor(() => expect(office.sent('HelpSearch/AutoComplete.ashx')).toHaveLength(1));
    const call = office.sent('HelpSearch/AutoComplete.ashx')[0]!;
    expect([call.field('HelpCode'), call.field('Param1'), call.field('Param2')]).toEqual(['CMGMC00001', first, '']);
  });
});

// The field already holds a code, so it asks for the matching text on mounting, without a click.
// Both fields are given the same `msc`, but only the lookup of people passes it on.
test.each([
  ['AUTOCOMPLETE', ''],
  ['MULTIAUTOCOMPLETEEMP', 'TB00000021'],
])('a lookup of the type %s names its screen as "%s"', async (type, sent) => {
  const office = await connectOffice({ signedInAs: 'manager' });
  const resolving = () => office.sent('HelpSearch/AutoCompleteMultipleValue.ashx');
  show({ type, msc: 'TB00000021' }, '10010');
  await vi.waitFor(() => expect(resolving()[0]?.field('MSC')).toBe(sent));
});

// NUMBER belongs to the controls of a dynamic form and is not among the types of a generated
// field, so it is as unknown here as an invented one.
test('a type that nobody knows draws nothing', () => {
  expect(show({ type: 'hologram' }).page.children).toHaveLength(0);
  expect(show({ type: 'NUMBER' }, 25).page.children).toHaveLength(0);
});

// The last property of a path may be new, but what leads to it must exist: `model[1]` is not
// created. Names that lead to a prototype or constructor are refused, and so is anything that is
// more than a path.
test.each([
  ['model[0].$TBM.Amount', true],
  ['model[0].$TBM.NotYetThere', true],
  ['model[1].$TBM.Amount', false],
  ['model[0].__proto__.Amount', false],
  ['model[0].constructor.Amount', false],
  ['__proto__', false],
  ['model[0].$TBM.Amount + 1', false],
  ['', false],
])('writing to %s: %s', (path, isWritten) => {
  const scope = { model: [{ $TBM: { Amount: 1 } }] };
  assign(path, scope, 'new');
  expect(JSON.stringify(scope).includes('new')).toBe(isWritten);
  // The JSON text shows only an object's own properties, so a write that landed on the shared
  // prototype would escape the check above. A fresh object would reveal it, and the next line
  // notices a scope whose prototype was swapped.
  expect(({} as Record<string, unknown>).Amount).toBeUndefined();
  expect(Object.getPrototypeOf(scope)).toBe(Object.prototype);
});

// Empty text, zero, null and words come back as they are; zero does not become "0.00". A tiny
// remainder of floating-point arithmetic does, also when it arrives as text with an exponent.
test.each([
  ['1234', '1,234.00'],
  [1234567.5, '1,234,567.50'],
  ['1,234.5', '1,234.50'],
  ['', ''],
  [0, 0],
  [null, null],
  ['n/a', 'n/a'],
  [7.39e-13, '0.00'],
  ['7.39E-13', '0.00'],
])('%j as money is %j', (amount, money) => expect(convertCurrency(amount)).toBe(money));

// Values set by code pass the same rules as typed ones: "1,250" is cut to its maximum of 100, and
// -5 is cleared by its condition. 0.1 + 0.2 - 0.3 is not exactly zero in floating point, yet must
// be held as "0.00". A year stays a number.
test.each<[unknown, AmountField, unknown]>([
  [1234.5, { type: 'CURRENCY', maxvalue: null }, '1,234.50'],
  [null, { type: 'currency' }, '0.00'],
  [0.1 + 0.2 - 0.3, { type: 'currency' }, '0.00'],
  ['1,250', { type: 'decimal', maxvalue: '100' }, '100.00'],
  [-5, { type: 'numeric', conditionclear: 'value<0' }, ''],
  [-13.7563, { type: 'cdecimal', mdparam1: 6 }, '-13.756300'],
  [2024, { type: 'yearbox' }, 2024],
])('%j, set by code in %j, is held as %j', (value, field, held) => {
  expect(writeAmount(value, field)).toBe(held);
});

// Dropping first leaves "1234", cut to "123". Cutting to three characters first would leave "1.a",
// and so only "1".
test('strict digits drop other keys before the length is counted', () => {
  expect(digits({ length: 3, strict: true }).keep('1.a2-34')).toBe('123');
});
