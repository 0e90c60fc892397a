import { addBridge, type Call } from './simulatedPhone/bridge';
import { addHuaweiPush } from './simulatedPhone/push';
import { services } from './simulatedPhone/services';
import type { BiometricProblem } from './biometrics';
import type { ConnectionType } from './network';
import type { PermissionKind, PermissionState } from './permissions';
import type { LocationMode, ServerTrustMode } from './phoneServices';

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
  /** Null: none to be had, as with location services switched off. */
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

const everything = <T>(value: T): Record<PermissionKind, T> => ({
  camera: value,
  photos: value,
  storage: value,
  location: value,
  notifications: value,
});

function newPhone(kind: PhoneKind): PhoneRecord {
  return {
    version: '9.0.0',
    build: '90000',
    systemVersion: kind === 'ios' ? '18.1' : '14',
    uuid: `simulated-${kind}`,
    permissions: everything('notAsked'),
    picksPhotos: false,
    answers: everything('granted'),
    position: { latitude: 13.7563, longitude: 100.5018, accuracy: 8 },
    isMocked: false,
    locationMode: 'highAccuracy',
    connection: 'wifi',
    scan: null,
    picture: null,
    biometrics: null,
    pushToken: `push-token-${kind}`,
    badge: 0,
    certificateIsPackaged: true,
    serverTrust: { mode: 'default' },
    opensFiles: true,
    readsFiles: false,
    launchLink: null,
  };
}

const memory = 'simulatedPhone';

declare global {
  interface Window {
    simulatedPhone?: Partial<PhoneRecord> | SimulatedPhone;
  }
}

/** The kind that the address asks for, or the one this tab already is. */
function askedKind(): PhoneKind | null {
  const asked =
    new URLSearchParams(location.search).get('phone') ?? JSON.parse(sessionStorage.getItem(memory) ?? '{}').kind;
  return asked === 'android' || asked === 'ios' || asked === 'huawei' ? asked : null;
}

/** Makes this page run as on a phone. To be called before any other part of the device layer. */
export function startSimulatedPhone(kind = askedKind()): SimulatedPhone | null {
  if (!kind) return null;
  const before = JSON.parse(sessionStorage.getItem(memory) ?? '{}');
  const phone = {
    ...newPhone(kind),
    ...(before.kind === kind && before),
    ...window.simulatedPhone,
    kind,
    log: [],
  } as SimulatedPhone;
  const tell = addBridge(kind === 'ios' ? 'ios' : 'android', phone.log, tell => services(phone, tell));
  const tapHuaweiPush = kind === 'huawei' && addHuaweiPush(phone);
  const network = () =>
    tell('Network', 'networkStatusChange', {
      connected: phone.connection !== 'none',
      connectionType: phone.connection,
    });
  Object.assign(phone, {
    pause: () => tell('App', 'pause'),
    resume: () => tell('App', 'resume'),
    backKey: () => tell('App', 'backButton', { canGoBack: false }),
    openLink: (url: string) => tell('App', 'appUrlOpen', { url }),
    receivePush(data: Record<string, string>, tapped = false) {
      if (tapHuaweiPush) tapHuaweiPush(data);
      else if (tapped)
        tell('PushNotifications', 'pushNotificationActionPerformed', {
          actionId: 'tap',
          notification: { id: '1', data },
        });
      else tell('PushNotifications', 'pushNotificationReceived', { id: '1', data });
    },
    offline() {
      phone.connection = 'none';
      network();
    },
    online(connection: ConnectionType = 'wifi') {
      phone.connection = connection;
      network();
    },
    keyboard(height: number) {
      if (height > 0) tell('Keyboard', 'keyboardWillShow', { keyboardHeight: height });
      else tell('Keyboard', 'keyboardWillHide');
    },
  } satisfies Partial<SimulatedPhone>);
  window.simulatedPhone = phone;
  // A phone does not forget what it was told because the app starts again.
  addEventListener('pagehide', () =>
    sessionStorage.setItem(memory, JSON.stringify({ ...phone, log: undefined, launchLink: null })),
  );
  return phone;
}
