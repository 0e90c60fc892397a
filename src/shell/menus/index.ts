import { computed, shallowRef, toRaw } from 'vue';
import { AppRoot, addState, onUserReset } from '@/AppRoot';
import { hasFSSID, sessionId, withQuery } from '@/core/office/sessionId';
import '@/core/known/user';
import type { SecurityDetail } from '@/core/known/user';
import { listOf } from '@/core/values/replies';
import { resourceText } from '@/texts';
import { buildMenus } from './buildMenus';
import type { MenuHierarchyReply, MenuItem, MenuModel } from './types';

export type * from './types';

/** The user and the arrangement that belong together: while a change of role loads, the old pair stays in use. */
const loaded = shallowRef<{ user: SecurityDetail; hierarchy: MenuHierarchyReply } | null>(null);

/** Takes the reply to the hierarchy request, which follows the user record; null when the request failed. */
export function storeMenuHierarchy(hierarchy: MenuHierarchyReply): void {
  // The records are only read: without their proxies nothing tracks each of their fields.
  const user = toRaw(AppRoot.SecurityDetail);
  loaded.value = user && { user, hierarchy };
}

onUserReset(() => {
  loaded.value = null;
  // It keeps the last user's menus, and the session id in their addresses, until it is read again.
  void model.value;
});

/** A connected system's page is reached through the page that signs the user in there. */
export function integrationAddress(url: string): string {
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
    access: listOf(user.MenuAccess),
    hierarchy,
    isLocal: AppRoot.IsLocal,
    publishVersion: user.PublishVersion ?? '',
    text: resourceText,
    // A menu may name that page itself.
    integrationAddress: url => (!url || url.includes('Integration/Initial.aspx') ? url : integrationAddress(url)),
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
  get MenuAccess() {
    return model.value.hMenuAccess;
  },
  get hMenuAccess() {
    return model.value.hMenuAccess;
  },
  get hashAllMenuAccess() {
    return model.value.hashAllMenuAccess;
  },
  get hHierarchyMenuAccess() {
    return model.value.hHierarchyMenuAccess;
  },
  get lstMoreMenu() {
    return model.value.lstMoreMenu;
  },
  get lstMoreMenuLevel() {
    return model.value.lstMoreMenuLevel;
  },
  get lstMyMenu() {
    return model.value.lstMyMenu;
  },
  get lstShortcutMenu() {
    return model.value.lstShortcutMenu;
  },
  get hasShortcutMenu() {
    return model.value.hasShortcutMenu;
  },
  get lstTabMenu() {
    return model.value.lstTabMenu;
  },
  get profileMenu() {
    return model.value.hashAllMenuAccess.EHRM000092;
  },
});
