/*
 * Checks how `openNativeWindow` deals with the in-app browser's replies and events, with the
 * plugin, the status bar and the platform mocked. Tests send events through `tell` to whatever
 * listeners the code has added, and hold back or change the plugin's answers to set the order in
 * which things happen. The last two take the start script handed to `openWebView` and run it in a
 * context of its own, against made-up page objects.
 */
import { runInNewContext } from 'node:vm';
import { beforeEach, expect, test, vi } from 'vitest';
import { openNativeWindow } from './native';

const listeners: [name: string, listener: (event: object) => void][] = [];
const tell = (name: string, event: object) => {
  for (const [heard, listener] of listeners) if (heard === name) listener(event);
};
const openWebView = vi.fn(async (_: { preShowScript?: string }) => ({ id: '1' }));
const close = vi.fn(async (_: { id?: string }) => undefined);
/**
 * Hoisted, because the mocks below are moved above the imports; a test switches the platform by
 * changing the field.
 */
const phone = vi.hoisted(() => ({ platform: 'android' }));

vi.mock('../platform', () => ({ platform: () => phone.platform }));
vi.mock('@capacitor/status-bar', () => ({ StatusBar: { getInfo: async () => ({ height: 0 }) } }));
vi.mock('@capgo/capacitor-inappbrowser', async original => ({
  ...(await original<object>()),
  InAppBrowser: {
    addListener: async (name: string, listener: (event: object) => void) => {
      listeners.push([name, listener]);
      return { remove: vi.fn() };
    },
    // Wrapped in a function so that the constant is read at the call, not when the mock is built.
    openWebView: (options: object) => openWebView(options),
    close: (which: object) => close(which),
    // The close event comes before the error, as when the user shuts the window while the script
    // is under way.
    async executeScript() {
      tell('closeEvent', { id: '1' });
      throw new Error('WebView is not initialized');
    },
  },
}));

beforeEach(() => {
  // Emptied in place, since `tell` and the mock share this one array.
  listeners.length = 0;
  phone.platform = 'android';
  vi.clearAllMocks();
});

test('a window that its user closes in the middle of a question gives no answer', async () => {
  const closed = vi.fn();
  const window = await openNativeWindow('https://id.example.com/', { closed });
  expect(await window.ask('TryLogin')).toBeUndefined();
  expect(closed).toHaveBeenCalledOnce();
});

test('while a page is still on its way, the window before it closes without it, and closes alone when it comes late', async () => {
  const over = document.createElement('div');
  const closed = vi.fn();
  const first = await openNativeWindow('https://office.example.com/1.aspx', { over });
  // Gives the first opening a turn to reach the plugin; otherwise it could take the held-back
  // answer meant for the second.
  await new Promise(resolve => setTimeout(resolve));
  let stands = (_: { id: string }) => {};
  // The plugin's answer stays open until `stands` is called, so the second window has no id yet.
  openWebView.mockReturnValueOnce(new Promise(resolve => (stands = resolve)));
  const second = await openNativeWindow('https://office.example.com/2.aspx', { over, closed });
  await first.close();
  // The event bears the first window's id, so the second, which is still without one, must not
  // take it for its own.
  tell('closeEvent', { id: '1' });
  expect(closed).not.toHaveBeenCalled();

  openWebView.mockResolvedValueOnce({ id: '3' });
  await openNativeWindow('https://office.example.com/3.aspx', { over });
  // Closing cannot reach the plugin before the id is known, so the promise is awaited only after
  // `stands` has given it.
  const gone = second.close();
  stands({ id: '2' });
  await gone;
  // One close for each of the first two windows, by their own ids, and none for the third, which
  // is still open.
  expect(close.mock.calls).toEqual([[{ id: '1' }], [{ id: '2' }]]);
});

test('a load that an iPhone replaces by the next one is no failure, one that nothing follows is', async () => {
  vi.useFakeTimers();
  phone.platform = 'ios';
  const failed = vi.fn();
  await openNativeWindow('https://office.example.com/', { over: document.createElement('div'), failed });
  // The error alone is not yet a failure: a load start that follows takes it back. The second
  // error has no such successor, and running the timers out brings the one call of `failed`.
  tell('pageLoadError', { id: '1' });
  tell('browserPageLoadStart', { id: '1' });
  vi.runAllTimers();
  expect(failed).not.toHaveBeenCalled();
  tell('pageLoadError', { id: '1' });
  vi.runAllTimers();
  expect(failed).toHaveBeenCalledOnce();
  vi.useRealTimers();
});

test('what a frame of another site opens takes the place of the whole page', async () => {
  await openNativeWindow('https://office.example.com/page.aspx', { over: document.createElement('div') });
  const page: { open?(address: string): void } = { open: vi.fn() };
  // All that a browser lets such a frame do with the page around it.
  const location = Object.freeze({
    set href(address: string) {
      opened(address);
    },
  });
  const opened = vi.fn();
  // `top` differs from `self`, which makes the script take the page for a frame, and the frozen
  // location offers nothing but a setter for `href`.
  runInNewContext(openWebView.mock.lastCall![0].preShowScript!, { window: page, self: page, top: { location } });
  page.open!('https://else.where/');
  expect(opened).toHaveBeenCalledWith('https://else.where/');
});

test("only the page itself speaks with its origin, not the frames within it, whatever the plugin puts in mobileApp's place", async () => {
  const message = vi.fn();
  await openNativeWindow('https://office.example.com/page.aspx', { over: document.createElement('div'), message });
  tell('urlChangeEvent', { id: '1', url: 'https://office.example.com/page.aspx' });

  // The id comes last, so a message cannot pass for another window's by bringing its own.
  const post = (message: object) => tell('messageFromWebview', { ...message, id: '1' });
  /** A page's window, after the script that runs before its own. */
  const pageWindow = (isFrame: boolean) => {
    const page: Record<string, unknown> = { mobileApp: { postMessage: post } };
    const { preShowScript } = openWebView.mock.lastCall![0];
    runInNewContext(preShowScript!, { window: page, self: page, top: isFrame ? {} : page });
    // Overwrites `mobileApp` after the start script has run; messages posted through it must still
    // come out told apart by page and frame.
    page.mobileApp = { postMessage: post };
    return page as { mobileApp: { postMessage(message: unknown): void } };
  };
  pageWindow(false).mobileApp.postMessage({ method: 'EXIT' });
  pageWindow(false).mobileApp.postMessage('{"method":"EXIT"}');
  pageWindow(true).mobileApp.postMessage({ method: 'EXIT' });
  // The object and the JSON text arrive alike. The frame's message is delivered too, but with an
  // empty origin in place of the page's.
  expect(message.mock.calls.map(([{ method }, origin]) => [method, origin])).toEqual([
    ['EXIT', 'https://office.example.com'],
    ['EXIT', 'https://office.example.com'],
    ['EXIT', ''],
  ]);
});
