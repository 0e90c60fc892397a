import { AppRoot } from '@/AppRoot';
import { isPhone } from '@/device/platform';
import { resourceText, setServerTexts, type TextKey } from '@/texts';
import { RequestFailure } from '../office/backOffice';
import {
  withoutSession,
  askClientDetail,
  companyOf,
  setClientDetail,
  type ClientDetailReply,
  type SentCompany,
} from './clientDetail';
import { environmentUrl, withSlash } from '../known/company';
import { checkInternetAccess, showConnectionFailure } from '../screens/connection';
import { showSystemMessage } from '../screens/dialogs';
import { showNoRoom } from '../screens/noRoom';
import { languageFor, showLanguage } from './language';
import { checkMaintenance } from './maintenance';
import { isRefused } from '../values/outcome';
import { whileSplash } from '../screens/overlays';
import { getResourceKey } from '../office/serverTexts';
import { forgetSession } from '../office/sessionId';
import { fnSQLExecute } from '../known/settings';
import { leaveCompanyTopic } from './push';
import { forgetSignIn } from './rememberedSignIn';
import { askSafeAddress, isUnsafeAddress } from './safeAddress';
import { fnDeleteBGLogin } from './signInBackground';
import { goToSignIn } from './signInRoad';

/** What bound this phone to a company's back office, stored as it was given. */
export interface EnvironmentRegistration {
  EnvironmentURL: string;
  /** From the registration QR code; empty otherwise. */
  UserID: string;
  firstRegister?: boolean;
  scanQR?: boolean;
}

declare module '@/core/known/settings' {
  interface SettingRows {
    EnvironmentURL: EnvironmentRegistration;
  }
}

const letter = 'a-z\\u00A0-\\uD7FF\\uF900-\\uFDCF\\uFDF0-\\uFFEF';
const user = `(?:[${letter}\\d\\-._~!$&'()*+,;=:]|%[\\da-f]{2})`;
const plain = `(?:@|${user})`;
const byte = '(?:25[0-5]|2[0-4]\\d|1\\d\\d|[1-9]?\\d)';
const inner = `[${letter}\\d\\-._~]`;
const domain = `[${letter}\\d](?:${inner}*[${letter}\\d])?\\.[${letter}](?:${inner}*[${letter}])?\\.?`;
const address = new RegExp(
  `^(?:https?|s?ftp)://(?:${user}*@)?(?:${byte}(?:\\.${byte}){3}|${domain})(?::\\d*)?` +
    `(?:/(?:${plain}+(?:/${plain}*)*)?)?(?:\\?(?:${plain}|[/?\\uE000-\\uF8FF])*)?(?:#(?:${plain}|[/?])*)?$`,
  'i',
);

/** Whether a phone takes this for a back office's address. A browser lets every address pass, such as a test server's. */
export function isUrlValid(text: string): boolean {
  return !isPhone() || address.test(text);
}

async function say(key: TextKey): Promise<void> {
  await showSystemMessage('E', resourceText(key));
}

/** The company of a reply, or null after saying why there is none. */
async function readCompany(answer: Promise<ClientDetailReply>): Promise<SentCompany | null> {
  let reply: ClientDetailReply;
  try {
    reply = await answer;
  } catch (failure) {
    void (failure instanceof RequestFailure && failure.kind !== 'certificate' && (await checkInternetAccess())
      ? say('InvalidURL')
      : showConnectionFailure(failure));
    return null;
  }
  const company = companyOf(reply);
  if (company) return company;
  const data = reply?.data;
  if (data && isRefused(data)) void showSystemMessage('E', data.msg || resourceText('InvalidURL'));
  else void showConnectionFailure();
  return null;
}

async function register(registration: EnvironmentRegistration): Promise<boolean> {
  // A registration code may lack the address.
  const typed = registration.EnvironmentURL?.trim() ?? '';
  const environment = withSlash(typed);
  if (!environment || !isUrlValid(environment)) {
    void say('InvalidURL');
    return false;
  }
  if (isUnsafeAddress(environment)) {
    void askSafeAddress();
    return false;
  }
  if (environment !== environmentUrl()) forgetSession();
  const answer = askClientDetail(environment);
  // During maintenance nobody cares what becomes of it.
  answer.catch(() => undefined);
  if (await checkMaintenance(environment)) return false;
  const company = await readCompany(answer);
  if (!company) return false;

  const culture = languageFor(company);
  try {
    // The passcode and its owner belong to the old company.
    await fnSQLExecute.change({
      EnvironmentURL: { ...registration, EnvironmentURL: typed },
      ClientDetail: withoutSession(company),
      LanguageSelected: culture,
      MainUser: null,
      PasscodeDisabled: null,
      Personalize: null,
    });
  } catch {
    showNoRoom();
    return false;
  }
  if (environment !== environmentUrl()) {
    await fnDeleteBGLogin();
    void forgetSignIn();
    // Whoever has never signed out there would go on getting what the old company writes to everybody.
    void leaveCompanyTopic();
    // A late reply may have brought the old session back.
    forgetSession();
  }
  AppRoot.EnvironmentURL = typed;
  AppRoot.Personalize = {};
  setClientDetail(company);
  setServerTexts(new Map());
  await showLanguage(culture);
  void getResourceKey();
  await goToSignIn();
  return true;
}

let running: Promise<boolean> | null = null;

/**
 * Registers this phone to a back office, up to the sign-in screen. Until the new one has answered and is stored, the
 * old registration stays in force; what goes wrong is said here. A second tap joins the registration under way.
 */
export function GetClientDetailPath(registration: EnvironmentRegistration): Promise<boolean> {
  running ??= whileSplash(() => register(registration)).finally(() => (running = null));
  return running;
}
