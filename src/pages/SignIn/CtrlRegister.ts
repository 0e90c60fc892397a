import { reactive } from 'vue';
import { AppRoot } from '@/AppRoot';
import { environmentUrl, withSlash } from '@/core/known/company';
import { confirm, showSystemMessage } from '@/core/screens/dialogs';
import { chooseLanguage } from '@/core/session/language';
import { goto } from '@/core/screens/navigation';
import { whileLoading } from '@/core/screens/overlays';
import { checkPermission } from '@/core/screens/permissions';
import { registerPopup } from '@/core/screens/popups';
import { GetClientDetailPath, type EnvironmentRegistration } from '@/core/session/registration';
import { readJson } from '@/core/values/values';
import { isPhone } from '@/device/platform';
import { scanCode } from '@/device/scanner';
import { openSettingsPage } from '@/device/settingsPages';
import { resourceText } from '@/texts';
import { wording } from '@/texts/wording';

/** What a registration QR code holds. */
type RegistrationQrPayload = Partial<Pick<EnvironmentRegistration, 'EnvironmentURL' | 'UserID'>>;

type RegisterStep = 'welcome' | 'roads' | 'qrCode' | 'address';

/** Anybody can make such a code, and put anything into it. */
const addressIn = ({ EnvironmentURL }: RegistrationQrPayload) =>
  typeof EnvironmentURL === 'string' ? EnvironmentURL : '';

/** A page of the back office, as a browser shows it behind the address. */
const openPage = /\/((K5|P?SECUR)\/)?[^/]+\.(aspx|html?)$/i;

/** An address with its beginning, also right behind a word or a bracket. */
const begun = /(?:^|[^\w./-])(https?[:;/]+[^:;/].*)/i;

/** What follows right behind an address in Latin letters: Thai is written without blanks. A whole name may be Thai, too. */
const otherScript = /^(\w+:\/\/.*?[\w/])[^\0-\u024f][^/]*$/;

/**
 * Finds the address in a text that was pasted from a mail or a browser. Without a protocol it gets "https://", which
 * nobody types on a phone.
 */
function wholeAddress(given: string): string {
  // A copied address may also bring characters that nobody sees.
  const words = given
    .replace(/\p{Cf}/gu, '')
    .replaceAll('\\', '/')
    .replace(/\s+\//g, '/')
    .split(/[\s<>()"'“”‘’«»]+/);
  const written =
    words.map(word => begun.exec(word)?.[1]).find(Boolean) ?? words.find(word => /[./]\w/.test(word)) ?? given.trim();
  const address = written.replace(/^(?:https?[:;/]+)*(https?)[:;/]+/i, '$1://');
  const whole = !address || address.startsWith('/') || address.includes('://') ? address : `https://${address}`;
  return whole
    .replace(/[?#].*$/, '')
    .replace(otherScript, '$1')
    .replace(/[.,;:!*…)\]]+$/, '')
    .replace(openPage, '/');
}

/** Back closes the camera's view and nothing below it. */
function scan(): Promise<string | null> {
  const leaving = new AbortController();
  return scanCode(resourceText('Close'), leaving.signal).finally(
    registerPopup({ kind: 'sheet', close: () => leaving.abort() }),
  );
}

/** Clocks that wait on the phone can only be sent to the company for which they were made. */
async function mayLeaveClocks(): Promise<boolean> {
  const { countUnsent } = await import('../Attendance/Time/ClockINOUT/offline/attendanceLog');
  const count = await countUnsent().catch(() => 0);
  const question = wording({
    en: `Clock records that wait on this phone for your present company: ${count}. They can only be sent there. Register with another company all the same?`,
    th: `มีบันทึกเวลาของบริษัทปัจจุบันรอส่งอยู่ในโทรศัพท์เครื่องนี้ ${count} รายการ ซึ่งส่งได้เฉพาะบริษัทนั้น ต้องการลงทะเบียนกับบริษัทอื่นหรือไม่`,
    ms: `Rekod masa yang menunggu pada telefon ini untuk syarikat semasa anda: ${count}. Ia hanya boleh dihantar ke sana. Daftar dengan syarikat lain juga?`,
    my: `လက်ရှိကုမ္ပဏီသို့ ပို့ရန် ဤဖုန်းတွင် စောင့်နေသော အချိန်မှတ်တမ်း: ${count}။ ထိုကုမ္ပဏီသို့သာ ပို့နိုင်ပါသည်။ အခြားကုမ္ပဏီတွင် စာရင်းသွင်းမလား။`,
  });
  return !count || confirm(question, { ok: resourceText('Register') });
}

/** Outlives the screen, whose place a maintenance notice may take: the address is then still there. */
const model = reactive({ environment: '' });

export function CtrlRegister() {
  const rootModel = reactive({ step: (model.environment ? 'address' : 'welcome') as RegisterStep });

  async function register(registration: EnvironmentRegistration): Promise<void> {
    const EnvironmentURL = wholeAddress(registration.EnvironmentURL);
    if (AppRoot.IsRegist && withSlash(EnvironmentURL) !== environmentUrl() && !(await mayLeaveClocks())) return;
    if (await GetClientDetailPath({ ...registration, EnvironmentURL, firstRegister: true })) model.environment = '';
  }

  function validationRegister(): Promise<void> {
    return register({ EnvironmentURL: model.environment, UserID: '' });
  }

  /** Closes a phone's keyboard, which would hide the result. At a desk the focus stays in the field. */
  function pressEnter({ target }: Event): void {
    if (isPhone()) (target as HTMLElement).blur();
    void validationRegister();
  }

  async function camera(): Promise<void> {
    if (!(await checkPermission('camera'))) return;
    let code: string | null;
    try {
      code = await scan();
    } catch {
      await showSystemMessage(
        'E',
        resourceText('PermissionAllowCamera').replaceAll('#', AppRoot.AppConfig?.application ?? ''),
      );
      await openSettingsPage('app');
      return;
    }
    if (code === null) return;
    const payload: RegistrationQrPayload | undefined = readJson(code);
    if (payload) await register({ EnvironmentURL: addressIn(payload), UserID: payload.UserID ?? '', scanQR: true });
    else void showSystemMessage('E', resourceText('PleaseTryAgain'));
  }

  /** The code in a picture may be a colleague's: only its address is taken, and not its user id. */
  function registerByPicture(payload: RegistrationQrPayload): Promise<void> {
    model.environment = addressIn(payload);
    return validationRegister();
  }

  function btnBack(): void {
    if (rootModel.step === 'welcome') void goto('goLogin');
    else rootModel.step = rootModel.step === 'roads' ? 'welcome' : 'roads';
  }

  return {
    model,
    rootModel,
    validationRegister,
    pressEnter,
    camera,
    registerByPicture,
    btnBack,
    chooseLanguage: (culture: string) => whileLoading(chooseLanguage(culture)),
  };
}
