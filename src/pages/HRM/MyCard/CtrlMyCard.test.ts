/*
 * Runs the card screen against a simulated office, and the vCard text straight through `myCard`
 * and `readCard`. The first test drives the sheet and tab state by hand and reads the calls that
 * reach the mocked screenshot block. The other two look for exact pieces of the vCard.
 */
import { expect, test, vi } from 'vitest';
import { blockScreenshots } from '@/device/screenshots';
import { connectOffice } from '../../../../tests/unit/office';
import { readDialog, visit } from '../../../../tests/unit/screens';
import { myCard, readCard } from './card';
import { CtrlMyCard } from './CtrlMyCard';

vi.mock('@/device/screenshots', () => ({ blockScreenshots: vi.fn(() => Promise.resolve()) }));

test('blocks screenshots only while a code is shown, and says when a card cannot be rendered', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  office.switches.noCardScreenshots = true;
  const { load, rootModel, leave, setCardNameDownload } = visit(CtrlMyCard);
  await vi.waitFor(() => expect(load.state.value).toBe('ready'));
  rootModel.isSheetOpen = true;
  await setCardNameDownload(() => Promise.reject(new Error('No picture')));
  await readDialog('Something went wrong');
  expect(blockScreenshots).not.toHaveBeenCalled();
  // The sheet is still open, so choosing the barcode blocks at once. Closing, opening again and
  // leaving add false, true and false. Nothing is awaited in between, so a watcher that ran later
  // would miss some of these.
  rootModel.tabCode = 'barcode';
  rootModel.isSheetOpen = false;
  rootModel.isSheetOpen = true;
  leave();
  expect(vi.mocked(blockScreenshots).mock.calls.flat()).toEqual([true, false, true, false]);
});

test('where the company has only Thai names, the contact has them', () => {
  const { vCard } = readCard(myCard({ CompanyInformation: { CompanyName: 'ท่าเรือ' }, PersonalDetail: {} }));
  expect(vCard).toContain('ORG;CHARSET=utf-8:ท่าเรือ');
});

test('a line break in a value begins no line of the vCard', () => {
  const { vCard } = readCard(
    myCard({ PersonalDetail: {}, CompanyInformation: { FullAddressNameI: 'Pier 1\r\nURL:x' } }),
  );
  // Without a telephone the number and its extension are both empty, which leaves the bare comma.
  expect(vCard).toContain('\nTEL;WORK:,\nADR;WORK;POSTAL;CHARSET=utf-8:Pier 1 URL:x\n');
});
