import type { HierarchyMenuItem, MenuAccessRecord, MenuHierarchyReply } from '@/core/known/menuAccess';
import type { StateName, StateParams } from '@/core/screens/states';
import type { MenuIconName } from './icons';

export type { HierarchyMenuItem, MenuAccessRecord, MenuHierarchyReply };

/** 1: a top entry of the more menu, 2: a member of a group, 0: not in the more menu. */
export type MenuLevel = 0 | 1 | 2;

/** How a menu is drawn and what it opens, whoever the user is. */
export interface MenuDetail {
  icon: MenuIconName;
  /** Empty when there is nothing to open. */
  state: StateName | '';
  params: StateParams;
  level: MenuLevel;
  /** Reached from the calendar, so that landing pages leave it out. */
  hiddenFromLandingPage: boolean;
}

export interface MenuItem extends MenuDetail {
  /** Empty for what is no menu of the back office, such as Home. */
  menuCode: string;
  description: string;
  /** The caption; may hold line-break tags. */
  abbreviate: string;
}

/** An entry of the more menu with the members listed below it. */
export interface MoreMenuNode extends MenuItem {
  child: MenuItem[];
}

/** A top entry of the arrangement; a group has its granted members, in their order. */
export interface HierarchyMenu extends MenuItem {
  SubMenu?: MenuItem[];
}

type ByMenuCode<T> = Readonly<Record<string, T | undefined>>;

export interface MenuModel {
  /** The menus the user may open, those that the app adds itself included. */
  hMenuAccess: ByMenuCode<MenuAccessRecord>;
  /** What each of these menus opens. */
  hashAllMenuAccess: ByMenuCode<MenuItem>;
  /** The top entries of the more menu's arrangement; landing pages show their `SubMenu`. */
  hHierarchyMenuAccess: ByMenuCode<HierarchyMenu>;
  /** Home, then every top entry followed by its members. */
  lstMoreMenu: readonly MenuItem[];
  /** What the more-menu panel lists, the settings last. */
  lstMoreMenuLevel: readonly MoreMenuNode[];
  /** The favourites. */
  lstMyMenu: readonly MenuItem[];
  /** Home and the shortcuts that the back office chose; null when it chose none. */
  lstShortcutMenu: readonly MenuItem[] | null;
  hasShortcutMenu: boolean;
  /** The tabs to show before the "More" tab. */
  lstTabMenu: readonly MenuItem[];
}
