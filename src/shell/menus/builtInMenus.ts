import type { TextKey } from '@/texts';
import { defaultArrangement, hubLists, notificationHub } from './arrangement';
import type { HierarchyMenuItem, MenuAccessRecord } from './types';

/** The menus that the app can grant by itself, with the keys of their texts. */
const names: Record<string, 'Notification' | 'ESSApproval' | 'MyRequest' | 'Leave' | 'Time' | 'Payroll'> = {
  ESS0000H19: 'Notification',
  ME00000004: 'ESSApproval',
  ME00000005: 'MyRequest',
  ESS0000H01: 'Leave',
  ESS0000H02: 'Time',
  ESS0000H06: 'Payroll',
};

function builtInAccess(MenuCode: string, text: (key: TextKey) => string): MenuAccessRecord | undefined {
  const name = names[MenuCode];
  if (!name) return undefined;
  // Both twins are in the language in use, since the record is made anew with each language.
  const description = text(`MenuName${name}`);
  const abbreviation = text(`AbbreviateName${name}`);
  return {
    MenuCode,
    DescriptionL: description,
    DescriptionI: description,
    AbbreviateL: abbreviation,
    AbbreviateI: abbreviation,
  };
}

/** The record the app makes up for a top entry: always for the notification hub, for others only in its own arrangement. */
export function builtInTop(
  menuCode: string,
  arrangement: readonly HierarchyMenuItem[],
  text: (key: TextKey) => string,
) {
  return menuCode === notificationHub || arrangement === defaultArrangement ? builtInAccess(menuCode, text) : undefined;
}

/** Grants every user the notification hub and its lists where the more menu names them. */
export function grantBuiltIns(
  access: Record<string, MenuAccessRecord>,
  more: readonly HierarchyMenuItem[],
  text: (key: TextKey) => string,
): void {
  const grant = (record: MenuAccessRecord | undefined) => {
    if (record?.MenuCode) access[record.MenuCode] ??= record;
  };
  for (const { MenuCode, SubMenu } of more) {
    grant(builtInTop(MenuCode, more, text));
    if (!access[MenuCode]) continue;
    for (const member of SubMenu ?? []) {
      if (hubLists.includes(member.MenuCode)) grant(builtInAccess(member.MenuCode, text));
    }
  }
}
