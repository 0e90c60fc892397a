/*
 * Plays through the survey screen as a phone user would, from agreeing to the first page up to the
 * confirmed answers and what the lists show afterwards. Each test opens its own phone through one
 * helper, which adds steps bound to the slides, the footer and the tabs to the phone's own. Within
 * a test the order matters: answers confirmed early are looked up, edited or counted later. Broken
 * lines come from routes on the page, a refusal from a switch of the sandbox.
 */
import { expect, test } from 'vitest';
import { openPhone } from '../../browser/phone';
import { acknowledge, openState, pick, settled } from '../../browser/steps';

async function open(signedInAs = 'employee', params?: Record<string, unknown>) {
  const phone = await openPhone({ signedInAs });
  const { page } = phone;
  await openState(phone, 'goTabMenu.landingPageSurvey', params);
  const footer = page.locator('.screen-page-footer');
  const slides = page.locator('.survey-slides');
  // A place such as '1 / 3' is the name of an image in the slides, so waiting for it checks the
  // position and the total at once.
  const standsAt = (place: string) => slides.getByRole('img', { name: place }).waitFor();
  return {
    ...phone,
    standsAt,
    submit: footer.getByRole('button', { name: 'Submit' }),
    // Without exact, 'M' or 'No' would match any radio whose name contains those letters, and a
    // click on several matches fails.
    choose: (name: string) => page.getByRole('radio', { name, exact: true }).click(),
    // Compares the whole row of buttons in its order, and polls because the footer changes with
    // the step.
    hasButtons: (...names: string[]) => expect.poll(() => footer.getByRole('button').allInnerTexts()).toEqual(names),
    isOnTab: (name: string) => page.getByRole('tab', { name, selected: true }).waitFor(),
    // Taps one after the other, and only in the footer, so that a 'Back' in the header is not
    // meant.
    async press(...names: string[]) {
      for (const name of names) await phone.tap(name, footer);
    },
    async openCard(name: string) {
      // The name has to stand at the start only, as a card's button may hold more text. It goes
      // into the pattern unescaped.
      await slides.getByRole('button', { name: new RegExp(`^${name}`) }).click();
      await page.getByRole('heading', { name, level: 1 }).waitFor();
      await settled(phone);
    },
    async slideTo(place: string, by = 1) {
      // With by = 1 the finger goes from 0.85 to 0.15; with -1 it goes the other way, from 0.15 to
      // 0.85.
      await phone.swipe(slides.locator('.slide-box'), 0.5 + by * 0.35, 0.5 - by * 0.35);
      await standsAt(place);
    },
  };
}

test('a general survey is answered, found under History, and changed', async () => {
  const phone = await open();
  const { page, tap, sees, press, choose, hasButtons, slideTo, standsAt, submit } = phone;
  await phone.openCard('Canteen');
  // Back in the footer has to lead to the text agreed to, not out of the survey; hence the second
  // Agree.
  await press('Agree', 'Back');
  await sees('Only the People department');
  await press('Agree');
  await standsAt('1 / 2');
  await choose('Yes');
  // Yes brings in a further question: the total grows from 2 to 3 while the place stays 1. No
  // takes it away again further down.
  await standsAt('1 / 3');
  await sees('Please insert 2. What should it serve');
  expect(await submit.isDisabled()).toBe(true);

  await slideTo('2 / 3');
  await tap('Curry');
  const other = page.getByRole('group', { name: 'What should it serve' }).getByRole('textbox');
  await other.click();
  // Typing goes to whatever has the focus, so the click before it is needed. The tag has to reach
  // the summary as plain characters, or the pattern looked for there would not match.
  await page.keyboard.type('<b>Som tam');
  await other.click();
  await slideTo('3 / 3');
  await sees('Anything else');
  await page.getByRole('textbox', { name: 'What else should we know?' }).fill('More shade');
  // Cancel on the summary and the browser's own way back both have to end at the last slide with
  // the answers kept.
  await press('Submit', 'Cancel');
  await standsAt('3 / 3');
  await press('Submit');
  await sees('Summary');
  await page.goBack();
  await standsAt('3 / 3');
  await press('Submit');
  await sees(/Curry \| Other\s-\s<b>Som tam/);
  await press('Confirm');
  await acknowledge(phone, 'Thank you for your answers.');
  await hasButtons('Close');
  await press('Close');
  await phone.isOnTab('New');

  await tap('History');
  await phone.openCard('Canteen');
  await sees(/Curry \| Other\s-\s<b>Som tam/);
  await press('Edit', 'Agree');
  // Nothing has been changed yet, so there is nothing to submit.
  expect(await submit.isDisabled()).toBe(true);
  await choose('No');
  await standsAt('1 / 2');
  await press('Submit');
  await sees('More shade');
  // The summary is already up, since 'More shade' was seen; a count of zero therefore means that
  // the dependent question is gone, not that it is still to be drawn.
  expect(await page.getByText('What should it serve').count()).toBe(0);
  await press('Confirm');
  await acknowledge(phone, 'Thank you for your answers.');
  await press('Close');
  // Closing returns to the tab the survey was opened from: New the first time, History now.
  await phone.isOnTab('History');
});

