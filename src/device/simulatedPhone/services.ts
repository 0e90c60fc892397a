/*
 * Builds the table from plugin names to the functions that answer for them. Answers are read from
 * the phone's record at the time of the call, so a test can change the record between two calls.
 * Some calls write back to it: a permission request, the badge and the server trust. What the
 * record rules out is thrown as a refusal with the code that the plugin's callers look at, and
 * larger plugins are answered by services built elsewhere.
 */
import type { PermissionKind, PermissionState } from '../permissions';
import type { SimulatedPhone } from './phone';
import { refusal, type Service, type Tell } from './bridge';
import { database } from './database';
import { cookies, http } from './http';
import { files, fileOpener, fileTransfer } from './files';
import { windows } from './windows';
import { keyStore } from './keyStore';
import { push } from './push';

/**
 * The plugins know fewer states than the record: both lasting refusals read as `denied`, and a
 * grant for while the app is in use reads as a full one.
 */
const pluginStates: Record<PermissionState, string> = {
  notAsked: 'prompt',
  granted: 'granted',
  whileInUse: 'granted',
  refused: 'denied',
  refusedForEver: 'denied',
  refusedOnce: 'prompt-with-rationale',
};

const problemCodes = {
  notAllowed: 'biometryNotAvailable',
  notEnrolled: 'biometryNotEnrolled',
  noHardware: 'biometryNotAvailable',
  lockedOut: 'biometryLockout',
  other: 'userCancel',
};

