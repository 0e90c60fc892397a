import { AppRoot, addState, onUserReset, resetUser } from '@/AppRoot';
import { openWindow } from '@/device/windows';
import { isWebAddress } from '@/device/addresses';
import { resourceText } from '@/texts';
import { wording } from '@/texts/wording';
import { post, RequestFailure, type PostOptions } from '../office/backOffice';
import { millisecondsNow } from '../office/commonFields';
import { companyHandler } from './clientDetail';
import { changeSetting } from './changeSetting';
import { showCommandFailure } from '../screens/commandFailure';
import { showConnectionFailure } from '../screens/connection';
import { getInfomationDevice } from '../known/deviceIdentity';
import { isUpdateForced, popupUpdateVersion, showSystemMessage } from '../screens/dialogs';
import { opensUnderRole, type MenuHierarchyReply } from '../known/menuAccess';
import { goto, guardNavigation, onVisit } from '../screens/navigation';
import { isRefused, type SessionReply } from '../values/outcome';
import { whileLoading, whileSplash } from '../screens/overlays';
import { fnCheckAutoRedirectMsgReceived, joinCompanyTopic, leaveCompanyTopic } from './push';
import { forgetSignIn, rememberSignIn } from './rememberedSignIn';
import { getNotificationAmount } from './notificationCounts';
import { loadRoleWidgets } from './roleWidgets';
import { fetchMissingTexts } from '../office/serverTexts';
import { getCookieValue } from './sessionCookies';
import { sessionFields } from './sessionFields';
import { checkAuthen, isSessionOver, startExpiryChecks } from './sessionChecks';
import { openSignIn } from './signInLink';
import { tellOtherTabs } from './otherTabs';
import { readSecurityDetail, type SecurityDetail } from '../known/user';
import { flagOf, textOf, type Present, type Sent } from '../values/replies';
import './version';

export * from './sessionChecks';

declare module '@/AppRoot' {
  interface AppRootState {
    /** The user has signed out, and would not like to be signed in again by the company's sign-on page at once. */
    isMobileLogout: boolean;
  }
}

addState({ isMobileLogout: false });

type LoginData = Present<
  SecurityDetail & {
    IsAuthenticated: boolean;
    PersistKey: string;
    /** "Y": the company wants its rules of use accepted. */
    AcceptablePolicy: string;
    IsAcceptabled: boolean;
    ResponseMobile: { UpgradeVersion: { isUpgradeVersion: boolean } };
  }
>;

type HierarchyListener = (reply: MenuHierarchyReply) => unknown;
const hierarchyListeners: HierarchyListener[] = [];

/** Gets the arrangement of the menus at each load of the session, which waits for it; null when it could not be had. */
export function onMenuHierarchy(listener: HierarchyListener): void {
  hierarchyListeners.push(listener);
}

async function loadHierarchy(): Promise<void> {
  const fields = { Date: millisecondsNow(), EnableMyMenu: true };
  const reply = await post<MenuHierarchyReply>('K5/SysHandler/MobileMenuHierarchy.ashx', fields).catch(() => null);
  await Promise.all(hierarchyListeners.map(listener => listener(reply)));
}

/** Grows when the user changes: an answer that was asked for before belongs to the former one, and is dropped. */
let users = 0;
onUserReset(() => users++);
onVisit(({ state }) => {
  if (state.name === 'goLogin') resetUser();
});

/** The user record of the back office, or null after saying why there is none to go on with. */
async function askSecurityDetail(fromLogin: boolean): Promise<LoginData | null> {
  let data: SessionReply<LoginData>['data'];
  try {
    data = (await post<SessionReply<LoginData>>(companyHandler, await sessionFields(fromLogin)))?.data;
  } catch (failure) {
    void showConnectionFailure(failure);
    return null;
  }
  if (flagOf(data?.ResponseMobile?.UpgradeVersion?.isUpgradeVersion)) {
    void popupUpdateVersion();
    if (isUpdateForced()) return null;
  }
  if (!data) {
    void showConnectionFailure();
  } else if (isRefused(data)) {
    void showSystemMessage('E', data.msg || resourceText('FailedToConnect'));
  } else if (flagOf(data.IsAuthenticated)) {
    return data;
  } else if (flagOf(data.AcceptablePolicy) && !flagOf(data.IsAcceptabled)) {
    await goto('goAcceptablePolicy');
  } else {
    void showSystemMessage('E', data.msg || resourceText('NotAuthorizedLogin'));
  }
  return null;
}

/** The back office may have taken a change of role, while the user record here is still that of the role before. */
let isRoleInDoubt = false;
onUserReset(() => (isRoleInDoubt = false));

