/*
 * Drives a browser page at a desk to check what Back and a tab do to the screen that is being
 * left. Each test opens a phone, and its steps then share one page and one history, so their order
 * matters. A detour must return to the same content, a form must ask before a tab discards input,
 * and Back at home must not leave the app at once. The table of deeds feeds a single test, which
 * runs them one after another without reopening the phone.
 */
import type { Locator } from 'playwright-core';
import { expect, test } from 'vitest';
import { openPhone, type Phone } from '../../browser/phone';
import { openListed, openMenu, openState, pick, settled } from '../../browser/steps';

test('after a look at the notifications, Back shows the same approval, and the claims of the employee picked before', async () => {
  const phone = await openPhone({ signedInAs: 'manager', atDesk: true });
  const { page, tap, sees } = phone;
  // Waits for the hub's own text before going back, so that Back undoes the step to the hub and
  // not an earlier one.
  const lookAtNotifications = async () => {
    await page.locator('.tab-hub').click();
    await sees('To approve');
    await page.goBack();
    await settled(phone);
  };
  await openListed(phone, 'To approve', 'Leave', 'Malee');
  const approve = page.locator('.screen-page-footer').getByRole('button', { name: 'Approve' });
  await approve.waitFor();
  const shown = await page.locator('.screen-page-content').innerText();
  await lookAtNotifications();
  await approve.waitFor();
  // Polled, because the button can be there before the content has settled again. Comparing the
  // whole text also catches a different request with the same button.
  await expect.poll(() => page.locator('.screen-page-content').innerText()).toBe(shown);

  await openState(phone, 'goTabMenu.landingPageClaim');
  await settled(phone);
  await pick(phone, 'Employee', 'Malee');
  await sees('Travel expenses');
  await lookAtNotifications();
  // The list alone does not tell whose claims it holds, so one is opened after the detour and the
  // employee's name is looked for there.
  await tap('Travel expenses');
  await settled(phone);
  await sees('Malee');
});

test('at a desk, a tab asks before it leads away from a form', async () => {
  const phone = await openPhone({ signedInAs: 'employee', atDesk: true });
  const { page, tap, type } = phone;
  await openMenu(phone, 'Leave', 'Leave request');
  await settled(phone);
  await type('Remark', 'With my family');
  const question = page.getByRole('alertdialog').filter({ hasText: 'Do you want to leave this page?' });
  await page.locator('.tab-hub').click();
  await tap('Cancel', question);
  // The same locator serves both rounds, so the first dialog has to be gone before the tab is
  // tapped again.
  await question.waitFor({ state: 'detached' });
  expect(await page.getByLabel('Remark').inputValue()).toBe('With my family');
  await page.locator('.tab-hub').click();
  await tap('OK', question);
  await phone.sees('My requests');
});

/** What somebody does on a form before he taps a tab, and whether that may have left something there. */
const deeds: { deed: string; isAsked: boolean; run(phone: Phone): unknown }[] = [
  { deed: 'only opening it', isAsked: false, run: () => {} },
  {
    deed: 'a look at another window, at the fields and at the more menu',
    isAsked: false,
    async run({ page, tap }) {
      // These keys switch windows or move the focus but change no value, so they must not count as
      // input.
      for (const key of ['Alt', 'Tab', 'Shift+Tab']) await page.keyboard.press(key);
      const panel = page.locator('.more-panel');
      // The panel is opened once for each way of closing it. Waiting until it is detached keeps
      // the second round from finding the first panel.
      for (const close of [() => tap('Close', panel), () => page.keyboard.press('Escape')]) {
        await tap('More', page.locator('.tab-bar'));
        await panel.waitFor();
        await close();
        await panel.waitFor({ state: 'detached' });
      }
    },
  },
  {
    deed: 'a text that comes without keys, as when it is spoken',
    isAsked: true,
    async run({ page }) {
      // Focus is set by script and insertText sends an input event without key events, so the form
      // can notice this text only by its input.
      await page.getByLabel('Remark').evaluate(field => field.focus());
      await page.keyboard.insertText('With my family');
    },
  },
  {
    deed: 'a choice in a sheet by a screen reader, which has no pointer',
    isAsked: true,
    async run({ page }) {
      // A click made by script comes without pointer or mouse events, unlike the click of a
      // locator.
      const press = (part: Locator) => part.first().evaluate((element: HTMLElement) => element.click());
      await press(page.getByRole('button', { name: 'Leave type' }));
      await press(page.getByRole('option', { name: 'Annual' }));
      await page.getByRole('dialog', { name: 'Leave reason' }).waitFor();
      await page.goBack();
    },
  },
];

test('at a desk, a tab asks nothing on a form that nobody has touched, but always after Back', async () => {
  const phone = await openPhone({ signedInAs: 'employee', atDesk: true });
  const { page, tap } = phone;
  const question = page.getByRole('alertdialog').filter({ hasText: 'Do you want to leave this page?' });
  const requests = page.locator('.hub-group').filter({ hasText: 'My requests' });
  const leaveByTab = async (deed: string, isAsked: boolean) => {
    await page.locator('.tab-hub').click();
    // isVisible answers at once without waiting, so either outcome must have appeared first;
    // otherwise a late question would pass for none.
    await question.or(requests).waitFor();
    expect(await question.isVisible(), deed).toBe(isAsked);
    if (isAsked) await tap('OK', question);
    await requests.waitFor();
  };
  // Each round starts from the hub where the last one ended. The expected answers run false,
  // false, true, true, so the second deed also has to stay quiet after an earlier visit to the
  // form.
  for (const { deed, isAsked, run } of deeds) {
    await openMenu(phone, 'Leave', 'Leave request');
    await settled(phone);
    await run(phone);
    await leaveByTab(deed, isAsked);
  }
  // Goes back to the form that the last round left. Nothing is touched on it this time, yet the
  // question is expected.
  await page.goBack();
  await settled(phone);
  await leaveByTab('Back', true);
});

test('at home, one Back too many stays, and the next closes what was opened since; only two in a row leave the app', async () => {
  const phone = await openPhone({ signedInAs: 'employee', atDesk: true });
  const { page, tap } = phone;
  const hasEntry = () => page.evaluate(() => !!history.state?.isScreen);
  const opened = [
    { name: 'More', from: '.tab-bar', part: '.more-panel' },
    { name: 'See all', from: '.screen', part: '.announcement-list' },
  ];
  for (const { name, from, part } of opened) {
    // This is the Back too many: nothing is open yet, and the app must still be there for the tap
    // that follows.
    await page.goBack();
    await tap(name, page.locator(from).last());
    await page.locator(part).waitFor();
    // Seeing the part is not enough. The next Back is pressed only once the current history entry
    // is marked as a screen.
    await expect.poll(hasEntry).toBe(true);
    await page.goBack();
    await page.locator(part).waitFor({ state: 'detached' });
  }
  await phone.sees('Malee Thongdee');
  await page.goBack();
  // Nothing is opened between these two, unlike in the rounds above, so the second one must lead
  // away from the app's address.
  await page.goBack();
  expect(page.url()).not.toContain(phone.address);
});
