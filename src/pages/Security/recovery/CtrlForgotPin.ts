import { onScopeDispose, ref } from 'vue';
import { askPin, type PinOptions } from '@/controls/passcode/askPin';
import { alert } from '@/core/screens/dialogs';
import { current, goto, gotoPreviousScreen } from '@/core/screens/navigation';
import { builtInText } from '@/texts';
import { wording } from '@/texts/wording';
import { credentialOffice } from './credentialOffice';
import { fromUserToCode, useRecovery } from './useRecovery';

const mismatch = () =>
  wording({
    en: 'Pin and confirm pin does not match',
    th: 'PIN และ PIN ที่ยืนยันไม่ตรงกัน',
    ms: 'PIN dan pengesahan PIN tidak sepadan',
    my: 'ပင်နံပါတ်နှင့် အတည်ပြုပင်နံပါတ် မကိုက်ညီပါ',
  });

/**
 * The road of a forgotten password, ending on the PIN pad. No request takes the PIN chosen here, so no state leads to
 * this screen: the gate in front of payslips has a road of its own.
 */
export function CtrlForgotPin() {
  const pin = ref('');
  /** The pads have taken the page's place. */
  const isHide = ref(false);
  onScopeDispose(() => (pin.value = ''));

  // A pad also closes when another screen takes over.
  const visit = current.value;
  const isHere = () => current.value === visit;
  const ask = async (type: PinOptions['type']) =>
    isHere() ? (await askPin({ type, animation: 'FADE_IN_OUT' })).pin : null;

  /** False when the user goes back to choose another one. */
  async function isConfirmed(): Promise<boolean> {
    for (let again = await ask('PIN_CONFIRM'); again; again = await ask('PIN_CONFIRM')) {
      if (again === pin.value) return true;
      await alert(mismatch());
    }
    return false;
  }

  async function choosePin(): Promise<void> {
    isHide.value = true;
    do pin.value = (await ask('PIN_CREATE')) ?? '';
    while (pin.value && !(await isConfirmed()));
    if (isHere()) await gotoPreviousScreen();
  }

  const recovery = useRecovery({
    steps: { ...fromUserToCode, done: null },
    office: credentialOffice('pin'),
    hasQuietCaptcha: true,
    words: {
      name: () => builtInText('ForgotPin'),
      refusalTitle: step => (step === 'method' ? builtInText('Result') : undefined),
      linkSent: () => builtInText('PleaseCheckYourEmail'),
    },
    // Not waited for: the spinner would lie over the pads.
    proven: () => void choosePin(),
    leave: () => goto('goLogin'),
  });

  return { recovery, pin, isHide };
}
