/*
 * Signs in on the simulated Android phone with autoLogin on and follows the PersistKey entry until
 * it disappears, once through logOut and once through registering with another address. Removal
 * may end after the call that started it, so the entry is polled for.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { startSimulatedPhone } from '@/device/simulatedPhone';
import { connectOffice } from '../../../tests/unit/office';
import { fnEndAjax } from '../office/backOffice';
import { GetClientDetailPath } from './registration';
import { getSecurityDetailPath, logOut } from './session';
import { fnSQLExecute } from '../known/settings';

afterEach(() => {
  AppRoot.autoLogin = false;
  for (const name of ['androidBridge', 'simulatedPhone']) Reflect.deleteProperty(window, name);
});

test('the key that a phone is remembered by lies in its key store, and nowhere else', async () => {
  startSimulatedPhone('android');
  const signIn = async () => {
    await connectOffice({ signedInAs: 'employee' });
    AppRoot.autoLogin = true;
    await getSecurityDetailPath(true);
  };
  await signIn();
  const stored = () => Object.entries(localStorage).find(([key]) => key.endsWith('PersistKey'))?.[1];
  expect(await vi.waitUntil(stored)).toMatch(/[\da-f-]{36}/);
  expect(await fnSQLExecute.get('AutoLogin')).toEqual({ UserID: 'employee', autoLogin: true });
  expect(AppRoot.SecurityDetail).not.toHaveProperty('PersistKey');
  await logOut();
  await vi.waitFor(() => expect(stored()).toBeUndefined());

  await signIn();
  await vi.waitUntil(stored);
  // register calls forgetSignIn only when the address differs from the current one, and doesn't
  // await it. A result of true therefore doesn't yet mean that the key is gone.
  expect(await GetClientDetailPath({ EnvironmentURL: 'http://other.test/office', UserID: '' })).toBe(true);
  await vi.waitFor(() => expect(stored()).toBeUndefined());
  await fnEndAjax();
});