async function loadSession(fromLogin: boolean): Promise<boolean> {
  const asked = users;
  const data = await askSecurityDetail(fromLogin);
  if (!data || asked !== users) return false;
  const { PersistKey, ...user } = data;
  AppRoot.SecurityDetail = readSecurityDetail(user);
  isRoleInDoubt = false;
  startExpiryChecks();
  void rememberSignIn(AppRoot.UserID, textOf(PersistKey));
  void loadRoleWidgets();
  const menus = loadHierarchy();
  if (!fromLogin) {
    // Another role has other requests to decide.
    void getNotificationAmount();
    return menus.then(() => true);
  }
  tellOtherTabs();

  const isKnown = checkAuthen();
  // When one fails, the sign-in is given up. The other has to end first, or its answer would reach the next user.
  await Promise.allSettled([isKnown, menus]);
  if (asked !== users) return false;
  await menus;
  if (!(await isKnown)) throw new RequestFailure('reply', 200);
  void joinCompanyTopic();
  void fetchMissingTexts();
  await fnCheckAutoRedirectMsgReceived();
  return true;
}

/** When loading the session fails, the user is back on the sign-in screen, and reads why. */
async function startSession(): Promise<boolean> {
  const asked = users;
  try {
    return await loadSession(true);
  } catch (failure) {
    if (asked !== users) return false;
    resetUser();
    await openSignIn(() => showConnectionFailure(failure));
    return false;
  }
}

/**
 * Loads the session after an accepted sign-in (true), which ends at home, or after a change of role (false). False
 * when it ended elsewhere: a refusal that it has shown, the acceptable-use screen, a forced update.
 */
export function getSecurityDetailPath(fromLogin: boolean): Promise<boolean> {
  return fromLogin ? whileSplash(startSession()) : whileLoading(loadSession(false));
}

/**
 * Switches the user's role, unless he has it. "ForceChangeRole" lets the back office pick one that may open the screen.
 * False when the old role stays, or may have changed without the menus that go with it: the user has been told.
 */
export async function changeRole(newRoleID: string, screenCode = ''): Promise<boolean> {
  if (newRoleID === AppRoot.RoleID && !isRoleInDoubt) return true;
  return whileLoading(async () => {
    const fields = { cmd: 'ChangeRole', NewRoleID: newRoleID, ScreenCode: screenCode, mode: 'MB' };
    const change = post<SessionReply>('K5/syshandler/MMShandler.ashx', fields);
    const result = await changeSetting(change, resourceText('Failedchangerole'));
    if (result !== 'refused') isRoleInDoubt = true;
    return result === 'taken' && getSecurityDetailPath(false);
  });
}

guardNavigation(async ({ state, screenCode }) => {
  if (!AppRoot.SecurityDetail) return true;
  // The screen that asks for the second password must cover the payslips without a connection, too. So the role is
  // settled only when the user goes on from there.
  const needsRole = state.inFrame && state.name !== 'goTabMenu.goLoginPassword2';
  if (isRoleInDoubt && needsRole && !(await getSecurityDetailPath(false))) return false;
  const { MenuAccess, RoleID } = AppRoot.SecurityDetail;
  return opensUnderRole(MenuAccess, screenCode, RoleID) || changeRole('ForceChangeRole', screenCode);
});

const notSignedOut = () =>
  wording({
    en: 'Signing out has failed. You are still signed in on this device.',
    th: 'ออกจากระบบไม่สำเร็จ คุณยังอยู่ในระบบบนอุปกรณ์นี้',
    ms: 'Log keluar gagal. Anda masih log masuk pada peranti ini.',
    my: 'အကောင့်မှ ထွက်၍ မရပါ။ ဤစက်တွင် အကောင့်ဝင်ထားဆဲ ဖြစ်ပါသည်။',
  });

/** Ends the session that the back office holds, whoever it belongs to. */
export async function endSession(options?: PostOptions): Promise<SessionReply<{ IsSuccess?: Sent<boolean> }>['data']> {
  const fields = {
    cmd: 'MBLogout',
    mode: 'MB',
    Action: 'MBLogout',
    NotificationsTokenID: AppRoot.PushNotifications.token,
    UUID: (await getInfomationDevice()).uuid,
  };
  return (await post<SessionReply<{ IsSuccess?: Sent<boolean> }>>(companyHandler, fields, options))?.data;
}

/** Signs out on the back office, and only then here. */
export function logOut(): Promise<void> {
  const { LoginSSO, SSOLogoutPath } = AppRoot.SecurityDetail ?? {};
  if (LoginSSO && isWebAddress(SSOLogoutPath)) void openWindow(SSOLogoutPath);
  return whileLoading(async () => {
    let failure: unknown = null;
    const data = await endSession({ aside: true }).catch((reason: unknown) => void (failure = reason));
    // When the session is over, the back office may refuse to end it: the user is then signed out here all the same.
    if (!flagOf(data?.IsSuccess) && !(await isSessionOver())) {
      await showCommandFailure(failure, { what: data?.msg || notSignedOut() });
      return;
    }
    AppRoot.isMobileLogout = true;
    void leaveCompanyTopic();
    void forgetSignIn();
    await openSignIn();
    void getCookieValue();
  });
}
