/*
 * Tries the shared controls family by family, on a page that needs no registered phone and takes
 * the family from its address. One helper loads that page and returns locators for its fields and
 * dialogs, together with a stroke that starts in the middle of an element. Much of what is checked
 * settles only some frames after a stroke or scroll, so the tests wait for a place, a text or a
 * disappearance before they judge. Several results are also compared with what was measured or
 * read earlier in the same test.
 */
import type { Locator } from 'playwright-core';
import { expect, test } from 'vitest';
import { openPhone } from '../../browser/phone';
import { stroke } from '../../browser/stroke';

/** One family of controls on the page of them all, with a finger for what is more than a tap. */
async function openControls(family: string) {
  const { page, address } = await openPhone({ registered: false });
  await page.goto(`${address}?controls=${family}#!/controls`);
  // Looked up afresh at each use, so the same locator serves one dialog after another, tooltips
  // included.
  const sheet = page.getByRole('dialog');
  const field = (label: string) => page.getByRole('button', { name: label });
  return {
    page,
    sheet,
    field,
    async open(label: string) {
      await field(label).click();
      await sheet.waitFor();
      // For its first two frames a sheet stands still below the screen, with no animation to wait for.
      await page.locator('.layer-enter-active').waitFor({ state: 'detached' });
    },
    async stroke(from: Locator, across: number, down: number) {
      const { x, y, width, height } = (await from.boundingBox())!;
      // Distances count from here in pixels: a negative across goes left, a negative down goes up,
      // which scrolls a list further down.
      const middle = { x: x + width / 2, y: y + height / 2 };
      // This calls the imported stroke, as a method's own name is not in scope inside its body.
      await stroke(page, middle, { x: middle.x + across, y: middle.y + down });
    },
  };
}

test('of ten thousand employees only those near the finger are drawn, down to the last one', async () => {
  const { page, sheet, field, open, stroke } = await openControls('lookups');
  await open('10,000 employees');
  const rows = sheet.getByRole('option');
  await stroke(rows.nth(4), 0, -250);
  // The position counts within the whole list, while nth counts only the rows drawn at the moment,
  // so just the former stays with its row during scrolling.
  await sheet.locator('[aria-posinset="12"]').click();
  // Read now, because the row is no longer drawn once the list stands at its end.
  const chosen = await sheet.locator('[aria-posinset="12"] .choice-text > :first-child').textContent();
  await sheet.getByRole('listbox').evaluate(list => list.scrollTo(0, list.scrollHeight));
  const last = sheet.locator('[aria-posinset="10042"]');
  await last.click();
  expect(await last.getAttribute('aria-selected')).toBe('true');
  expect(await rows.count()).toBeLessThan(60);
  await page.getByRole('button', { name: 'Done' }).click();
  // The first choice has to survive both the second one and the removal of its row.
  await expect.poll(() => field('10,000 employees').textContent()).toContain(chosen);
});

test('a hurried thumb: a double tap chooses once, and a stroke down leaves everything as it is', async () => {
  const { page, sheet, field, open, stroke } = await openControls('popup');
  await open('Year');
  // The second tap comes while the sheet is on its way out, and must neither undo the choice nor
  // make another.
  await sheet.getByRole('option', { name: '2029' }).dblclick();
  await sheet.waitFor({ state: 'detached' });
  expect(await field('Year').textContent()).toBe('2029');

  await open('Year');
  await stroke(sheet.getByRole('heading'), 0, 300);
  await sheet.waitFor({ state: 'detached' });
  // Only the field shows the year now: the sheet is gone and the value is unchanged.
  expect(await page.getByText('2029').count()).toBe(1);
});

test('days are leafed and turned to, and drawn out to their neighbours', async () => {
  const { sheet, field, open, stroke } = await openControls('dates');
  await open('Effective date');
  const title = sheet.locator('.calendar-title');
  // Grids marked inert are left out, so a day is found only where it can be tapped.
  const day = (text: string) => sheet.locator(`.month-grid:not([inert]) [data-day="${text}"]`);
  await stroke(day('2024-02-14'), -200, 0);
  await day('2024-03-14').waitFor();
  // The title leads to the years, a year leads to the months, and a second tap on the title
  // returns to the days.
  await title.click();
  await sheet.getByRole('option', { name: '2023' }).click();
  await sheet.getByRole('option', { name: 'February' }).click();
  await title.click();
  expect(await title.textContent()).toBe('February 2023');
  // February had 29 days in 2024, where the calendar started, but has 28 in 2023.
  expect(await day('2023-02-29').count()).toBe(0);
  await day('2023-02-28').click();
  await sheet.getByRole('button', { name: 'Done' }).click();
  await sheet.waitFor({ state: 'detached' });
  expect(await field('Effective date').textContent()).toBe('28.02.2023');

  await open('Date range');
  // The stroke is as long as one cell is wide, so it ends in the middle of the neighbouring day on
  // any screen.
  const { width } = (await day('2026-12-28').boundingBox())!;
  await stroke(day('2026-12-28'), -width, 0);
  await sheet.getByText('4 days').waitFor();
});

