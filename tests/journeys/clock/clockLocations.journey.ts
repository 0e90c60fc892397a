/*
 * Follows an administrator who adds, edits and deletes clock locations, assigns them to employee
 * groups, and finally clocks in at the new one. Changes are made on the screen and then checked in
 * the sandbox's location store. The parts build on each other: the location from the form is later
 * searched for, given to a group and used for the clock.
 */
import { locationStore } from '@sandbox/clock/locations';
import { expect, test } from 'vitest';
import { openClockPhone } from './clock';
import { acknowledge, phoneEvent } from '../../browser/steps';

test('an administrator adds a location with photo and point, and gives it to a group that then clocks there', async () => {
  const phone = await openClockPhone({ signedInAs: 'admin' });
  const { page, sandbox, tap, type, sees } = phone;
  const store = locationStore(sandbox);
  // Looked up at each use, so it means whichever page lies on top at that moment.
  const above = page.locator('.page-above').last();
  // Waits until the head reads one row of one found, so the next tap cannot hit a row of the
  // unfiltered list.
  const search = async (text: string) => {
    await tap('Search');
    await type('Search', text);
    await sees(/^1 \| 1$/);
  };

  await phone.open('goTabMenu.clockLocationSetting');
  await sees('| 5000');
  await phone.picture('locations');
  // Each round of the poll scrolls to the end again, which makes the list load further rows.
  // `parseInt` stops at the bar, so from "60 | 5000" it reads 60, the rows loaded so far.
  await expect
    .poll(
      async () => {
        await page
          .locator('.screen-page-content')
          .last()
          .evaluate(list => list.scrollTo(0, list.scrollHeight));
        return Number.parseInt(await page.locator('.code-rows-head > :last-child').innerText());
      },
      { timeout: 15_000 },
    )
    .toBeGreaterThan(60);

  await tap('Add');
  // The ampersand checks that the code arrives whole: the store is later asked for exactly
  // "PIER&1".
  await type('Location code', 'PIER&1');
  await tap('Submit');
  await acknowledge(phone, 'Please insert Name (Thai)');
  await type('Name (Thai)', 'ท่าเรือ');
  await above.locator('.inp-input').nth(2).fill('Pier kiosk');
  await type('Distance (m)', '300');
  await tap('Location image');
  await tap('Camera');
  await phone.takePhoto();
  await tap('Pick on the map');
  await page.locator('.map-position').waitFor();
  await page.locator('.map-ground').click({ position: { x: 210, y: 350 } });
  await page.locator('.map-marker').waitFor();
  await phone.picture('locations-map');
  await tap('Use this location');
  await tap('Submit');
  await acknowledge(phone, 'Saved.');
  await page.getByRole('img', { name: 'Location image' }).waitFor();
  await phone.picture('locations-form');
  // The map was tapped beside the phone's position, not on it. With two digits the latitude may
  // differ by less than 0.005 degrees, roughly 550 metres.
  expect(store.locations.get('PIER&1')?.TMA13_Latitude).toBeCloseTo(13.7563, 2);
  await phoneEvent(phone, 'backKey');

  await search('shop 4321');
  await tap('Edit');
  await tap('Lantern Bay shop 4321');
  await page.getByLabel('Distance (m)').click();
  await type('Distance (m)', '55');
  await tap('Submit');
  await acknowledge(phone, 'Saved.');
  expect(store.locations.get('SHOP4321')?.TMA13_Distance).toBe(55);
  await tap('Close', above);
  await tap('Edit');
  await tap('Delete: Lantern Bay shop 4321');
  await tap('OK');
  await acknowledge(phone, 'Deleted.');
  // The search for the shop still applies, so the list is empty after its only row is deleted.
  await sees('No data');

  await phone.open('goTabMenu.clockLocationMapping');
  await search('pier');
  await tap('Pier kiosk');
  await tap('Add');
  await tap('People');
  await tap('Done');
  await tap('Submit');
  await acknowledge(phone, 'Saved.');
  await tap('Close', above);
  await tap('Close');
  await tap('By employee group');
  await phone.picture('mapping');
  await tap('Finance');
  await tap('Delete: Penang Office');
  await tap('Delete: Yangon Office');
  await phone.picture('mapping-detail');
  // Of the two deletions only Penang's is taken back: PEN is among the rows expected below, and
  // nothing stands there for Yangon.
  await tap('Undo');
  await tap('Anywhere');
  await tap('Submit');
  await acknowledge(phone, 'Saved.');
  expect(store.assignments.filter(({ group }) => group === 'FIN').map(row => row.location)).toEqual([
    'BKK',
    'SKN',
    'PEN',
  ]);
  // Being allowed to clock anywhere does not replace the group's locations; both are kept side by
  // side.
  expect(store.anywhere).toContain('FIN');

  // The administrator herself belongs to the group People.
  await phone.open('goTabMenu.clockinout');
  // The phone still stands where `openClockPhone` put it, within the 300 metres of the new
  // location.
  await sees('Pier kiosk');
  await tap('In', page.locator('.clock-buttons'));
  await sees('Time In');
});
