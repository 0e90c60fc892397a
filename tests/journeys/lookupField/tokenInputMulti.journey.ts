/*
 * Tests the fields that hold several values: many by hand, projects mostly by script. The first
 * journey is a running count, in which each step relies on the values left by the one before, up
 * to eleven and down to seven. The second passes one set of three records to SetValue in three
 * notations and expects the same stored value each time.
 */
import { expect, test } from 'vitest';
import { openLookupPage } from './lookupPage';

test('a clerk chooses eleven values, pages through them and removes some', async () => {
  const { field, press, type, clickElsewhere } = await openLookupPage();
  const { list, box, dropdown, row, codes, changes, button, call } = field('many');
  await box.click();
  for (let chosen = 0; chosen < 9; chosen++) {
    await press('Space');
    await dropdown.locator('.ddlList').waitFor();
    expect(await dropdown.locator('.SelectedItemX').count()).toBe(chosen);
    // Chosen rows keep their place in the list, so round n needs n steps: one to CC01 at first,
    // nine to CC09 at last.
    await press(...Array<string>(chosen + 1).fill('ArrowDown'), 'Enter');
  }
  await press('Space');
  await row('CC01').click();
  await dropdown.locator('.ddlListSelected').waitFor();
  expect(await codes()).toHaveLength(9);
  await press('Space');
  await row('CC10').click();
  await type('cc21');
  await press('Tab');
  await list.getByText('11 selected').waitFor();
  expect((await changes()).filter(line => line === 'change add')).toHaveLength(11);

  await list.click();
  await dropdown.locator('.Page_N').click();
  // Ten fit on a page, so the eleventh stands alone on the second; once it is removed, the first
  // page shows.
  expect(await codes()).toEqual(['CC21']);
  await press('ArrowDown', 'Backspace');
  expect(await codes()).toHaveLength(10);
  await dropdown.locator('.CDE_CC02 .tokenDelete').click();
  // With CC21 and CC02 gone, two steps down mark CC03. The first Backspace removes it and the
  // second CC01, which leaves seven.
  await press('ArrowDown', 'ArrowDown', 'Backspace', 'Backspace');
  expect((await codes())[0]).toBe('CC04');
  await clickElsewhere();
  expect([await list.innerText(), await dropdown.count()]).toEqual(['7 selected', 0]);
  expect(await call('ConvertXMLtoListCode', await call('GetValue'))).toBe('CC04,CC05,CC06,CC07,CC08,CC09,CC10');

  await button('Disable').click();
  await list.click();
  await row('CC04').waitFor();
  expect([await box.isEditable(), await dropdown.locator('.tokenDelete:visible').count()]).toEqual([false, 0]);
  expect(await field('people').list.innerText()).toBe('All employees');
});

test('the value goes round as XML, as JSON and as codes, each with one announcement', async () => {
  const { page, field, press } = await openLookupPage();
  const { list, row, value, changes, call } = field('projects');
  expect(await changes()).toEqual([]);
  await list.click();
  await press('Space');
  await row('<b>X</b>').click();
  await page.frameLocator('iframe').getByText('"Code":"<b>X</b>"').waitFor();

  const json = await value();
  const xml = await call('GetValue');
  expect(xml).toContain('<Data><Code>R&D</Code><Desc>Research & Development</Desc></Data>');
  const sorted = (text: string) => (JSON.parse(text) as object[]).map(record => JSON.stringify(record)).sort();
  // Codes alone may come in small letters, with blanks, an unknown one such as GONE and a comma at
  // the end; the three known records must still result.
  for (const [form, reason] of [
    [xml, 'addAll'],
    [json, 'addAll'],
    ['r&d, A 1.5,GONE,<b>X</b>,', 'addAjax'],
  ]) {
    await call('clear');
    // Counted after clear, so that what clear itself announces is left out.
    const before = (await changes()).length;
    await call('SetValue', form);
    await expect
      .poll(async () => (await changes()).slice(before))
      .toEqual([`change ${reason}`, 'ChangeAutoComplete', '__doPostBack']);
    expect(sorted(await value())).toEqual(sorted(json));
    expect(await list.innerText()).toBe('3 selected');
  }
  expect(await page.title()).toBe('Lookup fields');
});
