import { createApp, h, ref, Transition } from 'vue';
import { closePopups } from '@/core/popups';
import type { PasscodeOptions } from './options';
import PasscodePad from './PasscodePad.vue';

export { PasscodeRefusal, type PasscodeOptions } from './options';

/**
 * Covers the screen with the number pad until a passcode has passed the check, and resolves with what the check made of
 * it; with nothing when the user leaves the pad. It takes the place of an earlier pad.
 */
export function askPasscode<T>(options: PasscodeOptions<T>): Promise<T | undefined> {
  closePopups('sheet');
  return new Promise(resolve => {
    const place = document.body.appendChild(document.createElement('div'));
    const isOpen = ref(true);
    const onSettle = (result?: unknown) => {
      isOpen.value = false;
      resolve(result as T | undefined);
    };
    const onAfterLeave = () => {
      pad.unmount();
      place.remove();
    };
    const pad = createApp(() =>
      h(Transition, { name: 'layer', appear: true, onAfterLeave }, () => (isOpen.value ? h(PasscodePad, { ...options, onSettle }) : undefined)),
    );
    pad.mount(place);
  });
}
