/*
 * Checks the XML text of lookup parameters, once read back by a parser and once letter by letter.
 */
import { expect, test } from 'vitest';
import { generateXMLParam, toXmlParam } from './xmlParam';

test('the days are sent in the value format, and no value can add elements', () => {
  // "15/01/2024" comes out as 2024-01-15, while "soon" is no day and leaves its element empty.
  const xml = new DOMParser().parseFromString(generateXMLParam('A&B', '</Attr2><x>', '15/01/2024', 'soon'), 'text/xml');
  const fields = [...xml.querySelectorAll('item > *')].map(field => [field.tagName, field.textContent]);
  expect(fields).toEqual([
    ['Attr1', 'A&B'],
    ['Attr2', '</Attr2><x>'],
    ['Attr3', '2024-01-15'],
    ['Attr4', ''],
  ]);
});

test('a code may come as a number, and a field without a value is empty', () => {
  expect(toXmlParam([{ Code: 12, Other: null }])).toBe('<root><item><Code>12</Code><Other></Other></item></root>');
});