/** Answers as the plugins' native halves do, from what the phone's record says. */
export function services(phone: SimulatedPhone, tell: Tell): Record<string, Service> {
  // Puts the question to the simulated user and records his answer, so that later checks see it. A
  // grant or a refusal for ever stands without asking again: `refusedOnce` with the answer
  // `granted` becomes `granted`, but `refusedForEver` stays and gives `denied`.
  const ask = (kind: PermissionKind) => {
    const state = phone.permissions[kind];
    if (state !== 'granted' && state !== 'whileInUse' && state !== 'refusedForEver')
      phone.permissions[kind] = phone.answers[kind];
    return pluginStates[phone.permissions[kind]];
  };
  // Reads without asking, so a mere check leaves the record as it is.
  const state = (kind: PermissionKind) => pluginStates[phone.permissions[kind]];
  const nothing = () => undefined;
  // Only a granted access to photos can be narrowed to `limited`; a refusal passes unchanged, and
  // so does any other kind.
  const seen = (kind: PermissionKind, state: string) =>
    kind === 'photos' && state === 'granted' && phone.picksPhotos ? 'limited' : state;
  const needAlbums = () => {
    if (phone.picksPhotos) throw refusal('Access to photos not allowed by user', 'accessDenied');
  };

  /** Neither a position nor a permission can be asked for while location is switched off. */
  const needLocation = () => {
    if (phone.locationMode === 'off') throw refusal('Location services are not enabled.', 'OS-PLUG-GLOC-0007');
  };
  // The order decides which code a caller sees when several things are wrong: a missing permission
  // comes before switched-off location, and that before a position that cannot be had. The
  // permission is only read here, never asked for.
  const position = () => {
    if (state('location') !== 'granted') throw refusal('Location permission request was denied.', 'OS-PLUG-GLOC-0003');
    needLocation();
    if (!phone.position) throw refusal('Could not obtain location in time.', 'OS-PLUG-GLOC-0010');
    return { coords: phone.position, timestamp: Date.now() };
  };
  // Serves both the camera and the gallery. Neither asks for a permission, so only a missing
  // picture makes them fail.
  const picture = () => {
    if (!phone.picture) throw refusal('Given up', 'OS-PLUG-CAMR-0020');
    return { type: 0, webPath: phone.picture, uri: 'file:///pictures/simulated.png', saved: false };
  };

  return {
    App: {
      getInfo: () => ({ name: 'Plenara', id: 'simulated', version: phone.version, build: phone.build }),
      getLaunchUrl: () => (phone.launchLink ? { url: phone.launchLink } : undefined),
      minimizeApp: nothing,
      exitApp: nothing,
    },
    Device: {
      getId: () => ({ identifier: phone.uuid }),
      getInfo: () => ({
        model: 'Simulated',
        osVersion: phone.systemVersion,
        manufacturer: phone.kind,
        isVirtual: true,
      }),
    },
    Network: {
      getStatus: () => ({ connected: phone.connection !== 'none', connectionType: phone.connection }),
    },
    Keyboard: { setScroll: nothing },
    StatusBar: {
      getInfo: () => ({ visible: true, overlays: true, height: phone.kind === 'ios' ? 47 : 24 }),
      setOverlaysWebView: nothing,
      setStyle: nothing,
      setBackgroundColor: nothing,
      show: nothing,
      hide: nothing,
    },
    SplashScreen: { hide: nothing },
    Toast: { show: nothing },
    PrivacyScreen: { enable: nothing, disable: nothing },
    NativeSettings: {
      open: () => ({ status: true }),
      openAndroid: () => ({ status: true }),
      openIOS: () => ({ status: true }),
    },
    AppLauncher: { openUrl: () => ({ completed: true }) },
    Badge: {
      set: ({ count }) => void (phone.badge = count),
      clear: () => void (phone.badge = 0),
    },
    BiometricAuthNative: {
      checkBiometry() {
        const problem = phone.biometrics;
        // A lockout or `other` still counts as available, with an empty code. `lockedOut`
        // therefore passes this check and shows itself only in `internalAuthenticate`, as
        // `biometryLockout`.
        const isAvailable = problem !== 'noHardware' && problem !== 'notEnrolled' && problem !== 'notAllowed';
        return {
          isAvailable,
          biometryType: problem === 'noHardware' ? 0 : 1,
          code: isAvailable ? '' : problemCodes[problem],
        };
      },
      internalAuthenticate() {
        if (phone.biometrics) throw refusal('No match', problemCodes[phone.biometrics]);
      },
    },
    CapacitorBarcodeScanner: {
      scanBarcode() {
        // Scanning asks for the camera itself, so an unanswered permission is settled by this
        // call. An empty scan is still a result; only null means that the user gave up.
        if (ask('camera') !== 'granted') throw refusal('No camera', 'OS-PLUG-BARC-0007');
        if (phone.scan === null) throw refusal('Given up', 'OS-PLUG-BARC-0006');
        return { ScanResult: phone.scan, format: 0 };
      },
    },
    Camera: {
      checkPermissions: () => ({ camera: state('camera'), photos: seen('photos', state('photos')) }),
      requestPermissions: ({ permissions }) =>
        Object.fromEntries(permissions.map((kind: 'camera' | 'photos') => [kind, seen(kind, ask(kind))])),
      takePhoto: picture,
      chooseFromGallery: () => ({ results: [picture()] }),
    },
    Geolocation: {
      checkPermissions() {
        needLocation();
        return { location: state('location'), coarseLocation: state('location') };
      },
      requestPermissions() {
        needLocation();
        // The fields are evaluated in order: `location` asks and records the answer, and
        // `coarseLocation` then reads that new state. Swapped, the coarse one would still show the
        // state before the question.
        return { location: ask('location'), coarseLocation: state('location') };
      },
      getCurrentPosition: position,
    },
    CapacitorSQLite: database(phone.kind),
    SecureStorage: keyStore(),
    CapacitorHttp: http(phone),
    CapacitorCookies: cookies,
    CapgoInAppBrowser: windows(phone, tell),
    Filesystem: files(phone),
    FileTransfer: fileTransfer(phone),
    FileOpener: fileOpener(phone),
    Media: {
      getAlbums() {
        needAlbums();
        return { albums: [] };
      },
      createAlbum: needAlbums,
      savePhoto: nothing,
    },
    PhoneServices: {
      setServerTrust: trust => void (phone.serverTrust = trust),
      ...(phone.kind !== 'ios' && {
        // For an iPhone the spread of `false` adds nothing, so this method and those after it do
        // not exist there.
        mobileServices: () => ({ google: phone.kind === 'android', huawei: phone.kind === 'huawei' }),
        locationMode: () => ({ mode: phone.locationMode }),
        isPositionMocked: () => ({ mocked: phone.isMocked }),
        storagePermission({ request }) {
          // From version 13 on, the answer is `granted` whatever the record says, and nothing is
          // asked. With `12.1`, `request` decides between asking and only reading.
          if (parseFloat(phone.systemVersion) >= 13) return { state: 'granted' };
          return { state: request ? ask('storage') : state('storage') };
        },
        indexFile: nothing,
      }),
    },
    ...push(phone, tell, state, ask),
  };
}
