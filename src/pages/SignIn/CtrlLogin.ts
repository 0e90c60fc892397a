import { computed, onScopeDispose, reactive, watch } from 'vue';
import { AppRoot } from '@/AppRoot';
import { PasscodeRefusal } from '@/controls/passcode/options';
import { refreshClientDetail } from '@/core/session/clientDetail';
import { showConnectionFailure } from '@/core/screens/connection';
import { confirm, showSystemMessage } from '@/core/screens/dialogs';
import { changeLanguage, languageFor } from '@/core/session/language';
import { current, goto } from '@/core/screens/navigation';
import { whileLoading } from '@/core/screens/overlays';
import { openPopups } from '@/core/screens/popups';
import { getSecurityDetailPath } from '@/core/session/session';
import { takeSessionCookies } from '@/core/session/sessionCookies';
import { withQuery } from '@/core/office/sessionId';
import { fnSQLExecute } from '@/core/known/settings';
import { expectSignOnLink } from '@/core/session/signInLink';
import { onReadyLogin } from '@/core/session/signInRoad';
import { askSignOnToken, hasSignOnPage, showSignOnFailure, signOnAddress } from '@/core/session/signOnWindow';
import { isPhone } from '@/device/platform';
import { openSystemBrowser } from '@/device/windows';
import { resourceText } from '@/texts';
import { wording } from '@/texts/wording';
import { formerUser, isCodeRight, validationSSO } from './admission';
import { fnCheckBackgroundLogin } from './background';
import { showCredentials, type SignInResult } from './credentials';

/** When the phone cannot read its settings, no passcode is offered, and the user signs in another way. */
const readRow = (key: 'MainUser' | 'PasscodeDisabled') => fnSQLExecute.get(key).catch(() => null);

const onceMore = () =>
  wording({
    en: 'Please sign on once more.',
    th: 'กรุณาลงชื่อเข้าใช้อีกครั้ง',
    ms: 'Sila daftar masuk sekali lagi.',
    my: 'ကျေးဇူးပြု၍ အကောင့်ထပ်ဝင်ပါ။',
  });

type LoginStep = 'roads' | 'password' | 'code';

export interface LoginParams {
  UserID?: string;
  /** Starts at user id and password. */
  showControlLogin?: boolean;
  /** What the company's sign-on page gave the user in the system browser. */
  sessionId?: string;
}

/** Who the back office has accepted, and how he came that far. */
interface Admission {
  userID: string;
  result: SignInResult;
  byPassword: boolean;
  /**
   * His one-time code was right. The back office takes none twice, so what fails after that must not ask for it again.
   */
  isProven?: boolean;
}

