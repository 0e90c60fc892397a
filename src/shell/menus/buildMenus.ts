/*
 * Turns the user's access records and the arrangement of the back office into the lists and maps
 * that the shell shows as menus. The records are first keyed by code and completed with the menus
 * that the app grants itself; the later steps look codes up there, so the grants have to come
 * first. The arrangement is then walked once for the flat more menu and the map of its top
 * entries. The tabs come from the shortcuts or from that flat list, and the panel needs both list
 * and tabs. Nothing is kept between calls, so a change of user or language takes a new call.
 */
import { textOf } from '@/core/values/replies';
import type { TextKey } from '@/texts';
import { notificationHub, readArrangement } from './arrangement';
import { builtInTop, grantBuiltIns } from './builtInMenus';
import type { MenuIconName } from './icons';
import { menuItem } from './menuItem';
import { morePanel } from './morePanel';
import type {
  HierarchyMenu,
  HierarchyMenuItem,
  MenuAccessRecord,
  MenuDetail,
  MenuHierarchyReply,
  MenuItem,
  MenuLevel,
  MenuModel,
  MoreMenuNode,
} from './types';
import { byCode, userMenus, type UserMenus } from './userMenus';

export interface MenuInput {
  /** The menus the user may open, as the user record lists them. */
  access: readonly (MenuAccessRecord | null)[];
  /** How they are arranged; null when the back office did not say. */
  hierarchy: MenuHierarchyReply;
  isLocal: boolean;
  publishVersion: string;
  /** A text in the language in use. */
  text: (key: TextKey) => string;
  /** The address that takes the user's session along to a connected system. */
  integrationAddress: (url: string) => string;
}

type Nodes = readonly HierarchyMenuItem[];

const integration = 'CM00000117';
/**
 * The params stay empty here because menuItem fills in the address and the title, which it does
 * only for a detail with a state.
 */
const integrationDetail: MenuDetail = {
  icon: 'integration',
  state: 'goTabMenu.pageViewer',
  params: {},
  level: 2,
  hiddenFromLandingPage: false,
};
/**
 * Home counts as one of them, so at most three top entries of the more menu get a tab.
 */
const tabsWithoutShortcuts = 4;

type OwnEntry = (textKey: TextKey, icon: MenuIconName, state: MenuItem['state'], level: MenuLevel) => MenuItem;

/**
 * Walks the arrangement in order. A group is kept only when the user has its record and at least
 * one granted member; its head gets level 1 and its members level 2 right behind it, the order by
 * which morePanel later rebuilds the tree.
 */
function moreMenu(more: Nodes, menus: UserMenus) {
  const list: MenuItem[] = [];
  const tops = byCode<HierarchyMenu>();
  for (const node of more) {
    const record = menus.access[node.MenuCode];
    // Stays undefined for a node without SubMenu, which sets a single menu apart from a group
    // whose members are all refused (an empty array).
    const members = node.SubMenu?.filter(menus.isGranted).map(member => menus.access[member.MenuCode]);
    if (record && members) {
      if (!members.length) continue;
      const group = menus.entries(record, 1);
      const entries = members.flatMap(member => menus.entries(member, 2));
      for (const top of group) {
        tops[top.menuCode] = { ...top, SubMenu: entries.filter(entry => !entry.hiddenFromLandingPage) };
      }
      // Only the list depends on this check: tops was filled before it, so an unlisted group still
      // has its members for a landing page.
      if (menus.isListed(node, true)) list.push(...group, ...entries);
    } else {
      // The members of a group that the user does not have stand on their own.
      const entries = (members ?? [record]).flatMap(single => menus.entries(single, 1));
      // These carry no SubMenu. A group of three granted members whose head is missing gives three
      // separate top entries here.
      for (const entry of entries) tops[entry.menuCode] = entry;
      list.push(...entries);
    }
  }
  return { list, tops };
}

/**
 * A group counts as openable through one granted member, whether or not its own code is granted.
 * The node itself is asked only when SubMenu is missing; an empty SubMenu refuses it.
 */
