import { reactive } from 'vue';
import { AppRoot } from '@/AppRoot';
import { showSystemMessage } from '@/core/screens/dialogs';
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

/** What a registration QR code holds. */
type RegistrationQrPayload = Partial<Pick<EnvironmentRegistration, 'EnvironmentURL' | 'UserID'>>;

type RegisterStep = 'welcome' | 'roads' | 'qrCode' | 'address';

/** Anybody can make such a code, and put anything into it. */
const addressIn = ({ EnvironmentURL }: RegistrationQrPayload) =>
  typeof EnvironmentURL === 'string' ? EnvironmentURL : '';

/** Nobody types the beginning on a phone, and there is only one that is safe. */
function wholeAddress(given: string): string {
  const address = given.trim();
  return !address || address.startsWith('/') || address.includes('://') ? address : `https://${address}`;
}

/** Back closes the camera's view and nothing below it. */
function scan(): Promise<string | null> {
  const leaving = new AbortController();
  return scanCode(resourceText('Close'), leaving.signal).finally(
    registerPopup({ kind: 'sheet', close: () => leaving.abort() }),
  );
}

/** Outlives the screen, whose place a maintenance notice may take: the address is then still there. */
const model = reactive({ environment: '' });

export function CtrlRegister() {
  const rootModel = reactive({ step: (model.environment ? 'address' : 'welcome') as RegisterStep });

  async function register(registration: EnvironmentRegistration): Promise<void> {
    const EnvironmentURL = wholeAddress(registration.EnvironmentURL);
    if (await GetClientDetailPath({ ...registration, EnvironmentURL, firstRegister: true })) model.environment = '';
  }

  function validationRegister(): Promise<void> {
    return register({ EnvironmentURL: model.environment, UserID: '' });
  }

  /** Puts the soft keyboard away, which would hide what comes of it; who has a real one goes on from here. */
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

  /** The code in a picture may be anybody's: only its address counts. */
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
