import { askAbove } from '@/controls/popup/askAbove';
import { closePopups } from '@/core/screens/popups';
import { goto } from '@/core/screens/navigation';
import { builtInText } from '@/texts';
import type { PasscodeOptions } from './options';
import PasscodePad from './PasscodePad.vue';

export { PasscodeRefusal } from './options';

/**
 * Covers the screen with the number pad until a passcode has passed the check, and resolves with what the check made of
 * it; with nothing when the user leaves the pad. It takes the place of an earlier pad. `canForgot` offers the way to a
 * new passcode.
 */
export function askPasscode<T>({
  canForgot,
  ...options
}: PasscodeOptions<T> & { canForgot?: boolean }): Promise<T | undefined> {
  closePopups('sheet');
  const forgot = canForgot
    ? { text: builtInText('ForgotPasscode'), follow: () => void goto('goForgotPasscode') }
    : options.forgot;
  return askAbove<T>(PasscodePad, { ...options, forgot });
}
