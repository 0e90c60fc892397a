import { AppRoot } from '@/AppRoot';
import { openSignIn } from '@/core/session/signInLink';
import { forcedChangeOfPassword } from './changes';
import { useCredentialForm } from './useCredentialForm';

/** The new password opens no session: the user signs in with it. */
export const CtrlForceChangePassword = () =>
  useCredentialForm(forcedChangeOfPassword, say =>
    openSignIn(say, { UserID: AppRoot.signedInAs, showControlLogin: true }),
  );
