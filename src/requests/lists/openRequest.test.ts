/*
 * Checks which screen a request row opens for an approver. Each case sets the menus that the user
 * holds, lays its own fields over a common row and compares what `openingOf` returns; `undefined`
 * means that the row cannot be opened. The office is connected anew before each case, in Thai,
 * while the expected dates keep the years of the common era.
 */
import { beforeEach, expect, test } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { storeMenuHierarchy } from '@/shell/menus';
import { connectOffice } from '../../../tests/unit/office';
import { openingOf } from './openRequest';
import type { ESSListItem } from './row';

/**
 * The same day in two forms. A case can take it away, as the leave with an empty `EffectiveDate`
 * does, and then nothing opens.
 */
const row = {
  TransactionID: 'T1',
  EffectiveDate: '05/03/2024',
  EffectiveDateString: '2024-03-05',
} as unknown as ESSListItem;

function holdMenus(...codes: string[]): void {
  // Replaces the whole list, so a call without codes leaves the user with no menu at all.
  AppRoot.SecurityDetail!.MenuAccess = codes.map(MenuCode => ({ MenuCode, AbbreviateI: `Menu ${MenuCode}` }));
  storeMenuHierarchy([]);
}

beforeEach(async () => {
  // Years of the Buddhist era are for the eye, never for the hand-over.
  await connectOffice({ signedInAs: 'manager', lang: 'th-TH' });
});

const calendar = { screenCode: 'ESS0000H13', subScreenCode: 'EME0000001' };
/**
 * Expected when the user holds the menus of both calendars: the roster then comes before the one
 * above.
 */
const roster = { screenCode: 'ETMH000001', subScreenCode: 'ELVH000001' };

// For leave the calendar's menu is needed besides the one of the screen in it, while off-site work
// opens with an empty `subScreenCode`. Movements take their route from the row and need no menu.
test.each<[what: string, menus: string[], request: Partial<ESSListItem>, opens: object | undefined]>([
  [
    'leave',
    ['ESS0000H13', 'EME0000001'],
    { ESSType: 'LV' },
    { state: 'goTabMenu.leave', effectiveDate: '2024-03-05', params: calendar },
  ],
  [
    'leave from the roster',
    ['ETMH000001', 'ESS0000H13', 'EME0000001', 'ELVH000001'],
    { ESSType: 'LV' },
    { state: 'goTabMenu.leave2', params: roster },
  ],
  ['leave without a calendar', ['EME0000001'], { ESSType: 'LV' }, undefined],
  ['leave without a date', ['ESS0000H13', 'EME0000001'], { ESSType: 'LV', EffectiveDate: '' }, undefined],
  [
    'off-site work',
    ['ESS0000H13'],
    { ESSType: 'OFFS' },
    { state: 'goTabMenu.offsiteWork', params: { subScreenCode: '' } },
  ],
  [
    'an adjustment',
    ['ESS0000H13', 'EME0000005'],
    { ESSType: 'EDT' },
    { state: 'goTabMenu.timeentry', effectiveDate: '2024-03-05', params: { selectedMode: 'SUM' } },
  ],
  [
    'a shift exchange',
    ['ETMH000003'],
    { ESSType: 'EXCHG' },
    { state: 'goTabMenu.shiftExchange', params: { selectedMode: 'SUM' } },
  ],
  [
    'a claim',
    ['TB00000021'],
    { ESSType: 'TC', BenefitClaimCode: 'TRV' },
    { state: 'goTabMenu.ClaimRequest', params: { ReimbursementType: 'TRV' } },
  ],
  ['a claim without its menu', [], { ESSType: 'TC' }, undefined],
  [
    'the family',
    ['EHRM000095'],
    { ESSType: 'INF', Type: 'FM' },
    { state: 'goTabMenu.FamilyEditor2', params: { type: 'EmpProfileFamily' } },
  ],
  [
    'a movement, without any menu',
    [],
    { ESSType: 'MM', MovementRoute: 'goTabMenu.transfer', ESSTypeDesc: 'Movement', EffectiveDateFrom: '01/04/2024' },
    { state: 'goTabMenu.transfer', params: { ESSMenuName: 'Movement', EffectiveDateFrom: '2024-04-01' } },
  ],
  [
    'a movement that begins with the request itself',
    [],
    { ESSType: 'MM', MovementRoute: 'goTabMenu.transfer', EffectiveDateFrom: '/Date(-62135596800000)/' },
    { state: 'goTabMenu.transfer', params: { EffectiveDateFrom: '2024-03-05' } },
  ],
  ['a movement without a screen', ['EHRM000081'], { ESSType: 'MM' }, undefined],
  ['a time sheet', ['ESS0000H13'], { ESSType: 'TS' }, undefined],
  ['what cannot be looked at', ['TB00000021'], { ESSType: 'TC', Disabled: true }, undefined],
  ['a kind that is not known', ['ESS0000H13'], { ESSType: 'constructor' }, undefined],
])('an approver opens %s', (_, menus, request, opens) => {
  holdMenus(...menus);
  // `false` stands for the approver's list. It matters for the family case, whose kind is marked
  // `opensForApproverOnly`.
  const opening = openingOf({ ...row, ...request } as ESSListItem, false);
  // `toMatchObject` compares only the fields that a case names, so the others may differ
  // unnoticed. It needs an object, hence the separate branch for `undefined`.
  if (opens) expect(opening).toMatchObject(opens);
  else expect(opening).toBeUndefined();
});
