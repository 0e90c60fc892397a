import type { SimulatedPhone } from '../simulatedPhone';
import type { AppWindow } from '../windows';
import { openFrame } from '../windows/frame';
import { refusal, type Service, type Tell } from './bridge';

/** What a page finds in an in-app window of a phone. */
const mobileApp = 'window.mobileApp ??= { postMessage: message => parent.postMessage(message, "*") };';

type Place = Record<'x' | 'y' | 'width' | 'height', number>;

interface Open {
  frame: AppWindow;
  /** Lies above all of the app, as a native window does. */
  layer: HTMLElement;
}

/** In-app windows as frames; scripts reach pages of this origin only. */
export function windows(phone: SimulatedPhone, tell: Tell): Service {
  const open = new Map<string, Open>();
  let opened = 0;
  const find = (id = [...open.keys()].at(-1)) => open.get(id!);

  /** An Android counts from the middle of its screen. */
  function lay(layer: HTMLElement, { x, y, width, height }: Place): void {
    const [left, top] =
      phone.kind === 'ios' ? [x, y] : [x + (screen.width - width) / 2, y + (screen.height - height) / 2];
    Object.assign(layer.style, { left: `${left}px`, top: `${top}px`, width: `${width}px`, height: `${height}px` });
  }

  return {
    async openWebView({ url, title, isPresentAfterPageLoad, ...place }) {
      const id = String(++opened);
      const layer = document.createElement('div');
      Object.assign(layer.style, { position: 'fixed', inset: '0', zIndex: '900' });
      if (place.width) lay(layer, place);
      layer.hidden = !!isPresentAfterPageLoad;
      document.body.append(layer);
      const isThere = new Promise<boolean>(resolve => {
        const frame = openFrame(url, {
          over: layer,
          title,
          message: message => tell('InAppBrowser', 'messageFromWebview', { ...message, id }),
          address: now => tell('InAppBrowser', 'urlChangeEvent', { id, url: now }),
          loaded() {
            layer.hidden = false;
            resolve(true);
            tell('InAppBrowser', 'browserPageLoaded', { id });
          },
          failed() {
            resolve(false);
            tell('InAppBrowser', 'pageLoadError', { id });
          },
          closed() {
            layer.remove();
            open.delete(id);
            tell('InAppBrowser', 'closeEvent', { id, url });
          },
        });
        open.set(id, { frame, layer });
      });
      if (phone.kind !== 'ios' && isPresentAfterPageLoad && !(await isThere)) throw refusal('Initial page load failed');
      return { id };
    },
    executeScript: ({ id, code }) => find(id)?.frame.run(mobileApp + code, location.origin),
    updateDimensions({ id, ...place }) {
      const window = find(id);
      if (!window) throw refusal('WebView is not initialized');
      lay(window.layer, place);
    },
    hide: ({ id }) => void (find(id)!.layer.style.visibility = 'hidden'),
    show: ({ id }) => void (find(id)!.layer.style.visibility = ''),
    close: ({ id }) => find(id)?.frame.close(),
    /** The session's cookie is hidden from pages, but the back office tells it on request. */
    async getCookies({ url }) {
      const reply = await fetch(new URL('Handler/GetCookie.ashx', url), { method: 'POST', credentials: 'include' });
      const { Value = '' } = reply.ok ? await reply.json() : {};
      const pairs = `${document.cookie};${Value}`.split(';').filter(pair => pair.includes('='));
      return Object.fromEntries(
        pairs.map(pair => [pair.slice(0, pair.indexOf('=')).trim(), pair.slice(pair.indexOf('=') + 1).trim()]),
      );
    },
    /** No page may remove them all, but a server may have it done. */
    clearAllCookies: async () => void (await fetch('/sandbox/clearCookies', { credentials: 'include' })),
    clearCache: () => undefined,
  };
}
