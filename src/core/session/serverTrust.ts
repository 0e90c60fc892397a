import { AppRoot } from '@/AppRoot';
import { setServerTrustMode as chooseCertificates } from '@/device/http';
import { isPhone } from '@/device/platform';
import { resourceText } from '@/texts';
import { pinWhile, RequestFailure, post } from '../office/backOffice';
import { showSystemMessage } from '../screens/dialogs';
import { current, guardNavigation } from '../screens/navigation';
import { whileLoading } from '../screens/overlays';

type Mode = 'pinned' | 'default';

/** Undefined until a company record is applied; "error" when the phone refused the wanted mode. */
let mode: Mode | 'error' | undefined;

/** Which certificates the phone accepts for a pinned request: only those packaged with the app, or all that it trusts. */
export async function setServerTrustMode(wanted: Mode): Promise<void> {
  mode = await chooseCertificates(wanted).then(
    () => wanted,
    () => (isPhone() ? 'error' : 'default'),
  );
}

pinWhile(() => !!current.value?.state.checksCertificate);

/** How long a screen waits to hear that the back office is the company's own. */
const patience = 5000;

/**
 * Before a password or a payslip travels. A certificate outside the packaged set keeps the user where he is; any
 * other failure only warns, as does everything on the way home, where the password has been sent already.
 */
guardNavigation(({ state }, from) => {
  const goesHome = state.name === 'goTabMenu.goHome' && from?.state.name === 'goLogin';
  if (!AppRoot.ClientDetail?.IsServerTrustMode || mode !== 'pinned' || !(state.checksCertificate || goesHome))
    return true;
  const isTrusted = post(
    'K5/SysHandler/MobileSslPinning.ashx',
    { Mode: 'SslPinning' },
    { bare: true, pinned: true, raw: true },
  ).then(
    () => true,
    (failure: unknown) => {
      void showSystemMessage('W', resourceText('SslPinningWarning'));
      return !(failure instanceof RequestFailure && failure.kind === 'certificate');
    },
  );
  const tired = new Promise<boolean>(resolve => setTimeout(resolve, patience, true));
  return goesHome || whileLoading(Promise.race([isTrusted, tired]));
});
