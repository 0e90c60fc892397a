/*
 * Follows what users meet on the home screen after signing in: the cards of the day, news that
 * opens by itself, and celebrations followed by a welcome page. Each journey signs in as a
 * different user and closes or follows what comes up in the order in which it appears.
 */
import { expect, test } from 'vitest';
import { openPhone } from '../../browser/phone';

test('home shows the day at a glance, and leads on', async () => {
  const phone = await openPhone({ signedInAs: 'manager' });
  const { page, tap, sees } = phone;
  await sees('Preecha Wongsakul');
  // A team that a broken line keeps away is not an empty one.
  await page.route('**/MyTeamHandler.ashx*', request => request.abort(), { times: 1 });
  // The broken line above lasts for one request, so the first load fails and "Try again" gets
  // through.
  await tap('My team');
  await tap('Try again');
  await sees('Tanawat Rungrot');
  await sees('Lantern Bay Foods');
  // The card lies at the screen's end, and its people come into view as it opens.
  await tap('My team');
  // With the card closed and the content back at its top, only the opening itself can bring the
  // people into view.
  await page.locator('.home-content').evaluate(content => content.scrollTo(0, 0));
  await tap('My team');
  const bottomOf = async (part: string) => {
    const { y, height } = (await page.locator(part).first().boundingBox())!;
    return y + height;
  };
  await expect.poll(() => bottomOf('.team-section li')).toBeLessThan(await bottomOf('.home-content'));
  await phone.picture('home');
  // All tabs stay in the window at twice the text size, and so does the count of what is new.
  const spill = (textSize: string) =>
    page.locator('.tab-bar').evaluate((bar, textSize) => {
      // An empty size removes the inline style again, so the measurements must end with it, or the
      // rest of the journey would run at twice the text size.
      document.documentElement.style.fontSize = textSize;
      return bar.scrollWidth - bar.clientWidth;
    }, textSize);
  expect([await spill('200%'), await spill('')]).toEqual([0, 0]);

  await tap('See All');
  await sees('Health check week');
  await page.getByRole('button', { name: 'Saved', exact: true }).last().click();
  await tap('Only saved ones');
  await expect.poll(() => page.locator('.announcement-list .announcement').count()).toBe(1);
  // The second tap turns the filter off, so that the whole list is there for the next step.
  await tap('Only saved ones');
  await page.locator('.announcement-list').getByRole('button', { name: 'Lantern night' }).click();
  await sees('Buses leave the head office');
  await sees('Public holidays.pdf');
  // The stroke runs from right to left, from 90 to 10 percent of the width, and leads to the
  // second of five.
  await phone.swipe(page.getByRole('dialog').getByRole('article').first(), 0.9, 0.1);
  await page.getByRole('dialog').getByLabel('2 / 5').waitFor();
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click();
  await page.locator('.announcement-list').getByRole('button', { name: 'Back' }).click();
  await expect.poll(() => page.locator('.announcement-list').count()).toBe(0);

  // The cards of a category come two at a time.
  const cards = page.locator('.open-space').first().getByRole('button');
  // Scrolling to the last card is what brings the next two: the count goes from 2 to 4.
  await cards.last().scrollIntoViewIfNeeded();
  await expect.poll(() => cards.count()).toBe(4);
  await cards.getByText('Borrow a bicycle').click();
  await sees('Twelve bicycles stand at the gate.');
  await tap('Close');

  await tap('Payroll');
  await expect.poll(() => page.url()).toContain('#!/tabmenu/landingPagePayroll');
});

test('news for newcomers comes up by itself, and counts as seen also when its link is followed', async () => {
  const { page, tap, sees } = await openPhone({ signedInAs: 'lb0038' });
  await sees('Your safety hour');
  // The wait begins before the tap. Begun afterwards, it could miss a request that had already
  // gone out.
  const seen = page.waitForRequest(request => /method=UpdateLastSeqAnnounce&id=512/.test(request.postData() ?? ''));
  await tap('Join here');
  await seen;
  await sees('Learning');
});

test('celebrations come first, and the welcome page may open a menu but run nothing', async () => {
  const phone = await openPhone({ signedInAs: 'lb0042' });
  await phone.sees('Happy birthday');
  await phone.tap('Do not show again');
  await phone.sees('Thank you');
  await phone.tap('Close');
  await phone.sees('New this month');
  // The page must have lost its handlers and script links, while its button still opens a menu
  // further down.
  expect(await phone.page.locator('.welcome-page').innerHTML()).not.toMatch(/onclick|javascript:/);
  await phone.tap('Show my benefits');
  await expect.poll(() => phone.page.url()).toContain('#!/tabmenu/landingPageBenefit');
});
