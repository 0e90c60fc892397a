import { openSystemBrowser } from '@/device/windows';
import { confirm } from './dialogs';

/**
 * Opens an address beside the app. Where the browser wants a tap for that, as it does some seconds after the last one,
 * the user is asked for one: `name` says what for, `action` what the button does. False when he would rather not.
 */
export async function openInTab(address: string, name: string, action: string): Promise<boolean> {
  while (!(await openSystemBrowser(address))) {
    if (!(await confirm(name, { title: action, ok: action }))) return false;
  }
  return true;
}
