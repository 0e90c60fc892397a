import { isPhone, platform } from './platform';
import { listening, type Stop } from './plugins';

const none: Stop = () => undefined;

export function onPause(run: () => void): Stop {
  return isPhone() ? listening(import('@capacitor/app').then(({ App }) => App.addListener('pause', run))) : none;
}

export function onResume(run: () => void): Stop {
  return isPhone() ? listening(import('@capacitor/app').then(({ App }) => App.addListener('resume', run))) : none;
}

/** The phone's Back key. Once listened to, it does nothing of its own any more. */
export function onBackKey(run: () => void): Stop {
  return isPhone() ? listening(import('@capacitor/app').then(({ App }) => App.addListener('backButton', run))) : none;
}

const launchSeen = 'launchLinkSeen';

/** iOS tells the link that started the app like any other; Android keeps it, also for a page loaded again. */
async function launchLink(): Promise<string | undefined> {
  if (platform() !== 'android' || sessionStorage.getItem(launchSeen)) return undefined;
  sessionStorage.setItem(launchSeen, '1');
  const { App } = await import('@capacitor/app');
  return (await App.getLaunchUrl())?.url;
}

/** Tells the links that open the app, the one that started it included. */
export function onLink(open: (link: URL) => void): Stop {
  if (!isPhone()) return none;
  void launchLink().then(link => link && open(new URL(link)));
  return listening(
    import('@capacitor/app').then(({ App }) => App.addListener('appUrlOpen', ({ url }) => open(new URL(url)))),
  );
}

/** False where an app cannot send itself away; only Android lets it. */
export async function moveToBackground(): Promise<boolean> {
  if (platform() !== 'android') return false;
  const { App } = await import('@capacitor/app');
  return App.minimizeApp().then(
    () => true,
    () => false,
  );
}

export async function exitApp(): Promise<void> {
  if (platform() !== 'android') return;
  const { App } = await import('@capacitor/app');
  await App.exitApp();
}
