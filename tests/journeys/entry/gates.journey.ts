/*
 * Drives the app through the gates that can stand between a sign-in and the home screen: a forced
 * new password, the rules of use, security questions and consents. Two further tests change the
 * password and PIN among the preferences and download a file under a password. Each test opens its
 * own phone, and the user id given to signIn decides which gate comes up. The sandbox serves both
 * as lever, through switches that break the network or refuse a request, and as witness, when a
 * test looks up what was recorded there.
 */
import { expect, test } from 'vitest';
import { openPhone, type Phone } from '../../browser/phone';
import { signIn } from '../../browser/steps';

/**
 * The pattern is anchored at the end, so an address that merely has "home" somewhere in it does
 * not count. The wait also succeeds when the page is already there.
 */
const isHome = ({ page }: Phone) => page.waitForURL(/home$/);

test('who must choose a new password is told what is wrong with it, and signs in with a good one', async () => {
  const phone = await openPhone({ phone: 'android' });
  const { page } = phone;
  await signIn(phone, 'newpassword');
  await phone.sees('Please enter new password.');
  await phone.tap('Password rules');
  await phone.sees('At least 8 characters');
  await page.keyboard.press('Escape');

  // Both entries have nine characters, so the rule of at least 8 is met, and the differing last
  // digit leaves only the comparison to object.
  await phone.type('New password', 'sunrise77');
  await phone.type('Confirm password', 'sunrise78');
  await page.keyboard.press('Enter');
  await phone.sees('The two passwords are not the same.');
  await page.keyboard.press('Escape');
  // A rejected pair must leave the first field filled. That is why only the confirmation is typed
  // again below.
  expect(await page.getByLabel('New password').inputValue()).toBe('sunrise77');
  await phone.type('Confirm password', 'sunrise77');
  await phone.tap('Submit');
  await phone.sees('Your password is changed. Please sign in with it.');
  await page.keyboard.press('Escape');
  // The form comes back with the user ID filled in, so the test adds the password alone instead of
  // going through signIn.
  expect(await page.getByPlaceholder('User ID').inputValue()).toBe('newpassword');
  // Playwright matches placeholders by substring unless told otherwise, so exact keeps out others
  // that merely contain the word.
  await page.getByPlaceholder('Password', { exact: true }).fill('sunrise77');
  await phone.tap('Login');
  await isHome(phone);
});

test('the rules of use come again after the app was killed, hand out their document, and let the user in', async () => {
  const phone = await openPhone({ phone: 'android' });
  const { page, sandbox } = phone;
  await signIn(phone, 'policy');
  await phone.sees('Nobody at Lantern Bay Foods will ever ask');
  // Nothing has been accepted yet when the page is reloaded, so the second sign-in has to meet the
  // same rules again.
  await page.reload();
  await signIn(phone, 'policy');
  await phone.tap('company rules');
  // Gives the options of each logged call to one service, in the order of the log. The name goes
  // in as an argument because the function runs inside the page, where variables of the test do
  // not exist.
  const calls = (wanted: string) =>
    page.evaluate(
      wanted =>
        (window.simulatedPhone as { log: { service: string; options?: { path?: string; headers?: unknown } }[] }).log
          .filter(call => call.service === wanted)
          .map(call => call.options),
      wanted,
    );
  // Opened, it is all there.
  await expect.poll(() => calls('FileOpener')).not.toEqual([]);
  // The headers are typed as unknown, so they are compared as JSON text: it is enough that the
  // session cookie's name appears somewhere in what the phone's own download sends along.
  const [download] = await calls('FileTransfer');
  expect([download!.path, JSON.stringify(download!.headers)]).toEqual([
    expect.stringMatching(/Company rules\.pdf$/),
    expect.stringContaining('ASP.NET_SessionId='),
  ]);

  // The line breaks before Accept and is mended only after the first message. The app cannot know
  // whether the lost request was carried out, hence the second message, and accepting once more
  // has to work.
  sandbox.switches.noNetwork = true;
  await phone.tap('Accept');
  await phone.sees(/check the internet connection/);
  sandbox.switches.noNetwork = false;
  await phone.sees('what you sent may have arrived');
  await page.keyboard.press('Escape');
  await phone.tap("I accept and please don't show me again.");
  await phone.tap('Accept');
  await isHome(phone);
  // Reaching home shows only what the app believes, so the acceptance is also looked up in the
  // company's data.
  expect(sandbox.company.user('policy')!.hasAcceptedPolicy).toBe(true);
});

test('security questions change after a wrong answer and open home after right ones', async () => {
  const phone = await openPhone();
  const { page } = phone;
  // Clicks only the first field. The second round types wherever Enter has moved the focus, and
  // its Enter sends the form, so both questions get the same text.
  const answer = async (text: string) => {
    await page.getByPlaceholder('Enter your answer').first().click();
    for (let question = 0; question < 2; question++) {
      await page.keyboard.type(text);
      await page.keyboard.press('Enter');
    }
  };
  await signIn(phone, 'questions');
  await phone.sees('What was the name of your first school?');
  await answer('hill');
  await phone.sees('That is not what we know. Please try again.');
  await page.keyboard.press('Escape');
  // The next try asks about the pet instead of the school: a wrong answer also changes the
  // question.
  await phone.tap('Try again');
  await phone.sees('What was the name of your first pet?');
  await answer('bay');
  await isHome(phone);
});

