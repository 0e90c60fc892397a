/*
 * Sets up the shared recovery for a passcode, choosing its steps, its user and its exits by
 * whether someone is signed in. The user ID is looked up first, and the captcha appears only once
 * it is known. A proven user is handed to the passcode screen together with the way back.
 */
import { AppRoot } from '@/AppRoot';
import { goto, gotoPreviousScreen } from '@/core/screens/navigation';
import { fnSQLExecute } from '@/core/known/settings';
import { credentialOffice } from './credentialOffice';
import { useRecovery, type RecoveryRoad } from './useRecovery';

/**
 * Each step names the one that comes before it; null means there is none.
 */
const proofs: RecoveryRoad['steps'] = {
  method: 'firstCaptcha',
  secondCaptcha: 'method',
  code: 'secondCaptcha',
  done: null,
};

/** `modeNew`: the signed-in user has no passcode yet. Otherwise it is the phone's owner, who is signed out. */
export function CtrlForgotPasscode({ modeNew = false }: { modeNew?: boolean } = {}) {
  const pageGoto = () => goto(modeNew ? 'goTabMenu.goPreference' : 'goLogin');
  const leave = () => (modeNew ? gotoPreviousScreen() : pageGoto());
  // The owner's road puts the card between captcha and channel. Its method entry has to follow the
  // spread, which would otherwise set it back to 'firstCaptcha'.
  const recovery = useRecovery({
    steps: modeNew
      ? { firstCaptcha: null, ...proofs }
      : { firstCaptcha: null, identity: 'firstCaptcha', ...proofs, method: 'identity' },
    office: credentialOffice('passcode'),
    // Runs only after the proof, when recovery has long been assigned, so it may refer to it here.
    proven: () =>
      goto('goManagePasscode', { params: { userID: recovery.model.userID, flag: modeNew ? 'CR' : 'FG', pageGoto } }),
    leave,
  });

  async function start(): Promise<void> {
    // A failed read of the stored owner is treated like having none, and the user is led away.
    const userID = modeNew ? AppRoot.UserID : await fnSQLExecute.get('MainUser').catch(() => null);
    recovery.model.userID = userID ?? '';
    if (userID) recovery.show('firstCaptcha');
    else await leave();
  }
  void start();

  return recovery;
}