test('closed surveys show only their summary, and a list reached by a message keeps its arrow', async () => {
  const phone = await open('employee', { fNotification: true });
  const { page, tap, sees, press, hasButtons } = phone;
  await tap('History');
  await phone.openCard('Last year’s meals');
  await sees('Noodles | Curry');
  await hasButtons('Close');
  await press('Close');
  await phone.slideTo('2 / 2');
  await phone.openCard('Last year’s uniform');
  await sees('Nothing has been ordered.');
  await hasButtons('Close');
  await press('Close');
  await phone.isOnTab('History');
  // The next tap goes by the name 'Back' alone, so the survey page has to be gone first.
  await page.locator('.survey-page').waitFor({ state: 'detached' });
  await tap('Back');
  await expect.poll(() => page.url()).not.toContain('survey');

  await openState(phone, 'goTabMenu.landingPageSurvey');
  await phone.isOnTab('New');
  // The tab is awaited first, as zero buttons would also be counted on a screen not drawn yet.
  await expect.poll(() => page.getByRole('button', { name: 'Back' }).count()).toBe(0);
});

test('a manager answers for an employee, past a broken line and a refusal', async () => {
  const phone = await open('manager');
  const { page, sandbox, tap, sees, press, hasButtons } = phone;
  const handler = '**/SurveyHandler.ashx*';
  // Aborts a single request and then lets all others through, so it has to be set right before the
  // step that is to fail.
  const breakLine = () => page.route(handler, route => route.abort(), { times: 1 });
  await phone.standsAt('1 / 3');
  await breakLine();
  await pick(phone, 'Employee', 'Malee Thongdee');
  await tap('Try again');
  await phone.standsAt('1 / 3');
  await phone.openCard('Canteen');
  await sees('Malee Thongdee');
  await press('Agree');
  await phone.choose('No');
  await press('Submit');

  await breakLine();
  await press('Confirm');
  // A request cut off leaves open whether the answers were stored. That is why the next Confirm
  // first asks whether to send again, and only then meets the refusal.
  await acknowledge(phone, 'may have arrived');
  sandbox.switches.refusal = true;
  await press('Confirm');
  await acknowledge(phone, 'Send it again?');
  await acknowledge(phone, 'does not accept this');
  await tap('Error', page.locator('.screen-header'));
  await acknowledge(phone, 'Your answers have not been stored.');
  // After a refusal the summary stays as it was, so the same answers can be confirmed once more.
  await hasButtons('Cancel', 'Confirm');
  sandbox.switches.refusal = false;
  await press('Confirm');
  await acknowledge(phone, 'Thank you for your answers.');
  await press('Close');

  // It comes back to her surveys, of which this one is answered; his own is not.
  await phone.standsAt('1 / 2');
  await sees('Malee Thongdee');
  await pick(phone, 'Employee', 'Preecha Wongsakul');
  await phone.standsAt('1 / 3');
  // Here the opening of the survey fails: after OK its page goes away, and the list still counts
  // three.
  await breakLine();
  await tap('Canteen');
  await sees('Something went wrong');
  await tap('OK');
  await page.locator('.survey-page').waitFor({ state: 'detached' });
  await phone.standsAt('1 / 3');
});

test('a uniform is ordered from the inbox', async () => {
  const phone = await open();
  const { page, tap, sees, press, choose, hasButtons } = phone;
  await page.locator('.tab-hub').click();
  await tap('Inbox');
  await page.getByText('Which size do you wear?').click();
  await press('Agree');
  // Next stays disabled until one of the uniforms is chosen.
  expect(await page.getByRole('button', { name: 'Next' }).isDisabled()).toBe(true);
  await page.getByRole('heading', { name: 'Field' }).click();
  await press('Next');
  await sees('Polo shirt');
  await tap('Back', page.locator('.screen-header'));
  await page.getByRole('heading', { name: 'Office' }).click();
  await press('Next');

  const picture = () => page.locator('.uniform-picture').first().getAttribute('src');
  await choose('Orange');
  // The lookahead demands that no sleeves follow the colour: 'colour=2' matches,
  // 'colour=2&sleeves=long' does not.
  await expect.poll(picture).toMatch(/colour=2(?!&sleeves)/);
  // Slim is offered only after the sleeves are chosen, as the steps below show.
  expect(await page.getByRole('radio', { name: 'Slim' }).count()).toBe(0);
  await choose('Long');
  await expect.poll(picture).toContain('colour=2&sleeves=long');
  await choose('Slim');
  await sees('Please insert Shirt: Size');
  await tap('Size chart');
  const chart = page.locator('.zoom-picture');
  // The natural width is 0 until a picture has loaded, so 1000 proves that it arrived and could be
  // decoded.
  await expect
    .poll(() => chart.locator('img[src*=sizes]').evaluate((img: HTMLImageElement) => img.naturalWidth))
    .toBe(1000);
  // What has to be read meanwhile stands above the picture.
  await phone.goOffline();
  await acknowledge(phone, 'No network connection');
  await phone.goOnline();
  await tap('Close', chart);
  await chart.waitFor({ state: 'hidden' });
  await choose('M');
  // Two taps make the 2 at the end of the ordered item below.
  for (let step = 0; step < 2; step++) await tap('+1');
  await phone.slideTo('2 / 2');
  // The next slide has to begin at its top, however far the one before was scrolled.
  await expect.poll(() => page.locator('.survey-page > main').evaluate(main => main.scrollTop)).toBe(0);

  await press('Submit');
  await sees('Please check your order');
  const items = page.locator('.uniform-item:not(.group-heading)');
  // The text of an item is broken over several lines, so each run of white space becomes one space
  // before comparing.
  expect((await items.allInnerTexts()).map(text => text.replace(/\s+/g, ' '))).toEqual([
    'Shirt Sleeves Long Fit Slim Size M 2',
  ]);
  await press('Confirm');
  await acknowledge(phone, 'Thank you for your answers.');
  await press('Close');
  await page.getByText('Which size do you wear?').click();
  await sees('Size M');
  await hasButtons('Close', 'Edit');
});
