import { ref } from 'vue';
import { AppRoot, onUserReset } from '@/AppRoot';
import { replaceTagbr } from '@/core/values/typedText';
import type { MenuItem } from './menus';

/** The more menu stands open above the screen; whatever else lies over the screen gives way to it. */
export const isMoreMenuOpen = ref(false);

export function callMoreMenu(): void {
  isMoreMenuOpen.value = !isMoreMenuOpen.value;
}

onUserReset(() => (isMoreMenuOpen.value = false));

export interface FoundMenu {
  item: MenuItem;
  /** The group it belongs to. */
  group: string;
}

/** The menus that can be looked for: what the panel lists, and the tabs that it leaves out. */
function allMenus(): FoundMenu[] {
  const listed = AppRoot.lstMoreMenuLevel.flatMap(node => [
    { item: node, group: '' },
    ...node.child.map(item => ({ item, group: replaceTagbr(node.abbreviate) })),
  ]);
  const isListed = new Set(listed.map(({ item }) => item.menuCode));
  const tabs = AppRoot.lstTabMenu.filter(tab => tab.menuCode && !isListed.has(tab.menuCode));
  return [...tabs.map(item => ({ item, group: '' })), ...listed].filter(({ item }) => item.state);
}

/** All that a menu is called, in both languages of the company: users know the one or the other. */
function namesOf({ item, group }: FoundMenu): string {
  const { DescriptionL, DescriptionI, AbbreviateL, AbbreviateI } = AppRoot.hMenuAccess[item.menuCode] ?? {};
  return [item.abbreviate, item.description, DescriptionL, DescriptionI, AbbreviateL, AbbreviateI, group]
    .map(name => replaceTagbr(name ?? ''))
    .join('\n')
    .toLowerCase();
}

/** The menus that have every typed word in their names, those whose caption begins with it first. */
export function findMenus(text: string): FoundMenu[] {
  const words = text
    .toLowerCase()
    .split(/\s+/)
    .filter(word => word);
  const begins = ({ item }: FoundMenu) => item.abbreviate.toLowerCase().startsWith(words[0]!);
  const found = allMenus().filter(menu => {
    const names = namesOf(menu);
    return words.every(word => names.includes(word));
  });
  return [...found.filter(begins), ...found.filter(menu => !begins(menu))];
}
