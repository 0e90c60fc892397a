/*
 * Mounts one picker at a time in a small reactive form, works it through clicks and keys on the
 * DOM, and compares what the form then holds. `mount` feeds the picker's updates back as its
 * props, `tap` opens the sheet if none is open and clicks buttons in it, and `sheet` tells whether
 * it is still there. Timers are faked, so whatever waits for one moves on only through `pass` or
 * `tap`. Many cases turn on one rule: a value changes with a commit, and what nobody changed keeps
 * its stored text.
 */
import { afterEach, beforeEach, expect, it, test, vi } from 'vitest';
import { createApp, h, nextTick, reactive, type App, type Component } from 'vue';
import { AppRoot } from '@/AppRoot';
import { controlGroup, start } from '@/core/screens/controlNavigation';
import { closeTopPopup } from '@/core/screens/popups';
import OptionsPopup from './choices/OptionsPopup.vue';
import SwitchClock from './choices/SwitchClock.vue';
import DatePicker from './dates/DatePicker.vue';
import MonthPicker from './dates/MonthPicker.vue';
import TimePicker from './dates/TimePicker.vue';
import KeypadInput from './typing/KeypadInput.vue';
import TextAreaInput from './typing/TextAreaInput.vue';

let app: App | undefined;
// Months count from 0, so today is 15 May 2026. Calendars without a value open on that month,
// which is why tests can tap 2026-05-03 without paging.
beforeEach(() => void vi.useFakeTimers({ now: new Date(2026, 4, 15) }));
afterEach(() => {
  app?.unmount();
  document.body.innerHTML = '';
  Object.assign(AppRoot, { Lang: 'en-US', LocalLanguageKey: 'en-US' });
  vi.useRealTimers();
});

/** A picker in a form that holds `values`: the picker's models by name. */
function mount<Values extends Record<string, unknown>>(picker: Component, props: object, values: Values): Values {
  const held = reactive({ ...values }) as Values;
  // Passes each model as a prop together with its update listener. Reading `held` during the
  // render makes the picker follow its own writes.
  const models = () =>
    Object.fromEntries(
      Object.keys(values).flatMap(name => [
        [name, held[name]],
        [`onUpdate:${name}`, (now: never) => void (held[name as keyof Values] = now)],
      ]),
    );
  // The props are spread inside the render function, so a test that passes a reactive object can
  // change them later.
  app = createApp({ render: () => h(picker, { ...props, ...models() }) });
  app.mount(document.body.appendChild(document.createElement('div')));
  return held;
}

const pass = (time = 1000) => vi.advanceTimersByTimeAsync(time);
/**
 * A sheet that is sliding out no longer counts, so null means closed even while its element is
 * still in the document.
 */
const sheet = () => document.querySelector('.layer:not(.layer-leave-active)');
const field = () => document.querySelector<HTMLElement>('.popup-block, .btn-icon')!;
/**
 * Days go by their ISO date, since the number on a day alone could be ambiguous; other buttons go
 * by their text.
 */
const button = (name: string) =>
  [...sheet()!.querySelectorAll<HTMLButtonElement>('button')].find(
    one => one.textContent.trim() === name || one.dataset.day === name,
  )!;

/** Opens the sheet and taps, one after the other. */
async function tap(...names: string[]) {
  // An open sheet is kept, so a test can look into it or use keys first and then go on tapping.
  if (!sheet()) field().click();
  await pass(0);
  for (const name of names) {
    button(name).click();
    await nextTick();
  }
  await pass();
}

const session = (code: string) => ({ code, desc: code, extra1: `Session ${code}`, extra2: '' });

// Each value is one that the picker cannot show exactly, or would write differently. With steps of
// 15 minutes, for instance, 08:40 has no place on the clock, yet opening and confirming must not
// round it.
test.each<[string, unknown, Component, object]>([
  ['a date that does not exist', '31.02.2024', DatePicker, {}],
  ['a moment', '/Date(1705251600000+0700)/', DatePicker, {}],
  ['the year 1', '/Date(-62135596800000)/', DatePicker, {}],
  ['dates that cannot all be read', '2024-05-03,soon', DatePicker, { multiselect: true }],
  ['a month outside the wheel, by another day', '2019-05-17', MonthPicker, {}],
  ['a time off the step', '08:40', TimePicker, { minutesLimited: 15 }],
  ['an amount outside the limits', '-100', KeypadInput, { type: 'number', isCurrency: true }],
  ['an amount without its decimals', '12', KeypadInput, { type: 'number', isCurrency: true }],
  ['a year outside the limits', 1850, KeypadInput, { type: 'year' }],
  ['no text', null, TextAreaInput, {}],
  ['a code that is not offered', 'X', SwitchClock, { datasOn: session('F'), datasOff: session('L') }],
])('%s stays while it is shown, and after Done without a choice', async (_, value, picker, props) => {
  const held = mount(picker, props, { modelValue: value });
  await tap('Done');
  expect([held.modelValue, sheet()]).toEqual([value, null]);
});