function isFavourite(node: HierarchyMenuItem, menus: UserMenus): boolean {
  const canOpen = node.MenuCode === notificationHub || (node.SubMenu?.some(menus.isGranted) ?? menus.isGranted(node));
  return canOpen && menus.isListed(node, node.Favorite);
}

/** What the app itself adds below the menus of the back office. */
function settings(own: OwnEntry, integrationEntry: MenuItem[]): MoreMenuNode {
  const child = [
    ...integrationEntry,
    own('Preference', 'preference', 'goTabMenu.goPreference', 2),
    own('About', 'about', 'goTabMenu.goAbout', 2),
  ];
  // The empty state makes this a mere heading over its children.
  return { ...own('Settings', 'setting', '', 1), child };
}

export function buildMenus({
  access,
  hierarchy,
  isLocal,
  publishVersion,
  text,
  integrationAddress,
}: MenuInput): MenuModel {
  const { more, my, shortcut } = readArrangement(hierarchy);
  // Null records and those without a code are passed over; when a code occurs twice, the later
  // record wins.
  const hMenuAccess = byCode<MenuAccessRecord>();
  for (const record of access) if (record?.MenuCode) hMenuAccess[record.MenuCode] = record;
  // Adds to the map in place, but keeps a record that the user already has.
  grantBuiltIns(hMenuAccess, more, text);
  const menus = userMenus(hMenuAccess, isLocal, publishVersion);

  // Takes the whole list besides the node because builtInTop recognises the app's own arrangement
  // by identity. A filtered copy would not match, which is why the favourites are filtered first
  // and still pass the unfiltered list.
  const topOf =
    (nodes: Nodes) =>
    ({ MenuCode }: HierarchyMenuItem) =>
      menus.entries(hMenuAccess[MenuCode] ?? builtInTop(MenuCode, nodes, text), 1);

  // A code that yields no entry still gets an item, with its names but without a state, so a
  // granted code can be looked up here.
  const hashAllMenuAccess = byCode<MenuItem>();
  for (const [menuCode, record] of Object.entries(hMenuAccess)) {
    hashAllMenuAccess[menuCode] = menus.entries(record, 1)[0] ?? menuItem(record, null, isLocal);
  }

  const own: OwnEntry = (key, icon, state, level) => ({
    menuCode: '',
    description: text(key),
    abbreviate: text(key),
    icon,
    state,
    params: {},
    level,
    hiddenFromLandingPage: false,
  });
  const home = own('Home', 'home', 'goTabMenu.goHome', 1);
  const { list, tops } = moreMenu(more, menus);
  const lstMoreMenu = [home, ...list];
  // An empty list of shortcuts still counts as chosen and leaves Home alone; only null leads to
  // the tabs taken from the more menu.
  const lstShortcutMenu = shortcut && [home, ...shortcut.flatMap(topOf(shortcut))];
  const hasShortcutMenu = lstShortcutMenu !== null;
  const lstTabMenu = lstShortcutMenu ?? lstMoreMenu.filter(entry => entry.level === 1).slice(0, tabsWithoutShortcuts);

  // Looked up by code among the granted records, so it does not depend on the arrangement. The
  // record is copied for the new address, and hMenuAccess keeps the address as it came.
  const connected = hMenuAccess[integration];
  const integrationEntry = connected
    ? [menuItem({ ...connected, URL: integrationAddress(textOf(connected.URL)) }, integrationDetail, isLocal)]
    : [];

  // The settings are added after morePanel has run. Their codes are empty like that of Home, which
  // has a tab, so morePanel would drop Preference and About as already reachable.
  return {
    hMenuAccess,
    hashAllMenuAccess,
    hHierarchyMenuAccess: tops,
    lstMoreMenu,
    lstMoreMenuLevel: [...morePanel(lstMoreMenu, lstTabMenu), settings(own, integrationEntry)],
    lstMyMenu: my.filter(node => isFavourite(node, menus)).flatMap(topOf(my)),
    lstShortcutMenu,
    hasShortcutMenu,
    lstTabMenu,
  };
}
