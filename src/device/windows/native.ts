import { InAppBrowser, ToolBarType } from '@capgo/capacitor-inappbrowser';
import { readAddress } from '../addresses';
import { forgetOtherSites } from '../http';
import { platform } from '../platform';
import { listening } from '../plugins';
import type { AppWindow, WindowOptions } from './window';
import { onPlaceChange, placeOver } from './place';

/** How long a page may take to answer a question; one without the asked function answers at once. */
const patience = 5000;

/** How soon an iPhone starts the load that replaces another. */
const nextLoad = 500;

/**
 * The names of all windows so far. An Android names a window only once its page stands: the first name that is not among
 * these is that of the newest window.
 */
const names = new Set<string>();
let newest: object | null = null;

/** A text that no page can guess. */
const secret = () => [...crypto.getRandomValues(new Uint32Array(4))].map(part => part.toString(36)).join('');

/** A record, or the text of one. */
function record(message: unknown): Record<string, unknown> {
  try {
    return Object(typeof message === 'string' ? JSON.parse(message) : message);
  } catch {
    return {};
  }
}

/**
 * All frames of a page can post, and none is told from the others. So the page itself gets a key to post with, before
 * its own scripts run; the plugin makes `mobileApp` anew again and again.
 */
const withKey = (key: string) => `if (self === top) {
  const withKey = app => ({ ...app, postMessage: message => app.postMessage({ key: '${key}', message }) });
  let app = withKey(window.mobileApp);
  Object.defineProperty(window, 'mobileApp', { get: () => app, set: next => (app = withKey(next)) });
}`;

/** In a window a page is its own parent, and would hear itself. So the app takes that place. Files cannot leave as they are. */
const asFrameOfApp = `if (self === top) {
  const read = file => new Promise(done => {
    const reader = new FileReader();
    reader.onload = () => done(reader.result);
    reader.readAsDataURL(file);
  });
  const plain = async value => {
    if (value instanceof Blob || value instanceof ArrayBuffer || ArrayBuffer.isView(value)) return read(new Blob([value]));
    if (Array.isArray(value)) return Promise.all(value.map(plain));
    if (!value || typeof value !== 'object') return value;
    const members = Object.entries(value).map(async ([name, member]) => [name, await plain(member)]);
    return Object.fromEntries(await Promise.all(members));
  };
  const postMessage = async message => mobileApp.postMessage(await plain(message));
  Object.defineProperty(window, 'parent', { value: { postMessage } });
}`;

const originOf = (address: string) => readAddress(address)?.origin ?? '';

/**
 * A second window would lie over the app without its host's name, and stay there when the first one goes. A frame of another
 * site may set where the page is, but call nothing there.
 */
const inOneWindow = `{
  const { open } = window;
  const isHere = name => name in window || /^_(self|parent|top)$/i.test(name);
  window.open = (address, name = '_blank') =>
    isHere(name) ? open(address, name) : void (address && (top.location.href = address));
}`;

/**
 * A window over the page has no bars, and is out of sight until its page stands. Back leads through its pages first,
 * then out of it.
 */
const overPage = {
  toolbarType: ToolBarType.BLANK,
  openBlankTargetInWebView: true,
  enabledSafeTopMargin: false,
  isAnimated: false,
  isPresentAfterPageLoad: true,
  activeNativeNavigationForWebview: true,
  preShowScriptInjectionTime: 'documentStart' as const,
};

