import { nextTick } from 'vue';
import { AppRoot } from '@/AppRoot';
import { clearNativeCookies, send } from '@/device/http';
import { connectionType } from '@/device/network';
import { appVersion, isPhone } from '@/device/platform';
import { isPositionMocked } from '@/device/position';
import { hideLaunchImage } from '@/device/splash';
import { builtInText, loadOtherTables } from '@/texts';
import { version } from '../../../package.json';
import { setClientDetail } from '../session/clientDetail';
import { environmentUrl } from '../known/company';
import { checkInternetAccess } from '../screens/connection';
import { popupFailedToConnect } from '../screens/dialogs';
import { showLanguage } from '../session/language';
import { followAppLife } from './lifecycle';
import { checkMaintenance, startMaintenanceChecks } from '../session/maintenance';
import { fetchAhead } from '../screens/missingCode';
import { goto, isAt } from '../screens/navigation';
import { whileSplash } from '../screens/overlays';
import { checkAvailable_BIOMETRIC, checkPermission } from '../screens/permissions';
import { showUntrustedPosition } from '../screens/untrustedPosition';
import { fnBindPushNotification } from '../session/push';
import { getResourceKey } from '../office/serverTexts';
import { fnSQLExecute, type SettingRows } from '../known/settings';
import { askSafeAddress, isUnsafeAddress } from '../session/safeAddress';
import { goToSignIn } from '../session/signInRoad';

async function readAppConfig(): Promise<void> {
  const [config, installed] = await Promise.all([
    // A browser that lost its line after the page had come does without the file.
    send({ url: 'appConfig.json', method: 'GET', native: false, timeout: 60_000 })
      .then(({ text }) => JSON.parse(text))
      .catch(() => null),
    appVersion(),
  ]);
  AppRoot.AppConfig = config;
  AppRoot.VersionPublish = installed?.version ?? version;
  AppRoot.BuildNumber = installed?.build ?? '';
}

/** Restores what the phone knows from earlier runs. */
async function GetDefaultValue(): Promise<void> {
  const noRows: Partial<SettingRows> = {};
  const rows = await fnSQLExecute.all().catch(() => noRows);
  AppRoot.EnvironmentURL = rows.EnvironmentURL?.EnvironmentURL ?? '';
  if (rows.ClientDetail) setClientDetail(rows.ClientDetail);
  AppRoot.Personalize = rows.Personalize ?? {};
  AppRoot.BackgroundLogin = rows.BackgroundLogin ?? null;
  await showLanguage(rows.LanguageSelected ?? AppRoot.Lang);
}

/** How long a slow line may keep the user from the sign-in screen. What comes later comes while he types. */
const patience = 1000;

async function openFirstScreen(): Promise<void> {
  // No screen leads there, only its address.
  const isManual = !isPhone() && location.hash === '#!/manualregister';
  await Promise.all([readAppConfig(), GetDefaultValue()]);
  // An earlier app may have been registered so.
  const isUnsafe = isUnsafeAddress(AppRoot.EnvironmentURL);
  if (isUnsafe) AppRoot.EnvironmentURL = '';
  if (isManual || !AppRoot.IsRegist) {
    await goto(isManual ? 'goManualRegister' : 'goRegister');
    if (isUnsafe) void askSafeAddress();
    return;
  }
  // The session of an earlier run ended with it.
  await clearNativeCookies(environmentUrl()).catch(() => undefined);
  const answers = Promise.all([checkMaintenance(), getResourceKey()]);
  await Promise.race([answers, new Promise(resolve => setTimeout(resolve, patience))]);
  if (!isAt('goMaintenance')) await goToSignIn();
}

/** What a phone is asked while the first screen stands already. */
async function preparePhone(): Promise<void> {
  fnBindPushNotification();
  void checkAvailable_BIOMETRIC().catch(() => undefined);
  void checkPermission('location');
  if (await isPositionMocked()) void showUntrustedPosition();
}

/** Takes the app from its start page to the first screen. Called once. */
export async function startApp(): Promise<void> {
  followAppLife();
  startMaintenanceChecks();
  const isOnline = checkInternetAccess();
  const opening = whileSplash(openFirstScreen);
  // The page's own splash takes the place of the phone's.
  void nextTick(hideLaunchImage).catch(() => undefined);
  await opening;
  // The other languages wait until the first screen has all that it needs.
  setTimeout(() => loadOtherTables().forEach(fetchAhead), 3000);
  if (!isPhone()) return;
  void preparePhone();
  if (!(await isOnline)) void popupFailedToConnect(`${builtInText('NoAccessInternet')} (${await connectionType()})`);
}
