import { runInNewContext } from 'node:vm';
import { beforeEach, expect, test, vi } from 'vitest';
import { openNativeWindow } from './native';

const heard = new Map<string, (event: object) => void>();
const openWebView = vi.fn(async (_: { preShowScript?: string }) => ({ id: '1' }));

vi.mock('@capacitor/status-bar', () => ({ StatusBar: { getInfo: async () => ({ height: 0 }) } }));
vi.mock('@capgo/capacitor-inappbrowser', async original => ({
  ...(await original<object>()),
  InAppBrowser: {
    addListener: async (name: string, listener: (event: object) => void) => {
      heard.set(name, listener);
      return { remove: vi.fn() };
    },
    openWebView: (options: object) => openWebView(options),
    async executeScript() {
      heard.get('closeEvent')!({ id: '1' });
      throw new Error('WebView is not initialized');
    },
  },
}));

beforeEach(() => openWebView.mockClear());

test('a window that its user closes in the middle of a question gives no answer', async () => {
  const closed = vi.fn();
  const window = await openNativeWindow('https://id.example.com/', { closed });
  expect(await window.ask('TryLogin')).toBeUndefined();
  expect(closed).toHaveBeenCalledOnce();
});

test("only the page itself speaks with its origin, not the frames within it, whatever the plugin puts in mobileApp's place", async () => {
  const message = vi.fn();
  await openNativeWindow('https://office.example.com/page.aspx', { over: document.createElement('div'), message });
  heard.get('urlChangeEvent')!({ id: '1', url: 'https://office.example.com/page.aspx' });

  const post = (message: object) => heard.get('messageFromWebview')!({ ...message, id: '1' });
  /** A page's window, after the script that runs before its own. */
  const pageWindow = (isFrame: boolean) => {
    const page: Record<string, unknown> = { mobileApp: { postMessage: post } };
    const { preShowScript } = openWebView.mock.lastCall![0];
    runInNewContext(preShowScript!, { window: page, self: page, top: isFrame ? {} : page });
    page.mobileApp = { postMessage: post };
    return page as { mobileApp: { postMessage(message: unknown): void } };
  };
  pageWindow(false).mobileApp.postMessage({ method: 'EXIT' });
  pageWindow(false).mobileApp.postMessage('{"method":"EXIT"}');
  pageWindow(true).mobileApp.postMessage({ method: 'EXIT' });
  expect(message.mock.calls.map(([{ method }, origin]) => [method, origin])).toEqual([
    ['EXIT', 'https://office.example.com'],
    ['EXIT', 'https://office.example.com'],
    ['EXIT', ''],
  ]);
});
