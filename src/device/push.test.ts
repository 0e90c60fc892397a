/*
 * Runs startPush against one simulated Huawei phone that both tests share. The order matters: the
 * second test replaces the plugin on the page and does not put it back.
 */
import { expect, test, vi } from 'vitest';
import { startPush } from './push';
import type { HuaweiPlugin, Opening } from './push/huawei';
import { startSimulatedPhone } from './simulatedPhone';

const phone = startSimulatedPhone('huawei')!;
const page = window as Partial<HuaweiPlugin>;

function listen() {
  const handlers = { token: vi.fn(), message: vi.fn() };
  return { ...handlers, stop: startPush(handlers) };
}

test('a Huawei phone tells its token, and each notification as tapped, also the one that started the app', async () => {
  // Arrives before anyone listens, so it stands for the notification that started the app.
  phone.receivePush({ gotoPage: 'MYINBOX' });
  const { token, message, stop } = listen();
  await vi.waitFor(() => expect(message).toHaveBeenCalled());
  phone.receivePush({ gotoPage: 'MYREQUEST' });
  stop();
  // Comes after stop(), so it must be missing from the calls below.
  phone.receivePush({ gotoPage: 'OTHER' });
  expect(token.mock.calls).toEqual([['push-token-huawei']]);
  expect(message.mock.calls).toEqual([
    [{ gotoPage: 'MYINBOX' }, true],
    [{ gotoPage: 'MYREQUEST' }, true],
  ]);
});

test('a plugin that comes late is waited for, and a link that started the app is no message', async () => {
  const { HmsPush } = page;
  delete page.HmsPush;
  const waits = vi.spyOn(document, 'addEventListener');
  const { token, message } = listen();
  // Only once something listens on the document may the plugin appear and deviceready be sent; an
  // event sent earlier would be missed.
  await vi.waitFor(() => expect(waits).toHaveBeenCalled());
  const link: Opening = { uriPage: 'plenara://app/goLogin', extras: { browser: 'any' } };
  page.HmsPush = { ...HmsPush!, getInitialNotification: async () => link };
  document.dispatchEvent(new Event('deviceready'));
  // The token shows that the late plugin was found.
  await vi.waitFor(() => expect(token).toHaveBeenCalled());
  expect(message).not.toHaveBeenCalled();
});
