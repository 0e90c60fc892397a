import type { PermissionState as PluginState } from '@capacitor/core';
import { isPhone, platform } from './platform';
import { hasPlugin } from './plugins';

export type PermissionKind = 'camera' | 'photos' | 'storage' | 'location' | 'notifications';
export type PermissionState = 'notAsked' | 'granted' | 'whileInUse' | 'refused' | 'refusedForEver' | 'refusedOnce';

const states: Record<PluginState | 'limited', PermissionState> = {
  'prompt': 'notAsked',
  'prompt-with-rationale': 'refusedOnce',
  'granted': 'granted',
  // iOS: the user picked the photos that the app may see.
  'limited': 'granted',
  'denied': 'refusedForEver',
};

/** Android alone guards its shared storage. */
async function storage(request: boolean): Promise<PermissionState> {
  if (platform() !== 'android') return 'granted';
  if (hasPlugin('PhoneServices', 'storagePermission')) {
    const { PhoneServices } = await import('./phoneServices');
    return states[(await PhoneServices.storagePermission({ request })).state];
  }
  const { Filesystem } = await import('@capacitor/filesystem');
  return states[(await (request ? Filesystem.requestPermissions() : Filesystem.checkPermissions())).publicStorage];
}

async function pictures(kind: 'camera' | 'photos', request: boolean): Promise<PermissionState> {
  const { Camera } = await import('@capacitor/camera');
  const answer = request ? await Camera.requestPermissions({ permissions: [kind] }) : await Camera.checkPermissions();
  return states[answer[kind]];
}

async function location(request: boolean): Promise<PermissionState> {
  const { Geolocation } = await import('@capacitor/geolocation');
  const answer = request ? await Geolocation.requestPermissions() : await Geolocation.checkPermissions();
  // A user may grant the rough position alone; how exact a position is, the position itself says.
  const granted = answer.location === 'granted' || answer.coarseLocation === 'granted';
  return granted ? 'whileInUse' : states[answer.location];
}

async function notifications(request: boolean): Promise<PermissionState> {
  const { PushNotifications } = await import('@capacitor/push-notifications');
  const answer = request ? await PushNotifications.requestPermissions() : await PushNotifications.checkPermissions();
  return states[answer.receive];
}

async function ask(kind: PermissionKind, request: boolean): Promise<PermissionState> {
  // A browser asks by itself at the moment of use.
  if (!isPhone()) return 'granted';
  if (kind === 'storage') return storage(request);
  if (kind === 'location') return location(request);
  if (kind === 'notifications') return notifications(request);
  return platform() === 'android' && kind === 'photos' ? storage(request) : pictures(kind, request);
}

export function permissionState(kind: PermissionKind): Promise<PermissionState> {
  return ask(kind, false);
}

let lastQuestion: Promise<unknown> = Promise.resolve();

/** Shows the phone's own question where it still may; the answer is the state afterwards. */
export function requestPermission(kind: PermissionKind): Promise<PermissionState> {
  const question = lastQuestion.then(() => ask(kind, true));
  // Android calls a question off while another one stands; an iPhone keeps it for later by itself.
  if (platform() === 'android') lastQuestion = question.catch(() => undefined);
  return question;
}
