/*
 * Answers the push plugins' calls from the phone's record, giving the same token whichever way it
 * is asked for. The bridge's services take their permission answers from the two functions passed
 * in, while Huawei's plugin keeps its listeners and first opening in a closure.
 */
import type { PermissionKind } from '../permissions';
import type { PushData } from '../push';
import type { HuaweiPlugin, Opening } from '../push/huawei';
import type { SimulatedPhone } from './phone';
import type { Service, Tell } from './bridge';

type Ask = (kind: PermissionKind) => string;

export function push(phone: SimulatedPhone, tell: Tell, state: Ask, ask: Ask): Record<string, Service> {
  const nothing = () => undefined;
  return {
    PushNotifications: {
      createChannel: nothing,
      checkPermissions: () => ({ receive: state('notifications') }),
      requestPermissions: () => ({ receive: ask('notifications') }),
      // The token travels as a `registration` event and not as a field of the reply.
      register: () => tell('PushNotifications', 'registration', { value: phone.pushToken }),
      removeAllDeliveredNotifications: nothing,
    },
    FCM: { getToken: () => ({ token: phone.pushToken }), subscribeTo: nothing, unsubscribeFrom: nothing },
  };
}

/** Huawei's plugin stands on the window, not behind the bridge. Gives back the way to tap a notification. */
export function addHuaweiPush(phone: SimulatedPhone): (data: PushData) => void {
  const listeners: ((opening: Opening) => void)[] = [];
  let first: Opening = {};
  Object.assign(window, {
    HmsPush: { getToken: async () => phone.pushToken, getInitialNotification: async () => first },
    HmsPushEvent: { onTokenReceived: () => undefined, onNotificationOpenedApp: run => listeners.push(run) },
  } satisfies HuaweiPlugin);
  return extras => {
    // A tap before anyone listens is kept for `getInitialNotification`, a later one replacing it.
    // Once there is a listener, taps go to the listeners and `first` stays as it was.
    if (listeners.length === 0) first = { extras };
    for (const run of listeners) run({ extras });
  };
}
