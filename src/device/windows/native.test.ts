import { expect, test, vi } from 'vitest';
import { openNativeWindow } from './native';

const heard = vi.hoisted(() => new Map<string, (event: object) => void>());

vi.mock('@capgo/inappbrowser', async original => ({
  ...(await original<object>()),
  InAppBrowser: {
    addListener: async (name: string, listener: (event: object) => void) => {
      heard.set(name, listener);
      return { remove: vi.fn() };
    },
    openWebView: async () => ({ id: '1' }),
    async executeScript() {
      heard.get('closeEvent')!({ id: '1' });
      throw new Error('WebView is not initialized');
    },
  },
}));

test('a window that its user closes in the middle of a question gives no answer', async () => {
  const closed = vi.fn();
  const window = await openNativeWindow('https://id.example.com/', { closed });
  expect(await window.ask('TryLogin')).toBeUndefined();
  expect(closed).toHaveBeenCalledOnce();
});
