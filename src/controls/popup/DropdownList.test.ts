/*
 * Drives two dropdown lists of one group through their sheets, as a user would who fills in a
 * form: `start` opens the first, and a tap, Next or Done leads on or closes. The refs hold the
 * form's values and are set anew before each test, while fake timers stand for the waits between
 * sheets. Sheets, buttons and focus are looked up in the whole document. The last test mounts a
 * list alone and checks only the text it shows for a value.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { createApp, h, nextTick, ref, type App } from 'vue';
import { countRequest } from '@/core/office/backOffice';
import DialogHost from '@/controls/dialogs/DialogHost.vue';
import { controlGroup, start } from '@/core/screens/controlNavigation';
import { showSystemMessage } from '@/core/screens/dialogs';
import { closeTopPopup } from '@/core/screens/popups';
import DropdownList from './DropdownList.vue';

let app: App;
const first = ref('');
const second = ref('');
const isSecondShown = ref(true);
const changed = vi.fn<(value: string) => void>();
const group = controlGroup();

/** Two choices of one form. */
beforeEach(() => {
  vi.useFakeTimers();
  // The second field may not be empty, so it starts with a value.
  [first.value, second.value, isSecondShown.value] = ['', 'b', true];
  const source = ['a', 'b'].map(value => ({ value, text: value.toUpperCase() }));
  const field = (value: typeof first, props: object) =>
    h(DropdownList, {
      source,
      group,
      'modelValue': value.value,
      'onUpdate:modelValue': (now?: string | null) => (value.value = now ?? ''),
      ...props,
    });
  app = createApp({
    render: () => [
      field(first, { head: 'First', onChange: changed }),
      isSecondShown.value && field(second, { head: 'Second', notNull: true }),
      h(DialogHost),
    ],
  });
  app.mount(document.body.appendChild(document.createElement('div')));
});
afterEach(() => {
  app.unmount();
  // The helpers below search the whole document, and would find what an earlier test left behind.
  document.body.innerHTML = '';
  changed.mockReset();
  vi.useRealTimers();
});

/**
 * Titles of the open sheets, joined by commas; an empty string means that none is open. A layer on
 * its way out is still in the page and does not count.
 */
const sheet = () =>
  [...document.querySelectorAll('.layer:not(.layer-leave-active) .sheet h2')].map(title => title.textContent).join();
const button = (name: string) =>
  [...document.querySelectorAll<HTMLButtonElement>('.layer:not(.layer-leave-active) button')].find(
    ({ textContent }) => textContent!.trim() === name,
  )!;
const pass = (time: number) => vi.advanceTimersByTimeAsync(time);

it('a tap writes the value at once and goes on when the last request that it started has ended', async () => {
  let answer = () => {};
  changed.mockImplementation(() => void countRequest(new Promise<void>(resolve => (answer = resolve))));
  await start(group);
  await nextTick();
  button('A').click();
  await pass(200);
  expect(changed.mock.calls).toEqual([['a']]);
  expect(first.value).toBe('a');
  // Even a minute does not end the wait: the sheet stays, with its buttons locked, until the
  // request is answered.
  await pass(60_000);
  expect(sheet()).toBe('First');
  expect([button('Back').disabled, button('Done').disabled, button('Next').disabled]).toEqual([true, true, true]);
  answer();
  await pass(0);
  expect(sheet()).toBe('Second');
});

it('a sheet that is left keeps the value, also while it waits', async () => {
  await start(group);
  await nextTick();
  closeTopPopup();
  await pass(1000);
  expect([first.value, changed.mock.calls, sheet()]).toEqual(['', [], '']);

  await start(group);
  await nextTick();
  button('Next').click();
  // Next has been tapped but the sheet has not moved on yet. Closing it now must also cancel the
  // step to the second one.
  closeTopPopup();
  await pass(1000);
  expect(sheet()).toBe('');
});

