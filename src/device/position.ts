import type { PermissionStatus } from '@capacitor/geolocation';
import { isPhone, platform } from './platform';
import { hasPlugin } from './plugins';
import type { LocationMode } from './phoneServices';

export interface Position {
  latitude: number;
  longitude: number;
  /** Radius in metres. */
  accuracy: number;
  /** Made up by another app instead of measured. */
  isMocked: boolean;
  timestamp: number;
}

interface PositionOptions {
  timeout?: number;
  maximumAge?: number;
}

function pagePosition(options: PositionOptions): Promise<GeolocationPosition> {
  return new Promise((resolve, reject) => {
    if (!navigator.geolocation) reject(new Error('No position here'));
    else navigator.geolocation.getCurrentPosition(resolve, reject, { enableHighAccuracy: true, ...options });
  });
}

async function phonePosition(options: PositionOptions) {
  const { Geolocation } = await import('@capacitor/geolocation');
  // Android asks for the exact one at every fix. Refused for good, that question only interrupts the app for a moment.
  const { location, coarseLocation } = await Geolocation.checkPermissions().catch(() => ({}) as PermissionStatus);
  const enableHighAccuracy = location !== 'denied' || coarseLocation !== 'granted';
  // Phones without Google services answer through the system's own location service.
  return Geolocation.getCurrentPosition({ enableHighAccuracy, enableLocationFallback: true, ...options });
}

/** Some phones never answer, whatever time they were given. Without any, the plugin waits for 10 s by itself. */
function withinTime<Answer>(answer: Promise<Answer>, { timeout = 10_000 }: PositionOptions): Promise<Answer> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error('No answer')), timeout + 5000);
    answer.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}

export async function currentPosition(options: PositionOptions = {}): Promise<Position> {
  const asked = isPhone() ? withinTime(phonePosition(options), options) : pagePosition(options);
  const { coords, timestamp } = await asked;
  const { latitude, longitude, accuracy } = coords;
  return { latitude, longitude, accuracy, isMocked: await isPositionMocked(), timestamp };
}

/** Whether the phone's last position was made up; false where it cannot tell. */
export async function isPositionMocked(): Promise<boolean> {
  if (!hasPlugin('PhoneServices', 'isPositionMocked')) return false;
  const { PhoneServices } = await import('./phoneServices');
  return PhoneServices.isPositionMocked().then(
    ({ mocked }) => mocked,
    () => false,
  );
}

/** Only Android has modes; elsewhere, and where the phone does not tell, the best one is taken for granted. */
export async function locationMode(): Promise<LocationMode> {
  if (platform() !== 'android' || !hasPlugin('PhoneServices', 'locationMode')) return 'highAccuracy';
  const { PhoneServices } = await import('./phoneServices');
  return (await PhoneServices.locationMode()).mode;
}
