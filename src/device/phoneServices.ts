import { registerPlugin, type PermissionState } from '@capacitor/core';

export type LocationMode = 'highAccuracy' | 'batterySaving' | 'deviceOnly' | 'off';
export type ServerTrustMode = 'pinned' | 'default';

/** Our own native part, for what the published plugins leave out. A phone may offer some of it, or nothing. */
interface PhoneServicesPlugin {
  /** Android: which maker's services are installed and usable. */
  mobileServices(): Promise<{ google: boolean; huawei: boolean }>;
  /** Android: how the phone finds its position. */
  locationMode(): Promise<{ mode: LocationMode }>;
  /** Android: whether the last known position came from an app that makes positions up. */
  isPositionMocked(): Promise<{ mocked: boolean }>;
  /**
   * Which certificates the native HTTP client accepts from now on for pinned requests: only those packaged with the
   * app (the server's own or its issuer's), or all that the phone trusts. Refused or absent without packaged ones.
   */
  setServerTrust(options: { mode: ServerTrustMode }): Promise<void>;
  /** Android: whether the app may save files to the shared storage. From version 13 on it always may. */
  storagePermission(options: { request: boolean }): Promise<{ state: PermissionState }>;
  /** Android: makes the gallery see a file. */
  indexFile(options: { path: string }): Promise<void>;
}

export const PhoneServices = registerPlugin<PhoneServicesPlugin>('PhoneServices');
