/*
 * Mounts the form card over one reactive group of controls and works it through the page as a user
 * would, then checks what the group holds. `show` builds the card and returns the steps; inputs
 * exist only inside the sheet, so `open` has to come before `type`, `inputs` or `done`. The card
 * writes to the same reactive controls that `values` reads, and a test can change those controls
 * midway. The page body and `openDialogs` are shared by the tests, so the body is emptied after
 * each one and a dialog that was opened is settled.
 */
import { createApp, h, nextTick, reactive } from 'vue';
import { expect, onTestFinished, test, vi } from 'vitest';
import { openDialogs } from '@/core/screens/dialogs';
import { closeTopPopup } from '@/core/screens/popups';
import { connectOffice } from '../../../tests/unit/office';
import type { DynamicControl } from './dynamicForm';
import FormCard from './FormCard.vue';

/** The card of a declaration's group with one list of controls. */
function show(ControlList: DynamicControl[], settings: Record<string, unknown> = {}, GroupCode = 'PARENTS') {
  const groups = reactive([{ GroupCode, ControlList, isModify: false }]);
  const app = createApp({ render: () => h(FormCard, { modelValue: groups, head: 'Parents', ...settings }) });
  app.mount(document.body.appendChild(document.createElement('div')));
  onTestFinished(() => {
    app.unmount();
    document.body.innerHTML = '';
  });
  // A sheet that is closing stays in the page while it fades, so a layer with the leaving class
  // counts as gone.
  const sheet = () => document.querySelector('.layer:not(.layer-leave-active) .sheet');
  return {
    groups,
    controls: groups[0]!.ControlList,
    sheet,
    values: () => groups[0]!.ControlList.map(control => control.ControlValue),
    inputs: () => [...sheet()!.querySelectorAll('input')],
    async open() {
      document.querySelector<HTMLElement>('.form-card-open')!.click();
      await nextTick();
    },
    async clear() {
      document.querySelector<HTMLElement>('.box-choose')!.click();
      await nextTick();
    },
    // Needs the returned object as `this`, so it can't be destructured. Two ticks are awaited
    // because the tests read the results right after it, such as an input that empties itself.
    async type(index: number, text: string) {
      const input = this.inputs()[index]!;
      input.focus();
      input.value = text;
      input.dispatchEvent(new Event('input'));
      await nextTick();
      await nextTick();
    },
    async done() {
      sheet()!.querySelector<HTMLElement>('.btn-feature')!.click();
      // Done ends in one of two ways: the sheet closes, or a dialog says why not. The test that
      // follows tells which.
      await vi.waitFor(() => expect(!sheet() || openDialogs.length).toBeTruthy());
    },
  };
}

/**
 * `more` comes last and can replace any of the defaults. "CI" ties the card to a tick and "NI" to
 * a count; "DI" meets neither rule.
 */
const card = (TypeCode: string, more = {}): DynamicControl => ({
  ControlType: 'IDENTITYCARD',
  TypeCode,
  ControlValue: '1234567890123',
  ...more,
});
const tick = (ControlValue: unknown): DynamicControl => ({ ControlType: 'CHECKBOX', TypeCode: 'CI', ControlValue });

// The values are read without opening the sheet, so they must be converted as the card mounts. A
// tick sent as `true` needs its own case to become 1, since parsing the word would give no number;
// "yes" gives none either and ends as null.
test('the controls start from what the back office sent, in the form that goes back to it', () => {
  const sent: [string | undefined, unknown, unknown][] = [
    ['DECIMAL', 1234.5, '1,234.50'],
    ['DECIMAL', 0, null],
    ['NUMBER', '3', 3],
    ['CHECKBOX', 1, 1],
    ['CHECKBOX', true, 1],
    ['CHECKBOX', false, null],
    ['CHECKBOX', 'yes', null],
    ['IDENTITYCARD', 1234567890123, '1234567890123'],
    ['DATEPICKER', '2026-01-15', '2026-01-15'],
    [undefined, 'text', 'text'],
  ];
  const form = show(sent.map(([ControlType, ControlValue]) => ({ ControlType, ControlValue })));
  expect(form.values()).toEqual(sent.map(([, , value]) => value));
});

// The cards stand at places 1 to 10 after the count, and the amount at place 11 is out of its
// reach, so it stays visible. A count of 3 gives 1 + 3 + 1 = 5 inputs. 12 is above the limit of
// 10: the text is emptied, the count becomes null, and only the count and the amount remain.
test('a count of children shows as many card numbers, and takes no more than ten', async () => {
  const form = show([
    { ControlType: 'NUMBER', TypeCode: 'NI', ControlValue: 0 },
    ...Array.from({ length: 10 }, () => card('NI')),
    { ControlType: 'DECIMAL' },
  ]);
  await form.open();
  expect(form.inputs()).toHaveLength(2);
  await form.type(0, '3');
  expect(form.inputs()).toHaveLength(5);
  await form.type(0, '12');
  expect([form.inputs()[0]!.value, form.inputs().length, form.values()[0]]).toEqual(['', 2, null]);
});

// The rule applies to a card in the second place of the list. It is still the first `input` here,
// as the tick is found by its own class.
test('a tick opens the card number beside it, unless that is kept locked', async () => {
  const form = show([tick(0), card('CI')]);
  await form.open();
  const isLocked = () => form.inputs()[0]!.readOnly;
  expect(isLocked()).toBe(true);
  form.sheet()!.querySelector<HTMLElement>('.chk-box')!.click();
  await nextTick();
  expect([isLocked(), form.values()[0]]).toEqual([false, true]);
  // Changed through the reactive list, so the card redraws. The tick is still set, which shows
  // that `forceReadonly` outranks it.
  form.controls[1]!.forceReadonly = true;
  await nextTick();
  expect(isLocked()).toBe(true);
});

