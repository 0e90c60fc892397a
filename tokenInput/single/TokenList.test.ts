import $ from 'jquery';
import { expect, test, vi } from 'vitest';
import { KEY } from '../core/keys';
import { openSingle, row, wait } from '../testPage';

const stored = (...codes: string[]) => JSON.stringify(codes.map(code => row(code)));

test('a stored code is looked up quietly after 200 ms, and later changes notify and post back', async () => {
  const { host, widget, sent, heard } = openSingle({ IsAutoPostBack: '1' }, 'a1');
  await wait(199);
  expect(sent).toEqual([]);
  await wait(1);
  await sent[0]!.answer([row('A10'), row('A1', { Extra1: ' x ' })]);
  expect([host.val(), heard]).toEqual([
    '[{"Code":"A1","Desc":"Name of A1","HierarchyCode":"","HierarchyLevel":7,"IncludeHierarchy":"Y","MapHierarchy":true,"Extra1":"x","Extra2":""}]',
    [],
  ]);
  widget.clear();
  expect([widget.GetValue(), heard]).toEqual(['', ['UpdateHidden', 'post-back']]);
});

test('only the latest lookup counts, whatever the text box holds by then', async () => {
  const { widget, box, sent, shown } = openSingle({ ctrlMode: 'C' });
  box.focus();
  widget.SetValue('A');
  widget.SetValue('B');
  box.blur();
  await sent[1]!.answer([row('B')]);
  await sent[0]!.answer([row('A')]);
  expect([widget.GetValue(), shown('.ResVal')]).toEqual(['B', ['B']]);

  widget.SetValue('C');
  widget.SetValue('');
  await sent[2]!.answer([row('C')]);
  expect([widget.GetValue(), shown('.ResVal'), box.style.visibility]).toEqual(['', [], '']);
});

test.each(['B', "[{'Code':'B','Desc':''}]", "[{'Code':'','Desc':''}]"])(
  'the old token goes when the page writes %s',
  value => {
    const { host, shown, heard } = openSingle({}, stored('A'));
    const before = String(host.val());
    host.val(value).trigger('change');
    expect([shown('.ResVal'), host.val(), heard]).toEqual([[], value, []]);
    host.val(before).trigger('change');
    expect(shown('.ResVal')).toEqual(['A']);
  },
);

test.each([
  { mode: 'S', answer: [], code: 'zz', text: 'zz', tokens: [], heard: ['Blur'] },
  { mode: 'S', answer: undefined, code: 'zz', text: 'zz', tokens: [], heard: ['Blur'] },
  { mode: 'C', answer: [], code: '', text: '', tokens: [], heard: ['SetCode'] },
  { mode: 'C', answer: undefined, code: 'A', text: '', tokens: ['A'], heard: [] },
  { mode: 'C', answer: [row('ZZ')], code: 'ZZ', text: '', tokens: ['ZZ'], heard: ['UpdateHidden'] },
])('Tab on text typed over a token in mode $mode, answered with $answer', async ({ mode, answer, ...outcome }) => {
  const { widget, box, sent, heard, type, press, shown } = openSingle({ ctrlMode: mode }, stored('A'));
  type('zz');
  press(KEY.TAB);
  box.blur();
  await sent[0]!.answer(answer);
  expect({ code: widget.GetValue(), text: box.value, tokens: shown('.ResVal'), heard }).toEqual(outcome);
});

test.each([{}, { ctrlMode: 'C' }, { ShowOnlyDesc: 1 }])('a broken line keeps a stored code, with %j', async options => {
  const { widget, box, sent, heard, press } = openSingle(options, "[{'Code':'A'}]");
  await wait(200);
  await sent[0]!.answer();
  box.focus();
  press(KEY.END);
  box.blur();
  expect([widget.GetValue(), box.value, box.style.visibility, heard]).toEqual(['A', 'A', '', []]);
});

test.each([true, false])('text typed over a bare code goes in content mode (lookup failed: %s)', async hasFailed => {
  const { widget, box, sent, type } = openSingle({ ctrlMode: 'C' }, 'A');
  if (hasFailed) await wait(200);
  await sent[0]?.answer();
  type('zz');
  box.blur();
  expect([widget.GetValue(), box.value]).toEqual(['A', 'A']);
});

test.each([
  [{ ctrlMode: 'C' }, 'A'],
  [{ EnableHierarchy: 1 }, 'A'],
  [{ ShowOnlyDesc: 1 }, "[{'Code':'A'}]"],
  [{ ShowOnlyDesc: 1, ctrlMode: 'C' }, "[{'Code':'A'}]"],
  [{ ShowOnlyDesc: 1 }, JSON.stringify([{ Code: 'A', Desc: 'Two\nlines' }])],
  [{ tokenValue: 'ID' }, "[{'ID':'A','Desc':'a'}]"],
  [{}, stored('A', 'B')],
])('opening the page and going through a field by Tab changes nothing, with %j and %s', async (options, value) => {
  const { widget, box, sent, heard, press } = openSingle(options, value);
  const answerAll = async () => {
    for (const { answer } of sent) await answer([]);
  };
  await wait(200);
  await answerAll();
  const before = widget.input.value;
  box.focus();
  $(box).trigger($.Event('keyup', { keyCode: KEY.TAB }));
  press(KEY.TAB);
  box.blur();
  await answerAll();
  expect([widget.input.value, heard]).toEqual([before, []]);
  expect(before).toContain('A');
});

