import { isPhone } from './platform';
import { newTab, openTab } from './windows/tab';
import type { AppWindow, WindowOptions } from './windows/window';

export type * from './windows/window';

/** Shows a web page inside the app. A browser shows it in a frame, or, over no part of the page, in a tab of its own. */
export async function openWindow(address: string, options: WindowOptions = {}): Promise<AppWindow> {
  if (isPhone()) return (await import('./windows/native')).openNativeWindow(address, options);
  const { over } = options;
  return over ? (await import('./windows/frame')).openFrame(address, { ...options, over }) : openTab(address, options);
}

/** Leaves the app for the phone's own browser; in a browser, opens another tab. False when that was not allowed. */
export async function openSystemBrowser(address: string): Promise<boolean> {
  if (!isPhone()) return !!newTab(address);
  const { AppLauncher } = await import('@capacitor/app-launcher');
  return (await AppLauncher.openUrl({ url: address })).completed;
}
