/*
 * Signs users in on a simulated phone by password, one-time code, company sign-on and passcode,
 * and past a notice of a newer version. Every test opens its own phone and steers the company
 * behind it through phone.sandbox. What the app reads at its start, such as the company's record
 * or the version switch, has to be changed before a page.reload() to take effect. Arrival at home
 * is read from the greeting, or from the address after a one-time code.
 */
import { expect, test } from 'vitest';
import { openPhone, type PhoneOptions } from '../../browser/phone';
import { typePassword } from '../../browser/steps';
import { storedBy } from '../../browser/traces';

const greeting = 'Malee Thongdee';

test('a password opens home; a wrong one, and no network, cost nothing that was typed', async () => {
  const phone = await openPhone();
  const { page } = phone;
  await phone.tap('User ID / Password');
  // No field is tapped: the keys go to whatever has the focus. So the form must open with the
  // cursor in the user ID, and Enter must lead on to the password.
  await page.keyboard.type('employee');
  await page.keyboard.press('Enter');
  await page.keyboard.type('wrong');
  await page.keyboard.press('Enter');
  await phone.sees('The user ID or password is not right.');
  await page.keyboard.press('Escape');
  await phone.goOffline();
  await phone.sees('No network connection');
  await page.keyboard.press('Escape');
  await phone.type('Password', 'lantern');
  await phone.tap('Login');
  await phone.sees(/check the internet connection/);
  await phone.tap('Okay');
  await phone.goOnline();
  // Nothing is typed between the failed attempt and this one, so the form must still hold employee
  // and lantern.
  await phone.tap('Login');
  await phone.sees(greeting);
});

test('a one-time code is asked for after the password', async () => {
  const phone = await openPhone();
  await typePassword(phone, 'code');
  await phone.tap('Login');
  await phone.type('OTP', 'wrong');
  await phone.tap('Submit');
  await phone.sees('This code is not right.');
  await phone.page.keyboard.press('Escape');
  // The sandbox keeps the message that was sent, and its text begins with the six characters of
  // the code.
  await phone.type('OTP', phone.sandbox.messages[0]!.text.slice(0, 6));
  await phone.page.keyboard.press('Enter');
  await expect.poll(() => phone.page.url()).toContain('/home');
});

test('the sign-on page of the company opens home, from a tab of the browser', async () => {
  const phone = await openPhone();
  // The wait starts before the tap, since a popup that opened first would be missed.
  const [tab] = await Promise.all([phone.page.waitForEvent('popup'), phone.tap('Single Sign-On')]);
  await tab.getByRole('link', { name: 'employee' }).click();
  await phone.sees(greeting);
  expect(tab.isClosed()).toBe(true);
});

test('the sign-on page of the company opens home, from a window of the phone', async () => {
  const phone = await openPhone({ phone: 'ios' });
  await phone.tap('Single Sign-On');
  await phone.page.frameLocator('iframe').getByRole('link', { name: 'employee' }).click();
  await phone.sees(greeting);
});

test('the sign-on page opens in the system browser and comes back by a link, once', async () => {
  const phone = await openPhone({ phone: 'android' });
  const { page, sandbox, address } = phone;
  Object.assign(sandbox.company.clientDetail, { isDeepLinkEnable: true });
  await page.reload();
  // The start renews the company's record while the sign-in screen stands already.
  await expect.poll(() => storedBy(page)).toMatch(/isDeepLinkEnable\W+true/);
  const follow = async () => {
    const identity = await (await fetch(`${address}sandbox/identity?as=employee`)).text();
    const token = /return '(.+)'/.exec(identity)![1]!;
    await page.evaluate(
      link => window.simulatedPhone && 'openLink' in window.simulatedPhone && window.simulatedPhone.openLink(link),
      `https://app.test/goLogin?sessionId=${token}`,
    );
  };
  // Nobody has asked for this one.
  await follow();
  // The link above came unasked and must not have signed anybody in, or this button could no
  // longer be tapped.
  await phone.tap('Single Sign-On');
  await expect
    .poll(() => page.evaluate(() => JSON.stringify((window.simulatedPhone as { log: unknown[] }).log)))
    .toContain('isDeepLink=true');
  await follow();
  await phone.sees(greeting);
});

test('the owner of a passcode signs in with six taps', async () => {
  const phone = await openPhone({ phone: 'android' });
  const { page, sandbox } = phone;
  sandbox.company.user('employee')!.passcode = '250614';
  // The passcode lies with the company, but the phone must know whose it is, so the name goes into
  // its own database before the reload.
  await page.evaluate(() => {
    const { Capacitor } = window as unknown as { Capacitor: { nativePromise(...call: unknown[]): Promise<unknown> } };
    const set = [{ statement: "INSERT INTO k5param (key, param) VALUES ('MainUser', 'employee')", values: [] }];
    return Capacitor.nativePromise('CapacitorSQLite', 'executeSet', { set });
  });
  await page.reload();
  const enter = async (passcode: string) => {
    for (const digit of passcode) await page.getByRole('button', { name: digit, exact: true }).click();
  };
  await enter('250615');
  await phone.sees('Incorrect passcode, please try again.');
  // There is no key to confirm: the sixth digit sends the code. After a wrong one the entry must
  // be empty again, or these digits would be added to it.
  await enter('250614');
  await phone.sees(greeting);
});

test.each<[string, PhoneOptions['phone'], 'Y' | 'F']>([
  ['an offered update can wait', 'android', 'Y'],
  ['a forced update cannot', 'ios', 'F'],
])('%s', async (_, kind, newVersion) => {
  const phone = await openPhone({ phone: kind });
  phone.sandbox.switches.newVersion = newVersion;
  await phone.page.reload();
  await phone.sees(/upgrade your Plenara/);
  await phone.page.keyboard.press('Escape');
  // Escape puts off an offered update but must leave a forced one standing, with no Skip to get
  // past it.
  if (newVersion === 'F') {
    await phone.sees(/upgrade your Plenara/);
    expect(await phone.page.getByRole('button', { name: 'Skip' }).count()).toBe(0);
  } else {
    await typePassword(phone, 'employee');
    await phone.tap('Login');
    await phone.sees(greeting);
  }
});
