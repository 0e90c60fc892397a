/*
 * Checks which addresses get the session id, how queries and forms are tidied, and how requests
 * settle, wait and time out. Nearly every test connects an office first, then scripts its answers
 * or changes `AppRoot`, which the code under test reads when it is called. Requests run through
 * the real `post` and `postTo`, so the tests compare what arrives at the office and what the
 * caller gets back.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { connectOffice } from '../../../tests/unit/office';
import { fnEndAjax, formText, post, postTo, tidyQuery } from './backOffice';
import { fetchPicture } from './images';
import { hasFSSID } from './sessionId';

// Null means that the address must come back unchanged. URL parsing explains the odd rows: it
// drops a line break within the scheme, reads backslashes as slashes, and takes `%2e%2e` for `..`.
// What stands before an `@` is a user name, so the host there is `b.example`. An id goes before
// the `#`, and its plus is escaped, since a form decoder would read a bare one as a space.
test.each([
  ['https://a.example/K5/page.aspx', 'https://a.example/K5/page.aspx?fssid=s%2B1'],
  ['https://a.example/k5/Page.aspx?x=1#top', 'https://a.example/k5/Page.aspx?x=1&fssid=s%2B1#top'],
  ['Handler/Image.ashx', 'Handler/Image.ashx?fssid=s%2B1'],
  ['https://a.example/K5/page.aspx?fssid=old', null],
  ['https://a.example/other/page.aspx', null],
  ['https://a.example/K5/../other/page.aspx', null],
  ['http://a.example/K5/page.aspx', null],
  ['https://a.example/K5/%2e%2e/other/page.aspx', null],
  ['https://a.example/K5/..%2Fother/page.aspx', null],
  ['https://a.example/K5evil/page.aspx', null],
  ['https://a.example:8443/K5/page.aspx', null],
  ['https://a.example.b.example/K5/page.aspx', null],
  ['https://a.example@b.example/K5/page.aspx', null],
  ['https:b.example/K5/page.aspx', null],
  ['http:b.example/K5/page.aspx', null],
  ['//b.example/K5/page.aspx', null],
  ['\\\\b.example/K5/page.aspx', null],
  ['ht\ntps://b.example/K5/page.aspx', null],
])('the session id goes only under the environment: %s', async (address, expected) => {
  await connectOffice();
  Object.assign(AppRoot, { EnvironmentURL: 'https://a.example/K5', fssid: 's+1' });
  expect(hasFSSID(address)).toBe(expected ?? address);
  // Without a registered environment even the relative address, which got the id above, stays as
  // it is.
  AppRoot.EnvironmentURL = '';
  expect(hasFSSID(address)).toBe(address);
});

test('a company may keep session ids out of addresses', async () => {
  await connectOffice({ signedInAs: 'employee' });
  AppRoot.ClientDetail!.PenTestSecurity = true;
  expect(hasFSSID('page.aspx')).toBe('page.aspx');
});

// In the first row the values of `x` form the set 1, 2 and become `1+2`, while `empty` is dropped.
// Pairs are split at their first equals sign only, and values are never decoded, or the `%26` in
// `y` would start a new pair. A name without an equals sign goes too, but the question mark stays.
test.each([
  ['a?x=1&x=1&x=2&empty=&y=p%26q%3Dr=s', 'a?x=1+2&y=p%26q%3Dr=s'],
  ['a?url=b%3Fc%3D1%26d%3D2', 'a?url=b%3Fc%3D1%26d%3D2'],
  ['a?lonely', 'a?'],
  ['a', 'a'],
])('the query of %s is tidied without loss', (address, expected) => {
  expect(tidyQuery(address)).toBe(expected);
});

test('a form keeps every value as it is, but for old session ids', async () => {
  const textWith = (address: string) => JSON.stringify({ Remark: `See ${address} for the note`, Status: 'A' });
  // The id stands in the middle of a JSON string, so removing it must stop before the text that
  // follows. The two encodings differ: `encodeURIComponent` also escapes the `&` and `=` around
  // it, `encodeURI` leaves them plain.
  const [copied, clean] = [
    textWith('https://a.example/P.aspx?menu=X&fssid=ab12'),
    textWith('https://a.example/P.aspx?menu=X'),
  ];
  await connectOffice({ signedInAs: 'employee' });
  AppRoot.fssid = 'new';
  const sent = new URLSearchParams(
    formText(
      {
        remark: 'why? a=b&c "fssid" 100%',
        page: 'p.aspx?fssid=old&id=7',
        json: copied,
        encodedJson: encodeURIComponent(copied),
        partlyEncodedJson: encodeURI(copied),
        fssid: 'old',
        list: [{ id: 1 }],
        none: null,
      },
      true,
    ),
  );
  expect(Object.fromEntries(sent)).toMatchObject({
    'remark': 'why? a=b&c "fssid" 100%',
    'page': 'p.aspx?id=7',
    'json': clean,
    'encodedJson': encodeURIComponent(clean),
    'partlyEncodedJson': encodeURI(clean),
    'fssid': 'new',
    'list[0][id]': '1',
    'none': '',
    'IsMobile': 'true',
    'MobileLanguage': 'en-US',
  });
  // `Object.fromEntries` keeps only the last of several equal names, so a second `fssid` would go
  // unnoticed above.
  expect(sent.getAll('fssid')).toEqual(['new']);
});

test('strangers get the fields alone, uploads travel as they are', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  const bodies: [string, object][] = [];
  const note = (path: string) => office.answer(path, call => (bodies.push([call.request.url, { ...call.body }]), {}));
  note('/central/stranger');
  note('upload.ashx');
  await postTo('http://office.test/central/stranger', { a: 1 });
  const upload = new FormData();
  upload.append('b', '2');
  await post('upload.ashx?x=1&x=1', upload);
  // Neither body has default fields or a session id, and the doubled `x=1` shows that an upload's
  // address is not tidied.
  expect(bodies).toEqual([
    ['http://office.test/central/stranger', { a: '1' }],
    ['http://office.test/office/upload.ashx?x=1&x=1', { b: '2' }],
  ]);
});

test('every request settles, and whoever waits for the last one is let go', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  office.answer('slow.ashx', () => new Promise(resolve => setTimeout(resolve, 100, {})));
  office.answer('empty.ashx', () => '');
  office.answer('broken.ashx', () => new Response('', { status: 500 }));
  const ended: string[] = [];
  const slow = post('slow.ashx').then(() => ended.push('slow'));
  await expect(post('empty.ashx')).rejects.toMatchObject({ kind: 'reply' });
  await expect(post('broken.ashx')).rejects.toMatchObject({ kind: 'status', status: 500 });
  // The 100 ms of the slow request outlast the 50 ms that `fnEndAjax` waits at first, so it has to
  // queue. It is released from a timer after the last request, which lets the caller of `post`
  // read its reply first: hence `slow` before `all`.
  await fnEndAjax().then(() => ended.push('all'));
  await slow;
  expect(ended).toEqual(['slow', 'all']);
  office.switches.noNetwork = true;
  await expect(post('slow.ashx')).rejects.toMatchObject({ kind: 'transport' });
});

test('a picture is asked for like all else, but a captcha by its address alone, which names the session', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  const address = hasFSSID('http://office.test/office/photo.png');
  for (const captcha of [false, true]) await fetchPicture(address, { captcha });
  const [picture, drawing] = office.sent('Handler/ImageHandler.ashx');
  expect(picture!.body).toMatchObject({ fssid: AppRoot.fssid, IsMobile: 'true', MobileLanguage: 'en-US' });
  expect(picture!.request.url).toContain('fssid=');
  // `toEqual` rules out default fields. `Path` still holds its session id, because a bare body
  // skips the removal that other form values go through.
  expect(drawing!.body).toEqual({ Path: address, fssid: AppRoot.fssid });
});

test('a picture on its way holds up nobody', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  // This never answers. Were the picture counted among the running requests, `fnEndAjax` would not
  // resolve and the test would time out.
  office.answer('Handler/ImageHandler.ashx', () => new Promise(() => {}));
  void fetchPicture('photo.png');
  await expect(fnEndAjax()).resolves.toBeUndefined();
});

test('a request fails after a minute without an answer, unless it has a limit of its own', async () => {
  const office = await connectOffice();
  office.answer('silent.ashx', () => new Promise(() => {}));
  // The clock must be replaced before the requests start, as their limits are set then. An
  // undefined `timeout` falls back to 60,000 ms: nothing has failed at 59 s, the first request
  // fails at 60 s, the other at 90 s.
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const ended: string[] = [];
  for (const timeout of [undefined, 90_000])
    post('silent.ashx', {}, { timeout }).catch(({ kind }) => ended.push(`${timeout} ${kind}`));
  await vi.advanceTimersByTimeAsync(59_000);
  expect(ended).toEqual([]);
  await vi.advanceTimersByTimeAsync(1000);
  expect(ended).toEqual(['undefined transport']);
  await vi.advanceTimersByTimeAsync(30_000);
  expect(ended).toHaveLength(2);
});
