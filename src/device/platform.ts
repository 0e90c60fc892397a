import { hasPlugin } from './plugins';

type Platform = 'android' | 'ios' | 'web';

interface Shell {
  androidBridge?: unknown;
  webkit?: { messageHandlers?: { bridge?: unknown } };
}

/** Asked by every layer from the first moment on, so it needs no library. */
export function platform(): Platform {
  const shell = globalThis as Shell;
  if (shell.androidBridge) return 'android';
  return shell.webkit?.messageHandlers?.bridge ? 'ios' : 'web';
}

export function isPhone(): boolean {
  return platform() !== 'web';
}

/** Goes to the back office as it stands, which knows the members by these names. */
export interface DeviceInformation {
  platform?: 'Android' | 'iOS';
  version?: string;
  model?: string;
  uuid?: string;
  manufacturer?: string;
  isVirtual?: boolean;
}

export async function deviceInfo(): Promise<DeviceInformation> {
  if (!isPhone()) return {};
  const { Device } = await import('@capacitor/device');
  const [info, id] = await Promise.all([Device.getInfo(), Device.getId()]);
  return {
    platform: platform() === 'ios' ? 'iOS' : 'Android',
    version: info.osVersion,
    model: info.model,
    uuid: id.identifier,
    manufacturer: info.manufacturer,
    isVirtual: info.isVirtual,
  };
}

/** Null in a browser, where nothing is installed. */
export async function appVersion(): Promise<{ version: string; build: string } | null> {
  if (!isPhone()) return null;
  const { App } = await import('@capacitor/app');
  const { version, build } = await App.getInfo();
  return { version, build };
}

interface MobileServices {
  isGmsAvailable: boolean;
  isHmsAvailable: boolean;
}

/** Never both: a phone that has Google's services uses them. */
export async function mobileServices(): Promise<MobileServices> {
  if (platform() === 'ios') return { isGmsAvailable: true, isHmsAvailable: false };
  if (!hasPlugin('PhoneServices')) return { isGmsAvailable: false, isHmsAvailable: false };
  const { PhoneServices } = await import('./phoneServices');
  const { google, huawei } = await PhoneServices.mobileServices().catch(() => ({ google: false, huawei: false }));
  return { isGmsAvailable: google, isHmsAvailable: huawei && !google };
}
