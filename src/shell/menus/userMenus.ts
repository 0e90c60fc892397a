import { VersionApp } from '@/core/session/version';
import { textOf } from '@/core/values/replies';
import { menuItem, menuName } from './menuItem';
import { menuDetail } from './menuTable';
import type { HierarchyMenuItem, MenuAccessRecord, MenuItem, MenuLevel } from './types';

/** Codes that come from outside are looked up in it: without a prototype they find menus and nothing else. */
export const byCode = <T>(): Record<string, T> => Object.create(null);

/** What the lists ask about the menus that a user has. */
export interface UserMenus {
  access: Record<string, MenuAccessRecord>;
  isGranted: (node: { MenuCode: string }) => boolean;
  /** The record's entry; a list, so that a menu the app does not know adds nothing. */
  entries: (record: MenuAccessRecord | undefined, level: MenuLevel) => MenuItem[];
  /** Whether a group is shown, where that does not follow the general rule. */
  isListed: (node: HierarchyMenuItem, generally: boolean) => boolean;
}

export function userMenus(
  access: Record<string, MenuAccessRecord>,
  isLocal: boolean,
  publishVersion: string,
): UserMenus {
  const has = (menuCode: string) => menuCode in access;
  const hasBenefits =
    ['EHRM000130', 'TB00000H18', 'TBSPCP0001'].every(has) ||
    ['EHRM000097', 'EHRM000099', 'EHRM000100', 'EHRM000131'].some(has);
  const judgesBenefits = new VersionApp(publishVersion).compareTo(new VersionApp('3.0.2')) >= 0;

  return {
    access,
    isGranted: node => has(node.MenuCode),
    entries(record, level) {
      const detail = record && menuDetail(textOf(record.MenuCode), level, menuName(record, isLocal));
      return detail ? [menuItem(record, detail, isLocal)] : [];
    },
    isListed: (node, generally) =>
      judgesBenefits && node.MenuCode === 'ESS0000H07' && node.SubMenu ? hasBenefits : generally,
  };
}
