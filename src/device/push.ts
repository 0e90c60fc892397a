import { mobileServices } from './platform';
import { hasPlugin, type Stop } from './plugins';

/** The fields that the back office put into a message, as they came. */
export type PushData = Record<string, string>;

export interface PushHandlers {
  /** The address of this phone at the push service; told again whenever it changes. */
  token(token: string): void;
  /** `tapped`: the user opened the notification; otherwise the message came while the app was open. */
  message(data: PushData, tapped: boolean): void;
}

type Maker = 'google' | 'huawei' | null;

async function maker(): Promise<Maker> {
  const { isGmsAvailable, isHmsAvailable } = await mobileServices();
  if (isGmsAvailable && hasPlugin('PushNotifications')) return 'google';
  return isHmsAvailable ? 'huawei' : null;
}

/** Binds the app to the push service of the phone's maker; nothing happens where there is none. */
export function startPush(handlers: PushHandlers): Stop {
  let stopped = false;
  let stop: Stop = () => undefined;
  void maker().then(async found => {
    if (!found || stopped) return;
    const services = found === 'google' ? await import('./push/google') : await import('./push/huawei');
    stop = services.start(handlers);
    if (stopped) stop();
  });
  return () => {
    stopped = true;
    stop();
  };
}

export async function joinTopic(topic: string): Promise<void> {
  if ((await maker()) !== 'google' || !hasPlugin('FCM')) return;
  const { FCM } = await import('@capacitor-community/fcm');
  await FCM.subscribeTo({ topic });
}

export async function leaveTopic(topic: string): Promise<void> {
  if ((await maker()) !== 'google' || !hasPlugin('FCM')) return;
  const { FCM } = await import('@capacitor-community/fcm');
  await FCM.unsubscribeFrom({ topic });
}

/** Takes the app's notifications out of the phone's list. */
export async function clearShownNotifications(): Promise<void> {
  if (!hasPlugin('PushNotifications')) return;
  const { PushNotifications } = await import('@capacitor/push-notifications');
  await PushNotifications.removeAllDeliveredNotifications();
}
