/*
 * Checks that the app never goes on under another person's session when a link or a second tab
 * brings one into the same browser. In the first two tests followLink lets the manager in through
 * an embedded page while the employee is signed in. Depending on the device and on whether the
 * session keeps its id, the app either stays with the employee or says that somebody else has
 * signed in. The last two tests open a second tab, where a sign-on is either abandoned or
 * completed.
 */
import { requestStore } from '@sandbox/company/requests';
import { keep } from '@sandbox/call';
import { expect, test } from 'vitest';
import { demoPassword } from '@sandbox/company/users';
import { takeShortcut } from '../../browser/browser';
import { openPhone, type Phone } from '../../browser/phone';
import { openState, pick, signIn } from '../../browser/steps';
import { headOffice, openClockPhone } from '../clock/clock';

const taken = 'Somebody else has signed in in this browser. Please sign in again.';

/** A link of the manager's that leads on to where he is let in, with his session, or under the reader's own id. */
async function followLink(phone: Phone, keepsId = false): Promise<void> {
  const { page, sandbox, address } = phone;
  sandbox.switches.goesByCookie = true;
  // Admits the manager straight into the sandbox, without a sign-in screen. The id of this session
  // travels in the SID of the entrance below, whose RURL is percent-encoded so that its own
  // question mark and equals sign stay inside the one parameter.
  const writer = sandbox.sessions.admit(sandbox.company.user('manager')!);
  const entrance = `${address}office/Integration/Initial.aspx?SID=${writer.id}&RURL=..%2FWeb%2FPage.aspx%3Fmenu%3DCL00000001`;
  sandbox.answer('/public/rules', () => Response.redirect(entrance));
  // Here the entrance does not hand over the manager's session: it rewrites who is entering in the
  // session that calls. The id stays the same while the person behind it changes, so comparing ids
  // would reveal nothing.
  if (keepsId) {
    sandbox.answer('Integration/Initial.aspx', call => {
      call.session.entering = writer.entering;
      return '<h1>Activities</h1>';
    });
  }
  await openState(phone, 'goTabMenu.pageViewer', { url: `${address}public/rules`, title: 'Our rules' });
  // The heading appears only once the redirect has run through to the end. Going back earlier
  // could leave before the session had changed.
  await page.frameLocator('iframe').getByRole('heading', { name: 'Activities' }).waitFor();
  await phone.tap('Back');
}

test.each(['android', 'ios'] as const)(
  'on %s, inbox and clock stay those of whoever has followed a link by which another goes in',
  async kind => {
    const phone = await openClockPhone({ phone: kind, signedInAs: 'employee' });
    const { sandbox } = phone;
    // Both users get a message, so an inbox opened under the wrong session would have something to
    // show and the next check would fail.
    for (const user of ['employee', 'manager']) {
      requestStore(sandbox).notify(user, [`For the ${user}`, ''], ['', '']);
    }
    await followLink(phone);
    await phone.open('goTabMenu.inbox');
    await phone.sees('For the employee');
    await phone.set({ position: headOffice });
    await phone.open('goTabMenu.clockinout');
    await phone.page.getByRole('button', { name: 'In', exact: true }).click();
    await phone.sees('Time In');
    const clocked = keep(sandbox, 'clockRecords', () => new Map<string, unknown[]>());
    const { code } = sandbox.company.employee(sandbox.company.user('employee')!.employeeId)!;
    // By badge and day.
    expect([...clocked.keys()].map(key => key.split(' ')[0])).toEqual([code]);
  },
);

// A browser gives the session up in both cases. The phones appear only with a kept id, since with
// a changed one they stay with their own user, as the test above shows. Their message ends its
// first sentence with "signed in on this phone".
test.each([
  { device: 'a browser', kind: undefined, keepsId: false, says: taken },
  { device: 'a browser', kind: undefined, keepsId: true, says: taken },
  { device: 'an Android', kind: 'android', keepsId: true, says: taken.replace('in this browser', 'on this phone') },
  { device: 'an iPhone', kind: 'ios', keepsId: true, says: taken.replace('in this browser', 'on this phone') },
] as const)(
  'whoever has followed such a link in $device, where the session keeps its id ($keepsId), signs in again',
  async ({ kind, keepsId, says }) => {
    const phone = await openPhone({ phone: kind, signedInAs: 'employee' });
    await followLink(phone, keepsId);
    await phone.sees(says);
    await phone.page.keyboard.press('Escape');
    await signIn(phone, 'employee');
    await phone.sees('Malee Thongdee');
  },
);

test('who opens the app in a second tab, and leaves the sign-on there, keeps his form in the first', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  const { page, sandbox, address } = phone;
  Object.assign(sandbox.company.clientDetail, { AutoSSOLogin: true });
  await openState(phone, 'goTabMenu.documentRequest');
  await phone.tap('Letter for a hospital');
  await pick(phone, 'Hospital', 'Riverside');
  const second = await page.context().newPage();
  await second.goto(address);
  // The wait for the popup has to be in place before the click, or a window that opens quickly
  // would be missed.
  const [signOn] = await Promise.all([second.waitForEvent('popup'), second.getByText('Single Sign-On').click()]);
  // Waits until the sign-on page has loaded, so that the sign-on has really begun before it is
  // abandoned.
  await signOn.getByText('Who are you?').waitFor();
  await signOn.close();
  await second.close();
  // The back office still answers him.
  await pick(phone, 'Disease', 'Influenza');
  // The hospital chosen before the second tab was opened must still be in the form.
  await phone.sees('Riverside');
});

test('who signs in in a second tab takes the session from the first, which says so', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  const { page, sandbox, address } = phone;
  sandbox.switches.goesByCookie = true;
  const second = await page.context().newPage();
  await second.goto(address);
  await takeShortcut(second, '/shortcut.js', {
    environment: `${address}office/`,
    user: 'manager',
    password: demoPassword,
  });
  await phone.sees(taken);
  // A count does not wait, so it is read only after the first tab has shown the message. By then
  // the tab that took the session must not be accusing itself.
  expect(await second.getByText(taken).count()).toBe(0);
});
