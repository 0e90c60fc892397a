/*
 * Takes an unregistered phone through manual registration with the sandbox's own address, a
 * password sign-in to home, and a sign-out that must end at the choice of logins.
 */
import { test } from 'vitest';
import { openPhone } from '../../browser/phone';

test('a new phone is registered, and its user signs in and out', async () => {
  const phone = await openPhone({ registered: false });
  await phone.tap('Get Started');
  await phone.tap('Manual register');
  await phone.type('URL', `${phone.address}office/`);
  await phone.tap('Register');
  await phone.tap('User ID / Password');
  await phone.type('User ID', 'employee');
  await phone.type('Password', 'lantern');
  await phone.tap('Login');
  await phone.sees('Malee Thongdee');
  await phone.picture('home');
  await phone.tap('More', phone.page.locator('.tab-bar'));
  await phone.tap('Log out');
  await phone.sees('Login with');
});
