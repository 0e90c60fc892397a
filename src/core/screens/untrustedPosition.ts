import { onResume } from '@/device/appLife';
import { currentPosition } from '@/device/position';
import { resourceText } from '@/texts';
import { alert, openDialogs } from './dialogs';

/**
 * Says that another app makes up the position. There is nothing to agree to, so the warning has no button: it goes once
 * the user comes back to the app with a real position, and `then` runs.
 */
export async function showUntrustedPosition(then?: () => unknown): Promise<void> {
  const message = resourceText('RestrictionsUntrustedGPS');
  const stop = onResume(async () => {
    const position = await currentPosition().catch(() => undefined);
    const warning = openDialogs.find(({ content }) => content.kind === 'alert' && content.message === message);
    if (!warning || !position || position.isMocked) return;
    warning.settle();
    then?.();
  });
  await alert(message, { title: resourceText('Warning'), buttons: [] }).finally(stop);
}
