import { notificationHub } from './arrangement';
import type { MenuItem, MoreMenuNode } from './types';

/** Home, both calendars and the notification hub stand in the panel only while they have no tab, or head a group. */
const tabOrPanel: readonly string[] = ['', 'ESS0000H13', 'ETMH000001', notificationHub];

/** The entries of the more menu as a tree: members below the top entry that they follow. */
export function morePanel(entries: readonly MenuItem[], tabs: readonly MenuItem[]): MoreMenuNode[] {
  const hasTab = ({ menuCode }: MenuItem) =>
    tabOrPanel.includes(menuCode) && tabs.some(tab => tab.menuCode === menuCode);
  const nodes: MoreMenuNode[] = [];
  for (const entry of entries) {
    if (entry.level === 1) nodes.push({ ...entry, child: [] });
    if (entry.level === 2 && !hasTab(entry)) nodes.at(-1)?.child.push(entry);
  }
  return nodes.filter(node => node.child.length > 0 || !hasTab(node));
}
