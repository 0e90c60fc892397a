/*
 * Checks the cleaning of typed remarks, the reading of numbers in several notations, and the
 * removal of line-break tags.
 */
import { expect, test } from 'vitest';
import { numeralIn, replaceAscii, replaceTagbr } from './typedText';

test('a remark loses its symbols and keeps every character that people write', () => {
  // A keycap is removed along with its digit, here the 1, while plain digits and '#' stay, as the
  // next text shows.
  expect(replaceAscii('a\u2192b \u{1F600}\u{1F1F9}\u{1F1ED}1\uFE0F\u20E3\u00A9\u200B!')).toBe('ab !');
  const plain = 'Line "1" \\ 2\nลาป่วย ၃ ရက် #5 – 50 %';
  expect(replaceAscii(plain)).toBe(plain);
  expect(replaceAscii('\u2764\uFE0F')).toBe('');
  expect(replaceAscii(null)).toBe(null);
});

// Where two different signs occur, the last is the decimal one: '1.234,50' gives 1234.50. Two
// alike stand between thousands, and so does a single comma before three digits, unless only a 0
// precedes it, as in '0,125'. An exponent needs its sign, so '12e5' ends at 12.
test.each([
  ['1250.5', '1250.5'],
  ['1,250.00', '1250.00'],
  ['1.234,50', '1234.50'],
  ['1.234.567,8', '1234567.8'],
  ['1,234,567', '1234567'],
  ['1.234.567', '1234567'],
  ['1,234', '1234'],
  ['12,5', '12.5'],
  ['0,125', '0.125'],
  [',5', '.5'],
  ['12.', '12'],
  ['12.50,', '12.50'],
  ['12.5.0', '12.5'],
  ['12.5,0', '12.5'],
  ['1,23,456', '123456'],
  ['฿1,250.00', '1250.00'],
  ['-THB 1 250.00 only', '-1250.00'],
  ['บาท 80', '80'],
  ['US$1,250.00', '1250.00'],
  ['1\u202F250,00 €', '1250.00'],
  ['7.39e-13', '7.39e-13'],
  ['5.5E+3', '5.5E+3'],
  ['12e5', '12'],
  ['none', ''],
  ['', ''],
])('"%s" begins with the number "%s"', (text, numeral) => expect(numeralIn(text)).toBe(numeral));

test('where nobody writes thousands, a comma is the decimal sign', () => {
  expect(['13,756', '-1,234.5', '100'].map(text => numeralIn(text, false))).toEqual(['13.756', '-1234.5', '100']);
});

test('a text for one line has blanks in place of its line-break tags', () => {
  expect(replaceTagbr('Time<br>off<br/> and<br /> leave<br / > <b>now</b>')).toBe('Time off and leave <b>now</b>');
  // Between two Thai or two Burmese letters the tag vanishes; next to Latin ones it becomes a
  // blank.
  expect(replaceTagbr('ลง<br>เวลา<br/>OT ခွင့်<br>တောင်း')).toBe('ลงเวลา OT ခွင့်တောင်း');
});
