/*
 * Gathers what the device tells of itself and what AppRoot holds of session, language and version
 * into one flat set of request fields. The three device lookups run side by side, and one
 * rejection rejects the whole. AppRoot is read after they settle, so its values are those of that
 * moment.
 */
import { AppRoot } from '@/AppRoot';
import { mobileServices } from '@/device/platform';
import { deviceId, getInfomationDevice } from '../known/deviceIdentity';
import type { Fields } from '../office/backOffice';
import './push';
import './rememberedSignIn';
import './version';

/** The fields of the request that asks who is signed in. The back office notes device and push token from each. */
export async function sessionFields(fromLogin: boolean): Promise<Fields> {
  const [device, uuid, { isGmsAvailable, isHmsAvailable }] = await Promise.all([
    getInfomationDevice(),
    deviceId(),
    mobileServices(),
  ]);
  // Spreading `false` adds no field. Where both services are present, HMS wins.
  return {
    cmd: 'GetSecurityDetail',
    mode: 'MB',
    ...(fromLogin && { Action: 'MBLogin' }),
    IsRemember: AppRoot.autoLogin,
    ...((isGmsAvailable || isHmsAvailable) && { MobileService: isHmsAvailable ? 'HMS' : 'GMS' }),
    Platform: device.platform,
    OSVersion: device.version,
    AppVersion: device.AppVersion,
    Model: device.model,
    UUID: uuid,
    DeviceInfo: JSON.stringify(device),
    NewVersion: AppRoot.NewVersionAvailable ? 'Y' : 'N',
    MLang: AppRoot.IsLocal,
    NotificationsTokenID: AppRoot.PushNotifications.token,
  };
}
