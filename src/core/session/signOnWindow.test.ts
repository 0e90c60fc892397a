/*
 * Drives askSignOnToken against a stubbed browser tab, and once against a simulated phone, to show
 * how its polling ends: with a token, with null, or with a rejection. The last tests check which
 * address is opened and which addresses count as a sign-on page at all.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { startSimulatedPhone } from '@/device/simulatedPhone';
import { connectOffice } from '../../../tests/unit/office';
import { post } from '../office/backOffice';
import { askSignOnToken, hasSignOnPage, signOnAddress } from './signOnWindow';

afterEach(() => void vi.unstubAllGlobals());

/** A tab that gives one answer after the other, as the sign-on goes from page to page. */
function openingTab(...answers: (() => unknown)[]) {
  const tab = {
    closed: false,
    close: vi.fn(),
    // The last answer stays and repeats: of five answers, the fifth call and those after it get
    // the fifth.
    TryLogin: () => (answers.length > 1 ? answers.shift()! : answers[0]!)(),
  };
  vi.stubGlobal('open', () => tab);
  return tab;
}

/**
 * Stands for a page of another origin, which the browser lets nobody read. The wait has to go on
 * after it.
 */
const foreignPage = () => {
  throw new DOMException('Blocked', 'SecurityError');
};

test('the window stays open until its last page has a token', async () => {
  const tab = openingTab(
    foreignPage,
    () => undefined,
    () => null,
    () => '',
    () => 'token',
  );
  const token = askSignOnToken('https://id.example.com/', new AbortController().signal);
  // Questions come 200 ms apart, so about two have been asked by now; the one that brings the
  // token follows at about 800 ms.
  await new Promise(resolve => setTimeout(resolve, 300));
  expect(tab.close).not.toHaveBeenCalled();
  expect(await token).toBe('token');
  expect(tab.close).toHaveBeenCalledOnce();
});

test('no token comes from a window that is closed, or left with its screen', async () => {
  const tab = openingTab(() => null);
  const leaving = new AbortController();
  const left = askSignOnToken('https://id.example.com/', leaving.signal);
  // The opening is still awaited here, so the loop ends before its first question, and the
  // `finally` block closes the tab.
  leaving.abort();
  expect(await left).toBeNull();
  expect(tab.close).toHaveBeenCalledOnce();
  tab.closed = true;
  expect(await askSignOnToken('https://id.example.com/', new AbortController().signal)).toBeNull();
});

// The sign-on page logs the manager in over the cookie that the employee's session goes by. After
// it, the next post must fail instead of running as the manager.
test('who signs on for the second password as somebody else goes on in no other session', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  office.switches.goesByCookie = true;
  openingTab(async () => {
    const fields = new URLSearchParams({ cmd: 'Login', user: 'manager', pass: 'lantern' });
    await fetch(`${office.address}K5/welcome.aspx`, { method: 'POST', body: fields });
    return 'token';
  });
  await askSignOnToken('https://id.example.com/', new AbortController().signal);
  await expect(post('Handler/GetDownloadFileConfig.ashx')).rejects.toMatchObject({ kind: 'aborted' });
});

test('a window that a phone does not open is not waited for', async () => {
  startSimulatedPhone('ios')!.systemVersion = '16.4';
  onTestFinished(() => {
    sessionStorage.clear();
    for (const name of ['webkit', 'simulatedPhone']) Reflect.deleteProperty(window, name);
  });
  await expect(askSignOnToken('https://id.example.com/sign on', new AbortController().signal)).rejects.toThrow();
});

// The "&" in the user id is encoded, or it would begin a parameter of its own. An address that has
// a query already is continued with "&".
test.each([
  ['https://id.example.com/', 'https://id.example.com/?uid=a%26b&MB=1'],
  ['https://id.example.com/?app=hr', 'https://id.example.com/?app=hr&uid=a%26b&MB=1'],
])('the sign-on page %s learns who asks', async (SSOURL, address) => {
  await connectOffice();
  AppRoot.ClientDetail!.SSOURL = SSOURL;
  expect(signOnAddress('a&b')).toBe(address);
});

test.each(['javascript:alert(1)//', ' \njavascript:alert(1)', 'file:///etc/hosts', ''])(
  '"%s" is no sign-on page',
  async SSOURL => {
    await connectOffice();
    // The company's own address passes first, so the false below comes from SSOURL alone.
    expect(hasSignOnPage()).toBe(true);
    AppRoot.ClientDetail!.SSOURL = SSOURL;
    expect(hasSignOnPage()).toBe(false);
  },
);
