/*
 * Follows a picked file from the phone or the browser to the back office: which pictures shrink,
 * which files are held back, and what a failed sending leaves behind. One helper opens the page of
 * controls and returns the steps along with a view of the files stored since then, whose names and
 * bytes the tests inspect. Pictures come from the simulated phone, so a test replaces its picture
 * before choosing it. Files come from a real folder on disk, which lets one be changed between
 * picking and sending.
 */
import type { StoredFile } from '@sandbox/handlers/common/files';
import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { expect, onTestFinished, test } from 'vitest';
import { openPhone } from '../../browser/phone';

/** The page of all controls, as a phone or in a browser, with the files that reached the back office since. */
async function openAttachments(phone?: 'android') {
  const { page, sandbox, address, tap, sees } = await openPhone({ registered: false });
  await page.goto(`${address}?controls=attachments${phone ? `&phone=${phone}` : ''}#!/controls`);
  const field = page.getByRole('group', { name: 'Attachment document' });
  await field.waitFor();
  const stored = sandbox.kept.get('files') as Map<string, StoredFile>;
  // A Map keeps the order of insertion, so with three files at the start, slice(3) yields just the
  // later ones. The map is read anew at each call of sent.
  const atFirst = stored.size;
  const choose = async (source: string) => {
    await field.getByRole('button', { name: 'Add a file' }).click();
    await page.getByRole('option', { name: source }).click();
  };
  return {
    page,
    tap,
    sees,
    switches: sandbox.switches,
    field,
    sent: () => [...stored.values()].slice(atFirst),
    choose,
    async pickFile(name: string, size = 10) {
      // From the disk: handed over as a buffer, a large file takes the browser a minute.
      const folder = await mkdtemp(join(tmpdir(), 'picked-'));
      // The folder is removed only when the test is over, because the browser may read the file as
      // late as at a second try.
      onTestFinished(() => rm(folder, { recursive: true }));
      const path = join(folder, name);
      await writeFile(path, Buffer.alloc(size, 'a'));
      // Waiting for the chooser starts before the click that opens it; the other way round the
      // event could pass unheard.
      const [chooser] = await Promise.all([page.waitForEvent('filechooser'), choose('Choose file')]);
      await chooser.setFiles(path);
      return path;
    },
  };
}

/** What the simulated phone's gallery and camera app hand over from now on. */
async function keepLargePicture(page: Page, size: [width: number, height: number] = [1600, 1200]) {
  // The function runs in the page and sees nothing of this scope, so the size is handed over as an
  // argument.
  await page.evaluate(async size => {
    const canvas = new OffscreenCanvas(...size);
    const pen = canvas.getContext('2d')!;
    // A pixel takes four bytes, so 1600 by 1200 makes 7,680,000. getRandomValues fills at most
    // 65,536 at a time, hence 118 portions, the last one shorter. Each subarray is a view, so the
    // noise lands in the points themselves.
    const points = pen.createImageData(...size);
    // Noise is what a picture's encoding cannot make smaller.
    for (let at = 0; at < points.data.length; at += 65_536)
      crypto.getRandomValues(points.data.subarray(at, at + 65_536));
    pen.putImageData(points, 0, 0);
    // The address of the blob lives only as long as the page, so a reload would lose the picture.
    window.simulatedPhone!.picture = URL.createObjectURL(await canvas.convertToBlob());
  }, size);
}

test('on a phone a large picture arrives smaller, under its own name, and opens again', async () => {
  const { page, field, choose, sent } = await openAttachments('android');
  await keepLargePicture(page);
  await choose('Choose image');
  await field.getByText('simulated.png').click();
  // Tapping the stored name has to reach the phone as a call to open the file.
  await expect
    .poll(() =>
      page.evaluate(() =>
        (window.simulatedPhone as { log: { method: string }[] }).log.some(call => call.method === 'open'),
      ),
    )
    .toBe(true);
  const [{ name, bytes }] = sent() as [StoredFile];
  expect(name).toBe('simulated.png');
  expect(bytes.length).toBeLessThan(2 * 1024 * 1024);
  // A PNG holds its width at byte 16 and its height at byte 20. The proportion of 1600 to 1200 has
  // to survive, with room for sides rounded to whole pixels.
  expect(bytes.readUInt32BE(16) / bytes.readUInt32BE(20)).toBeCloseTo(4 / 3, 1);
});

test('a long screenshot gets smaller only as long as it can be read', async () => {
  const { page, choose, sent } = await openAttachments('android');
  await keepLargePicture(page, [600, 2000]);
  await choose('Choose image');
  // The width goes from 600 to 480, a factor of 0.8, which in proportion turns the height of 2000
  // into 1600. Until the file arrives the value is undefined, and the poll goes on.
  await expect.poll(() => sent()[0]?.bytes.readUInt32BE(16)).toBe(480);
});

