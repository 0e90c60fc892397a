/*
 * Runs the session cookie code against a simulated back office and checks what ends up in AppRoot.
 * Most cases sign an employee in, raise doubt with doubtSession, then send an ordinary request,
 * which is held until the session's owner is settled. That request either goes through or rejects
 * as aborted with the sign-in screen open. The order matters: the doubt has to be raised before
 * the request, or nothing holds it back.
 */
import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { AppRoot, resetUser } from '@/AppRoot';
import { startSimulatedPhone } from '@/device/simulatedPhone';
import { connectOffice } from '../../../tests/unit/office';
import { said, stateShown } from '../../../tests/unit/screens';
import { post } from '../office/backOffice';
import { doubtSession, getCookieValue, takeSessionCookies } from './sessionCookies';

// The id is read up to the next semicolon, so the equals sign at the end of "abc=" stays. The
// second refresh notes "abc=" when it starts. It then finds "signed-in" in its place and drops its
// answer.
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

const anything = () => post('Handler/GetDownloadFileConfig.ashx');

test('a user whom a page gave a new session goes on in it', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  const { id } = office.sessions.admit(office.company.user('employee')!);
  office.answer('Handler/GetCookie.ashx', () => ({ Value: `ASP.NET_SessionId=${id}` }));
  doubtSession();
  await anything();
  expect([AppRoot.fssid, AppRoot.UserID]).toEqual([id, 'employee']);
});

// Without a connection the owner question fails as transport, which doubtSession passes on instead
// of letting the request go. Once the line is back, the owner turns out to be the manager, so the
// second attempt is aborted.
test("nothing leaves in a session that may be another's, also while the line is gone", async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  const { id } = office.sessions.admit(office.company.user('manager')!);
  office.answer('Handler/GetCookie.ashx', () => ({ Value: `ASP.NET_SessionId=${id}` }));
  office.switches.noNetwork = true;
  doubtSession();
  await expect(anything()).rejects.toMatchObject({ kind: 'transport' });
  office.switches.noNetwork = false;
  await expect(anything()).rejects.toMatchObject({ kind: 'aborted' });
  expect(office.sent('Handler/GetDownloadFileConfig.ashx')).toEqual([]);
  expect(stateShown()).toBe('goLogin');
  await vi.waitFor(() => expect(said()).toEqual([expect.stringMatching(/Somebody else/)]));
});

const silences: [string, () => unknown][] = [
  ['has no answer', () => new Response('', { status: 404 })],
  ['has none that a browser lets through', () => Promise.reject(new TypeError('Failed to fetch'))],
  ['names none', () => Response.json({ Value: null })],
];
describe.each(silences)('a back office that is asked for its cookies and %s', (_, answer) => {
  beforeEach(async () => {
    const office = await connectOffice({ signedInAs: 'employee' });
    const line = globalThis.fetch;
    // Only the cookie question is replaced. The owner question still reaches the simulated office,
    // and it alone has to settle the doubt.
    globalThis.fetch = async (address, init) =>
      (String(address).includes('GetCookie') ? answer() : line(address, init)) as Promise<Response>;
    office.switches.goesByCookie = true;
  });

  test('keeps nobody from his work', async () => {
    doubtSession();
    await anything();
    expect(AppRoot.UserID).toBe('employee');
  });

  test('still knows when they are those of somebody else', async () => {
    // Posting directly leaves AppRoot with the employee while the session passes to the manager,
    // as when another tab signs in.
    await post('K5/welcome.aspx', { cmd: 'Login', user: 'manager', pass: 'lantern' }, { bare: true });
    doubtSession();
    await expect(anything()).rejects.toMatchObject({ kind: 'aborted' });
    expect(stateShown()).toBe('goLogin');
  });
});

test('what a user was still waiting for when he went leaves in the session of nobody else', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  office.switches.delay = 50;
  doubtSession();
  const command = anything();
  // The delay keeps the questions open, so the user is gone before their answers arrive.
  resetUser();
  await expect(command).rejects.toMatchObject({ kind: 'aborted' });
  expect(office.sent('Handler/GetDownloadFileConfig.ashx')).toEqual([]);
});

test('a back office that takes its time with both questions keeps nobody from his work', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  // Longer than the 10,000 ms that the cookie question may take, so it ends without cookies.
  office.switches.delay = 25_000;
  doubtSession();
  const answer = anything();
  await vi.advanceTimersByTimeAsync(70_000);
  expect(await answer).toBeTruthy();
});

test('who comes back to his tab on a slow line waits for both questions at once', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  office.switches.delay = 2000;
  doubtSession();
  const answer = anything();
  const isAnswered = vi.fn();
  void answer.then(isAnswered);
  // Side by side, the two questions take 2000 ms and the request another 2000, so 4000 in all. One
  // after the other they would need 6000 and miss this limit.
  await vi.advanceTimersByTimeAsync(5000);
  expect(isAnswered).toHaveBeenCalledOnce();
});

test('a sign-in that names no cookies leaves none', async () => {
  await connectOffice();
  await takeSessionCookies(null);
  expect(AppRoot.Cookie).toBe('');
});

// The empty piece after a trailing semicolon is filtered out, and an old balancer value is removed
// before the current one is appended. So the three texts give the same result.
test.each(['ASP.NET_SessionId=abc', 'ASP.NET_SessionId=abc;', 'BIGipServerpool_cookie=old;ASP.NET_SessionId=abc'])(
  "a phone joins the load balancer's cookie to %s",
  async cookies => {
    startSimulatedPhone('android');
    document.cookie = 'BIGipServerpool_cookie=1.2; path=/';
    // Removes the simulated phone's globals, so that it does not outlast its case.
    onTestFinished(() => {
      for (const name of ['androidBridge', 'simulatedPhone']) Reflect.deleteProperty(window, name);
    });
    await connectOffice();
    await takeSessionCookies(cookies);
    expect(AppRoot.Cookie).toBe('ASP.NET_SessionId=abc;BIGipServerpool_cookie=1.2');
    expect(AppRoot.CookieBIGipServerpool).toBe('1.2');
  },
);
