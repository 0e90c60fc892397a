import { FCM } from '@capacitor-community/fcm';
import { PushNotifications } from '@capacitor/push-notifications';
import { permissionState, requestPermission } from '../permissions';
import { platform } from '../platform';
import { hasPlugin, listening, type Stop } from '../plugins';
import type { PushHandlers } from '../push';

export function start(handlers: PushHandlers): Stop {
  // Apple's own token means nothing to the back office, which sends through Google.
  const tellToken = async (given: string) =>
    handlers.token(platform() === 'ios' && hasPlugin('FCM') ? (await FCM.getToken()).token : given);
  const stops = [
    PushNotifications.addListener('registration', ({ value }) => void tellToken(value).catch(() => undefined)),
    PushNotifications.addListener('pushNotificationReceived', ({ data }) => handlers.message(data ?? {}, false)),
    PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
      handlers.message(notification.data ?? {}, true),
    ),
  ].map(listening);
  void register().catch(() => undefined);
  return () => stops.forEach(stop => stop());
}

async function register(): Promise<void> {
  if (platform() === 'android') {
    await PushNotifications.createChannel({
      id: 'notification_android_channel_id',
      name: 'Default',
      // No sound is named, so the phone's own plays: the plugin takes any name for a file of the app, even "default".
      vibration: true,
      lights: true,
      lightColor: '#ffffff',
      importance: 4,
      visibility: 1,
    });
  }
  // Android 13 and iOS show nothing before the user agreed.
  if ((await permissionState('notifications')) !== 'granted') await requestPermission('notifications');
  await PushNotifications.register();
}