test.each([
  { ctrlMode: 'S', by: 'key' },
  { ctrlMode: 'C', by: 'key' },
  { ctrlMode: 'C', by: 'mouse' },
])(
  'a box emptied by $by in mode $ctrlMode blanks the value at once, and tells the page on leaving',
  ({ ctrlMode, by }) => {
    const { widget, box, heard, type, press, shown } = openSingle({ ctrlMode }, stored('A'));
    type('');
    if (by === 'key') press(KEY.BACKSPACE);
    expect([widget.GetValue(), heard]).toEqual(['', []]);
    box.blur();
    expect([shown('.ResVal'), heard]).toEqual([[], ['Blur']]);
  },
);

test('several stored records keep their order, and the entry passes calls on', () => {
  const { box, call, heard, shown } = openSingle({}, stored('A', 'B', 'C'));
  document.querySelector<HTMLElement>('.ResVal')!.click();
  expect(box.value).toBe('A');
  box.blur();
  expect([shown('.ResVal'), heard]).toEqual([['A', 'B', 'C'], []]);
  call('add', row('D'));
  call('remove', { Code: 'B' });
  expect(call('get')).toMatchObject([{ Code: 'A' }, { Code: 'C' }]);
  expect(() => call('init', '/search')).toThrow('options');
});

test('one of several tokens goes when its text is erased', () => {
  const { widget, heard, box, type, press, shown } = openSingle({}, stored('A', 'B'));
  type('');
  press(KEY.BACKSPACE);
  expect(heard).toEqual([]);
  box.blur();
  expect([shown('.ResVal'), widget.getTokens().length, heard]).toEqual([['A'], 1, ['UpdateHidden']]);
  expect(JSON.parse(widget.input.value)).toHaveLength(1);
});

test('choosing somebody who has left lifts the status filter', async () => {
  const { host, widget } = openSingle({ IsCtrlEmp: 1, EmployeeStatus: 'C' });
  const changeToAll = vi.fn();
  host.data('FSC', $({}).on('changeToAll', changeToAll));
  widget.add(row('E1', { Status: 'C', OUCode: '[]' }));
  expect(widget.getTokens()).toMatchObject([{ Status: '', OUCode: '' }]);
  expect([widget.GetExtra1(), widget.GetFilterEmployeeStatus()]).toEqual(['', 'C']);
  widget.clear();
  widget.add(row('E2', { Status: 'T' }));
  expect([widget.GetFilterEmployeeStatus(), changeToAll.mock.calls.length]).toEqual(['A', 0]);
  await wait(100);
  expect(changeToAll).toHaveBeenCalledOnce();
});

test('the first search beyond a default value switches the active filter on', async () => {
  const { widget, sent, type } = openSingle();
  const told: string[] = [];
  $(widget).on('ChangeFilterData', (_event, filter) => told.push(filter));
  widget.SetDefaultValue('old');
  for (const text of ['old', 'new', 'newer']) {
    type(text);
    await wait(400);
  }
  expect([sent.map(({ fields }) => fields.ActiveStatus), told]).toEqual([['false', 'true', 'true'], ['Active']]);
});

test('a local list is searched by description, without a request', async () => {
  const { sent, type, press, shown } = openSingle({}, '', [row('A', { Desc: 'Day' }), row('B', { Desc: 'Night' })]);
  press(KEY.SPACE);
  expect(shown('.ddlList > li')).toEqual(['A', 'B']);
  type('NIG');
  await wait(400);
  expect([shown('.ddlList > li'), sent]).toEqual([['B'], []]);
});

test('a code that the page sets on a broken line is not shown over a blank value', async () => {
  const { widget, box, sent } = openSingle();
  widget.SetValue('B');
  await sent[0]!.answer();
  expect([box.value, box.style.visibility, widget.GetValue()]).toEqual(['', '', '']);
});

test.each(['S', 'C'])('tokens that the page replaces on a broken line come back, in mode %s', async ctrlMode => {
  const { host, widget, box, sent, heard, shown } = openSingle({ ctrlMode }, stored('A'));
  const before = host.val();
  widget.SetValue('B');
  widget.SetValue('C');
  // A form that is saved now stores the code.
  expect([host.val(), heard]).toEqual(['C', ['UpdateHidden']]);
  await sent[1]!.answer();
  expect([host.val(), shown('.ResVal'), box.value, heard]).toEqual([
    before,
    ['A'],
    '',
    ['UpdateHidden', 'UpdateHidden'],
  ]);

  widget.SetValue('D');
  widget.clear();
  await sent[2]!.answer();
  expect([widget.GetValue(), shown('.ResVal')]).toEqual(['', []]);
});

