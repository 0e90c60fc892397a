import { isPhone, platform } from './platform';

/** Whether the page reaches up to the screen's edge. Under older web views an Android keeps it below the bar, which is white. */
export function isUnderStatusBar(): boolean {
  const probe = document.createElement('div');
  probe.style.paddingTop = 'env(safe-area-inset-top)';
  document.body.append(probe);
  const inset = parseFloat(getComputedStyle(probe).paddingTop);
  probe.remove();
  return inset > 0;
}

/** Draws the status bar over the page, with light text. */
export async function overlayStatusBar(): Promise<void> {
  if (!isPhone()) return;
  const { StatusBar, Style } = await import('@capacitor/status-bar');
  await StatusBar.setOverlaysWebView({ overlay: true });
  await StatusBar.setStyle({ style: platform() === 'ios' || isUnderStatusBar() ? Style.Dark : Style.Light });
}

/** Puts the status bar above the page, with dark text on the given colour. */
export async function plainStatusBar(colour = '#ffffff'): Promise<void> {
  if (!isPhone()) return;
  const { StatusBar, Style } = await import('@capacitor/status-bar');
  // The colour comes first, since an iPhone's bar would come up black.
  await StatusBar.setBackgroundColor({ color: colour });
  await StatusBar.setOverlaysWebView({ overlay: false });
  await StatusBar.setStyle({ style: Style.Light });
}

export async function showStatusBar(shown: boolean): Promise<void> {
  if (!isPhone()) return;
  const { StatusBar } = await import('@capacitor/status-bar');
  await (shown ? StatusBar.show() : StatusBar.hide());
}
