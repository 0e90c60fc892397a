import { goto } from '@/core/screens/navigation';
import { credentialOffice } from './credentialOffice';
import { newPassword } from './secretKinds';
import { fromUserToCode, useRecovery } from './useRecovery';

/** `UserID`: what he has typed at the sign-in already. */
export function CtrlForgotPassword({ UserID = '' }: { UserID?: string } = {}) {
  const recovery = useRecovery({
    steps: { ...fromUserToCode, secret: null, done: null },
    office: credentialOffice('password'),
    secret: newPassword,
    // Back where he came from, ready for the new password.
    leave: () => goto('goLogin', { params: { UserID: recovery.model.userID, showControlLogin: true } }),
  });
  recovery.model.userID = UserID;
  return recovery;
}
