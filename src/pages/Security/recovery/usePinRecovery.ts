/*
 * Sets up the recovery of a signed-in user's PIN. It starts at the choice of method, since the
 * policy already brings the channels or questions.
 */
import { builtInText } from '@/texts';
import { readMethods } from './methods';
import { pinOffice, type PinPolicy } from './pinOffice';
import { newPin } from './secretKinds';
import { useRecovery } from './useRecovery';

/** The way to a new PIN, within the gate that asks for it. */
export function usePinRecovery({ policy, leave }: { policy: PinPolicy; leave(): unknown }) {
  // Back from the code leads to the method, not to the captcha.
  const recovery = useRecovery({
    steps: { method: null, secondCaptcha: 'method', code: 'method', secret: null, done: null },
    office: pinOffice(policy),
    secret: newPin,
    words: { refusalTitle: () => builtInText('Result') },
    leave,
  });
  const { type, questionDetail, choiceDetail } = policy;
  // Until this call there are no choices, which isStuck would take for a user who cannot prove
  // himself.
  recovery.offer(readMethods(type, type === 'QUESTION' ? questionDetail : choiceDetail));
  return recovery;
}
