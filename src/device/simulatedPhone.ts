import { addBridge } from './simulatedPhone/bridge';
import type { PhoneKind, PhoneRecord, SimulatedPhone } from './simulatedPhone/phone';
import { addHuaweiPush } from './simulatedPhone/push';
import { services } from './simulatedPhone/services';
import type { ConnectionType } from './network';
import type { PermissionKind } from './permissions';

export type * from './simulatedPhone/phone';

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
    // At the sandbox's head office.
    position: { latitude: 13.7237, longitude: 100.5285, accuracy: 8 },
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
