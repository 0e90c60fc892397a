/*
 * Turns the arrangement sent by the back office into typed lists for the more menu, the user's own
 * menu and the shortcuts. readArrangement tells the reply's shapes apart, readNodes converts the
 * entries' loosely typed values, and inOrder sorts them or falls back to the default arrangement
 * when none are left.
 */
import { flagOf, listOf, numberOf, textOf, type Sent } from '@/core/values/replies';
import type { HierarchyMenuItem, MenuHierarchyReply } from './types';

export const notificationHub = 'ESS0000H19';
export const hubLists: readonly string[] = ['ME00000004', 'ME00000005'];

/**
 * Sequence can stay 0, since the default list is returned unsorted.
 */
const node = (MenuCode: string, Favorite: boolean, ...members: string[]): HierarchyMenuItem => ({
  MenuCode,
  Favorite,
  Sequence: 0,
  SubMenu: members.length ? members.map(member => ({ MenuCode: member })) : null,
});

/** For a back office that sends no arrangement. */
export const defaultArrangement: readonly HierarchyMenuItem[] = [
  node('ESS0000H13', true),
  node('ETMH000001', true),
  node('EHRM000092', false),
  node(notificationHub, true, ...hubLists),
  node('ESS0000H01', true, 'ELV0000003', 'EME0000001'),
  node('ESS0000H02', true, 'EME0000005'),
  node('ESS0000H06', true, 'EPY0000001'),
];

const readNodes = (nodes: Sent<HierarchyMenuItem[]>): HierarchyMenuItem[] =>
  listOf(nodes).map(({ MenuCode, Sequence, Favorite, SubMenu }) => ({
    MenuCode: textOf(MenuCode),
    Sequence: numberOf(Sequence),
    Favorite: flagOf(Favorite),
    // An empty list is an empty group; null, or an empty record in its place, is none.
    SubMenu: Array.isArray(SubMenu) ? listOf(SubMenu).map(member => ({ MenuCode: textOf(member.MenuCode) })) : null,
  }));

function inOrder(sent: Sent<HierarchyMenuItem[]>): readonly HierarchyMenuItem[] {
  const nodes = readNodes(sent);
  // Sorts in place, which touches just the fresh array from readNodes. Sequences are numbers by
  // now, so 9 comes before 10.
  return nodes.length ? nodes.sort((one, other) => one.Sequence - other.Sequence) : defaultArrangement;
}

interface Arrangement {
  more: readonly HierarchyMenuItem[];
  my: readonly HierarchyMenuItem[];
  /** In the order received; null when the back office chose no shortcuts. */
  shortcut: readonly HierarchyMenuItem[] | null;
}

/**
 * A bare array serves both menus. A record without MoreMenu yields the defaults, even if it has
 * other lists.
 */
export function readArrangement(reply: MenuHierarchyReply): Arrangement {
  if (Array.isArray(reply)) return { more: inOrder(reply), my: inOrder(reply), shortcut: null };
  if (!reply?.MoreMenu) return { more: defaultArrangement, my: defaultArrangement, shortcut: null };
  const { MoreMenu, MyMenu, ShortcutMenu } = reply;
  const shortcut = readNodes(ShortcutMenu);
  return { more: inOrder(MoreMenu), my: inOrder(MyMenu), shortcut: shortcut.length ? shortcut : null };
}
