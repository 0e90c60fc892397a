/*
 * Drives a mounted LookupField as a user would and checks its model, its text and the calls it
 * sends. Codes are resolved at one address and lists are searched at another; a test replaces the
 * answers with `office.answer` and reads the calls with `office.sent`. `show` mounts a field and
 * returns the handle for opening, typing, tapping and closing. Answers arrive later, so most steps
 * wait for a visible result before the next one.
 */
import { createApp, h, nextTick, ref } from 'vue';
import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { closeTopPopup } from '@/core/screens/popups';
import { connectOffice, type Office } from '../../../tests/unit/office';
import { helpSearchDefaults, resolveCodes } from './helpSearch';
import LookupField from './LookupField.vue';
import { lookupOf } from './presets';

let office: Office;
// Connected before each test, since tests replace its answers and count its calls.
beforeEach(async () => {
  office = await connectOffice({ signedInAs: 'manager' });
});

const searchPath = 'HelpSearch/AutoComplete.ashx';
const resolvePath = 'HelpSearch/AutoCompleteMultipleValue.ashx';
const refuse = () => new Response('', { status: 500 });
const record = (Code: string, Desc = Code) => ({ Code, Desc });

/**
 * Mounts a field whose model is a ref, so that a test can read it and also write it from outside,
 * as a form would.
 */
function show(settings: Record<string, unknown>, start: string | null = '') {
  const value = ref(start);
  const page = document.body.appendChild(document.createElement('div'));
  // The settings are spread anew at each render, so a getter among them is tracked and a change of
  // its ref reaches the field. The model comes after them and cannot be overridden by a setting.
  const app = createApp(() =>
    h(LookupField, {
      'helpCode': 'LVEMP00002',
      'xmlParam': '<Attr2>10010</Attr2><Attr3>2027-01-04</Attr3>',
      'onlyDesc': true,
      'clearable': true,
      ...settings,
      'modelValue': value.value,
      'onUpdate:modelValue': now => (value.value = now ?? null),
    }),
  );
  app.mount(page);
  // The whole body is emptied because the helpers below search the entire document and would
  // otherwise find rows or buttons of an earlier test.
  onTestFinished(() => {
    app.unmount();
    document.body.innerHTML = '';
  });
  const button = (name: string) => document.querySelector<HTMLButtonElement>(`.btn${name}`)!;
  return {
    value,
    text: () => page.querySelector('.popup-text')!.textContent,
    open: () => page.querySelector<HTMLElement>('.popup-block')!.click(),
    isOpen: () => page.querySelector('.popup-block')!.getAttribute('aria-expanded') === 'true',
    // The first span alone, so that any further text in a row does not count.
    rows: () => [...document.querySelectorAll('.choice-text > span:first-child')].map(row => row.textContent),
    // Takes the first row that contains the text, and throws when there is none.
    tap: (text: string) =>
      [...document.querySelectorAll<HTMLElement>('.choice-row')].find(row => row.textContent?.includes(text))!.click(),
    type(text: string) {
      const input = document.querySelector<HTMLInputElement>('.search-input')!;
      input.value = text;
      input.dispatchEvent(new Event('input'));
    },
    /** Waits until the search has ended, one way or the other, and its rows are drawn. */
    async settled() {
      await vi.waitFor(() => expect(button('Done').disabled).toBe(false), 2000);
      await new Promise(requestAnimationFrame);
      await nextTick();
    },
    press: (name: string) => button(name).click(),
    // Needs to be called on the handle, as it reads `this`; taken out of it, it would fail.
    async finish(name = 'Done') {
      button(name).click();
      await vi.waitFor(() => expect(this.isOpen()).toBe(false), 2000);
    },
  };
}

