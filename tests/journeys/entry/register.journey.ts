/*
 * Takes an unregistered device to its company by each way the app offers: a typed address, a QR
 * code from a picture or the camera, and an address that opens the manual form directly. Success
 * shows in the same place, the choice of sign-in methods. On the way the tests put in wrong
 * addresses, refused storage, maintenance and the Back key, and check that the user can go on from
 * there.
 */
import { expect, test } from 'vitest';
import { openPhone, type Phone } from '../../browser/phone';

test('a new phone finds its company by the typed address', async () => {
  const phone = await openPhone({ registered: false });
  const { page, address } = phone;
  await page.getByRole('button', { name: 'Language' }).click();
  // From here on the app speaks Thai, so the labels that follow are the Thai ones.
  await phone.tap('ไทย (TH)');
  await phone.tap('เริ่มต้นใช้งาน');
  await phone.tap('ลงทะเบียนด้วยตนเอง');
  await phone.type('https://', `${address}elsewhere/`);
  await page.keyboard.press('Enter');
  await phone.sees('URL');
  await page.getByRole('alertdialog').waitFor();
  await page.keyboard.press('Escape');
  // A failed registration must leave the typed address in its field for correction.
  expect(await page.getByPlaceholder('https://').inputValue()).toBe(`${address}elsewhere/`);
  await phone.type('https://', `${address}office/`);
  await phone.tap('ลงทะเบียน');
  await phone.sees('เข้าสู่ระบบด้วย');
  // The next start knows the company and the language.
  await page.reload();
  await phone.sees('เข้าสู่ระบบด้วย');
});

test('a browser that may keep nothing serves one visit; a double tap takes one step', async () => {
  const phone = await openPhone({ registered: false });
  const { page, address } = phone;
  // The getters throw as soon as the page touches either property, before any read or write. An
  // init script runs only when a document loads, which is why the reload must follow.
  await page.addInitScript(() => {
    const get = () => {
      throw new DOMException('Refused', 'SecurityError');
    };
    for (const store of ['localStorage', 'indexedDB']) Object.defineProperty(window, store, { get });
  });
  await page.reload();
  // The second click must not act on the screen that the first one brings. That Manual register
  // can be tapped next shows that just one step was taken.
  await page.getByRole('button', { name: 'Get Started' }).dblclick();
  await phone.tap('Manual register');
  await phone.type('https://', `${address}office/`);
  await phone.tap('Register');
  await phone.sees('Login with');
});

const toQrCode = async (phone: Phone) => {
  await phone.tap('Get Started');
  await phone.tap('Register By QR code');
};

test('a browser reads the registration code from a picture, and says when there is none in it', async () => {
  const phone = await openPhone({ registered: false });
  const { page, address } = phone;
  await toQrCode(phone);
  const choose = async (picture: string) => {
    // Fetches the picture in the test process and passes its bytes on, so no file on disk is
    // needed.
    const buffer = Buffer.from(await (await fetch(address + picture)).arrayBuffer());
    const [chooser] = await Promise.all([page.waitForEvent('filechooser'), phone.tap('Choose image')]);
    await chooser.setFiles({ name: 'code.png', mimeType: 'image/png', buffer });
  };
  // The app's icon is a readable image without a code in it, so it tests the search for a code and
  // not the decoding of the file.
  await choose('icon-512.png');
  await phone.sees('Invalid QR code format');
  await page.keyboard.press('Escape');
  await choose('sandbox/registration.png');
  await phone.sees('Login with');
});

test('a phone reads the registration code with its camera, and its Back key takes one step back', async () => {
  const phone = await openPhone({ registered: false, phone: 'android' });
  const { page, address } = phone;
  // Sets what the simulated camera will read at the next scan, so it has to be called before
  // Camera is tapped.
  const scan = (text: string | null) =>
    page.evaluate(text => void Object.assign(window.simulatedPhone!, { scan: text }), text);
  await toQrCode(phone);
  // The "in" check tells TypeScript that this simulated phone has a Back key. One press leads from
  // the QR screen to the choice of ways to register, so a single tap is enough to return.
  await page.evaluate(
    () => window.simulatedPhone && 'backKey' in window.simulatedPhone && window.simulatedPhone.backKey(),
  );
  await phone.tap('Register By QR code');
  // A code that can be read but holds no registration record must be turned down without ending
  // the registration.
  await scan('no record');
  await phone.tap('Camera');
  await phone.sees('Please try again.');
  await page.keyboard.press('Escape');
  await scan(JSON.stringify({ EnvironmentURL: `${address}office/`, UserID: 'employee' }));
  await phone.tap('Camera');
  await phone.sees('Login with');
});

test('a registered phone can look at another company and come back', async () => {
  const phone = await openPhone();
  const { sandbox, address } = phone;
  // Back goes from the sign-in screen to the start screen, and from there to the sign-in screen
  // again, so looking around does not undo the registration.
  await phone.tap('Back');
  await phone.sees('Get Started');
  await phone.tap('Back');
  await phone.sees('Login with');
  await phone.tap('Back');
  await phone.tap('Get Started');
  await phone.tap('Manual register');
  await phone.type('https://', `${address}office/`);
  sandbox.switches.maintenance = true;
  await phone.tap('Register');
  await phone.sees('Tonight 22:00');
  await phone.picture('maintenance');
  sandbox.switches.maintenance = false;
  // Tries again without typing the address a second time, so it must have outlived the maintenance
  // screen.
  await phone.tap('Try again');
  await phone.sees('Login with');
});

test('in a browser, its address opens the manual registration', async () => {
  const { page, address, sees } = await openPhone({ registered: false });
  // Going to an address that differs only after the # would not load the document again. The blank
  // page in between forces a real start at that address.
  await page.goto('about:blank');
  await page.goto(`${address}#!/manualregister`);
  await sees('Manual register');
  await page.getByLabel('URL').waitFor();
});
