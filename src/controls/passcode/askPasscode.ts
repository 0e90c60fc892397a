import { askAbove } from '@/controls/popup/askAbove';
import { closePopups } from '@/core/screens/popups';
import type { PasscodeOptions } from './options';
import PasscodePad from './PasscodePad.vue';

export { PasscodeRefusal, type PasscodeOptions } from './options';

/**
 * Covers the screen with the number pad until a passcode has passed the check, and resolves with what the check made of
 * it; with nothing when the user leaves the pad. It takes the place of an earlier pad.
 */
export function askPasscode<T>(options: PasscodeOptions<T>): Promise<T | undefined> {
  closePopups('sheet');
  return askAbove<T>(PasscodePad, { ...options });
}
