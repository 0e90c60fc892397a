/*
 * Drives the single-select and the multi-select through a test page and checks which requests
 * leave and what the dropdown then shows. Typed text is followed by a wait for the search delay of
 * 400 ms, while the space key asks for the whole list at once. Requests collect in sent, and a
 * test answers them by hand, so it decides in which order replies arrive. One test uses the Cache
 * directly.
 */
import { expect, test, vi } from 'vitest';
import { openMulti, openSingle, row, wait } from '../testPage';
import { Cache } from './Cache';
import { KEY } from './keys';

const opening = 'Code cacheDate IsFilter sessionkey Param1 Param2 Param3 Param4';

test.each([
  {
    kind: 'a general single-select',
    // The address brings two fields of its own, which must come before Code, and 'x%20y' must
    // arrive without being decoded.
    open: () => openSingle({ HelpCode: 'H' }, '', '/search?a=1&b=x%20y'),
    method: 'POST',
    search: `a b ${opening} XmlParam ShowAll AllRes ShowOnlyCode ShowOnlyDesc ShowHierarchy HierarchyLevel IncludeHierarchy DSFormat helpCode EmployeeStatus ActiveStatus SearchType CurDate`,
    lookup: `a b ${opening} XmlParam ShowAll AllRes HierarchyLevel IncludeHierarchy DSFormat helpCode EmployeeStatus`,
    values: { b: 'x%20y', AllRes: '', ShowAll: 'false', HierarchyLevel: '7' },
  },
  {
    kind: 'an employee single-select in hierarchy mode',
    // Param4 is given as 'x' but must go out as 'FilterBUACC', because hierarchy mode and the
    // access filter are both on.
    open: () => openSingle({ IsCtrlEmp: 1, EnableHierarchy: 1, FilterBUAccess: 1, Param4: 'x', OUFilter: 'LBF' }),
    method: 'POST',
    search: `${opening} XmlParam ShowAll AllRes ShowOnlyCode ShowOnlyDesc ShowHierarchy HierarchyLevel IncludeHierarchy DSFormat OUFilter EmployeeStatus ScreenType SearchType CurDate`,
    lookup: `${opening} XmlParam ShowAll AllRes HierarchyLevel IncludeHierarchy DSFormat OUFilter EmployeeStatus ScreenType`,
    values: { Param4: 'FilterBUACC', IncludeHierarchy: 'Y', DSFormat: 'Table', EmployeeStatus: 'A' },
  },
  {
    kind: 'an employee multi-select',
    // XmlParam is given here yet missing from both lists, since the multi-select does not send it.
    // Its lookup also keeps EmployeeStatus 'C', where that of a single-select would send 'A'.
    open: () => openMulti({ IsCtrlEmp: '1', OUFilter: 'LBF', EmployeeStatus: 'C', XmlParam: '<x/>' }),
    method: 'GET',
    search: `${opening} ShowAll AllRes ShowOnlyCode ShowOnlyDesc OUFilter EmployeeStatus ScreenType CurDate`,
    lookup: `${opening} ShowAll AllRes OUFilter EmployeeStatus ScreenType`,
    values: { EmployeeStatus: 'C', OUFilter: 'LBF' },
  },
])('$kind sends its fields in order', async ({ open, method, search, lookup, values }) => {
  // ' AB ' is typed and goes out trimmed and in lower case as 'ab'; setDisplayValue then looks up
  // '#AB' without a pause and in its own case.
  const { widget, sent, type } = open();
  type(' AB ');
  await wait(400);
  widget.setDisplayValue('AB');
  // The names are joined into one text because toMatchObject does not look at the order of keys.
  expect(sent.map(({ fields }) => Object.keys(fields).join(' '))).toEqual([search, lookup]);
  expect(sent).toMatchObject([
    { url: '/search', method, fields: { Code: 'ab', IsFilter: 'false', ...values } },
    { url: '/search', method, fields: { Code: '#AB', IsFilter: 'true', ...values } },
  ]);
});

test('one request goes out for each pause, and an older reply is kept but not drawn', async () => {
  const { sent, type, shown } = openSingle();
  // The lone '?' gets its full pause and still sends nothing. 'x' and the empty text are replaced
  // after 399 ms, one short of the delay, and 'a' reaches 400 with the extra wait below.
  for (const text of ['?', 'x', '', 'a']) {
    type(text);
    await wait(text === '?' ? 400 : 399);
  }
  await wait(1);
  type('ab');
  await wait(400);
  // The newer request is answered first, so the rows for 'a' arrive when 'ab' is already drawn.
  await sent[1]!.answer([row('AB')]);
  await sent[0]!.answer([row('A1')]);
  expect(shown('.ddlList > li')).toEqual(['AB']);
  expect(shown('.lumo-field-selected-dropdown-item')).toEqual(['AB']);
  // Typing 'a' again must draw A1 from the late reply that was kept: the list of sent codes below
  // has no third entry.
  type('a');
  await wait(400);
  expect([shown('.ddlList > li'), shown('.lumo-field-selected-dropdown-item')]).toEqual([['A1'], []]);
  expect(sent.map(({ fields }) => fields.Code)).toEqual(['a', 'ab']);
});

