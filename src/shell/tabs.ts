import { computed, ref, shallowRef } from 'vue';
import { AppRoot } from '@/AppRoot';
import { mayLeave } from '@/core/screens/leaving';
import { current, goto, isShown, onVisit, parentPrevious } from '@/core/screens/navigation';
import type { ScreenState, StateParams } from '@/core/screens/states';
import type { MenuItem } from './menus';
import { notificationHub } from './menus/arrangement';
import { isMoreMenuOpen } from './moreMenu';

/** An item that the back-office page on the screen puts into the tab bar. */
interface PageTab {
  title: string;
  /** A drawing as text, or a picture's address. */
  svg?: string;
  image?: string;
  open(): unknown;
}

/** Set by the page viewer for as long as it is shown. */
export const pageTabs = shallowRef<readonly PageTab[]>([]);

/** The bar from left to right: a page's last two items take the places after Home, but never that of the notifications. */
export const shownTabs = computed((): (MenuItem | PageTab)[] => {
  const placed = AppRoot.hasShortcutMenu ? pageTabs.value.slice(-2) : [];
  const remaining = AppRoot.lstTabMenu
    .slice(1)
    .filter((tab, place) => place >= placed.length || tab.menuCode === notificationHub);
  return [...AppRoot.lstTabMenu.slice(0, 1), ...placed, ...remaining];
});

/** Several menus can share a screen; these parameters tell them apart. */
const traits = ['screenCode', 'menuCode', 'url'];

const isScreenOf = (tab: MenuItem, state: ScreenState, params: StateParams) =>
  tab.state === state.name &&
  traits.every(name => !tab.params.params?.[name] || tab.params.params[name] === params.params?.[name]);

/** The tab whose screen is shown, else the nearest one on the way back. */
export const selectedTab = computed(() => {
  if (!current.value) return undefined;
  const wayBack = parentPrevious
    .map(({ fromState, fromParams }) => ({ state: fromState, params: fromParams }))
    .reverse();
  for (const { state, params } of [current.value, ...wayBack]) {
    const tab = AppRoot.lstTabMenu.find(tab => isScreenOf(tab, state, params));
    if (tab) return tab;
  }
  return AppRoot.lstTabMenu[0];
});

let isSwitching = false;

/** The screen was reached by the bar or the more menu: it appears in place, as it lies neither before nor behind the last. */
export const appearsInPlace = ref(false);
onVisit(() => (appearsInPlace.value = isSwitching));

/** They lead from field to field or to another window, and enter nothing. */
const passingKeys = ['Tab', 'Shift', 'Control', 'Alt', 'Meta'];

/** The last visit on which somebody did anything but turn to the bar or the more menu. */
let touchedVisit: number | undefined;

function noteTouch(event: Event): void {
  if (event instanceof KeyboardEvent && passingKeys.includes(event.key)) return;
  if (event.target instanceof Element && event.target.closest('.tab-bar, .more-layer')) return;
  touchedVisit = current.value?.id;
}
// Before the screen hears of it, so that the tap that opens a form belongs to the visit before.
for (const touch of ['pointerup', 'click', 'input', 'change', 'keydown']) addEventListener(touch, noteTouch, true);

/**
 * Whether the user may have entered something on the screen: on this visit, or on an earlier one to which Back has led.
 */
const mayHoldEntries = () => !!current.value?.comeBackFrom || current.value?.id === touchedVisit;

/** Opens what a tab or an entry of the more menu stands for. */
export async function switchTo({ state, params }: MenuItem): Promise<void> {
  if (!state || (!isShown(state, params) && mayHoldEntries() && !(await mayLeave()))) return;
  isSwitching = true;
  try {
    if (await goto(state, params)) isMoreMenuOpen.value = false;
  } finally {
    isSwitching = false;
  }
}