test.each([
  [{}, { Extra1: '', Extra2: '7' }],
  [{ IsCtrlEmp: 1 }, { Extra2: 7, OUCode: '', Status: '' }],
])('rows with numbers, nulls and gaps are listed, looked up and stored, with %j', async (options, rest) => {
  const { widget, sent, press, shown } = openSingle(options);
  const rows = [
    null,
    { Code: null },
    { Code: 0, Desc: null, Extra1: null, Extra2: 7, Status: [] },
    { Code: 12, Status: '[]', OUCode: '[]' },
  ];
  press(KEY.SPACE);
  await sent[0]!.answer(rows);
  expect(shown('.ddlList > li')).toEqual(['', '0', '12']);
  expect(document.querySelector('.ddlList')!.textContent).not.toMatch(/null|undefined|\[\]/);
  widget.SetValue(0);
  await sent[1]!.answer(rows);
  expect([widget.GetValue(), shown('.ResVal')]).toEqual(['0', ['0']]);
  expect(widget.getTokens()).toMatchObject([{ Code: '0', Desc: '', HierarchyCode: '', ...rest }]);
});

test.each([{}, { ctrlMode: 'C' }])('Space over a stored value changes nothing, with %j', async options => {
  for (const value of [stored('A'), stored('A', 'B'), 'GONE']) {
    const { host, box, heard, sent, type, press } = openSingle(options, value);
    await wait(200);
    await sent[0]?.answer([]);
    const before = host.val();
    box.focus();
    type(' ');
    press(KEY.SPACE);
    await sent.at(-1)!.answer([row('X')]);
    press(KEY.DOWN);
    press(KEY.UP);
    press(KEY.TAB);
    box.blur();
    expect([host.val(), heard]).toEqual([before, []]);
    document.body.replaceChildren();
  }
});

test('a token that comes back unchanged brings its own record, whatever the page has set since', () => {
  const record = { Code: 'A', Desc: 'a', HierarchyCode: '', HierarchyLevel: '3', IncludeHierarchy: 'N' };
  const value = JSON.stringify([{ ...record, MapHierarchy: false, Extra1: '', Extra2: '' }]);
  const { host, widget, box, heard } = openSingle({ IsAutoPostBack: 1 }, value);
  expect(host.val()).toBe(value);
  widget.SetStatus('5');
  widget.SetIncludeHierarchy('Y');
  widget.SetMapHierarchy(true);
  box.focus();
  box.blur();
  expect([host.val(), heard]).toEqual([value.replace('"3"', '"5"'), []]);
});

test('a stored code gets its description, and keeps the level and the flags beside it', async () => {
  const { widget, sent } = openSingle({}, "[{'Code':'A','IncludeHierarchy':'Y','MapHierarchy':'false'}]");
  widget.SetStatus('3');
  await wait(200);
  await sent[0]!.answer([row('A')]);
  expect(widget.getTokens()).toMatchObject([{ Desc: 'Name of A', HierarchyLevel: '3', MapHierarchy: 'false' }]);
});

test.each([
  { answer: [row('B')], code: 'B', heard: ['UpdateHidden', 'UpdateHidden', 'post-back'] },
  { answer: [], code: 'B', heard: ['UpdateHidden', 'SetCode', 'post-back'] },
  { answer: undefined, code: 'A', heard: ['UpdateHidden', 'UpdateHidden'] },
])('the form is posted once, with the value that the page has set, answered with $answer', async outcome => {
  const { widget, sent, heard } = openSingle({ IsAutoPostBack: 1 }, stored('A'));
  widget.SetValue('B');
  await sent[0]!.answer(outcome.answer);
  expect([widget.GetValue(), heard]).toEqual([outcome.code, outcome.heard]);
});

test.each(['S', 'C'])('a code is found in a local list, in mode %s', async ctrlMode => {
  const { widget, box, sent, type, press, shown } = openSingle({ ctrlMode }, stored('L2'), [row('L1'), row('L2')]);
  widget.SetValue('l1');
  await wait(1);
  expect([widget.GetDesc(), shown('.ResVal')]).toEqual(['Name of L1', ['L1']]);
  type('l2');
  press(KEY.TAB);
  box.blur();
  await wait(1);
  expect([widget.GetDesc(), shown('.ResVal'), sent]).toEqual(['Name of L2', ['L2'], []]);
});

test('the text box has the class of a hint only while it shows one', () => {
  vi.stubGlobal('Resource', { TypeSearchMap: 'Type' });
  const { widget, box, type } = openSingle();
  const isHint = () => box.classList.contains('text-label');
  const seen = [isHint()];
  for (const text of ['a', '']) {
    type(text);
    seen.push(isHint());
  }
  widget.add(row('A'));
  seen.push(isHint());
  expect(seen).toEqual([true, false, true, false]);
});
