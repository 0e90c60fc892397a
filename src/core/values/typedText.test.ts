import { expect, test } from 'vitest';
import { replaceAscii, replaceTagbr } from './typedText';

test('a remark loses its symbols and keeps every character that people write', () => {
  expect(replaceAscii('a\u2192b \u{1F600}\u{1F1F9}\u{1F1ED}1\uFE0F\u20E3\u00A9\u200B!')).toBe('ab !');
  const plain = 'Line "1" \\ 2\nลาป่วย ၃ ရက် #5 – 50 %';
  expect(replaceAscii(plain)).toBe(plain);
  expect(replaceAscii(null)).toBe(null);
});

test('a text for one line has blanks in place of its line-break tags', () => {
  expect(replaceTagbr('Time<br>off<br/> and<br /> leave<br / > <b>now</b>')).toBe('Time off and leave <b>now</b>');
  expect(replaceTagbr('ลง<br>เวลา<br/>OT ခွင့်<br>တောင်း')).toBe('ลงเวลา OT ခွင့်တောင်း');
});
