import { openSignIn } from '@/core/session/signInLink';
import { forcedChangeOfPassword } from './credentials/changes';
import { useCredentialForm } from './credentials/useCredentialForm';

/** The new password opens no session: the user signs in with it. */
export const CtrlForceChangePassword = () => useCredentialForm(forcedChangeOfPassword, openSignIn);