export function CtrlLogin({ UserID = '', showControlLogin = false, sessionId = '' }: LoginParams = {}) {
  const model = reactive({ userID: UserID, password: '', otp2fa: '' });
  const rootModel = reactive({
    step: (showControlLogin ? 'password' : 'roads') as LoginStep,
    /** Who has set up a passcode on this phone. */
    mainUser: '',
    enablePasscode: false,
    /** A password is on its way. */
    disable: false,
  });
  const hasSSO = computed(() => !!AppRoot.ClientDetail?.IsSSO && hasSignOnPage());

  const leaving = new AbortController();
  onScopeDispose(() => {
    leaving.abort();
    model.password = '';
  });

  async function allowPasscode(isAllowed: boolean): Promise<void> {
    rootModel.enablePasscode = isAllowed;
    await fnSQLExecute.set('PasscodeDisabled', isAllowed ? '0' : '1').catch(() => undefined);
  }

  async function startSession({ userID, result, byPassword }: Admission): Promise<void> {
    if (result.cmd === 'fcp') await goto('goForceChangePassword');
    else await getSecurityDetailPath(true);
    // A passcode that the back office has refused for good is offered again once its owner has signed in by password.
    // The back office may know him by another name than he has typed.
    const names: unknown[] = [userID, AppRoot.UserID];
    if (byPassword && !result.isDisabledPCD && names.includes(await readRow('MainUser'))) await allowPasscode(true);
  }

  let awaitingCode: Admission | null = null;

  async function enter(admission: Admission): Promise<void> {
    const { result } = admission;
    await takeSessionCookies(result.Cookie);
    // When a new password is due, a password leads there at once, a passcode only past the second factor, if there is one.
    if (result.cmd === 'fcp' && admission.byPassword) {
      await goto('goForceChangePassword');
    } else if (result.mfa_is_2factor && result.mfa_type === 'Q&A') {
      await goto('goMultipleFactorAuthentication');
    } else if (result.mfa_is_2factor && result.mfa_is_registered_2factor) {
      awaitingCode = admission;
      model.otp2fa = '';
      rootModel.step = 'code';
    } else {
      await startSession(admission);
    }
  }

  async function validationLogin(): Promise<void> {
    if (rootModel.disable) return;
    rootModel.disable = true;
    const { userID, password } = model;
    await whileLoading(async () => {
      const result = await showCredentials({ cmd: 'Login', user: userID, pass: password });
      if (result?.cmd === 'nav' || result?.cmd === 'fcp') await enter({ userID, result, byPassword: true });
      else if (result) void showSystemMessage('E', result.msg || resourceText('FailedToConnect'));
    }).finally(() => (rootModel.disable = false));
  }

  /** Null when the back office takes no more passcodes from this user. */
  async function checkPasscode(user: string, pcd: string): Promise<SignInResult | null> {
    const result = await showCredentials({ cmd: 'LoginWithPasscode', isPCD: true, user, pcd });
    // `showCredentials` has told the user already why there is no answer.
    if (!result) throw new PasscodeRefusal();
    if (result.cmd !== 'err') return result;
    const refusal = result.msg || resourceText('IncorrectPasscodePleaseTryAgain');
    if (!result.isDisabledPCD) throw new PasscodeRefusal(refusal);
    await allowPasscode(false);
    void showSystemMessage('E', refusal);
    return null;
  }

  async function signInByPasscode(): Promise<void> {
    const userID = rootModel.mainUser;
    const { askPasscode } = await import('@/controls/passcode/askPasscode');
    // On a phone that has changed hands, the user sees whose passcode is asked for.
    const title = `${resourceText('Passcode')}: ${userID}`;
    const result = await askPasscode({
      title,
      canForgot: true,
      check: pcd => whileLoading(checkPasscode(userID, pcd)),
    });
    if (result) await whileLoading(enter({ userID, result, byPassword: false }));
  }

  let asking: Promise<void> | null = null;

  /** The user and the app both open the pad. The second call joins the first, or digits typed already would be lost. */
  function callPasscodeModal(): Promise<void> {
    asking ??= signInByPasscode().finally(() => (asking = null));
    return asking;
  }

  async function verify2fa(): Promise<void> {
    const admission = awaitingCode;
    if (!admission) return;
    if (!model.otp2fa) {
      void showSystemMessage('E', resourceText('PleaseInputOTP'));
      return;
    }
    await whileLoading(async () => {
      admission.isProven ||= await isCodeRight(admission.userID, model.otp2fa);
      if (admission.isProven) await startSession(admission);
    });
  }

  /** `noWindow` runs when the sign-on window does not open: some browsers allow one only upon a tap. */
  async function signOn(former: Promise<string | null>, noWindow: () => unknown): Promise<void> {
    const token = await askSignOnToken(signOnAddress(model.userID), leaving.signal).catch(noWindow);
    if (typeof token !== 'string' || (await whileLoading(async () => validationSSO(token, await former)))) return;
    const nobody = Promise.resolve('');
    await signOn(nobody, async () => {
      const action = resourceText('SingleSignOn');
      if (await confirm(onceMore(), { title: action, ok: action })) await signOn(nobody, showSignOnFailure);
    });
  }

  let openSignOns = 0;

  async function SSO(noWindow: () => unknown = showSignOnFailure): Promise<void> {
    const comesBackByLink = AppRoot.ClientDetail?.isDeepLinkEnable;
    if (isPhone() && comesBackByLink) {
      expectSignOnLink();
      await openSystemBrowser(withQuery(signOnAddress(model.userID), `isDeepLink=${comesBackByLink}`));
    } else {
      openSignOns++;
      await signOn(formerUser(), noWindow).finally(() => openSignOns--);
    }
  }

  async function findPasscodeOwner(): Promise<void> {
    const isAllowed = AppRoot.ClientDetail?.PasscodePolicy?.Allow_Passcode;
    rootModel.mainUser = (isAllowed && (await readRow('MainUser'))) || '';
    rootModel.enablePasscode = rootModel.mainUser !== '' && (await readRow('PasscodeDisabled')) !== '1';
  }

  void findPasscodeOwner();

  // Untouched, the app may load a new build without asking. Not after a sign-out: once loaded anew, it would let the
  // company's page sign the user in again.
  if (current.value)
    current.value.isUntouched = () =>
      rootModel.step === 'roads' && !model.userID && !model.password && !openSignOns && !AppRoot.isMobileLogout;

  let token = sessionId;

  /** Renews what the phone knows of the company, then goes ahead on the road that this user is likely to take. */
  async function start(): Promise<void> {
    const renewal = refreshClientDetail();
    if (token) {
      const handedOver = token;
      token = '';
      if (!(await whileLoading(async () => validationSSO(handedOver, await formerUser())))) await SSO();
      return;
    }
    void renewal.then(isRenewed => (isRenewed ? fnCheckBackgroundLogin() : undefined));
    // The pad does not wait for the company's settings on a slow line: if passcodes are no longer allowed, the back
    // office refuses the one that is typed.
    await findPasscodeOwner();
    if (!rootModel.enablePasscode) {
      await renewal;
      await findPasscodeOwner();
    }
    // Nothing may open by itself over a user who is typing, or choosing his language.
    const isBusy = rootModel.step !== 'roads' || openPopups.some(({ kind }) => kind === 'sheet');
    if (leaving.signal.aborted || isBusy) return;
    if (rootModel.enablePasscode) await callPasscodeModal();
    else if (hasSSO.value && AppRoot.ClientDetail?.AutoSSOLogin && !AppRoot.isMobileLogout) {
      // A browser that opens no window without a tap is no failure here: the user has the button.
      await SSO(isPhone() ? undefined : () => undefined);
    }
  }
  onScopeDispose(onReadyLogin(() => void start()));

  watch(
    () => AppRoot.Languages,
    offered => {
      const culture = languageFor(AppRoot.ClientDetail);
      if (offered?.length && culture !== AppRoot.Lang) void changeLanguage(culture);
    },
    { immediate: true },
  );

  function btnBack(): void {
    if (rootModel.step === 'roads') void goto('goRegister');
    awaitingCode = null;
    rootModel.step = 'roads';
  }

  /** Runs what the user has tapped, and tells him when it fails, also when only its code could not be fetched. */
  const orSay = (action: () => Promise<void>) => () => action().catch(failure => void showConnectionFailure(failure));

  return {
    model,
    rootModel,
    hasSSO,
    validationLogin: orSay(validationLogin),
    callPasscodeModal: orSay(callPasscodeModal),
    verify2fa: orSay(verify2fa),
    SSO: orSay(SSO),
    btnBack,
    chooseLanguage: (culture: string) => whileLoading(changeLanguage(culture)),
  };
}