// "1.5" is no whole count, so Done reports it and the sheet stays. Once the count is empty and the
// amount readable, closing the popup as Back does lets the form go, with 12.5 held as "12.50".
test('what cannot be read keeps the form open, for Done as for Back', async () => {
  const form = show([{ ControlType: 'NUMBER' }, { ControlType: 'DECIMAL' }]);
  await form.open();
  await form.type(0, '1.5');
  await form.done();
  expect(openDialogs.map(({ content }) => content)).toMatchObject([{ level: 'E', lines: ['Invalid data format.'] }]);
  openDialogs[0]!.settle();
  await form.type(0, '');
  await form.type(1, '12.5');
  closeTopPopup();
  await vi.waitFor(() => expect(form.sheet()).toBeNull());
  expect(form.values()).toEqual([null, '12.50']);
});

test('the sign in the corner clears all but card numbers, once the user agrees, and opens a form without values', async () => {
  const form = show([{ ControlType: 'DECIMAL', ControlValue: 500 }, card('DI')]);
  await form.clear();
  openDialogs[0]!.settle(0);
  // A refusal changes nothing that could be waited for. The timeout lets pending promise callbacks
  // run first, so a wrongful clearing would show.
  await new Promise(resolve => setTimeout(resolve));
  expect([form.values()[0], form.groups[0]!.isModify]).toEqual(['500.00', false]);
  await form.clear();
  openDialogs[0]!.settle(1);
  await vi.waitFor(() => expect(form.groups[0]!.isModify).toBe(true));
  expect(form.values()).toEqual([null, '1234567890123']);
  // Only the card number is left, which does not count as filled in. There is nothing to ask
  // about, so the same sign opens the sheet.
  await form.clear();
  expect([openDialogs.length, !!form.sheet()]).toEqual([0, true]);
});

// Locking the declaration removes the clearing sign for both groups, but only the user's own group
// can still be typed in. Both can be opened and closed with Done.
test.each([
  ['PARENTS', true],
  ['HSELF', false],
])('in a locked declaration the group %s is read-only: %s', async (code, isLocked) => {
  const form = show([{ ControlType: 'DECIMAL', ControlValue: 500 }], { disabled: true }, code);
  expect(document.querySelector('.box-choose')).toBeNull();
  await form.open();
  expect(form.inputs()[0]!.readOnly).toBe(isLocked);
  await form.done();
  expect(form.sheet()).toBeNull();
});

test('a control without a type hides none of those after it, nor one that comes later', async () => {
  const form = show([{ DescriptionI: 'Keep the receipt.' }, { ControlType: 'DECIMAL' }]);
  await form.open();
  expect([form.sheet()!.querySelectorAll('.form-field').length, form.inputs().length]).toEqual([2, 1]);
  // Added after the sheet was drawn, yet its 7 must appear as "7.00": late controls get their
  // start value too.
  form.controls.push({ ControlType: 'DECIMAL', ControlValue: 7 });
  await nextTick();
  expect(form.inputs().map(input => input.value)).toEqual(['', '7.00']);
});

// `Start` and `End` are paths into the `metadata` handed to the card, not values. Choosing the 7th
// moves only the end of the range, and it must be written back through its path.
test('a second value is read and written where the form holds it', async () => {
  const metadata = reactive({ First: '2026-05-04', Last: '2026-05-06' });
  const days = { ControlType: 'DATEPICKERIMAGE', MultiSelect: 'true', Start: 'metadata.First', End: 'metadata.Last' };
  const form = show([days], { metadata });
  await form.open();
  // While nothing enabled matches, `at(-1)` is undefined and the wait goes on. Of several matches
  // the last in the page is tapped.
  const tap = async (selector: string) =>
    (
      await vi.waitUntil(() => [...document.querySelectorAll<HTMLElement>(`${selector}:not(:disabled)`)].at(-1))
    ).click();
  await tap('.sheet [aria-haspopup=dialog]');
  await tap('[data-day="2026-05-07"]');
  await tap('.btnDone');
  await vi.waitFor(() => expect(metadata).toEqual({ First: '2026-05-04', Last: '2026-05-07' }));
});

// "False" and "0" are non-empty strings, which plain JavaScript would take as true. The first card
// is hidden, so two inputs remain, and only the last is read-only.
test('flags count as they are meant, also in words', async () => {
  const form = show([
    card('DI', { isVisible: 'False' }),
    card('DI', { isReadonly: 'False', forceReadonly: '0' }),
    card('DI', { isReadonly: 'True' }),
  ]);
  await form.open();
  expect(form.inputs().map(input => input.readOnly)).toEqual([false, true]);
});

// `$dynamic0` names the value of the first control, counted from zero, so its 2 goes out as the
// parameter "2". The office is connected before the card is shown, to be there for the lookup's
// request.
test('the expressions of a disabled form can name the values of its controls', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  const lookup = { ControlType: 'AUTOCOMPLETE', ControlValue: 'A', Extra1: 'model.$dynamic0' };
  await show([{ ControlType: 'NUMBER', ControlValue: 2 }, lookup], { disabled: true }).open();
  await vi.waitFor(() => expect(office.sent('AutoCompleteMultipleValue.ashx')[0]?.field('Param1')).toBe('2'));
});
