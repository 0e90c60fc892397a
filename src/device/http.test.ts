/*
 * Checks `send` and the trust mode on both roads, through the page and through a simulated phone.
 * The simulated phone passes its requests on to the page's `fetch`, so one stub of it plays the
 * server for both. The tests expect the same text and the same kinds of failure whichever road is
 * taken.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { HttpFailure, send, setServerTrustMode } from './http';
import { startSimulatedPhone, type PhoneKind } from './simulatedPhone';

const url = 'http://phone.test/handler';

afterEach(() => {
  vi.unstubAllGlobals();
  sessionStorage.clear();
  // The window is shared by the tests of this file, and a phone left on it could turn the next
  // browser case into a phone case.
  for (const name of ['androidBridge', 'webkit', 'simulatedPhone']) Reflect.deleteProperty(window, name);
});

function answer(text: string, type: string) {
  vi.stubGlobal('fetch', async () => new Response(text, { headers: { 'Content-Type': type } }));
}

const json = 'application/json; charset=utf-8';
const replies: [text: string, type: string][] = [
  ['{"IsSuccess":true,"Name":"สมชาย"}', json],
  // A record encoded twice, as some handlers answer.
  ['"{\\"IsSuccess\\":true}"', json],
  ['"OK"', json],
  ['[]', json],
  ['null', json],
  ['<!DOCTYPE html>\n<p>Welcome</p>', 'text/html'],
  ['{"cmd":"err"}', 'text/plain'],
];

test.each<PhoneKind | 'browser'>(['browser', 'android', 'ios'])(
  'hands on the text of a reply as it was sent: %s',
  async kind => {
    if (kind !== 'browser') startSimulatedPhone(kind);
    for (const [text, type] of replies) {
      answer(text, type);
      // Compares the raw text, so a reply that was parsed and written again on the way would show:
      // "OK" must keep its quotes, and the record encoded twice both its layers.
      expect((await send({ url, method: 'POST', body: 'a=1' })).text).toBe(text);
    }
  },
);

test('sends forms with files through the phone as a page does', async () => {
  startSimulatedPhone('android');
  const sent = vi.fn(async (_address: string, _options: RequestInit) => new Response(''));
  vi.stubGlobal('fetch', sent);
  const form = new FormData();
  form.append('mode', 'อัปโหลด');
  // The bytes 200 and 255 are not valid UTF-8 in this order, so a file sent as text on the way
  // would arrive changed.
  form.append('file', new File([new Uint8Array([0, 200, 255])], 'a.png', { type: 'image/png' }));
  await send({ url, method: 'POST', body: form });
  const received = sent.mock.calls[0]![1].body as FormData;
  const file = received.get('file') as File;
  expect(received.get('mode')).toBe('อัปโหลด');
  expect([file.name, file.type, ...new Uint8Array(await file.arrayBuffer())]).toEqual([
    'a.png',
    'image/png',
    0,
    200,
    255,
  ]);
});

test.each(['browser', 'phone'])('tells why there was no reply: %s', async where => {
  if (where === 'phone') startSimulatedPhone('android');
  const kindOf = (request: Partial<Parameters<typeof send>[0]> = {}) =>
    send({ url, method: 'GET', ...request }).then(
      () => 'reply',
      (failure: unknown) => (failure instanceof HttpFailure ? failure.kind : failure),
    );
  // This server never answers and gives up only when its signal is aborted, so the request ends by
  // the caller's stop or by the time limit, and by nothing else.
  vi.stubGlobal(
    'fetch',
    (_: string, { signal }: RequestInit) =>
      new Promise((_resolve, reject) =>
        signal?.addEventListener('abort', () => reject(new DOMException('Stopped', 'AbortError'))),
      ),
  );
  const stop = new AbortController();
  const aborted = kindOf({ signal: stop.signal });
  stop.abort();
  expect(await aborted).toBe('aborted');
  // No caller stops this one: after 10 ms the timer in `send` does, which must be told apart from
  // the abort above.
  expect(await kindOf({ timeout: 10 })).toBe('timeout');
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('Failed to fetch')));
  expect(await kindOf()).toBe('network');
});

test.each(['android', 'ios'] as const)('%s: a foreign certificate fails a pinned request only', async kind => {
  const phone = startSimulatedPhone(kind)!;
  answer('{}', json);
  phone.certificateIsPackaged = false;
  // The mode must be set first, as `pinned` on a request insists on the packaged certificates only
  // while the mode is "pinned".
  await setServerTrustMode('pinned');
  await expect(send({ url, method: 'GET', pinned: true })).rejects.toMatchObject({ kind: 'certificate' });
  // Mode and certificate are still the same here; only the missing `pinned` lets the request
  // through.
  expect((await send({ url, method: 'GET' })).status).toBe(200);
});