describe('a plain code', () => {
  // A parameter that holds a JSON list of records goes as their codes, here `TH`; a plain one and
  // an empty list go as they are, and one not given goes as an empty text. In the XML just the `<`
  // is escaped.
  test('is replaced by its record, asked for with the parameters of the form', async () => {
    const field = show(
      { param1: JSON.stringify([record('TH')]), param2: 'GGN0009', param3: '[]', xmlParam: '<root></root>' },
      'SICK',
    );
    // Not "Select": something is chosen.
    expect(field.text()).toBe('');
    await vi.waitFor(() => expect(field.text()).toBe('Sick leave'));
    // The model now holds a JSON list with one record in place of the code; further members of the
    // record are allowed.
    expect(JSON.parse(field.value.value!)).toMatchObject([{ Code: 'SICK', Desc: 'Sick leave' }]);
    const [call] = office.sent(resolvePath);
    expect(
      Object.fromEntries(
        ['Code', 'ControlType', 'Param1', 'Param2', 'Param3', 'Param4', 'XmlParam'].map(name => [
          name,
          call!.field(name),
        ]),
      ),
    ).toEqual({
      Code: 'SICK',
      ControlType: 'General',
      Param1: 'TH',
      Param2: 'GGN0009',
      Param3: '[]',
      Param4: '',
      XmlParam: '&lt;root>&lt;/root>',
    });
  });

  test('that nobody knows is cleared, unless it is an employee; one that could not be asked for stays, is shown, and is asked for again', async () => {
    const unknown = show({}, 'NONE');
    const person = show(lookupOf('employee') as Record<string, unknown>, 'NONE');
    await vi.waitFor(() => expect(unknown.value.value).toBe(''));
    await vi.waitFor(() => expect(office.sent(resolvePath)).toHaveLength(2));
    // That something does not happen cannot be waited for, so the answer gets 50 ms in which it
    // could wrongly clear the employee.
    await new Promise(resolve => setTimeout(resolve, 50));
    expect(person.value.value).toBe('NONE');

    // Both addresses fail, so neither resolving nor searching can supply a name and the bare code
    // is shown.
    office.answer(resolvePath, refuse);
    office.answer(searchPath, refuse);
    const field = show({}, 'SICK');
    await vi.waitFor(() => expect(field.text()).toBe('SICK'));
    field.open();
    await field.settled();
    await field.finish();
    expect(field.value.value).toBe('SICK');

    // The code is the same as before: a failed request must not be remembered as an answer, or
    // reopening would ask nothing.
    office.answer(resolvePath, () => [record('SICK', 'Sick leave')]);
    field.open();
    await vi.waitFor(() => expect(field.text()).toBe('Sick leave'));
  });

  test('that stands in several fields is asked for once, also when one of them goes meanwhile', async () => {
    // Replaced once the office is asked, so it may be called only after the request has been seen.
    let answer = (_: object[]) => {};
    office.answer(resolvePath, () => new Promise(resolve => (answer = resolve)));
    const [first, second, third] = [show({}, 'SICK'), show({}, 'SICK'), show({}, 'SICK')];
    await vi.waitFor(() => expect(office.sent(resolvePath)).toHaveLength(1));
    // Emptying one field must neither cancel the request the others wait for nor let the late
    // answer fill this field again.
    first.value.value = '';
    await new Promise(resolve => setTimeout(resolve, 50));
    answer([record('SICK', 'Sick leave')]);
    for (const field of [second, third]) await vi.waitFor(() => expect(field.text()).toBe('Sick leave'));
    expect([first.value.value, office.sent(resolvePath).length]).toEqual(['', 1]);
  });

  test('of several is taken from a list only when that names them all', async () => {
    // With resolving refused, the searched list is the one source of names.
    office.answer(resolvePath, refuse);
    office.answer(searchPath, () => [record('A', 'Alpha')]);
    // Two codes, parted by a comma. A list with just `A` leaves them untouched, since replacing
    // them would lose `B`.
    const field = show({ multiple: true }, 'A,B');
    field.open();
    await field.settled();
    expect(field.value.value).toBe('A,B');
    // The list names B first, yet the records are stored in the order of the codes, A before B.
    office.answer(searchPath, () => [record('B', 'Beta'), record('A', 'Alpha')]);
    field.type('a');
    await vi.waitFor(
      () => expect(field.value.value).toBe(JSON.stringify([record('A', 'Alpha'), record('B', 'Beta')])),
      2000,
    );
  });
});

test('each flag goes as a word, also when no field asks', async () => {
  // Called directly with the defaults, so no component can fill in a flag. The signal is not
  // aborted here.
  await resolveCodes({ ...helpSearchDefaults, helpCode: 'LVEMP00002' }, 'SICK', new AbortController().signal);
  const [call] = office.sent(resolvePath);
  const flags = ['ActiveStatus', 'EnableSetUp', 'ShowAll', 'ShowOnlyCode', 'ShowOnlyDesc', 'IsAutoPostBack'];
  expect(flags.map(flag => call!.field(flag))).toEqual(['true', 'true', 'false', 'false', 'false', 'false']);
});

