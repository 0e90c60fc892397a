import type { Present, Sent } from '../values/replies';

/** One menu that the user may open, as the back office sends it. */
export type MenuAccessRecord = Present<{
  MenuCode: string;
  DescriptionL: string;
  DescriptionI: string;
  AbbreviateL: string;
  AbbreviateI: string;
  /** The page of a menu that opens in the page viewer; "~/" stands for the back office's address. */
  URL: string;
  /** Only "false", in any case, turns it off. */
  Password2Authenticate: boolean;
  /** The roles that may open the menu, by role id; any role may when there is no such record. */
  MenuToRole: Record<string, unknown>;
  /** One character per command. */
  ModeAccess: string;
  DisplayEmployeeID: boolean;
}>;

/** One node of the arrangement in which the back office wants the menus shown. */
export interface HierarchyMenuItem {
  MenuCode: string;
  Sequence: number;
  Favorite: boolean;
  /** The members of a group; null for a single menu. */
  SubMenu: { MenuCode: string }[] | null;
}

/** The reply to the hierarchy request; the plain list is an older form that arranges More and My menu alike. */
export type MenuHierarchyReply = Sent<
  Record<'MoreMenu' | 'MyMenu' | 'ShortcutMenu', HierarchyMenuItem[]> | HierarchyMenuItem[]
>;

/** The user's menus as the back office lists them, or by menu code. */
export type MenuAccess =
  readonly (MenuAccessRecord | null)[] | Readonly<Record<string, MenuAccessRecord | undefined>> | null | undefined;

/** The user's record of a menu; the last one counts where the back office lists several. */
export function findMenuAccess(menus: MenuAccess, menuCode: string): MenuAccessRecord | undefined {
  if (!Array.isArray(menus))
    return (menus as Record<string, MenuAccessRecord | undefined> | null | undefined)?.[menuCode];
  return menus.findLast(record => record?.MenuCode === menuCode);
}

/** False for a menu that the user has under other roles only. A menu without a record is not judged by role. */
export function opensUnderRole(menus: MenuAccess, menuCode: string, roleId: string): boolean {
  const roles = findMenuAccess(menus, menuCode)?.MenuToRole;
  return !roles || Object.hasOwn(roles, roleId);
}
