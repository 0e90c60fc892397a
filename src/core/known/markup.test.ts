import { expect, it } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { htmlUnescape, plainText, resolveAddress } from './markup';

it.each([
  ['&lt;b&gt;A&lt;/b&gt;\n&quot;B&quot; &#39;C&#39;', `<b>A</b><br />"B" 'C'`],
  ['&amp;lt;', '&lt;'],
  [null, ''],
])('unescapes %j', (written, text) => expect(htmlUnescape(written)).toBe(text));

it.each([
  ['~/files/plan.pdf', 'http://phone.test/office/files/plan.pdf'],
  ['../../files/plan.pdf', 'http://phone.test/office/files/plan.pdf'],
  ['<URL>files/plan.pdf', 'http://phone.test/office/files/plan.pdf'],
  ['<URL>/files/plan.pdf', 'http://phone.test/office/files/plan.pdf'],
  [' https://else.where/?back=~/home', 'https://else.where/?back=~/home'],
  ['mailto:hr@phone.test', 'mailto:hr@phone.test'],
  ['javascript:steal()', ''],
  ['data:text/html,steal()', ''],
  ['//else.where/', ''],
  ['https:else.where/', ''],
  ['http://phone.test:80.else.where/', ''],
])('an address written %j leads to %j', (written, address) => {
  AppRoot.EnvironmentURL = 'http://phone.test/office';
  expect(resolveAddress(written)).toBe(address);
});

it.each([
  ['<div>Annual <b>leave</b><br>10 days</div>', 'Annual leave\n10 days'],
  ['Salt &amp; pepper', 'Salt & pepper'],
  ['plain', 'plain'],
])('%j says %j', (markup, text) => expect(plainText(markup)).toBe(text));
