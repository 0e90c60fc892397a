import { builtInText } from '@/texts';
import { confirm } from './dialogs';
import { current } from './navigation';

let isAsking = false;

/** Asked before a tab or a tapped push message leads away from a form, with all that was typed there. */
export async function mayLeave(): Promise<boolean> {
  const { state, params, isSent } = current.value ?? {};
  // Who decides on a request has entered nothing.
  if (!state?.form || isSent || params?.params?.isEssApproval) return true;
  // One question is enough, however many messages are tapped: the newest is followed.
  if (isAsking) return false;
  isAsking = true;
  try {
    return await confirm(builtInText('ConfirmOpenNotification'), { title: builtInText('Warning') });
  } finally {
    isAsking = false;
  }
}
