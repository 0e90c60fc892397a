import { AppRoot } from '@/AppRoot';
import { getMenuDescription } from '@/core/known/accessRights';
import { convertDate } from '@/core/values/dates';
import { isState, type FormName, type StateName } from '@/core/screens/states';
import { textOf } from '@/core/values/replies';
import '@/shell/menus';
import type { ESSListItem } from './row';

/** The screen that shows a request, with what its kind adds to the hand-over. */
export interface Opening {
  state: StateName;
  params?: Record<string, unknown>;
  /** "2024-12-31", for the screens that ask about days. */
  effectiveDate?: string;
}

/** Nothing when the user lacks the menus, or the row has not what the screen needs. */
export type Opens = (row: ESSListItem) => Opening | undefined;

/** The first of the menus that the user has; empty when he has none. */
const granted = (...menuCodes: string[]) => menuCodes.find(menuCode => AppRoot.hMenuAccess[menuCode]) ?? '';

/** The first of these fields that holds a day. */
const dayOf = (row: ESSListItem, ...fields: string[]) =>
  fields.map(field => convertDate(textOf(row[field]), 'yyyy-MM-dd', true)).find(day => day) ?? '';

const dated = (row: ESSListItem, state: FormName, params: Record<string, unknown>): Opening | undefined =>
  row.EffectiveDate ? { state, params, effectiveDate: dayOf(row, 'EffectiveDateString', 'EffectiveDate') } : undefined;

/** A screen behind its menu. */
export const behind =
  (menuCode: string, state: FormName, params?: (row: ESSListItem) => Record<string, unknown>): Opens =>
  row =>
    granted(menuCode) ? { state, params: params?.(row) } : undefined;

/** A screen about days, behind its menu. */
export const datedBehind =
  (menuCode: string, state: FormName, params: Record<string, unknown> = {}): Opens =>
  row =>
    granted(menuCode) ? dated(row, state, params) : undefined;

/**
 * A screen that a calendar opens: with a roster another one than without. `subScreens` are the menus behind the editions
 * in the order in which they are looked for; the last edition also serves those who have neither.
 */
export const inCalendar =
  (subScreens: [menuCode: string, state: FormName][], params: Record<string, unknown> = {}): Opens =>
  row => {
    const screenCode = granted('ETMH000001', 'ESS0000H13');
    const subScreenCode = granted(...subScreens.map(([menuCode]) => menuCode));
    const [, state] = subScreens.find(([menuCode]) => menuCode === subScreenCode) ?? subScreens.at(-1)!;
    return screenCode ? dated(row, state, { ...params, screenCode, subScreenCode }) : undefined;
  };

const shortName = (menuCode: string) => getMenuDescription(AppRoot.hMenuAccess, menuCode);

/** The back office names the screen of a movement. */
export const movementScreen: Opens = row => {
  const route = textOf(row.MovementRoute);
  if (!isState(route)) return undefined;
  return {
    state: route,
    params: {
      MovementType: row.Type,
      MovementRoute: route,
      EffectiveDateFrom: dayOf(row, 'EffectiveDateFrom', 'EffectiveDate'),
      ESSMenuCode: row.MenuCode,
      ESSMenuName: shortName('EHRM000081') || row.ESSTypeDesc,
      ESSSubMenuName: shortName(textOf(row.MenuCode)) || row.TypeDesc,
    },
  };
};

const profileEditors: Record<string, Opens> = {
  PS: behind('EHRM000093', 'goTabMenu.PersonalEditor', () => ({ type: 'EmpProfilePersonal' })),
  PF: behind('EHRM000094', 'goTabMenu.ProfessionalEditor', () => ({ type: 'EmpProfileProfessional' })),
  FM: row =>
    behind(
      'EHRM000095',
      AppRoot.ClientDetail?.IsNewFamilyPage ? 'goTabMenu.FamilyEditor2' : 'goTabMenu.FamilyEditor',
      () => ({ type: 'EmpProfileFamily' }),
    )(row),
  ADD: behind('EHRM000134', 'goTabMenu.AdditionaldetailsEditor', () => ({ type: 'EmpProfileAdditionalDetails' })),
};

/** The part of the profile that is to change. */
export const profileEditor: Opens = row => profileEditors[textOf(row.Type)]?.(row);
