import type { BiometricProblem } from '../biometrics';
import type { ConnectionType } from '../network';
import type { PermissionKind, PermissionState } from '../permissions';
import type { LocationMode, ServerTrustMode } from '../phoneServices';
import type { Call } from './bridge';

export type PhoneKind = 'android' | 'ios' | 'huawei';

/** How the phone behaves. Set what a test needs before the page loads, or change it at any moment. */
export interface PhoneRecord {
  version: string;
  build: string;
  systemVersion: string;
  uuid: string;
  permissions: Record<PermissionKind, PermissionState>;
  /** Of the photos, an iPhone's user lets the app see only some, and no album. */
  picksPhotos: boolean;
  /** What the user answers when the phone asks for a permission. */
  answers: Record<PermissionKind, PermissionState>;
  /** Null: none to be had, as in a basement. */
  position: { latitude: number; longitude: number; accuracy: number } | null;
  isMocked: boolean;
  locationMode: LocationMode;
  connection: ConnectionType;
  /** The text before the camera; null when the user gives up. */
  scan: string | null;
  /** The address of the picture that the user takes or picks; null when the user gives up. */
  picture: string | null;
  /** What stands against a scan of finger or face; null for a good one. */
  biometrics: BiometricProblem | null;
  pushToken: string;
  badge: number;
  /** Whether the back office's certificate is one of those packaged with the app. */
  certificateIsPackaged: boolean;
  serverTrust: { mode: ServerTrustMode };
  /** An app for every file, or for none. */
  opensFiles: boolean;
  /** An iPhone shows a file in the app itself; whether its user reads on until `closeFile`. */
  readsFiles: boolean;
  launchLink: string | null;
}

export interface SimulatedPhone extends PhoneRecord {
  kind: PhoneKind;
  /** Every call of a service, oldest first. */
  log: Call[];
  pause(): void;
  resume(): void;
  backKey(): void;
  openLink(address: string): void;
  /** `tapped`: the user opens the notification; otherwise it comes while the app is open. */
  receivePush(data: Record<string, string>, tapped?: boolean): void;
  closeFile(): void;
  offline(): void;
  online(connection?: ConnectionType): void;
  /** Height in pixels; 0 hides it. */
  keyboard(height: number): void;
}