it.each([
  ['en-US', '2024'],
  ['th-TH', '2567'],
])("in %s, the company's own language, the year 2024 reads %s", (Lang, shown) => {
  // Thai years run 543 ahead: 2024 + 543 = 2567.
  Object.assign(AppRoot, { Lang, LocalLanguageKey: Lang });
  mount(KeypadInput, { type: 'year' }, { modelValue: 2024 });
  expect(field().textContent).toContain(shown);
});

it('a date is cleared only by a commit, and then for good', async () => {
  const held = mount(DatePicker, { clearable: true }, { modelValue: '2024-02-29' });
  await tap('Clear');
  // Dismissing the sheet drops the clearing, so the next one has to clear again.
  closeTopPopup();
  await nextTick();
  expect(held.modelValue).toBe('2024-02-29');
  await tap('Clear', 'Done');
  expect(held.modelValue).toBe('');
  await tap('2026-05-03', 'Done');
  expect(held.modelValue).toBe('2026-05-03');
});

it('the arrow leads from the open sheet into its month', async () => {
  mount(DatePicker, {}, { modelValue: '2026-05-20' });
  field().click();
  await pass();
  // Sent to the dialog itself, not to a day: the focus must move to the chosen day, the 20th,
  // rather than a week on from it.
  const arrow = new KeyboardEvent('keydown', { key: 'ArrowDown', bubbles: true, cancelable: true });
  sheet()!.querySelector('[role=dialog]')!.dispatchEvent(arrow);
  expect((document.activeElement as HTMLElement).dataset.day).toBe('2026-05-20');
});

it('from a day before the limits the calendar leads to them, and no further back', async () => {
  const held = mount(DatePicker, { min: '10.06.2026', max: '2026-07-01' }, { modelValue: '2026-05-31' });
  field().click();
  await nextTick();
  const [back, on] = sheet()!.querySelectorAll<HTMLButtonElement>('.sheet-content .btn-icon');
  expect(back!.disabled).toBe(true);
  on!.click();
  // 9 June lies before the minimum, so its tap does nothing and the 10th stays picked.
  await tap('2026-06-10', '2026-06-09', 'Done');
  expect(held.modelValue).toBe('2026-06-10');
});

it('first and last of several days are shown for them, and written with the pick', async () => {
  const held = mount(
    DatePicker,
    { multiselect: true, minSelect: 2, max: '20.05.2024' },
    { modelValue: '', start: '2024-05-03', end: '2024-05-04' },
  );
  expect(field().textContent).toBe('03.05.2024,04.05.2024');
  // Takes the 3rd out again. One day is left where two are required, so Done is blocked.
  await tap('2024-05-03');
  expect(button('Done').disabled).toBe(true);
  expect(held.modelValue).toBe('');
  // The 21st is past the maximum and is ignored; the 2nd joins the 4th, and the days are written
  // in order although the 2nd was picked last.
  await tap('2024-05-21', '2024-05-02', 'Done');
  expect(held).toEqual({ modelValue: '2024-05-02,2024-05-04', start: '2024-05-02', end: '2024-05-04' });
});

it('a stored day stays in its text until another one is picked', async () => {
  AppRoot.Lang = 'th-TH';
  const held = mount(DatePicker, {}, { modelValue: '04.05.2567' });
  expect(field().textContent).toBe('04.05.2567');
  // The same day as the stored one, since 2567 is 2024 in the Thai calendar. It keeps its text,
  // while the next pick is written in ISO form.
  await tap('2024-05-04', 'Done');
  expect(held.modelValue).toBe('04.05.2567');
  await tap('2024-05-05', 'Done');
  expect(held.modelValue).toBe('2024-05-05');
});

it('the steps through a form end at day tiles, which a tap opens', async () => {
  const group = controlGroup();
  mount(DatePicker, { look: 'tiles', group }, { modelValue: '' });
  // Stepping to the tiles opens no sheet, unlike a tap on the field.
  await start(group);
  await nextTick();
  expect(sheet()).toBeNull();
  await tap('2026-05-03', 'Next');
  await start(group);
  await nextTick();
  expect([field().textContent, sheet()]).toEqual(['May03', null]);
});

