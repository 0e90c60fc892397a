import { AppRoot, addState } from '@/AppRoot';
import { onLink, onPause, onResume } from '@/device/appLife';
import { lockPageScroll, onKeyboardHeight } from '@/device/keyboard';
import { onConnectionChange } from '@/device/network';
import { post } from '../office/backOffice';
import { followBackKeys } from '../screens/backKey';
import { showNetworkNotice } from '../screens/connection';
import { current, lockScreen, onVisit } from '../screens/navigation';
import { whileSplash } from '../screens/overlays';
import { isPermissionAsked } from '../screens/permissions';
import { closePopups } from '../screens/popups';
import { restartApplication } from '../known/restart';
import { holdNextSession } from '../session/secondPassword';
import { followOtherTabs } from '../session/otherTabs';
import { takeSignInLink } from '../session/signInLink';
import '../screens/privacy';
import '../screens/statusBar';
import { onDeviceTouchEnd } from '../known/touchMemory';

declare module '@/AppRoot' {
  interface AppRootState {
    /** Pixels that the soft keyboard takes from the page; 0 while it is hidden. */
    keyboardHeight: number;
  }
}

addState({ keyboardHeight: 0 });

const pausedKey = 'pauseTimestamp';
const minute = 60_000;
const hour = 60 * minute;

let uncover: (() => void) | null = null;

const notePause = () => localStorage.setItem(pausedKey, String(Date.now()));

/** The phone's list of open apps shall show no sign-in form. */
function coverSignIn(): void {
  notePause();
  if (!uncover) void whileSplash(new Promise<void>(resolve => (uncover = resolve)));
}

/** Ends the second password's session here and, without waiting for an answer, at the back office. */
function lockDocuments(): void {
  closePopups();
  AppRoot.Passkey = '';
  // The app may be suspended at any moment: this request waits for no other, and the phone's own client finishes it.
  const options = { method: 'GET', aside: true, raw: true, session: 'keeps' } as const;
  holdNextSession(post('K5/SysHandler/MobilePaySlip.ashx', { mode: 'ClearSession2ndPassword' }, options));
  void lockScreen();
}

function onAppPause(): void {
  const state = current.value?.state;
  if (state?.signIn) coverSignIn();
  else if (state?.secondPassword) (isPermissionAsked() ? notePause : lockDocuments)();
}

function onAppResume(): void {
  const away = Date.now() - (Number(localStorage.getItem(pausedKey)) || Date.now());
  localStorage.setItem(pausedKey, '0');
  const state = current.value?.state;
  if (away >= hour && state?.signIn) restartApplication();
  // The phone's question has only hidden that the user was leaving.
  else if (away >= minute && state?.secondPassword) lockDocuments();
  uncover?.();
  uncover = null;
}

let notice: ReturnType<typeof setTimeout> | undefined;

function onConnectionLost(): void {
  // A phone that changes its network reports several losses in a row.
  clearTimeout(notice);
  notice = setTimeout(showNetworkNotice, 1000);
}

/** Listens to what happens to the app from outside. Called once. */
export function followAppLife(): void {
  followBackKeys();
  onPause(onAppPause);
  onResume(onAppResume);
  onLink(link => void takeSignInLink(link));
  followOtherTabs();
  onConnectionChange(isConnected => {
    if (!isConnected) onConnectionLost();
  });
  onKeyboardHeight(height => (AppRoot.keyboardHeight = height));
  // Some screens make room for the keyboard by themselves, and lock it for as long as they stand.
  onVisit(() => void lockPageScroll(false).catch(() => undefined));
  for (const touch of ['touchend', 'mouseup']) addEventListener(touch, onDeviceTouchEnd, { passive: true });
}
