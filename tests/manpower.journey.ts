/*
 * Walks a manager through the manpower dashboard, once to regroup its figures and once to send a
 * request from it. Both tests start from the same helper, which opens a new phone each time.
 */
import { today } from '@sandbox/company/days';
import { test } from 'vitest';
import { takeShortcut } from './browser';
import { openPhone } from './phone';
import { acknowledge, choose, chooseDays } from './timeRoads';

async function openDashboard() {
  const phone = await openPhone({ signedInAs: 'manager' });
  await takeShortcut(phone.page, '/shortcut.js', { state: 'goTabMenu.manpowerView' });
  // Waiting for this text lets the callers tap as soon as they get the phone.
  await phone.sees('Permanent staff');
  return phone;
}

test('another business unit asks for its display type, and brings its own figures', async () => {
  const { page, tap, sees } = await openDashboard();
  await tap('Business unit');
  await page.getByRole('option', { name: 'Seasonal workers' }).click();
  // No field is tapped in between: choosing the unit brings up these options by itself.
  await page.getByRole('option', { name: 'Job level' }).click();
  await sees('(Job level)');
  await sees('2,000');
});

test('a vacancy is asked for from the dashboard', async () => {
  const phone = await openDashboard();
  await phone.tap('Add');
  await phone.page.getByText('Manpower Request Budget').click();
  await phone.sees('Expected date');
  await choose(phone, 'Position', 'Driver');
  await choose(phone, 'Category', 'Permanent staff');
  await chooseDays(phone, 'Expected date', today());
  for (const button of ['+1', 'Submit']) await phone.tap(button);
  await acknowledge(phone, 'Your request has been sent.');
});
