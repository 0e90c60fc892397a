import { computed, shallowRef, toRaw } from 'vue';
import { AppRoot, addState, onUserReset } from '@/AppRoot';
import { hasFSSID, sessionId, withQuery } from '@/core/sessionId';
import '@/core/user';
import type { SecurityDetail } from '@/core/user';
import { resourceText } from '@/texts';
import { buildMenus } from './buildMenus';
import { menuItem, menuName } from './menuItem';
import { menuDetail } from './menuTable';
import type { MenuAccessRecord, MenuDetail, MenuHierarchyReply, MenuItem, MenuLevel, MenuModel } from './types';

export type * from './types';

/** The user and the arrangement that belong together: while a change of role loads, the old pair stays in use. */
const loaded = shallowRef<{ user: SecurityDetail; hierarchy: MenuHierarchyReply | null } | null>(null);

/** Takes the reply to the hierarchy request, which follows the user record; null when the request failed. */
export function storeMenuHierarchy(hierarchy: MenuHierarchyReply | null): void {
  // The records are only read: without their proxies nothing tracks each of their fields.
  const user = toRaw(AppRoot.SecurityDetail);
  loaded.value = user && { user, hierarchy };
}

onUserReset(() => (loaded.value = null));

/** A connected system's page is reached through the page that signs the user in there. */
export function integrationAddress(url: string): string {
  if (!url || url.includes('Integration/Initial.aspx')) return url;
  const page = withQuery(hasFSSID(url.replace('~/', '../')), 'IsMobile=1');
  return `~/Integration/Initial.aspx?SID=${encodeURIComponent(sessionId())}&RURL=${encodeURIComponent(page)}`;
}

const noMenus: MenuModel = {
  hMenuAccess: {},
  hashAllMenuAccess: {},
  hHierarchyMenuAccess: {},
  lstMoreMenu: [],
  lstMoreMenuLevel: [],
  lstMyMenu: [],
  lstShortcutMenu: null,
  hasShortcutMenu: false,
  lstTabMenu: [],
};

const model = computed(() => {
  if (!loaded.value) return noMenus;
  const { user, hierarchy } = loaded.value;
  const menus = buildMenus({
    access: user.MenuAccess ?? [],
    hierarchy,
    isLocal: AppRoot.IsLocal,
    publishVersion: user.PublishVersion ?? '',
    text: resourceText,
    integrationAddress,
  });
  // What is frozen leaves AppRoot as it is, not wrapped into proxies.
  Object.values(menus).forEach(part => Object.freeze(part));
  return menus;
});

declare module '@/AppRoot' {
  interface AppRootState extends Readonly<MenuModel> {
    /** The same as `hMenuAccess`. */
    readonly MenuAccess: MenuModel['hMenuAccess'];
    /** The menu that opens the profiles, for those who have it. */
    readonly profileMenu: MenuItem | undefined;
  }
}

addState({
  get MenuAccess() { return model.value.hMenuAccess; },
  get hMenuAccess() { return model.value.hMenuAccess; },
  get hashAllMenuAccess() { return model.value.hashAllMenuAccess; },
  get hHierarchyMenuAccess() { return model.value.hHierarchyMenuAccess; },
  get lstMoreMenu() { return model.value.lstMoreMenu; },
  get lstMoreMenuLevel() { return model.value.lstMoreMenuLevel; },
  get lstMyMenu() { return model.value.lstMyMenu; },
  get lstShortcutMenu() { return model.value.lstShortcutMenu; },
  get hasShortcutMenu() { return model.value.hasShortcutMenu; },
  get lstTabMenu() { return model.value.lstTabMenu; },
  get profileMenu() { return model.value.hashAllMenuAccess.EHRM000092; },
});

export function getMenu(): MenuModel {
  return model.value;
}

/** What a menu looks like and opens; null for a code that the app has no menu for. */
export function getMenuDetail(menuCode: string, level: MenuLevel = 1): MenuDetail | null {
  const record = model.value.hMenuAccess[menuCode];
  return menuDetail(menuCode, level, record ? menuName(record, AppRoot.IsLocal) : '');
}

export function getItemMenu(record: MenuAccessRecord, detail: MenuDetail | null): MenuItem {
  return menuItem(record, detail, AppRoot.IsLocal);
}
