/*
 * Walks through the payroll documents as an employee and as HR, on a simulated phone and in a
 * plain browser, and checks the name and text of what is handed out. Opening a document page goes
 * through enterPin first, and filesFrom runs the taps and returns the files they produced. Years
 * are counted back from the current one, so the sandbox data has to move along with the calendar.
 */
import { expect, test } from 'vitest';
import { enterPin, file, filesFrom } from './payrollSteps';
import { openPhone } from '../../browser/phone';
import { handOver, openMenu, pick, settled } from '../../browser/steps';
import { storedBy } from '../../browser/traces';

const year = new Date().getFullYear();

test.each([{ phone: 'android' as const }, { phone: undefined }])(
  'my documents are a list by year, or tiles that lead to the viewer (phone: $phone)',
  async options => {
    const phone = await openPhone({ ...options, signedInAs: 'employee' });
    const { tap, sees, sandbox } = phone;
    // The taps run one after another, because a later name may be in a sheet that an earlier tap
    // opens; filesFrom then waits for exactly one file.
    const fetched = (...taps: string[]) =>
      filesFrom(phone, async () => {
        for (const name of taps) await tap(name);
      });
    await openMenu(phone, 'Personnel', 'My documents');
    await enterPin(phone);
    await phone.picture('my-documents');
    expect(await fetched('Benefit sheet')).toEqual([file(new RegExp(`^Benefit sheet.${year}.pdf$`), 'Not encrypted')]);
    expect(await fetched('Salary certificate', 'Download with encryption')).toEqual([file(/^Salary/, "owner's code")]);
    await pick(phone, 'Year', String(year - 1));
    expect(await fetched('Employment contract', 'Download without encryption')).toEqual([
      file(/contract/, 'Not encrypted'),
    ]);
    await pick(phone, 'Year', String(year - 2));
    await sees('No data');

    // The list is already open when the switch turns, so the page is left and opened again to get
    // the tiles, which asks for the PIN anew.
    sandbox.switches.documentTiles = true;
    await tap('Back');
    await tap('My documents');
    await enterPin(phone);
    await phone.picture('my-documents-tiles');
    await tap('Salary certificate');
    await pick(phone, 'Document detail', String(year - 1));
    await phone.picture('document-viewer');
    expect(await fetched('Download', 'Download with encryption')).toEqual([
      file(new RegExp(`${year - 1}`), "owner's code"),
    ]);
    await tap('Back');
    await enterPin(phone);
    await tap('Letter for a visa');
    await sees('No data');
  },
);

test.each([{ phone: 'ios' as const }, { phone: undefined }])(
  "HR fetches a colleague's documents from the viewer's menus, under a password of its own (phone: $phone)",
  async options => {
    const phone = await openPhone(options);
    const { page, tap, type, sees } = phone;
    phone.sandbox.switches.mustEncrypt = true;
    await handOver(phone, 'admin');
    const download = () => tap('Download');
    await openMenu(phone, 'Payroll', 'Tax certificate');
    await enterPin(phone);
    expect(await filesFrom(phone, download)).toEqual([file(/^Form 50/, "owner's code")]);
    await pick(phone, 'Document detail', String(year - 3));
    // A year without a file has no Download button. Waiting for it to go also keeps the picture
    // from catching the year before the change.
    await page.getByRole('button', { name: 'Download' }).waitFor({ state: 'detached' });
    await phone.picture('document-missing');

    await pick(phone, 'Employee', 'Malee Thongdee');
    await sees(`Form 50/${year - 1}`);
    // Twelve characters, among them & and #, which end a value in a form body or a URL. If either
    // cut the password short, the count of 12 read from the file below would not match.
    const password = 'Bay&20#4+%41';
    const withPassword = async () => {
      await download();
      await type('Password', password);
      // A stray tap beside the sheet does not cost what was typed.
      await page.mouse.click(195, 20);
      await tap('Download', page.getByRole('dialog'));
    };
    const [certificate] = await filesFrom(phone, withPassword);
    expect(certificate!.text).toMatch(/Malee Thongdee[^]+a password of 12 characters/);
    expect(await storedBy(page)).not.toContain(password);

    await tap('Back');
    await tap('Provident fund statement');
    await enterPin(phone);
    await sees(`Fund statement/${year}`);
    // HR gets no choice of employee on this document, unlike on the other two.
    expect(await page.getByRole('button', { name: 'Employee' }).count()).toBe(0);

    await tap('Back');
    await settled(phone);
    await tap('More', page.locator('.tab-bar'));
    await tap('Benefit sheet');
    await enterPin(phone);
    await pick(phone, 'Employee', 'Malee Thongdee');
    expect((await filesFrom(phone, download))[0]!.text).toMatch(/Malee Thongdee[^]+Not encrypted/);
  },
);
