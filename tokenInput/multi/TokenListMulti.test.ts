/*
 * Drives the multi-select as a page and its user would: with a stored value, typed text, key
 * presses and changes of the host input. Requests collect in sent and are answered by hand, so a
 * test decides the order of the replies; an empty list means not found, and an answer without an
 * argument a broken line. The announcements collect in heard. Waiting 200 milliseconds gives the
 * delayed lookups of stored codes time to be sent.
 */
import { expect, test } from 'vitest';
import { KEY } from '../core/keys';
import { openMulti, row, wait } from '../testPage';

test('stored codes are looked up quietly; an unknown one goes, one on a broken line stays', async () => {
  const { widget, sent, heard } = openMulti({ IsAutoPostBack: 1 }, 'A, B,C,');
  await wait(200);
  // Three endings: A is found, the blank row counts as no match for B, and the line breaks for C,
  // which stays as its own description.
  await sent[0]!.answer([row('A')]);
  await sent[1]!.answer([{ Code: '', Desc: '' }]);
  await sent[2]!.answer();
  expect([widget.GetJSON(), heard]).toEqual(['[{"Code":"A","Desc":"Name of A"},{"Code":"C","Desc":"C"}]', []]);
  widget.remove({ Code: 'A' });
  expect([widget.listCode, heard]).toEqual([['C'], ['remove', 'post-back']]);
});

test('a new value voids the lookups of the one before, sent or not', async () => {
  const { widget, box, sent, heard } = openMulti({ IsAutoPostBack: 1 }, 'A');
  await wait(200);
  widget.SetValue('B');
  // C is given twice and one code is blank, so a single C is left.
  widget.SetValue(JSON.stringify([row('C'), row('C'), row('')]));
  // The reply for A comes after its value was replaced and must change nothing. B was replaced
  // before its delay ran out, so its request is not sent at all.
  await sent[0]!.answer([row('A')]);
  await wait(200);
  expect([widget.listCode, sent.length, box.style.visibility]).toEqual([['C'], 1, '']);
  expect(heard).toEqual(['addAll', 'post-back']);
});

test('codes from outside join the chosen ones, and further changes wait for the user', async () => {
  const { host, widget, sent, heard, press } = openMulti({}, JSON.stringify([row('A')]));
  host.val('B').trigger('change');
  await wait(200);
  await sent[0]!.answer([row('B')]);
  // The update from outside has left InActiveUpdate on, so this change is ignored and both codes
  // stay.
  host.val('[]').trigger('change');
  expect([widget.listCode, heard]).toEqual([['A', 'B'], ['addAjax']]);
  // After a key press the same change is taken; emptying the value writes a blank record and
  // announces nothing.
  press(KEY.TAB);
  host.trigger('change');
  expect([host.val(), heard]).toEqual(['[{"Code":"","Desc":""}]', ['addAjax']]);
});

test('codes that are no longer found stay in the host input until a value is chosen or removed', async () => {
  const { host, widget, box, sent, heard } = openMulti({}, 'GONE');
  await wait(200);
  await sent[0]!.answer([]);
  box.focus();
  box.blur();
  expect([host.val(), widget.token_list.textContent, heard]).toEqual(['GONE', '0 selected', []]);
  // A chosen value ends the keeping of the unknown code.
  widget.add(row('A'));
  expect(host.val()).toBe('[{"Code":"A","Desc":"Name of A"}]');

  // Set by the page, the code is not remembered as unknown, but nothing is written to the host
  // input while no value is chosen.
  widget.SetValue('GONE');
  await wait(200);
  await sent[1]!.answer([]);
  expect([host.val(), widget.listCode]).toEqual(['GONE', []]);
});

test.each([true, false])('an unknown code goes with the next value, its reply in first: %s', async isFirst => {
  for (const by of ['user', 'page']) {
    const { host, widget, sent } = openMulti({}, 'GONE');
    await wait(200);
    if (isFirst) await sent[0]!.answer([]);
    if (by === 'user') widget.choose(row('A'));
    else host.val('A').trigger('change');
    await wait(200);
    // Only the page's change leads to a second request; a row that the user chooses needs none.
    await sent[1]?.answer([row('A')]);
    // In the false case this is the late reply, which must not bring GONE back.
    await sent[0]!.answer([]);
    expect(host.val()).toBe('[{"Code":"A","Desc":"Name of A"}]');
    document.body.replaceChildren();
  }
});

