import { afterEach, expect, test, vi } from 'vitest';
import { onLink } from './appLife';
import { permissionState, requestPermission } from './permissions';
import { startPush } from './push';
import { startSimulatedPhone } from './simulatedPhone';

afterEach(() => {
  sessionStorage.clear();
  for (const name of ['androidBridge', 'webkit', 'simulatedPhone']) Reflect.deleteProperty(window, name);
});

test('answers permissions as its user does, and asks no more after a final refusal', async () => {
  const phone = startSimulatedPhone('android')!;
  expect(await permissionState('camera')).toBe('notAsked');
  expect(await requestPermission('camera')).toBe('granted');

  phone.answers.location = 'refusedForEver';
  expect(await requestPermission('location')).toBe('refusedForEver');
  phone.answers.location = 'granted';
  expect(await requestPermission('location')).toBe('refusedForEver');
  expect(phone.log.map(({ service, method }) => `${service}.${method}`)).toContain('Camera.requestPermissions');
});

test('keeps a tapped message and a link until the app listens', async () => {
  const phone = startSimulatedPhone('ios')!;
  phone.receivePush({ gotoPage: 'MYINBOX' }, true);
  phone.openLink('plenara://app/goLogin?sessionId=a%2Fb');
  const handlers = { token: vi.fn(), message: vi.fn() };
  const open = vi.fn();
  startPush(handlers);
  onLink(open);
  await vi.waitFor(() => {
    expect(handlers.token).toHaveBeenCalledWith(phone.pushToken);
    expect(handlers.message).toHaveBeenCalledExactlyOnceWith({ gotoPage: 'MYINBOX' }, true);
    expect(open.mock.calls[0]?.[0].searchParams.get('sessionId')).toBe('a/b');
  });
});