it('a message that the new value brings can be read above the next sheet, which then takes over', async () => {
  changed.mockImplementation(() => void showSystemMessage('E', 'Not on this day'));
  await start(group);
  await nextTick();
  button('A').click();
  await pass(1000);
  const isInert = (layer: string) => document.querySelector(`${layer}:not(.layer-leave-active)`)!.hasAttribute('inert');
  // The second sheet has opened beneath the message, so it is the sheet that is out of reach and
  // not the message.
  expect([sheet(), isInert('.dialog-layer'), isInert('.sheet-layer')]).toEqual(['Second', false, true]);
  closeTopPopup();
  await pass(1000);
  expect([isInert('.sheet-layer'), document.activeElement?.className]).toEqual([false, 'sheet from-below']);
});

it('a choice can be taken back, unless the field needs one', async () => {
  first.value = 'a';
  await start(group);
  await nextTick();
  // A is chosen already, so this tap clears it, and the sheet stays until Next is tapped. The same
  // tap on B in the second list leaves `b` in place and goes on, which closes the last sheet.
  button('A').click();
  await pass(1000);
  expect(sheet()).toBe('First');
  button('Next').click();
  await pass(1000);
  expect([first.value, sheet()]).toEqual(['', 'Second']);
  button('B').click();
  await pass(1000);
  expect([second.value, sheet()]).toEqual(['b', '']);
});

it('Done without a tap writes nothing', async () => {
  // The update handler turns null into an empty string, so a null that is still there shows that
  // it never ran.
  first.value = null as never;
  await start(group);
  await nextTick();
  button('Done').click();
  await pass(1000);
  expect(first.value).toBeNull();
});

it('a value that takes its own field away does not lead back to the first one', async () => {
  await start(group);
  await nextTick();
  button('Next').click();
  await pass(1000);
  expect(sheet()).toBe('Second');
  button('Next').click();
  // The field goes while the step away from it is pending. With its place in the group lost, the
  // search for a next field must end and not begin again at the front.
  isSecondShown.value = false;
  await pass(1000);
  expect(sheet()).toBe('');
});

it('the tabulator key stops once at a list, where the arrow keys lead on', async () => {
  await start(group);
  await nextTick();
  const stops = () =>
    [...document.querySelectorAll<HTMLElement>('[role=option]')]
      .filter(row => row.tabIndex === 0)
      .map(row => row.textContent);
  expect(stops()).toEqual(['A']);
  const press = (key: string) =>
    document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
  button('A').focus();
  press('ArrowDown');
  await nextTick();
  expect([stops(), document.activeElement]).toEqual([['B'], button('B')]);
  // Down on the last row stays there. If it went round to A, the Up that follows would end on B.
  press('ArrowDown');
  press('ArrowUp');
  expect(document.activeElement).toBe(button('A'));
});

// Values match as text, so 0 and `'0'` find the same entry, and an array of one counts as its
// element. Null matches no entry, not even the empty one, and shows the prompt.
it.each<[unknown, string]>([
  [0, 'None'],
  ['0', 'None'],
  ['', 'All'],
  [1, 'a<b'],
  [['1'], 'a<b'],
  ['2', 'Shift <Night> R&amp;D'],
  ['3', '<div>a</div><div>b</div>'],
  [null, 'Select'],
])('the value %j shows as "%s"', (modelValue, text) => {
  // Only the second text loses its tags and outer blanks. Other angle brackets, the entity and two
  // divs side by side are shown as written.
  const source = [
    { value: 0, text: 'None' },
    { value: '', text: ' <div><div>A</div>ll</div>\n' },
    { value: '1', text: 'a<b' },
    { value: '2', text: 'Shift <Night> R&amp;D' },
    { value: '3', text: '<div>a</div><div>b</div>' },
  ];
  const page = document.createElement('div');
  createApp(DropdownList, { source, modelValue }).mount(page);
  expect(page.querySelector('.popup-text')!.textContent).toBe(text);
});
