/*
 * Follows one leave request through the page and the sandbox's store. It is filled in and sent on
 * the screen, looked up in the store among those waiting for the employee's manager, then reopened
 * by the id found there and cancelled.
 */
import { requestStore } from '@sandbox/company/requests';
import { nextWorkDay } from '@sandbox/company/workSchedule';
import { expect, test } from 'vitest';
import { takeShortcut } from './browser';
import { openPhone } from './phone';

test('an employee asks for leave with a document, sees it waiting, and takes it back', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  const { page, sandbox, tap, sees } = phone;
  const open = (params?: Record<string, unknown>) => takeShortcut(page, '/shortcut.js', { state: 'goTabMenu.leave', params });
  const malee = sandbox.company.employee('10010')!;
  // Taken from the employee's own schedule, so that the request counts as exactly one day.
  const day = nextWorkDay(malee, 60);

  await open();
  await tap('Leave type');
  // Each choice leads on to the next field.
  await page.getByRole('option', { name: 'Personal business leave' }).click();
  await page.getByRole('option', { name: 'Family matters' }).click();
  const wanted = page.locator(`[data-day="${day}"]:not([inert] *)`);
  // Turns the calendar until the day is drawn outside an inert part; if it is there already, no
  // turn is made.
  while ((await wanted.count()) === 0) await page.locator('.calendar-head button').last().click();
  await wanted.click();
  await tap('Done');
  await sees('1 day');

  // The wait starts before the taps, since a chooser that opened earlier would be missed.
  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    (async () => {
      await tap('Add a file');
      await tap('Choose file');
    })(),
  ]);
  await chooser.setFiles({ name: 'invitation.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-') });
  await sees('invitation.pdf');
  await phone.picture('leave-filled');
  await tap('Submit');
  await sees('Personal business leave is not paid.');
  await tap('OK');
  await sees('Your request is on its way.');

  const [request] = requestStore(sandbox).waitingFor(malee.managerId, 'LV');
  expect(request).toMatchObject({ employeeId: malee.id, dates: [day] });
  await tap('Close');
  await page.locator('.request-close').click();

  await open({ modeGet: true, transactionID: request!.id });
  await sees('Waiting for approval');
  await sees('invitation.pdf');
  await phone.picture('leave-waiting');
  await tap('Cancel request');
  await sees('Your request is cancelled.');
  // The request is not fetched again, so this relies on the cancellation changing the very object
  // that the store handed out.
  expect(request!.status).toBe('C');
});