it('a month is written with the year that the wheel shows', async () => {
  AppRoot.Lang = 'th-TH';
  const changed = vi.fn();
  const held = mount(MonthPicker, { lastday: true, onChange: changed }, { modelValue: '2024-01-31' });
  field().click();
  await nextTick();
  const rows = [...sheet()!.querySelectorAll<HTMLElement>('[role=option]')];
  // The first twelve options are the months; the years after them are in Thai counting.
  expect(rows.slice(12).map(row => row.textContent.trim())).toEqual(['2566', '2567', '2568', '2569', '2570']);
  rows[1]!.click();
  await tap('Done');
  // The last day comes from 2024, a leap year, though the year written is 2567. Taken as a
  // Gregorian year, 2567 would end February on the 28th.
  expect([held.modelValue, changed.mock.lastCall]).toEqual(['2567-02-29', ['2567-02-29']]);
});

it('of a range only the time that was typed is written, and the handler gets both', async () => {
  const changed = vi.fn();
  const held = mount(TimePicker, { onChange: changed }, { modelValue: '8:05', value2: '' });
  field().click();
  await nextTick();
  // The units are hour and minute of the start, then of the end, so index 2 is the end's hour.
  // Typing 17 there leaves its minutes at 00, and the start keeps "8:05" without a leading zero.
  [...sheet()!.querySelectorAll<HTMLElement>('.time-unit')][2]!.click();
  await tap('1', '7', 'Done');
  expect([held, changed.mock.calls]).toEqual([{ modelValue: '8:05', value2: '17:00' }, [['8:05', '17:00']]]);
  expect(field().textContent).toBe('8:05 - 17:00');
});

it('a time is typed by key and ended with Enter, but not by the one that is still held from opening it', async () => {
  const held = mount(TimePicker, {}, { modelValue: '08:00' });
  await tap();
  const press = (key: string, repeat = false) =>
    sheet()!
      .querySelector('.sheet')!
      .dispatchEvent(new KeyboardEvent('keydown', { key, repeat, bubbles: true }));
  // A repeated keydown is what a held key sends. It must not commit, or the sheet would close as
  // soon as it opened.
  press('Enter', true);
  for (const key of '1745') press(key);
  await pass();
  expect([held.modelValue, !!sheet()]).toEqual(['08:00', true]);
  press('Enter');
  await pass();
  expect([held.modelValue, sheet()]).toEqual(['17:45', null]);
});

it('an amount reaches the form with Done, not before', async () => {
  const held = mount(
    KeypadInput,
    { type: 'number', isCurrency: true, hasPoint: true, useCloseButton: true },
    { modelValue: '' },
  );
  await tap('9', '.', '5');
  dispatchEvent(new KeyboardEvent('keydown', { key: '7' }));
  await tap('Close');
  expect(held.modelValue).toBe('');
  // A fresh sheet confirmed with nothing typed writes zero, which also shows that the digits from
  // before Close are gone.
  await tap('Done');
  expect(held.modelValue).toBe('0.00');
  await tap('9', '.', '5', 'Done');
  expect([held.modelValue, field().textContent]).toEqual(['9.50', '9.50']);
});

it('a switch confirms what it shows as chosen, and follows new choices', async () => {
  const props = reactive({ datasOn: session(''), datasOff: session('') });
  const held = mount(SwitchClock, props, { modelValue: 'W' });
  // The choices arrive after mounting, while the form holds "W", which neither side offers. Done
  // then writes F, the side shown as chosen.
  Object.assign(props, { datasOn: session('F'), datasOff: session('L') });
  await nextTick();
  await tap('Done');
  expect([held.modelValue, field().textContent]).toEqual(['F', 'Session F']);
  await tap('L', 'Done');
  expect([held.modelValue, field().textContent]).toEqual(['L', 'Session L']);
});

it('display options reach the screen with OK', async () => {
  const changed = vi.fn();
  const chips = ['a', 'b'].map(Code => ({ Code, Name: Code }));
  const held = mount(
    OptionsPopup,
    { onChange: changed },
    { modelValue: [{ Code: 'Sort', Name: 'Sort', Selected: 'a', Model: chips }] },
  );
  await tap('b', 'Close');
  // Close leaves both the form and the handler alone; OK then calls the handler once, with the
  // whole list.
  expect([held.modelValue[0]!.Selected, changed.mock.calls]).toEqual(['a', []]);
  await tap('b', 'OK');
  expect(held.modelValue[0]!.Selected).toBe('b');
  expect(changed.mock.calls).toEqual([[held.modelValue]]);
});