test('a value that is found in part loses nothing on opening', async () => {
  const { host, widget, sent } = openMulti({}, 'A,GONE');
  await wait(200);
  // GONE is answered while A is still awaited, so writing A has to keep it.
  await sent[1]!.answer([]);
  await sent[0]!.answer([row('A')]);
  expect(widget.listCode).toEqual(['A']);
  expect(host.val()).toBe('[{"Code":"A","Desc":"Name of A"},{"Code":"GONE","Desc":"GONE"}]');
  // A removal drops the unknown code as well, which leaves the blank record.
  widget.remove({ Code: 'A' });
  expect(host.val()).toBe('[{"Code":"","Desc":""}]');
});

test('stored and typed codes are found in a local list, without a request', async () => {
  // The codes differ in case from the rows of the list, and it is the row's own code that gets
  // stored.
  const { widget, box, sent, heard, type, press } = openMulti({}, 'l1,L2', [row('L1'), row('L2'), row('L3')]);
  await wait(201);
  expect([widget.listCode, heard]).toEqual([['L1', 'L2'], []]);
  type('l3');
  press(KEY.TAB);
  box.blur();
  await wait(1);
  expect([widget.listCode, heard, sent]).toEqual([['L1', 'L2', 'L3'], ['add'], []]);
});

test('a typed code is not chosen on a broken line, and stays in the box to be sent again', async () => {
  const { widget, box, sent, type, press } = openMulti();
  type('X');
  press(KEY.TAB);
  box.blur();
  // The code returns to the box, and the count stays empty beside it.
  await sent[0]!.answer();
  expect([widget.getTokens(), box.value, widget.token_list.textContent]).toEqual([[], 'X', '']);
  box.focus();
  press(KEY.TAB);
  box.blur();
  await sent[1]!.answer([row('X')]);
  expect([widget.listCode, box.value, widget.token_list.textContent]).toEqual([['X'], '', '1 selected']);
});

test('a turned page is entered at its near end, and the last page keeps its highlight', () => {
  // Ten rows fit a page, so the second holds C10 to C12. Right enters it at C10, Down goes to C11,
  // Right has no further page to turn to, and Left enters the first page at its end, C9.
  const rows = Array.from({ length: 13 }, (_, index) => row(`C${index}`));
  const { box, press } = openMulti({}, '', rows);
  box.focus();
  press(KEY.SPACE);
  const texts = [KEY.RIGHT, KEY.DOWN, KEY.RIGHT, KEY.LEFT].map(key => {
    press(key);
    return box.value;
  });
  expect(texts).toEqual(['C10', 'C11', 'C11', 'C9']);
});

test('a form that is posted before the last reply lacks no stored code', async () => {
  const { widget, sent } = openMulti({}, 'a,B,C');
  // Reads the codes back from the value in the host input, which is what a form would post.
  const posted = () => widget.ConvertXMLtoListCode(widget.GetValue());
  widget.add(row('B'));
  // The chosen B comes first, then the awaited codes that are not chosen yet: a and C.
  expect(posted()).toBe('B,a,C');
  await wait(200);
  await sent[0]!.answer([row('A')]);
  expect([posted(), widget.listCode]).toEqual(['B,A,C', ['B', 'A']]);
  widget.clear();
  expect(posted()).toBe('');
});

test('rows with numbers, nulls and gaps are chosen once, listed and removed', async () => {
  const { widget, box, sent } = openMulti({ IsCtrlEmp: 1 }, '0,12,12');
  await wait(200);
  // Each request gets the same mixed rows: null and the empty row are passed over, 0 counts as a
  // code, and 12, asked for twice, is chosen once.
  for (const { answer } of sent) await answer([null, {}, { Code: 0, Desc: null, Status: null }, { Code: 12, Desc: 5 }]);
  box.focus();
  expect(document.body.textContent).not.toMatch(/null|undefined/);
  expect(widget.listCode).toEqual(['0', '12']);
  widget.remove({ Code: 0 });
  expect(widget.GetValue()).toBe(
    '<Datas><Data><Code>12</Code><Desc>5</Desc><Status></Status><OUCode></OUCode></Data></Datas>',
  );
});
