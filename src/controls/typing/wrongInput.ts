import { nextTick } from 'vue';
import { showSystemMessage } from '@/core/screens/dialogs';
import { hasMouse } from '@/device/mouse';
import { resourceText } from '@/texts';
import { leaveInput } from './leaveInput';

/**
 * Ends the typing. While an input within the element holds a text that it cannot read, says so and leads there: what
 * is sent then would lack what the user sees.
 */
export async function refuseWrongInput(within: ParentNode): Promise<boolean> {
  leaveInput();
  await nextTick();
  const wrong = within.querySelector<HTMLElement>('[data-unreadable]');
  if (!wrong) return false;
  await showSystemMessage('E', resourceText('InvalidFormat'));
  wrong.scrollIntoView({ behavior: 'smooth', block: 'center' });
  // On a phone, the keyboard would rise.
  if (hasMouse()) wrong.focus({ preventScroll: true });
  return true;
}