describe('choosing one', () => {
  test('takes a tapped record over at once and closes; the next time it stands first', async () => {
    const field = show({});
    field.open();
    await vi.waitFor(() => expect(field.rows()).toHaveLength(5));
    expect(field.rows()[0]).toBe('Annual leave');
    // An empty search goes out as `%`.
    expect(office.sent(searchPath).at(-1)?.field('Code')).toBe('%');
    field.tap('Maternity');
    await vi.waitFor(() => expect(field.text()).toBe('Maternity leave'));
    await vi.waitFor(() => expect(field.isOpen()).toBe(false));
    field.open();
    // The chosen record moves to the front and is not listed twice: there are still five rows.
    await vi.waitFor(() => expect(field.rows().slice(0, 2)).toEqual(['Maternity leave', 'Annual leave']));
    expect(field.rows()).toHaveLength(5);
  });

  // A full record rather than a code, and one that the searches here do not return.
  const chosen = JSON.stringify([record('OLD', 'No longer listed')]);

  test.each([
    ['failed', refuse],
    ['found nothing', () => []],
  ])('without a tap leaves the value as it is when the search %s', async (_, reply) => {
    office.answer(searchPath, reply);
    // Done without a tap has to keep the value in both modes, although a list is taken over
    // differently from a single choice.
    for (const multiple of [false, true]) {
      const field = show({ multiple }, chosen);
      field.open();
      await field.settled();
      await field.finish();
      expect(field.value.value).toBe(chosen);
    }
  });

  test('after Clear, a search does not bring the former choice back', async () => {
    const field = show({}, chosen);
    field.open();
    // The list does not return this record; the field adds it because it is the present choice.
    await vi.waitFor(() => expect(field.rows()[0]).toBe('No longer listed'));
    field.press('Clear');
    // With a single choice, Clear writes the model at once, without Done.
    expect(field.value.value).toBe('');
    field.type('leave');
    await vi.waitFor(() => expect(field.rows()).toContain('Annual leave'), 2000);
    await field.settled();
    expect(field.rows()).not.toContain('No longer listed');
    await field.finish();
    expect(field.value.value).toBe('');
  });

  test('an older answer never shows over a newer one', async () => {
    let answerSlowly = (_: object[]) => {};
    // The answer for `old` is held back until the test releases it, while other searches are
    // answered at once with their own text.
    office.answer(searchPath, call =>
      call.field('Code') === 'old'
        ? new Promise(resolve => (answerSlowly = resolve))
        : [record('X', `For ${call.field('Code')}`)],
    );
    const field = show({});
    field.open();
    await vi.waitFor(() => expect(field.rows()).toEqual(['For %']));
    field.type('o');
    field.type('old');
    // Two calls are the opening `%` and `old`: the `o` was overtaken by the next key before it was
    // sent.
    await vi.waitFor(() => expect(office.sent(searchPath)).toHaveLength(2), 2000);
    field.type('new');
    await vi.waitFor(() => expect(field.rows()).toEqual(['For new']), 2000);
    // Arrives last although it was asked for earlier, so an answer's arrival must not decide what
    // is shown.
    answerSlowly([record('Y', 'For old')]);
    await new Promise(resolve => setTimeout(resolve, 50));
    expect(field.rows()).toEqual(['For new']);
  });
});

test('at a desk, Enter takes the only match once the search has found it, and none of several', async () => {
  const records = [record('A', 'Alpha'), record('B', 'Beta')];
  // The opening search finds both records, a typed one just Beta.
  office.answer(searchPath, call => (call.field('Code') === '%' ? records : records.slice(1)));
  const field = show({});
  field.open();
  await field.settled();
  // `requestSubmit` fires the form's submit event as Enter does; `submit` would skip it.
  const enter = () => document.querySelector<HTMLFormElement>('.search-box')!.requestSubmit();
  // Two rows are listed, so this one must take nothing; otherwise the text at the end would be
  // Alpha.
  enter();
  field.type('be');
  await nextTick();
  // Pressed before the search for `be` has answered: the field has to remember it and take the
  // match when it comes.
  enter();
  await vi.waitFor(() => expect(field.isOpen()).toBe(false), 3000);
  expect(field.text()).toBe('Beta');
});

test('several records are toggled, taken over with Done, and an emptied list stays a list', async () => {
  office.answer(searchPath, () => [
    record('C', 'Gamma'),
    record('A', 'Alpha'),
    record('D', 'Delta'),
    record('B', 'Beta'),
  ]);
  const field = show({ multiple: true }, JSON.stringify([record('B', 'Beta'), record('A', 'Alpha')]));
  field.open();
  // The chosen ones stand first in their stored order, followed by the rest.
  await vi.waitFor(() => expect(field.rows()).toEqual(['Beta', 'Alpha', 'Gamma', 'Delta']));
  field.tap('Gamma');
  // A tap in a list of several changes the choice in the sheet alone; the field shows the old
  // names, one on a line, until Done.
  expect(field.text()).toBe('Beta\nAlpha');
  // The rows are ordered anew, but the tap on Gamma outlives the search, as the stored value below
  // shows.
  field.type('a');
  await vi.waitFor(() => expect(field.rows()).toEqual(['Alpha', 'Beta', 'Gamma', 'Delta']), 2000);
  const search = document.querySelector<HTMLElement>('.search-input')!;
  search.focus();
  field.tap('Alpha');
  // With the focus in the field, an iPhone's keyboard would stay over the list.
  expect(document.activeElement).not.toBe(search);
  await field.finish();
  // Alpha was tapped off and Gamma comes after the record that was already there.
  expect(field.value.value).toBe(JSON.stringify([record('B', 'Beta'), record('C', 'Gamma')]));

  const taken = field.value.value;
  field.open();
  await field.settled();
  // Unlike with a single choice, Clear here waits for Done, so closing the sheet another way
  // discards it.
  field.press('Clear');
  closeTopPopup();
  await vi.waitFor(() => expect(document.querySelector('.sheet')).toBeNull(), 2000);
  expect(field.value.value).toBe(taken);

  field.open();
  await field.settled();
  // The sheet starts again from the stored records, so these taps take both away. What remains is
  // `[]`, not an empty text.
  field.tap('Beta');
  field.tap('Gamma');
  await field.finish();
  expect(field.value.value).toBe('[]');
});