export async function openNativeWindow(
  address: string,
  { over, title = '', form, asFrame, isForeign = false, remembersOnly, ...options }: WindowOptions,
): Promise<AppWindow> {
  const key = secret();
  const look = over
    ? {
        ...overPage,
        ...(await placeOver(over)),
        preShowScript: [inOneWindow, withKey(key), asFrame ? asFrameOfApp : ''].join('\n'),
      }
    : { toolbarType: ToolBarType.NAVIGATION };
  if (remembersOnly) await forgetOtherSites(remembersOnly);
  const answers = new Map<unknown, (value: unknown) => void>();
  let id = '';
  let isOver = false;
  const mine = (event: { id?: string }) => !isOver && (!event.id || (id ? event.id === id : !names.has(event.id)));

  // An iPhone tells the next address while the last page still runs: what is posted then may come from either.
  let [shown, next] = ['', ''];
  let failure: ReturnType<typeof setTimeout> | undefined;

  const stops = [
    InAppBrowser.addListener('messageFromWebview', event => {
      if (!mine(event)) return;
      const posted = record(event.rawMessage ?? event);
      const isByPage = posted.key === key;
      const message = isByPage ? record(posted.message) : posted;
      const answer = answers.get(message.answerTo);
      if (answer) answer(message.value);
      else options.message?.(message, isByPage && (!shown || shown === next) ? next : '');
    }),
    InAppBrowser.addListener('urlChangeEvent', event => {
      if (!mine(event)) return;
      next = originOf(event.url);
      // The page that was asked has gone.
      leaveUnanswered();
      options.address?.(event.url);
    }),
    InAppBrowser.addListener('browserPageLoaded', event => {
      if (!mine(event)) return;
      shown = next;
      options.loaded?.();
    }),
    // An Android refuses to open when the page is missing. An iPhone tells it here, but also of a load that the next one
    // replaces; and it loads each page twice, since the script comes after the first time.
    InAppBrowser.addListener('pageLoadError', event => {
      if (mine(event) && !shown && platform() === 'ios') failure = setTimeout(() => options.failed?.(), nextLoad);
    }),
    InAppBrowser.addListener('browserPageLoadStart', event => {
      if (mine(event)) clearTimeout(failure);
    }),
    InAppBrowser.addListener('closeEvent', event => {
      if (!mine(event)) return;
      end();
      options.closed?.();
    }),
  ].map(listening);

  function leaveUnanswered(): void {
    for (const answer of answers.values()) answer(undefined);
  }

  function end(): void {
    isOver = true;
    clearTimeout(failure);
    stops.forEach(stop => stop());
    leaveUnanswered();
  }

  const self = (newest = {});
  async function close(): Promise<void> {
    if (!id && newest !== self) await opening;
    await InAppBrowser.close(id ? { id } : {});
  }

  const opening = InAppBrowser.openWebView({
    url: address,
    title,
    preventDeeplink: isForeign,
    // Without it, an iPhone's windows know nothing of the session.
    useSharedDataStore: true,
    persistWebViewData: !remembersOnly,
    ...(form && {
      method: 'POST',
      headers: { 'Content-Type': 'application/x-www-form-urlencoded' },
      body: String(new URLSearchParams(form)),
    }),
    ...look,
  }).then(opened => {
    names.add((id = opened.id));
    return id;
  });
  opening.catch(() => {
    if (isOver) return;
    end();
    void close().catch(() => undefined);
    options.failed?.(true);
  });

  const move = async () => {
    if (over) await InAppBrowser.updateDimensions({ id: await opening, ...(await placeOver(over)) });
  };
  if (over) stops.push(onPlaceChange(over, () => void move().catch(() => undefined)));

  const run = async (script: string) => InAppBrowser.executeScript({ id: await opening, code: script });
  const runAt = (script: string, origin: string) =>
    run(`if (location.origin !== ${JSON.stringify(origin)}) throw new Error('Another page');\n${script}`);
  return {
    run: runAt,
    post: (message, origin) =>
      runAt(
        `dispatchEvent(new MessageEvent('message', { data: ${JSON.stringify(message)}, origin: location.origin, source: window }));`,
        origin,
      ),
    async ask(name) {
      const question = secret();
      const answer = new Promise<unknown>(resolve => {
        answers.set(question, resolve);
        setTimeout(resolve, patience);
      });
      await run(
        `{ let value; try { value = ${name}(); } catch {} window.mobileApp?.postMessage({ answerTo: '${question}', value }); }`,
      ).catch(failure => {
        // The user may close it while the question is on its way.
        if (!isOver) throw failure;
      });
      return answer.finally(() => answers.delete(question));
    },
    async show(isShown) {
      const window = { id: await opening };
      await (isShown ? InAppBrowser.show(window) : InAppBrowser.hide(window));
      // A hidden window takes no new place on Android.
      if (isShown) await move();
    },
    close,
  };
}
