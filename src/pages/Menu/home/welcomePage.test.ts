/*
 * Sends markup through `keepActions`, parses the result afresh and reads the action back with
 * `actionAt`, as a tap would. The table holds calls that must be understood, then ones that must
 * come to nothing.
 */
import { expect, test } from 'vitest';
import { actionAt, keepActions } from './welcomePage';

/**
 * The caption has to outlive the replacement of buttons and inputs. Without a marked element
 * `actionAt` gets null and gives null back.
 */
function actionOf(markup: string) {
  const { body } = new DOMParser().parseFromString(keepActions(markup), 'text/html');
  expect(body.textContent).toBe('Go');
  return actionAt(body.querySelector('[data-action]'));
}

// The parser decodes `&amp;` before the call is read. In the last row the foreign `data-action`
// must be removed, or `JSON.parse` would throw on "{".
test.each([
  [
    `<button onclick="redirectMenuCode('ESS0000H07', true)">Go</button>`,
    { operation: 'redirectMenuCode', argument: 'ESS0000H07', closesFirst: true },
  ],
  [
    `<a href='javascript:redirectLink("~/Blog.aspx?a=1&amp;b=2");'>Go</a>`,
    { operation: 'redirectLink', argument: '~/Blog.aspx?a=1&b=2', closesFirst: false },
  ],
  [
    `<div onclick="return redirectMenuCode('A',false); return false;"><b>Go</b></div>`,
    { operation: 'redirectMenuCode', argument: 'A', closesFirst: false },
  ],
  [
    `<input type="button" value="Go" onclick="javascript:redirectMenuCode('A')">`,
    { operation: 'redirectMenuCode', argument: 'A', closesFirst: false },
  ],
  [`<a onclick="redirectMenuCode(code)">Go</a>`, null],
  [`<a onclick="redirectMenuCode('A'); steal()">Go</a>`, null],
  [`<a href="javascript:alert('A')">Go</a>`, null],
  [`<a data-action="{" href="https://a.b/">Go</a>`, null],
])('%s', (markup, action) => {
  expect(actionOf(markup)).toEqual(action);
});

// Only buttons and inputs are replaced; a span in place of the cell would break the table.
test('a picture and a cell that call the app stay what they are', () => {
  const call = `onclick="redirectLink('~/a')"`;
  const markup = keepActions(`<table><tr><td ${call}>Go</td></tr></table><img src="~/a.png" ${call}>`);
  const { body } = new DOMParser().parseFromString(markup, 'text/html');
  expect([...body.querySelectorAll('[data-action]')].map(part => part.localName)).toEqual(['td', 'img']);
});
