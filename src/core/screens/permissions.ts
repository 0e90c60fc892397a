import { reactive } from 'vue';
import { AppRoot } from '@/AppRoot';
import { askBiometrics, biometricAvailability, type BiometricProblem } from '@/device/biometrics';
import { permissionState, requestPermission, type PermissionKind, type PermissionState } from '@/device/permissions';
import { locationMode } from '@/device/position';
import { openSettingsPage, type SettingsPage } from '@/device/settingsPages';
import { builtInText } from '@/texts';
import { wording } from '@/texts/wording';
import { alert, confirm } from './dialogs';
import { openAppStore } from '../known/appStore';
import { isRecent } from '../values/recent';

export const nativePermissions = reactive({
  /** A question that leads to the phone's settings is open: a page laid over the app's own must make room. */
  hasPopupConfirm: false,
  /** Whether the phone can recognise its owner, and by what. */
  Biometric: { isAvailable: false, isBiometricType: '' },
});

const second = 1000;
let lastCheck = -Infinity;

/** The phone pauses the app for its own question, which is no reason to lock what the user is looking at. */
export const isPermissionAsked = () => isRecent(lastCheck, second);

/** Resolves once a pause is taken for the user's leaving again. */
export async function afterPermissionAsked(): Promise<void> {
  while (isPermissionAsked()) await new Promise(resolve => setTimeout(resolve, lastCheck + second - Date.now()));
}

const reasons = {
  camera: 'PermissionAllowCamera',
  photos: 'PermissionAllowStorage',
  storage: 'PermissionAllowStorage',
  location: 'PermissionAllowLocation',
  biometric: 'PermissionAllowBiometric',
} as const;

/** Why the app asks for a permission, in words that name it. */
export const permissionText = (reason: keyof typeof reasons) =>
  builtInText(reasons[reason]).replaceAll('#', `"${AppRoot.AppConfig?.application ?? ''}"`);

/** Explains what the app would need, and opens the phone's settings when the user agrees. */
async function offerSettings(page: SettingsPage, reason: keyof typeof reasons): Promise<void> {
  const question = permissionText(reason);
  nativePermissions.hasPopupConfirm = true;
  const agrees = await confirm(question, { ok: builtInText(page === 'app' ? 'OK' : 'Settings') });
  nativePermissions.hasPopupConfirm = false;
  if (agrees) await openSettingsPage(page);
}

const isGranted = (state: PermissionState) => state === 'granted' || state === 'whileInUse';

async function isPositionUsable(): Promise<boolean> {
  if ((await locationMode()) === 'highAccuracy') return true;
  void offerSettings('location', 'location');
  return false;
}

/** Whether the app may have the phone's position by now. The user is not asked, and told nothing. */
export async function isLocationAllowed(): Promise<boolean> {
  try {
    return isGranted(await permissionState('location')) && (await locationMode()) === 'highAccuracy';
  } catch {
    return false;
  }
}

/** Asks the phone for a permission. After a refusal it offers the phone's settings, and answers false at once. */
export async function checkPermission(kind: PermissionKind): Promise<boolean> {
  lastCheck = Date.now();
  try {
    // Android tells nothing of this permission while location is switched off.
    if (kind === 'location' && (await locationMode()) === 'off') return await isPositionUsable();
    if (isGranted(await permissionState(kind)) || isGranted(await requestPermission(kind))) {
      return kind !== 'location' || (await isPositionUsable());
    }
  } catch {
    // An iPhone tells nothing of it either, and has no mode to be asked for.
    if (kind === 'location') void offerSettings('location', 'location');
    return false;
  }
  if (kind !== 'notifications') void offerSettings('app', kind);
  return false;
}

/** What stands in the way of a scan; null when the phone has a usable sensor and key store. */
async function biometricProblem(): Promise<BiometricProblem | null> {
  const answer = await biometricAvailability();
  if (!answer.available) return answer.problem;
  if (
    !(await openAppStore().then(
      () => true,
      () => false,
    ))
  )
    return 'other';
  nativePermissions.Biometric = { isAvailable: true, isBiometricType: answer.kind };
  return null;
}

/** Whether the phone can recognise its owner. Asks and tells the user nothing. */
export async function checkAvailable_BIOMETRIC(): Promise<boolean> {
  return (await biometricProblem()) === null;
}

const scanWords = {
  title: () =>
    wording({
      en: 'Biometric Authentications',
      th: 'ยืนยันตัวตนด้วยไบโอเมตริก',
      ms: 'Pengesahan biometrik',
      my: 'ဇီဝအချက်အလက်ဖြင့် အတည်ပြုခြင်း',
    }),
  description: () =>
    wording({
      en: 'No one will steal your identity, promised',
      th: 'ข้อมูลตัวตนของคุณจะปลอดภัย',
      ms: 'Identiti anda kekal selamat',
      my: 'သင့်ကိုယ်ရေးအချက်အလက် လုံခြုံပါသည်',
    }),
  lockedOut: () =>
    wording({
      en: 'Too many attempts. Try again later.',
      th: 'ลองหลายครั้งเกินไป กรุณาลองใหม่ภายหลัง',
      ms: 'Terlalu banyak percubaan. Cuba lagi nanti.',
      my: 'အကြိမ်များလွန်းပါသည်။ နောက်မှ ထပ်ကြိုးစားပါ။',
    }),
};

/** Lets the phone recognise its owner, where the company allows a passcode; true after a successful scan. */
export async function checkPermission_BIOMETRIC(): Promise<boolean> {
  if (!AppRoot.ClientDetail?.PasscodePolicy?.Allow_Passcode) return false;
  lastCheck = Date.now();
  const prompt = { title: scanWords.title(), description: scanWords.description() };
  const problem = (await biometricProblem()) ?? (await askBiometrics(prompt));
  if (problem === 'notAllowed') void offerSettings('app', 'biometric');
  if (problem === 'notEnrolled') void offerSettings('security', 'biometric');
  if (problem === 'lockedOut') void alert(scanWords.lockedOut());
  return problem === null;
}
