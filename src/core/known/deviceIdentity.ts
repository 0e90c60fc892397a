import { AppRoot } from '@/AppRoot';
import { recall, remember } from '@/device/pageMemory';
import { deviceInfo, type DeviceInformation } from '@/device/platform';

/** What the back office is told about this device; empty in a browser but for the app's version. */
export async function getInfomationDevice(): Promise<DeviceInformation & { AppVersion?: string }> {
  const AppVersion = AppRoot.VersionPublish;
  return { ...(await deviceInfo()), ...(AppVersion && { AppVersion }) };
}

/** Stands for the device where it has no id of its own. */
function getBrowserUUID(): string {
  const known = recall('uuid');
  if (known) return known;
  const uuid = randomUUID();
  remember('uuid', uuid);
  return uuid;
}

/** Works also on pages that came without encryption, where the browser's own generator is missing. */
function randomUUID(): string {
  const bytes = crypto.getRandomValues(new Uint8Array(16));
  bytes[6] = (bytes[6]! & 0x0f) | 0x40;
  bytes[8] = (bytes[8]! & 0x3f) | 0x80;
  const digits = Array.from(bytes, byte => byte.toString(16).padStart(2, '0')).join('');
  return digits.replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-');
}

/** The device's own id, or the one this browser was given. */
export async function deviceId(): Promise<string> {
  return (await deviceInfo()).uuid || getBrowserUUID();
}