test("a clock photo from the phone's own camera app arrives smaller too", async () => {
  const { page, tap, sent } = await openAttachments('android');
  await keepLargePicture(page);
  // With the live camera refused, an alert offers the camera app instead. The void keeps the
  // assigned function from becoming the result of evaluate.
  await page.evaluate(() => void (navigator.mediaDevices.getUserMedia = () => Promise.reject(new Error('In use'))));
  await tap('Clock photo');
  await tap('Camera', page.getByRole('alert'));
  await expect.poll(() => sent()[0]?.bytes.length).toBeLessThan(2 * 1024 * 1024);
});

test('on a phone a file of no use to the back office, or too large for it, stays there', async () => {
  const { pickFile, tap, sees, sent } = await openAttachments('android');
  await pickFile('photo.heic');
  await sees('This file extension is not allowed.');
  await tap('Close');
  // One byte more than 20 MiB, to meet the limit from just above.
  await pickFile('plan.pdf', 20 * 1024 * 1024 + 1);
  await sees('File size limit exceeded.');
  expect(sent()).toEqual([]);
});

test('an empty file stays here, and one that the server finds too large is not to be sent again', async () => {
  const { page, pickFile, tap, sees, sent } = await openAttachments();
  await pickFile('plan.pdf', 0);
  await sees('This file is empty.');
  await tap('Close');
  // The ten bytes pass the check made here, so the complaint about the size can only come from
  // this reply.
  await page.route('**/MobileUtility.ashx*', route => route.fulfill({ status: 413 }));
  await pickFile('plan.pdf');
  await sees('File size limit exceeded.');
  // Nothing is stored, and no second try is offered, since the same file would be turned down
  // again.
  expect([sent(), await page.getByRole('button', { name: 'Try again' }).count()]).toEqual([[], 0]);
});

test('a broken line keeps the picked file for another try', async () => {
  const { field, page, pickFile, tap, switches, sent } = await openAttachments();
  switches.noNetwork = true;
  await pickFile('plan.pdf');
  await page.getByRole('alertdialog').waitFor();
  switches.noNetwork = false;
  await tap('Try again');
  await field.getByText('plan.pdf').waitFor();
  // Exactly one entry: the failed try has left none of its own.
  expect(sent().map(({ name }) => name)).toEqual(['plan.pdf']);
  // Not awaited here, so that listening starts before the click. It listens on the whole context,
  // which also covers a reply that goes to another tab.
  const download = page.context().waitForEvent('response', reply => reply.url().includes('Mode=DOWNLOAD'));
  await field.getByText('plan.pdf').click();
  expect((await download).headers()['content-disposition']).toContain('plan.pdf');
});

test('a file that was saved anew before it could be sent has to be chosen again', async () => {
  const { page, pickFile, tap, sees, switches } = await openAttachments();
  switches.noNetwork = true;
  const path = await pickFile('plan.pdf');
  await page.getByRole('alertdialog').waitFor();
  // A browser refuses to read a picked file whose content on disk has changed since, so trying
  // again cannot help and the file has to be picked anew.
  await writeFile(path, 'The plan has changed.');
  switches.noNetwork = false;
  await tap('Try again');
  await sees('Please choose it again.');
  await expect.poll(() => page.getByRole('button', { name: 'Try again' }).count()).toBe(0);
});

test('a form in a popup gets a photo from the camera, at the second try, and stays open', async () => {
  const { page, tap, sent } = await openAttachments('android');
  await page.evaluate(() => {
    const canvas = document.createElement('canvas');
    Object.assign(canvas, { width: 1600, height: 1200 });
    const pen = canvas.getContext('2d')!;
    // A captured canvas gives a new frame only when something is painted on it, so the painting is
    // repeated to keep the stream alive.
    setInterval(() => pen.fillRect(0, 0, 1600, 1200), 50);
    navigator.mediaDevices.getUserMedia = async () => canvas.captureStream();
  });
  await tap('In a popup');
  const form = page.getByRole('dialog', { name: 'A form' });
  await form.getByRole('button', { name: 'Add a file' }).click();
  await tap('Camera');
  await page.evaluate(() => {
    // Fails the first shot only: the original toBlob is put back before null, its sign for a
    // failed encoding, is handed over.
    const { toBlob } = HTMLCanvasElement.prototype;
    HTMLCanvasElement.prototype.toBlob = function (give) {
      HTMLCanvasElement.prototype.toBlob = toBlob;
      give(null);
    };
  });
  await tap('Take photo');
  await tap('Close', page.getByRole('alertdialog'));
  // After the failed shot the camera picture has to run on, not stand still at the lost one.
  expect(await page.locator('video').evaluate((video: HTMLVideoElement) => video.paused)).toBe(false);
  for (const button of ['Take photo', 'Retake', 'Take photo', 'Use Photo']) await tap(button);
  // The name appears inside the form, which shows that the popup outlived the camera.
  await form.getByText(/^\d{14}\.jpg$/).waitFor();
  const [{ bytes }] = sent() as [StoredFile];
  // These two bytes open every JPEG file.
  expect(bytes.subarray(0, 2).toString('hex')).toBe('ffd8');
});