test('slides move by the user and by the screen, never because others come', async () => {
  const { page, field, stroke } = await openControls('slides');
  const box = page.getByRole('group', { name: 'Slides' });
  // Slide and bullets are read in one go, so they have to agree. Of the label only the part before
  // the comma counts.
  const shows = (slide: string, place: string) =>
    expect
      .poll(async () => [
        await box.evaluate(async element => {
          // The browser snaps, and tells of it, with the next frames.
          for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame);
          // In a box 390 wide, a scroll of 780 gives child 2, the third slide. Between two slides
          // the index is a fraction and finds nothing, so the poll tries again.
          return element.children[element.scrollLeft / element.clientWidth]?.textContent;
        }),
        (await page.locator('.bullets-row').getAttribute('aria-label'))?.split(',')[0],
      ])
      .toEqual([slide, place]);

  await shows('Slide 1', '1 / 3');
  await field('Add before').click();
  await shows('Slide 4', '1 / 4');
  await stroke(box, -170, 0);
  await shows('Slide 1', '2 / 4');
  await field('Add before').click();
  // The place is kept, not the slide: with 4, 1 at the front and place 2 showing Slide 1, a slide
  // put before them moves Slide 4 to place 2.
  await shows('Slide 4', '2 / 5');
  await page.getByText('Locked').click();
  await stroke(box, -170, 0);
  await shows('Slide 4', '2 / 5');
  // The lock holds back the finger only; the screen itself can still move to the new slide.
  await field('Add and show').click();
  await shows('Slide 6', '6 / 6');
});

test('a tap opens one tooltip at a time, and a card unfolds without being chosen', async () => {
  const { page, field, sheet: tooltip } = await openControls('cards');
  const card = page.locator('label', { hasText: 'Plan C' });
  const folded = (await card.boundingBox())!.height;
  // The card is a label around a radio, so opening it by its button must not choose it along the
  // way.
  await card.getByRole('button').click();
  await expect.poll(async () => (await card.boundingBox())!.height).toBeGreaterThan(folded + 50);
  expect(await card.getByRole('radio').isChecked()).toBe(false);

  // A scroll closes a tooltip, and is told a frame later: the page must stand still before the tap.
  await field('Tap for a slot').evaluate(async button => {
    await Promise.all(
      button.ownerDocument
        .querySelector('label:last-of-type')!
        .getAnimations({ subtree: true })
        .map(({ finished }) => finished),
    );
    // Without this the click would scroll the button into sight itself, and the late scroll event
    // would close the tooltip just opened.
    button.scrollIntoView({ block: 'center' });
    for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame);
  });
  await field('Tap for a slot').click();
  await tooltip.getByText('Head office').click();
  // Opened by key while the first tooltip is still there; the count of one below shows that it
  // gave way.
  await field('Tap for markup').press('Enter');
  await tooltip.getByText('Dentist').first().waitFor();
  expect(await tooltip.count()).toBe(1);
  await tooltip.getByRole('button', { name: 'Close' }).click();
  await tooltip.waitFor({ state: 'detached' });
});

test('long rows are drawn where they come into sight, also below another list', async () => {
  const { page } = await openControls('longRows');
  await page.getByText('Bangkok 10 ').waitFor();
  expect(await page.getByRole('listitem').count()).toBeLessThan(200);
  // Folding the first list moves the second up, whose rows have to be drawn at their new place.
  await page.getByText('Fold Bangkok').click();
  // The delay keeps the row pressed for 700 milliseconds, which has to count as holding and not as
  // a tap.
  await page.getByText('Yangon 10 ').click({ delay: 700 });
  await page.getByText('Yangon 10 · held').waitFor();
});

test('long rows stay under the finger where those drawn above them are higher than assumed, up to the first one', async () => {
  const { page } = await openControls('longRows');
  const rows = page.getByRole('list').first();
  await rows.getByText('Bangkok 10 ').waitFor();
  const jumps = await rows.evaluate(async ({ ownerDocument }) => {
    const scroller = ownerDocument.querySelector<HTMLElement>('.screen-page-content')!;
    // The web view of an iPhone keeps no place by itself.
    scroller.style.overflowAnchor = 'none';
    // An animation frame's callback runs before painting and the timeout set in it runs later, so
    // what is measured next includes the new rows.
    const painted = () => new Promise<unknown>(resolve => requestAnimationFrame(() => setTimeout(resolve)));
    const seen: number[] = [];
    // Each pair is a start and a stride for 80 steps: the first goes from 60,000 to 55,200, the
    // second reaches the top after 50 steps and stays there.
    for (const [from, stride] of [
      [60_000, 60],
      [10_000, 200],
    ] as const) {
      scroller.scrollTop = from;
      for (let frame = 0; frame < 5; frame++) await painted();
      for (let step = 0; step < 80; step++) {
        const row = ownerDocument.elementFromPoint(195, 500)!.closest('.long-row')!;
        const { top } = row.getBoundingClientRect();
        // Near the top less than a full stride may be left, and the row can move only by that
        // much.
        const way = Math.min(stride, scroller.scrollTop);
        scroller.scrollTop -= way;
        await painted();
        // Scrolling up by 60 should move a row from 420 to 480, which leaves 0. If it lands at
        // 495, the list has jumped by 15.
        seen.push(Math.round(row.getBoundingClientRect().top - top - way));
      }
    }
    return seen.filter(Boolean);
  });
  expect(jumps).toEqual([]);
  // The padding stands in for rows not drawn above, so at the top none of it may remain.
  expect(await rows.evaluate(list => list.style.paddingTop)).toBe('0px');
});

test('a picture opens under its title, within the policy of the page', async () => {
  const { page, field } = await openControls('cards');
  await field('Zoom').click();
  const title = page.getByRole('heading', { name: 'Size chart' });
  await title.waitFor();
  await page.locator('.zoom-picture').getByRole('button', { name: 'Close' }).click();
  // The title belongs to the opened picture and has to go with it.
  await title.waitFor({ state: 'detached' });
});
