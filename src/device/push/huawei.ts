import type { Stop } from '../plugins';
import type { PushData, PushHandlers } from '../push';

/** What opened the app: a notification with its extra data, or a link. */
export interface Opening {
  extras?: PushData;
  uriPage?: string;
}

/** What the maker's plugin puts on the window. Only a build with the settings of a Huawei project has it. */
export interface HuaweiPlugin {
  HmsPush: {
    /** Empty on older phones, which send the token as an event instead. */
    getToken(scope: string): Promise<string>;
    getInitialNotification(): Promise<Opening>;
  };
  HmsPushEvent: {
    onTokenReceived(run: (event: { token: string }) => void): void;
    onNotificationOpenedApp(run: (opening: Opening) => void): void;
  };
}

export function start(handlers: PushHandlers): Stop {
  const page = globalThis as Partial<HuaweiPlugin>;
  let isStopped = false;
  const tellToken = (token: string) => token && !isStopped && handlers.token(token);
  const tellOpening = ({ extras, uriPage }: Opening) =>
    extras && !uriPage && !isStopped && handlers.message(extras, true);

  function bind(): void {
    const { HmsPush, HmsPushEvent } = page;
    if (!HmsPush || !HmsPushEvent) return;
    HmsPushEvent.onTokenReceived(({ token }) => tellToken(token));
    HmsPushEvent.onNotificationOpenedApp(tellOpening);
    HmsPush.getToken('HCM').then(tellToken, () => undefined);
    HmsPush.getInitialNotification().then(tellOpening, () => undefined);
  }

  // Plugins of this older kind arrive after the page's own scripts; a late listener is told too.
  if (page.HmsPush) bind();
  else document.addEventListener('deviceready', bind, { once: true });
  return () => void (isStopped = true);
}
