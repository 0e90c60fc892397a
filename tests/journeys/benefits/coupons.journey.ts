import { expect, test } from 'vitest';
import { takeShortcut, type PhoneKind } from '../../browser/browser';
import { openPhone } from '../../browser/phone';
import { openState } from '../../browser/steps';

/** `way` is what is tapped to get there: on the home screen, or on the screen of `state`. */
async function openCoupons(postsIntoFrames: boolean, way: string, state?: string, kind: PhoneKind = 'android') {
  const phone = await openPhone({ phone: kind });
  const { page, sandbox, tap } = phone;
  sandbox.switches.postsIntoFrames = postsIntoFrames;
  // Home asks how such pages want to be opened.
  const asked = page.waitForResponse(/Initial\.aspx/);
  await takeShortcut(page, '/shortcut.js', { user: 'lb0030', password: 'lantern' });
  await asked;
  if (state) await openState(phone, state);
  const entered = page.waitForRequest(/Initial\.aspx\?.*RURL=/);
  await tap(way);
  const frame = page.frameLocator('iframe');
  /** A message that follows another within a second is dropped, so the finger goes on until the page has its answer. */
  const answered = (button: string, answer: string) =>
    expect
      .poll(async () => {
        const said = await frame.locator('output').textContent();
        if (!said?.includes(answer)) await frame.getByRole('button', { name: button }).first().dispatchEvent('click');
        return said;
      })
      .toContain(answer);
  return { page, answered, request: await entered };
}

test('the coupon page has both kinds of coupon saved, and learns which one failed', async () => {
  const { answered, request } = await openCoupons(false, 'Coffee at half price', 'goTabMenu.landingPageBenefit');
  expect(request.url()).toMatch(/\?SID=.+&RURL=\.\.%2FTB%2FCoupon\.aspx.*%26sub%3D1%26fssid%3D.+&random=\d+$/);
  await answered('Save', 'Saved: COFFEE-4171.png');
  // This one asks for the permission first.
  await answered('Keep all', 'Saved: 4171 · Not saved: 4172 · Saved: 4173');
});

test('a posted form keeps the session out of the address, and a refused permission is told to the page', async () => {
  const { page, answered, request } = await openCoupons(true, 'Coupons');
  expect([request.postData(), request.url()]).toEqual([
    expect.stringMatching(/^SID=.+/),
    expect.not.stringMatching(/SID|fssid/),
  ]);
  // Later versions need none.
  await page.evaluate("simulatedPhone.systemVersion = '12'; simulatedPhone.answers.storage = 'denied'");
  await answered('Save', '"Plenara" needs access');
});

test('a card on the home screen leads to the coupons too, on an iPhone', async () => {
  const { answered } = await openCoupons(false, 'Coffee at half price', undefined, 'ios');
  await answered('Save', 'Saved: COFFEE-4171.png');
});
