import type { AppWindow, WindowPlace } from '../windows';
import { openFrame } from '../windows/frame';
import type { Service, Tell } from './bridge';

/** What a page finds in an in-app window of a phone. */
const mobileApp = 'window.mobileApp ??= { postMessage: message => parent.postMessage(message, "*") };';

/** In-app windows as frames; scripts reach pages of this origin only. */
export function windows(tell: Tell): Service {
  const open = new Map<string, { frame: AppWindow; place: WindowPlace }>();
  let opened = 0;
  return {
    openWebView({ url, title, x = 0, y = 0, width = innerWidth, height = innerHeight }) {
      const id = String(++opened);
      const place = { x, y, width, height };
      const frame = openFrame(url, {
        place,
        title,
        message: message => tell('InAppBrowser', 'messageFromWebview', { ...message, id }),
        address: now => tell('InAppBrowser', 'urlChangeEvent', { id, url: now }),
        closed: () => tell('InAppBrowser', 'closeEvent', { id, url }),
      });
      open.set(id, { frame, place });
      return { id };
    },
    executeScript: ({ id, code }) => open.get(id)?.frame.run(mobileApp + code),
    updateDimensions({ id, ...place }) {
      const window = open.get(id);
      return window?.frame.move(Object.assign(window.place, place));
    },
    async close({ id }) {
      await open.get(id)?.frame.close();
      open.delete(id);
    },
    /** The session's cookie is hidden from pages, but the back office tells it on request. */
    async getCookies({ url }) {
      const reply = await fetch(new URL('Handler/GetCookie.ashx', url), { method: 'POST', credentials: 'include' });
      const { Value = '' } = reply.ok ? await reply.json() : {};
      const pairs = `${document.cookie};${Value}`.split(';').filter(pair => pair.includes('='));
      return Object.fromEntries(pairs.map(pair => [pair.slice(0, pair.indexOf('=')).trim(), pair.slice(pair.indexOf('=') + 1).trim()]));
    },
    clearCache: () => undefined,
  };
}