test.each([openSingle, openMulti])('the late list of all does not replace what was typed for since', async open => {
  const { box, sent, press, type, shown } = open();
  box.focus();
  press(KEY.SPACE);
  type('ab');
  await wait(400);
  await sent[1]!.answer([row('AB')]);
  await sent[0]!.answer([row('A'), row('AB')]);
  expect(shown('.ddlList > li')).toEqual(['AB']);
});

test('the cache never answers with a failure, or with rows of an earlier filter', async () => {
  const { widget, sent, press } = openSingle();
  // Tells whether the space key led to a new request; false means that the rows came from the
  // cache.
  const asks = () => {
    const before = sent.length;
    press(KEY.SPACE);
    return sent.length > before;
  };
  asks();
  await sent[0]!.answer({ error: 'no list' });
  expect(document.querySelector('.ZGLoadBanner')).toBeNull();
  expect(asks()).toBe(true);
  // The filter changes while the second request is under way. Its rows belong to the earlier
  // filter, so the first round below, which changes nothing, must still ask again.
  widget.SetFilterActiveStatus(true);
  await sent[1]!.answer([row('A')]);
  for (const change of [
    () => {},
    () => widget.SetParam1('x'),
    () => widget.SetXmlParam('<x/>'),
    () => widget.SetHierarchyLevel(3),
    () => widget.SetIncludeHierarchy('n'),
    () => widget.SetDSFormat('JSON'),
  ]) {
    // Each round asks once for the new state and then finds the answer in the cache. The later
    // setters change values that are part of the cache key.
    change();
    expect(asks(), String(change)).toBe(true);
    await sent.at(-1)!.answer([row('A')]);
    expect(asks()).toBe(false);
  }
});

test('the add after the 501st key empties the cache', () => {
  const cache = new Cache();
  // Keys 0 to 500 make 501 entries, and the first is still there afterwards. The next add clears
  // them, even though its key is already known, and then stores its own rows.
  for (let key = 0; key <= 500; key++) cache.add(String(key), []);
  expect(cache.get('0')).toEqual([]);
  cache.add('500', []);
  expect([cache.get('0'), cache.get('500')]).toEqual([undefined, []]);
});

test('the page has its say in address, rows and their look, and its faults stop nothing', async () => {
  const { widget, sent, press } = openSingle({
    jsonContainer: 'rows',
    // Drops the first row and wraps the rest, so 'A' disappears and jsonContainer has to find 'B'
    // under 'rows'.
    onResult: (reply: object[]) => ({ rows: reply.slice(1) }),
    resultsFormatter: ({ Desc }: { Desc: string }) => `<li class="own">${Desc}</li>`,
  });
  widget.SetURLRuntime('/other');
  press(KEY.SPACE);
  // The function changes a setting and then throws. The request must still go out, and with 'late'
  // in it, so the fields have to be read after this call.
  vi.stubGlobal('BeforeAutoComplete', () => {
    widget.SetParam2('late');
    throw new Error('A fault of the page');
  });
  press(KEY.SPACE);
  expect(sent).toMatchObject([{ url: '/search' }, { url: '/other', fields: { Param2: 'late' } }]);
  // The description looks like markup but must end up as text in the item, which shows that a
  // page's formatter gets it escaped.
  await sent[1]!.answer([row('A'), row('B', { Desc: '<img src=x>' })]);
  expect([...document.querySelectorAll('.own')].map(item => item.textContent)).toEqual(['<img src=x>']);
});

test.each([openSingle, openMulti])('a page that clears the field ends the search in it', async open => {
  const { widget, sent, type } = open();
  const shown = () => [...document.querySelectorAll('.lumo-field-dropdown')].map(each => each.textContent).join('');
  type('a');
  await wait(400);
  expect(shown()).toBe('Searching...');
  // The first clear comes while a request is under way, the second during the pause before one.
  // Neither the late reply nor the end of the pause may write into the dropdown.
  widget.clear();
  await sent[0]!.answer([row('A')]);
  expect(shown()).toBe('');
  type('a');
  widget.clear();
  await wait(400);
  expect(shown()).toBe('');
});

test('a reply opens nothing once the user has left', async () => {
  const { box, sent, type, shown } = openSingle();
  type('a');
  await wait(400);
  box.blur();
  await sent[0]!.answer([row('A')]);
  expect(shown('.ddlList > li')).toEqual([]);
});
