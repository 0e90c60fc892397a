import type { PermissionKind } from '../permissions';
import type { SimulatedPhone } from '../simulatedPhone';
import type { Service, Tell } from './bridge';

type Ask = (kind: PermissionKind) => string;

export function push(phone: SimulatedPhone, tell: Tell, state: Ask, ask: Ask): Record<string, Service> {
  const nothing = () => undefined;
  return {
    ...(phone.kind === 'huawei' && {
      HuaweiPush: { requestToken: () => tell('HuaweiPush', 'token', { token: phone.pushToken }) },
    }),
    PushNotifications: {
      createChannel: nothing,
      checkPermissions: () => ({ receive: state('notifications') }),
      requestPermissions: () => ({ receive: ask('notifications') }),
      register: () => tell('PushNotifications', 'registration', { value: phone.pushToken }),
      removeAllDeliveredNotifications: nothing,
    },
    FCM: { getToken: () => ({ token: phone.pushToken }), subscribeTo: nothing, unsubscribeFrom: nothing },
  };
}
