import { AppRoot, addState } from '@/AppRoot';
import { openAppStore } from '../known/appStore';
import { fnSQLExecute } from '../known/settings';

declare module '@/AppRoot' {
  interface AppRootState {
    /** The user wants to be remembered on this phone. */
    autoLogin: boolean;
  }
}

addState({ autoLogin: false });

/** Keeps who signed in last, and the back office's key to remember him by, which may not lie in the clear. */
export async function rememberSignIn(UserID: string, persistKey = ''): Promise<void> {
  // Earlier versions kept the user's record and menus, in the clear.
  const earlier = { SecurityDetail: null, HierarchyMenu: null };
  const kept = fnSQLExecute.change({ AutoLogin: { UserID, autoLogin: AppRoot.autoLogin }, ...earlier });
  const locked = persistKey ? openAppStore().then(store => store.setValue('PersistKey', persistKey)) : undefined;
  await Promise.allSettled([kept, locked]);
}

export async function forgetSignIn(): Promise<void> {
  const unlocked = openAppStore().then(store => store.removeValue('PersistKey'));
  await Promise.allSettled([unlocked, dropEarlierKey()]);
}

/** Earlier versions kept the key in the row. */
async function dropEarlierKey(): Promise<void> {
  const row = await fnSQLExecute.get('AutoLogin');
  if (row?.PersistKey) await fnSQLExecute.set('AutoLogin', { ...row, PersistKey: '' });
}
