/*
 * Drives the field unit, whose dropdown is a tree, through one long journey on a single page. Each
 * part starts from what the one before has left: Export Sales is chosen by mouse and survives a
 * broken line, Finance is chosen by keys and survives leaving the tree, and the level filter
 * finally empties the field. The network is cut by sandbox.switches.noNetwork, which has to be
 * reset before the next part.
 */
import { expect, test } from 'vitest';
import { openLookupPage } from './lookupPage';

test('a unit is chosen from the tree by mouse and by keys, and the level filter narrows the search', async () => {
  const { sandbox, page, field, requests, press, type, clickElsewhere } = await openLookupPage();
  const { list, box, token, dropdown, row, codes, value, button, call } = field('unit');
  const title = (name: string) => dropdown.getByText(name, { exact: true });
  const arrow = (code: string) =>
    dropdown.locator('tr', { has: page.getByText(code, { exact: true }) }).locator('.HrchyExpander');

  // A slow click must not close what its press has opened.
  await list.locator('.drop').click({ delay: 200 });
  await title('LBF').click();
  // The top unit cannot be chosen: its click leaves box and value empty and the tree open.
  expect([await box.inputValue(), await value()]).toEqual(['', '']);

  sandbox.switches.noNetwork = true;
  await arrow('LBF').click();
  await dropdown.locator('.HrchyLoading').waitFor({ state: 'detached' });
  expect(await title('LBF.EXE').count()).toBe(0);
  sandbox.switches.noNetwork = false;
  // A branch that failed to load must not count as loaded, so the second click has to ask again.
  await arrow('LBF').click();
  await arrow('LBF.EXE').click();
  await title('No Result').click();
  await arrow('LBF.SAL').click();
  await title('LBF.SAL.EXP').waitFor();
  expect(await title('No Result').count()).toBe(0);
  expect((await dropdown.locator('#scrollParent').boundingBox())!.height).toBe(200);
  await title('LBF.SAL.EXP').click();
  await token.getByText('Export Sales').waitFor();
  // The stored Code is the unit's own, EXP, while the lookup goes by the whole path, LBF.SAL.EXP,
  // behind a #.
  expect(JSON.parse(await value())).toMatchObject([{ Code: 'EXP', HierarchyCode: 'LBF.SAL.EXP', MapHierarchy: false }]);
  expect(requests.at(-1)).toMatchObject({ Code: '#LBF.SAL.EXP', Param1: 'Hierarchy', Param2: 'SelectValue' });

  // A second choice on a broken line keeps the first.
  await press('Space');
  await arrow('LBF').click();
  await title('LBF.FIN').waitFor();
  sandbox.switches.noNetwork = true;
  await title('LBF.FIN').click();
  await token.getByText('Export Sales').waitFor();
  expect(await call('GetValue')).toBe('EXP');
  sandbox.switches.noNetwork = false;

  await press('Space');
  await title('LBF').waitFor();
  await press('ArrowDown', 'Enter', 'ArrowRight');
  await title('LBF.FIN').waitFor();
  // The keys have marked the top unit; three steps more reach LBF.FIN, whose path stands in the
  // box until Enter takes it.
  await press('ArrowDown', 'ArrowDown', 'ArrowDown');
  expect(await box.inputValue()).toBe('LBF.FIN');
  await press('Enter');
  await token.getByText('Finance').waitFor();

  await list.locator('.drop').click({ delay: 200 });
  await title('LBF').hover();
  await press('ArrowRight');
  await title('LBF.SAL').hover();
  expect([await token.count(), await box.inputValue()]).toEqual([0, 'LBF.SAL']);
  await clickElsewhere();
  expect([await dropdown.count(), await token.getAttribute('Code')]).toEqual([0, 'FIN']);

  // Escape and leaving the field close it too, and choose nothing.
  for (const keys of [['Escape'], ['ArrowDown', 'Escape'], ['ArrowDown', 'ArrowRight', 'ArrowDown'], []]) {
    await list.locator('.drop').click();
    await title('LBF').waitFor();
    // Tab ends each sequence, even the empty one. In the third a row is still marked when Tab
    // comes, and yet it is not taken.
    await press(...keys, 'Tab');
    expect([await dropdown.count(), await token.getAttribute('Code')]).toEqual([0, 'FIN']);
  }

  // With the tree gone, a click closes no list of results.
  await token.click();
  await type('sales');
  await row('DOM').waitFor();
  await box.click();
  expect(await codes()).toEqual(['SAL', 'DOM', 'EXP']);
  expect(requests.at(-1)).toMatchObject({ Code: 'sales', HierarchyLevel: '7', Param1: '', Param2: '' });

  await clickElsewhere();
  await button('Levels').click();
  await page.locator('.CheckForm[id="2"]').click();
  expect([await page.locator('.CheckForm').count(), await page.locator('#unit-level').inputValue()]).toEqual([1, '1']);
  expect([await token.count(), await call('GetValue')]).toEqual([0, '']);
  await page.locator('.ClosePopup').click();
  await box.click();
  // The same word found SAL, DOM and EXP at level 7; at level 1 only SAL is left.
  await type('sales');
  await expect.poll(codes).toEqual(['SAL']);
  expect(requests.at(-1)).toMatchObject({ Code: 'sales', HierarchyLevel: '1' });
});
