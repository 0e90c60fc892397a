/*
 * Checks the texts in which a field's value is stored, and the markup that is made of plain text.
 * Most tests go both ways: a value is written and read back, or highlighted and stripped again,
 * and must come out unchanged. The tables gather the inputs on which quoting and escaping are
 * easiest to get wrong.
 */
import { expect, test } from 'vitest';
import { FormatEmpValue, FormatGnlValue, readField } from './storedValue';
import { find_value_and_highlight_term, htmlDecode, plainOf, withoutScripts } from './text';
import { convertJSONtoXML, convertXMLtoJSON, ConvertXMLtoListCode, isXmlValue } from './xmlValue';

// What does not parse to an array starting with a record counts as a plain code and comes back
// whole, trimmed: "[1,2]" parses, but its first item is no record. Single quotes inside a
// double-quoted text stay as they are.
test.each([
  ['', ''],
  ['[]', ''],
  [' ABC ', 'ABC'],
  ['123', '123'],
  ['[1,2]', '[1,2]'],
  ["[{'Code':'broken", "[{'Code':'broken"],
  ['[{Code:alert(1)}]', '[{Code:alert(1)}]'],
  ['[{"Code":7},{"Code":8}]', '7'],
  [`[{"Code":"it's 'so'"}]`, "it's 'so'"],
  [`[{'Code':'say "hi"'}]`, 'say "hi"'],
  ['[{"Desc":"no code"}]', ''],
])('the code of the stored value %j is %j', (value, code) => {
  expect(readField(value, 'Code')).toBe(code);
});

// The code ending in a backslash would swallow the closing quote if it were not doubled. The one
// holding "','Desc':'x" would open a second field, hence the check that Desc stays blank. The tab
// is written raw and escaped only on reading, as JSON refuses it.
test.each(["O'Neil", 'C:\\new\\', `\\'"`, "','Desc':'x", 'a\tb', 'ครัว'])('the typed code %j reads back', Code => {
  for (const value of [FormatGnlValue({ Code }), FormatEmpValue({ Code })])
    expect([readField(value, 'Code'), readField(value, 'Desc')]).toEqual([Code, '']);
});

// The fallback is chosen after conversion to text: 0 becomes "0", which is truthy and stays, while
// "" gives way to "Y".
test('the quoted forms fill in their defaults, and keep false and 0', () => {
  expect(FormatGnlValue({ HierarchyLevel: 0, IncludeHierarchy: '', MapHierarchy: false, Extra2: 'x' })).toBe(
    "[{'Code':'','Desc':'','HierarchyLevel':'0','IncludeHierarchy':'Y','HierarchyCode':'','MapHierarchy':'false','Extra1':'','Extra2':'x'}]",
  );
  expect(FormatEmpValue({ Status: 'T' })).toBe("[{'Code':'','Desc':'','OUCode':'','Status':'T'}]");
});

// Matching runs on the plain text and escaping follows piece by piece, so "amp" hits "camp" but
// not the reference made from "&". The dot in "a.b (" is literal and leaves "axb" alone, and a
// lone "%" gives no piece to search for.
test.each([
  ['Banana', 'AN', 'B<b>an</b><b>an</b>a'],
  ['Cold Store', 'co%re', '<b>Co</b>ld Sto<b>re</b>'],
  ['a.b (c) axb', 'a.b (', '<b>a.b (</b>c) axb'],
  ['R&D <b>', '%', 'R&amp;D &lt;b&gt;'],
  ['R&D camp', 'amp', 'R&amp;D c<b>amp</b>'],
  ['&lt;', '&', '<b>&amp;</b>lt;'],
])('%j searched for %j is shown as %j', (plain, query, highlighted) => {
  expect(find_value_and_highlight_term(plain, query)).toBe(highlighted);
  expect(plainOf(highlighted)).toBe(plain);
});

// The result of a replacement is not scanned again, so "&amp;lt;" stops at "&lt;". A script tag
// that is never closed goes alone, and the "c" behind it stays.
test('references are decoded once, and script elements go', () => {
  expect(htmlDecode('&amp;lt; &#65;&#x42; R&D <i>')).toBe('&lt; AB R&D <i>');
  expect(withoutScripts('a<SCRIPT src=x>run()</script>b<script>c')).toBe('abc');
});

const employeeFields = ['Code', 'Desc', 'Status', 'OUCode'];

test('the XML form holds "&" and "<" raw, and reads back', () => {
  const json = JSON.stringify([{ Code: 'R&D', Desc: ' 1 < 2 <b>', Status: '', OUCode: 'LBF' }]);
  const xml = convertJSONtoXML(json, true);
  expect(xml).toBe(
    '<Datas><Data><Code>R&D</Code><Desc> 1 < 2 <b></Desc><Status></Status><OUCode>LBF</OUCode></Data></Datas>',
  );
  // Compared as text, so the order of the field names matters as well as the values.
  expect(convertXMLtoJSON(xml, employeeFields)).toBe(json);
  // A plain list of codes gives one blank record.
  expect(convertJSONtoXML('A,B', false)).toBe('<Datas><Data><Code></Code><Desc></Desc></Data></Datas>');
  expect([isXmlValue(xml), isXmlValue('[{"Desc":"<Data>"}]')]).toEqual([true, false]);
});

// The names passed in replace Code and Desc by position. The records hold decoded text, while the
// list of codes keeps "A&amp;B" as written. A record without a code still takes its place in the
// list, which gives ",B".
test.each([
  ['<Datas></Datas>', [], ''],
  ['<Data><Code>A&amp;B</Code></Data>', [{ Id: 'A&B', Name: '' }], 'A&amp;B'],
  [
    '<Datas><Data><Desc>x</Desc></Data> <Data><Code>B</Code></Data></Datas>',
    [
      { Id: '', Name: 'x' },
      { Id: 'B', Name: '' },
    ],
    ',B',
  ],
  ['<Datas><Data><Code>A</Data></Datas>', [{ Id: '', Name: '' }], ''],
])('%s gives its records and its codes', (xml, records, codes) => {
  expect(JSON.parse(convertXMLtoJSON(xml, ['Id', 'Name']))).toEqual(records);
  expect(ConvertXMLtoListCode(xml)).toBe(codes);
});
