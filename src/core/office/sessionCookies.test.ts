import { expect, onTestFinished, test } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { startSimulatedPhone } from '@/device/simulatedPhone';
import { connectOffice } from '../../../tests/unit/office';
import { getCookieValue, takeSessionCookies } from './sessionCookies';

test('in a browser the back office tells the session, unless a sign-in knows a newer one', async () => {
  const office = await connectOffice();
  office.answer('Handler/GetCookie.ashx', () => ({ Value: 'other=1; ASP.NET_SessionId=abc=' }));
  await getCookieValue();
  expect(AppRoot.fssid).toBe('abc=');
  const late = getCookieValue();
  AppRoot.fssid = 'signed-in';
  await late;
  expect(AppRoot.fssid).toBe('signed-in');
});

test('a sign-in that names no cookies leaves none', async () => {
  await connectOffice();
  await takeSessionCookies(null);
  expect(AppRoot.Cookie).toBe('');
});

test.each(['ASP.NET_SessionId=abc', 'ASP.NET_SessionId=abc;', 'BIGipServerpool_cookie=old;ASP.NET_SessionId=abc'])(
  "a phone joins the load balancer's cookie to %s",
  async cookies => {
    startSimulatedPhone('android');
    document.cookie = 'BIGipServerpool_cookie=1.2; path=/';
    onTestFinished(() => {
      for (const name of ['androidBridge', 'simulatedPhone']) Reflect.deleteProperty(window, name);
    });
    await connectOffice();
    await takeSessionCookies(cookies);
    expect(AppRoot.Cookie).toBe('ASP.NET_SessionId=abc;BIGipServerpool_cookie=1.2');
    expect(AppRoot.CookieBIGipServerpool).toBe('1.2');
  },
);
