/*
 * Takes simulated phones through clocking in and out: with photos and the map, after a refused
 * location permission, and where the place has to be named or chosen. The tests move the phone by
 * setting its position and change the company's rules through the sandbox's switches while the app
 * is running. `openClockPhone` starts each phone about four kilometres from the head office, so a
 * test that needs to be in range moves it there first. Results are read from the screen and from
 * the time log.
 */
import { expect, test } from 'vitest';
import { headOffice, openClockPhone } from './clock';

const state = 'goTabMenu.clockinout';

test('an employee walks into range, clocks in with a photo and out, and deletes one of them', async () => {
  const phone = await openClockPhone({ signedInAs: 'employee' });
  const { page, sandbox, tap, sees } = phone;
  // The exact match is needed because a name is otherwise found as part of a longer one, whatever
  // its case, and "In" is part of many.
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  sandbox.switches.clockPhoto = 'Y';
  await phone.open(state);
  await sees(/4\.\d\d KM\. From Bangkok Head Office \(Out of Range\)/);
  await phone.picture('clock-away');

  await tap('Map');
  await page.locator('.map-label', { hasText: '(Out of Range)' }).waitFor();
  await tap('Show both');
  await phone.picture('clock-map');
  // The phone moves while the map is open, and the label must follow. The pattern below is
  // anchored at both ends, so a label that still ends in "(Out of Range)" does not match.
  await phone.set({ position: headOffice });
  await page.locator('.map-label', { hasText: /^11\.12 M\. From Bangkok Head Office$/ }).waitFor();
  // The map is left while it zooms, for a quarter of a second.
  await page.evaluate(async () => {
    // All of this runs inside the page, as a round trip between test and browser could outlast the
    // zoom. The loop looks once per frame until the zoom has begun, and only then is Back tapped.
    const tap = (name: string) => document.querySelector<HTMLElement>(`.maps-viewer [aria-label="${name}"]`)!.click();
    tap('My position');
    while (!document.querySelector('.leaflet-zoom-anim')) await new Promise(requestAnimationFrame);
    tap('Back');
  });

  await button('In').click();
  await phone.takePhoto();
  await sees('Time In');
  await phone.picture('clock-counted');
  // The switch changes while the screen is open. The Out that follows still goes through "Use
  // Photo"; the later one ends with "Confirm".
  sandbox.switches.clockPhoto = 'R';
  await button('Out').click();
  await phone.takePhoto();
  await sees('Time Out');

  await tap('Time Log');
  const cards = page.locator('.log-card');
  // One card for the In and one for the Out. The width of the first photo is polled next, because
  // an image reports 0 until it has loaded.
  await expect.poll(() => cards.count()).toBe(2);
  await expect
    .poll(() =>
      cards
        .locator('img')
        .first()
        .evaluate((img: HTMLImageElement) => img.naturalWidth),
    )
    .toBe(240);
  // A swipe to the left, from 0.9 to 0.4 of the card's width, uncovers its Delete button.
  await phone.swipe(cards.last(), 0.9, 0.4);
  await phone.picture('clock-history');
  await tap('Delete', page.locator('.swipe-row').last());
  await expect.poll(() => cards.count()).toBe(1);
  await tap('Close');

  // The company has meanwhile asked for the face check, whose first look fails.
  await button('Out').click();
  await tap('Take photo');
  await tap('Confirm');
  await sees('Time Out');

  await tap('Back');
  await page.locator('.clock-night').waitFor({ state: 'detached' });
  // Counts the calls in the simulated phone's log whose method ends in "Position".
  const fixes = () =>
    page.evaluate(
      () =>
        (window.simulatedPhone as { log: { method: string }[] }).log.filter(call => /Position$/.test(call.method))
          .length,
    );
  // Once the clock screen is gone the phone must no longer be asked where it is: the count has to
  // stay the same for one and a half seconds.
  const whenLeft = await fixes();
  await page.waitForTimeout(1500);
  expect(await fixes()).toBe(whenLeft);
});

test('without the history menu: a refused permission, the summary with Delete, and the simple time log', async () => {
  const phone = await openClockPhone({ signedInAs: 'lb0016' });
  const { page, tap, sees } = phone;
  // Sets the answer to the permission question and the permission itself together, so the two
  // cannot contradict each other.
  const allow = (location: 'granted' | 'refusedForEver') =>
    page.evaluate(location => {
      const { answers, permissions } = window.simulatedPhone as Record<'answers' | 'permissions', { location: string }>;
      answers.location = permissions.location = location;
    }, location);
  await phone.set({ position: headOffice });
  await phone.open(state);
  await tap('In', page.locator('.clock-buttons'));
  await sees('Time In');

  // The permission is withdrawn while the summary covers the clock; leaving the summary brings up
  // the request for access.
  await allow('refusedForEver');
  await tap('Cancel');
  await sees('Please allow location access.');
  // Granted before the tap, so that the app finds the permission in place when it comes back from
  // the settings.
  await allow('granted');
  await tap('Go to settings');

  await tap('In', page.locator('.clock-summary'));
  await sees('11.12 M. From Bangkok Head Office');
  await phone.picture('clock-detail');
  await tap('Delete');
  await page.locator('.clock-summary').waitFor({ state: 'detached' });

  await tap('Time Log');
  await page.locator('.simple-log-counts').first().click();
  await page.locator('.swipe-tip img').waitFor();
  await phone.picture('clock-simple-log');
});

test('a clock anywhere asks for the place, and overlapping locations for a choice', async () => {
  const phone = await openClockPhone({ signedInAs: 'lb0018' });
  const { page, tap, sees, type, sandbox } = phone;
  await phone.open(state);
  await tap('In', page.locator('.clock-buttons'));
  await sees('lantern road, bangkok');
  await type('Name this place', 'Flower market');
  await tap('OK');
  await sees('Time In');
  // The place can still be given without the address service: the name typed for the first clock
  // is now offered as a button.
  sandbox.switches.geocodingDown = true;
  await tap('Out', page.locator('.clock-buttons'));
  await page.getByRole('radio', { name: 'Lantern Road' }).waitFor();
  await page.getByRole('button', { name: 'Flower market', exact: true }).waitFor();
  await phone.picture('clock-place');
  // Closing the question records nothing, so the employee is still clocked in when the phone moves
  // to the head office.
  await tap('Close');
  // Where a location contains him, he clocks there, and need not say where he is.
  await phone.set({ position: headOffice });
  await page.locator('.clock-choice', { hasText: 'Bangkok Head Office' }).waitFor();
  await tap('Out', page.locator('.clock-buttons'));
  await sees('Time Out');

  const other = await openClockPhone({ signedInAs: 'lb0020', phone: 'huawei' });
  await other.set({ position: headOffice });
  await other.open(state);
  // Two locations contain this position. The choice is changed to "Showroom" and must hold on the
  // map, after the return from it and in the time log.
  await other.tap('Bangkok Head Office');
  await other.tap('Showroom');
  await other.tap('Map');
  await other.page.locator('.map-label', { hasText: 'Showroom' }).waitFor();
  await other.tap('Back');
  await other.page.locator('.clock-choice', { hasText: 'Showroom' }).waitFor();
  await other.tap('In', other.page.locator('.clock-buttons'));
  await other.sees('Time In');
  await other.picture('clock-choice');
  await other.tap('Time Log');
  await other.page.locator('.log-card', { hasText: 'Showroom' }).waitFor();
});