describe('an empty field that takes the first record', () => {
  test('waits for one, and asks again when its parameters change', async () => {
    // The list is empty until the first parameter has a value.
    office.answer(searchPath, call => (call.field('Param1') ? [record('A', 'Alpha'), record('B', 'Beta')] : []));
    const parameter = ref('');
    const field = show({
      forceDefault: true,
      // A getter, so that the render reads the ref and a new value reaches the mounted field.
      get param1() {
        return parameter.value;
      },
    });
    // The field asks by itself, without being opened.
    await vi.waitFor(() => expect(office.sent(searchPath)).toHaveLength(1));
    await new Promise(resolve => setTimeout(resolve, 50));
    expect(field.value.value).toBe('');
    parameter.value = 'X';
    await vi.waitFor(() => expect(field.text()).toBe('Alpha'));
  });

  test('keeps what has been chosen meanwhile', async () => {
    let answerSlowly = (_: object[]) => {};
    office.answer(searchPath, () => new Promise(resolve => (answerSlowly = resolve)));
    const field = show({ forceDefault: true });
    await vi.waitFor(() => expect(office.sent(searchPath)).toHaveLength(1));
    const chosen = JSON.stringify([record('B', 'Beta')]);
    // Written from outside while the request is still under way; the late answer has to look at
    // the present value, not at the one it was asked for.
    field.value.value = chosen;
    answerSlowly([record('A', 'Alpha')]);
    await new Promise(resolve => setTimeout(resolve, 50));
    expect(field.value.value).toBe(chosen);
  });
});

test('people who have left are marked, but not in what is stored', async () => {
  // The status is shown as `(T)` after the name, while the stored `Desc` stays `Ganda`; storing
  // the mark would make it part of the name.
  const leaver = { ...record('7', 'Ganda'), Status: 'T' };
  office.answer('HelpSearch/AutoCompleteEmployee.ashx', () => [leaver]);
  const field = show(lookupOf('employee', 'ESS0000H13') as Record<string, unknown>);
  field.open();
  await vi.waitFor(() => expect(field.rows()).toEqual(['Ganda (T)']));
  // The second argument of `lookupOf` travels as `MSC`.
  expect(office.sent('HelpSearch/AutoCompleteEmployee.ashx')[0]?.field('MSC')).toBe('ESS0000H13');
  field.tap('Ganda');
  await vi.waitFor(() => expect(field.text()).toBe('Ganda (T)'));
  expect(JSON.parse(field.value.value!)[0].Desc).toBe('Ganda');
});

test('rows without a name, with numbers for texts or with one code all show, and are stored as they came', async () => {
  const numeric = { Code: 7, Desc: 2026, Extra2: null };
  // Of five entries four show: the `null` is dropped, a missing name gives an empty row, and the
  // two with code B both stay.
  office.answer(searchPath, () => [
    { Code: 'A', Desc: null },
    null,
    numeric,
    record('B', 'First'),
    record('B', 'Second'),
  ]);
  // Resolving fails, so the code `7` has to be matched by the list, where it is a number.
  office.answer(resolvePath, refuse);
  const lookup = show({}, '7');
  lookup.open();
  await lookup.settled();
  await vi.waitFor(() => expect(lookup.rows()).toEqual(['2026', '', 'First', 'Second']));
  // Stored untouched: the numbers stay numbers and the `null` member is kept, though the row shows
  // text.
  expect(JSON.parse(lookup.value.value!)).toEqual([numeric]);

  // Blanks around the typed text are cut off before it is sent.
  lookup.type(' Fi ');
  await vi.waitFor(() => expect(office.sent(searchPath).at(-1)!.field('Code')).toBe('Fi'), 5000);
});
