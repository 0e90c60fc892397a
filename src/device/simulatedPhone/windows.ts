import type { SimulatedPhone } from './phone';
import type { AppWindow } from '../windows';
import { openFrame } from '../windows/frame';
import { refusal, type Service, type Tell } from './bridge';

/** What a page finds in an in-app window of a phone, where it is nobody's frame. */
const inWindow = (script: string) =>
  `window.mobileApp ??= { postMessage: mobileApp => top.postMessage({ mobileApp }, '*') }; (top => { ${script} })(self);`;

type Place = Record<'x' | 'y' | 'width' | 'height', number>;

interface Open {
  frame: AppWindow;
  /** Lies above all of the app, as a native window does. */
  layer: HTMLElement;
}

/** Whether a window is a page's own, or a frame's somewhere within it. */
function isWithin(source: Window | null, page: Window | null | undefined): boolean {
  // A frame that has gone has no window any more.
  if (!source) return false;
  return source === page || (source !== source.parent && isWithin(source.parent, page));
}

/** In-app windows as frames; scripts reach pages of this origin only. */
export function windows(phone: SimulatedPhone, tell: Tell): Service {
  const open = new Map<string, Open>();
  let opened = 0;
  const find = (id = [...open.keys()].at(-1)) => open.get(id!);

  function lay(layer: HTMLElement, { x, y, width, height }: Place): void {
    Object.assign(layer.style, { left: `${x}px`, top: `${y}px`, width: `${width}px`, height: `${height}px` });
  }

  return {
    async openWebView({ url, title, isPresentAfterPageLoad, preShowScript = '', body, ...place }) {
      // What older ones can read as an address is narrower.
      if (phone.kind === 'ios' && parseFloat(phone.systemVersion) < 17 && /\s/.test(url)) throw refusal('Invalid URL');
      const id = String(++opened);
      const layer = document.createElement('div');
      Object.assign(layer.style, { position: 'fixed', inset: '0', zIndex: '900' });
      if (place.width) lay(layer, place);
      layer.hidden = !!isPresentAfterPageLoad;
      document.body.append(layer);
      // Every frame of the page can post to the app, and none is told from the others.
      const listen = ({ source, data }: MessageEvent) => {
        const page = layer.querySelector('iframe')?.contentWindow;
        if (data?.mobileApp && isWithin(source as Window | null, page))
          tell('CapgoInAppBrowser', 'messageFromWebview', { ...data.mobileApp, id });
      };
      addEventListener('message', listen);
      // An iPhone has its start script only after it has begun to load, and so begins again.
      if (phone.kind === 'ios' && preShowScript) tell('CapgoInAppBrowser', 'pageLoadError', { id });
      tell('CapgoInAppBrowser', 'browserPageLoadStart', { id });
      const isThere = new Promise<boolean>(resolve => {
        const frame = openFrame(url, {
          over: layer,
          title,
          form: body && Object.fromEntries(new URLSearchParams(body)),
          address: now => tell('CapgoInAppBrowser', 'urlChangeEvent', { id, url: now }),
          loaded() {
            void frame.run(inWindow(preShowScript), location.origin);
            layer.hidden = false;
            resolve(true);
            tell('CapgoInAppBrowser', 'browserPageLoaded', { id });
          },
          failed() {
            resolve(false);
            tell('CapgoInAppBrowser', 'pageLoadError', { id });
          },
          closed() {
            removeEventListener('message', listen);
            layer.remove();
            open.delete(id);
            tell('CapgoInAppBrowser', 'closeEvent', { id, url });
          },
        });
        open.set(id, { frame, layer });
      });
      if (phone.kind !== 'ios' && isPresentAfterPageLoad && !(await isThere)) throw refusal('Initial page load failed');
      return { id };
    },
    executeScript: ({ id, code }) => find(id)?.frame.run(inWindow(code), location.origin),
    updateDimensions({ id, ...place }) {
      const window = find(id);
      if (!window) throw refusal('WebView is not initialized');
      lay(window.layer, place);
    },
    hide: ({ id }) => void (find(id)!.layer.style.visibility = 'hidden'),
    show: ({ id }) => void (find(id)!.layer.style.visibility = ''),
    close: ({ id }) => find(id)?.frame.close(),
    /** The session's cookie is hidden from pages, but the back office tells it on request. An iPhone's windows have others. */
    async getCookies({ url }) {
      if (phone.kind === 'ios') return {};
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
