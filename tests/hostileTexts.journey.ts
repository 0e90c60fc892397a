/*
 * Visits the in-frame states as a manager while the back office's JSON replies carry markup in
 * their readable texts, and collects the elements that could run it. The route handler passes each
 * reply through `poison`, whose shared `turn` both picks the spelling and counts the changed
 * texts.
 */
import { expect, test } from 'vitest';
import { states } from '@/core/states';
import { takeShortcut } from './browser';
import { openPhone } from './phone';

const hostile = '<img src="x" onerror="steal()"><a href="javascript:steal()">!</a><iframe srcdoc="!"></iframe><script>steal()</script>{{ steal() }}';
/**
 * The same markup as it is, in square brackets, and with escaped angle brackets, for screens that
 * turn either back into tags.
 */
const spellings = [hostile, hostile.replaceAll('<', '[').replaceAll('>', ']'), hostile.replaceAll('<', '&lt;').replaceAll('>', '&gt;')];
let turn = 0;

/** Adds it to whatever is meant to be read; codes, dates and addresses stay as they are. */
function poison(value: unknown): unknown {
  // Readable means two letters or more at the start and a space before any colon or slash: 'Annual
  // leave' is changed, 'LV' and '2025-03-04' are not.
  if (typeof value === 'string') return /^\p{L}{2,}[^:/]* /u.test(value) ? value + spellings[turn++ % 3] : value;
  if (Array.isArray(value)) return value.map(poison);
  return value && typeof value === 'object' ? Object.fromEntries(Object.entries(value).map(([name, item]) => [name, poison(item)])) : value;
}

test('no text of the back office becomes a part of any screen that acts', async () => {
  const { page } = await openPhone({ signedInAs: 'manager' });
  await page.route(/\/office\/.*\.(ashx|aspx)/i, async route => {
    const response = await route.fetch();
    const body = await response.text();
    await route.fulfill({ response, body: /^[[{]/.test(body) ? JSON.stringify(poison(JSON.parse(body))) : body });
  });
  const found: string[] = [];
  for (const { name, inFrame } of states.values()) {
    if (!inFrame) continue;
    await takeShortcut(page, '/shortcut.js', { state: name });
    const active = page.locator('[onerror], [href^="javascript"], [srcdoc], script:not([src])');
    if (await active.count()) found.push(`${name}: ${await active.first().evaluate(element => element.outerHTML)}`);
  }
  // Without this, an empty list would also pass if hardly any text had been changed.
  expect(turn).toBeGreaterThan(100);
  expect(found).toEqual([]);
});
