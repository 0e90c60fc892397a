/*
 * Uses the app with known secrets and then searches for them in the page's memory, in the
 * browser's storage and in the console output. The search runs once while the user is signed in
 * and once after he has signed out. In between, the session id and passkey may be held in memory,
 * but not the typed password or PIN.
 */
import { expect, test } from 'vitest';
import { openPhone } from '../../browser/phone';
import { heldBy, storedBy } from '../../browser/traces';

test('nothing that opens an account is stored or said, nor remembered once its owner has signed out', async () => {
  const phone = await openPhone();
  const { page, sandbox, tap, type } = phone;
  const said: string[] = [];
  // Listens before anything is typed, so that no message about a secret is missed.
  page.on('console', message => said.push(message.text()));
  // The search looks for plain substrings, so the values must be unlikely to turn up by chance in
  // other text.
  const secrets = { password: 'Quiet-lantern-73', pin: '739154' };
  const user = Object.assign(sandbox.company.user('employee')!, secrets);

  await tap('User ID / Password');
  await type('User ID', user.id);
  await page.getByPlaceholder('Password', { exact: true }).click();
  await page.keyboard.type(secrets.password);
  await page.keyboard.press('Enter');
  await page.waitForURL(/home$/);
  await tap('More', page.locator('.tab-bar'));
  await tap('Payroll');
  await tap('Payslip');
  await page.getByPlaceholder('PIN').click();
  await page.keyboard.type(secrets.pin);
  await page.keyboard.press('Enter');
  await page.waitForURL(/payslip$/);

  const sessionId = (await page.context().cookies(`${phone.address}office/`))[0]!.value;
  const passkey = String(sandbox.sessions.find(sessionId)!.notes.passkey);
  // Gives back the secrets that occur in a text, in the fixed order of the list. The checks below
  // can therefore compare with plain arrays, and a failure names what was found.
  const among = (text: string) =>
    [secrets.password, secrets.pin, sessionId, passkey].filter(secret => text.includes(secret));
  // A screen that is still sliding out holds what was typed there.
  const held = () => expect.poll(async () => among(await heldBy(page)), { timeout: 30_000 });
  await held().toEqual([sessionId, passkey]);
  expect(among(await storedBy(page))).toEqual([]);

  await tap('More', page.locator('.tab-bar'));
  await tap('Log out');
  await phone.sees('Login with');
  await held().toEqual([]);
  expect(among((await storedBy(page)) + said.join())).toEqual([]);
});