test('on a small phone the keyboard covers no field that is typed into', async () => {
  const phone = await openPhone({ phone: 'android' });
  const { page } = phone;
  // The height matters for the limit used below: 568 less a keyboard of 250 leaves 318 pixels in
  // view.
  await page.setViewportSize({ width: 320, height: 568 });
  await signIn(phone, 'questions');
  const second = page.getByPlaceholder('Enter your answer').last();
  const keyboard = (height: number) =>
    page.evaluate(height => (window.simulatedPhone as { keyboard(height: number): void }).keyboard(height), height);
  // Gives the lower edge of the second field, measured from the top of the viewport. It is
  // measured afresh at each poll, because the field moves while the screen makes room.
  const end = async () => {
    const { y, height } = (await second.boundingBox())!;
    return y + height;
  };
  await second.click();
  await keyboard(250);
  await expect.poll(end).toBeLessThan(318);
  // With the keyboard gone the field must drop below 318 again. This shows that the keyboard had
  // moved it, and the next part starts from a position that would be covered.
  await keyboard(0);
  await expect.poll(end).toBeGreaterThan(318);
  await page.getByPlaceholder('Enter your answer').first().click();
  await keyboard(250);
  await page.keyboard.type('hill');
  // Enter takes the focus to the second field while the keyboard stays up, so this time the field
  // must come into view without being tapped.
  await page.keyboard.press('Enter');
  await expect.poll(end).toBeLessThan(318);
});

test('a mandatory consent holds the user until he has given it, the others let him choose', async () => {
  const phone = await openPhone({ phone: 'android' });
  const { page, sandbox } = phone;
  await signIn(phone, 'consent');
  // Leaves out cards marked inert. A locator is resolved anew at each use, so the same one finds
  // the personal data card first and the photo card later.
  const card = page.locator('.consent:not([inert])');
  await card.getByText('Your personal data').waitFor();
  // The wheel acts on whatever lies under the pointer, so the mouse moves over the card first. The
  // sideways turn must not lead past the mandatory consent: Accept still asks for its boxes.
  await page.mouse.move(200, 300);
  await page.mouse.wheel(600, 0);
  await phone.tap('Accept');
  await phone.sees('Please tick every box first.');
  await phone.tap('I have read how the company uses my data.');
  await phone.tap('I agree that my data goes to the company’s insurer.');

  sandbox.switches.refusal = true;
  await phone.tap('Accept');
  await phone.sees(/went wrong/);
  await page.keyboard.press('Escape');
  sandbox.switches.refusal = false;
  // The boxes are not ticked again, so the refused request must have left them as they were.
  await phone.tap('Accept');
  await card.getByText('Photos at company events').waitFor();
  await phone.tap('Not agree');
  await isHome(phone);
  // Declining is kept as an explicit false under its own key, not as a missing entry.
  expect(sandbox.kept.get('consents:consent')).toEqual(
    new Map([
      ['PDPA/1', true],
      ['PHOTO/1', false],
    ]),
  );
});

test('password and PIN are changed among the preferences', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  const { page, sandbox } = phone;
  await page.locator('.tab-bar').getByText('More').click();
  await phone.tap('Preference');
  // Each row holds the label on the screen, the property of the sandbox user, the old value and
  // the new one. Label and property differ in case for the PIN, and "as const" keeps them literal
  // so that the property can index the user.
  for (const [name, secret, old, good] of [
    ['password', 'password', 'lantern', 'sunrise77'],
    ['PIN', 'pin', '123456', '250614'],
  ] as const) {
    await phone.tap(`Change ${name}`);
    await phone.type(`Old ${name}`, old);
    await phone.type(`New ${name}`, good);
    await phone.type(`Confirm ${name}`, good);
    await phone.tap('Submit');
    await phone.sees(`Your ${name} is changed.`);
    await page.keyboard.press('Escape');
    expect(sandbox.company.user('employee')![secret]).toBe(good);
    // Closing brings back the preferences, where the next round looks for its own Change entry.
    await phone.tap('Close');
  }
});

test('a file is downloaded with a password that the company allows, or not at all', async () => {
  const phone = await openPhone({ registered: false });
  const { page } = phone;
  await page.goto(`${phone.address}?controls=downloadPassword#!/controls`);
  await phone.tap('Download with a password');
  // The company's rules have arrived.
  await page.getByRole('button', { name: 'Password policy' }).waitFor();
  // Seven characters, one short of the lower limit of 8. The later 'sunrise77' has nine, which is
  // the length that the page reports after the download.
  await phone.type('Password', 'sunrise');
  await page.keyboard.press('Enter');
  await phone.sees('The password needs 8 to 20 characters.');
  await page.keyboard.press('Escape');
  await phone.type('Password', 'sunrise77');
  // Limited to the sheet, because the page behind it has a button whose label begins with the same
  // word.
  await phone.tap('Download', page.locator('.sheet'));
  await phone.sees('9 characters');
  await phone.tap('Download with a password');
  await phone.tap('Cancel');
  await phone.sees('Cancelled');
});
