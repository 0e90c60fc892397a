import { InAppBrowser, ToolBarType } from '@capgo/inappbrowser';
import { readAddress } from '../addresses';
import { platform } from '../platform';
import { listening } from '../plugins';
import type { AppWindow, WindowOptions } from '../windows';
import { onPlaceChange, placeOver } from './place';

/** How long a page may take to answer a question; one without the asked function answers at once. */
const patience = 5000;

let questions = 0;

type Posted = { id?: string; detail?: Record<string, unknown>; rawMessage?: string };

/** A record arrives with the window's id among its members, a text on iOS as it was posted. */
function posted({ id: _, detail, rawMessage, ...message }: Posted): Record<string, unknown> {
  if (rawMessage === undefined) return detail ?? message;
  try {
    return Object(JSON.parse(rawMessage));
  } catch {
    return {};
  }
}

const originOf = (address: string) => readAddress(address)?.origin ?? '';

/** Without bars, and out of sight until its page stands. Back leads through the pages first, then out of the window. */
const overPage = {
  toolbarType: ToolBarType.BLANK,
  enabledSafeTopMargin: false,
  isAnimated: false,
  isPresentAfterPageLoad: true,
  activeNativeNavigationForWebview: true,
};

export async function openNativeWindow(
  address: string,
  { over, title = '', ...options }: WindowOptions,
): Promise<AppWindow> {
  const look = over ? { ...overPage, ...(await placeOver(over)) } : { toolbarType: ToolBarType.NAVIGATION };
  const answers = new Map<number, (value: unknown) => void>();
  let id = '';
  let isOver = false;
  const mine = (event: { id?: string }) => !isOver && (!id || !event.id || event.id === id);

  // An iPhone tells the next address while the last page still runs: what is posted then may come from either.
  let [shown, next] = ['', ''];

  const stops = [
    InAppBrowser.addListener('messageFromWebview', event => {
      if (!mine(event)) return;
      const message = posted(event);
      const answer = answers.get(message.answerTo as number);
      if (answer) answer(message.value);
      else options.message?.(message, !shown || shown === next ? next : '');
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
    // An Android tells as much of every missing picture; it refuses to open when the page itself is missing.
    InAppBrowser.addListener('pageLoadError', event => {
      if (mine(event) && !shown && platform() === 'ios') options.failed?.();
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
    stops.forEach(stop => stop());
    leaveUnanswered();
  }

  // Until its id is known, the newest window is meant.
  const close = () => InAppBrowser.close(id ? { id } : {});

  const opening = InAppBrowser.openWebView({ url: address, title, ...look }).then(opened => (id = opened.id));
  opening.catch(() => {
    if (isOver) return;
    end();
    void close().catch(() => undefined);
    options.failed?.();
  });

  const move = async () => {
    if (over) await InAppBrowser.updateDimensions({ id: await opening, ...(await placeOver(over)) });
  };
  if (over) stops.push(onPlaceChange(over, () => void move().catch(() => undefined)));

  const run = async (script: string) => InAppBrowser.executeScript({ id: await opening, code: script });
  return {
    run: (script, origin) =>
      run(`if (location.origin !== ${JSON.stringify(origin)}) throw new Error('Another page');\n${script}`),
    async ask(name) {
      const question = ++questions;
      const answer = new Promise<unknown>(resolve => {
        answers.set(question, resolve);
        setTimeout(resolve, patience);
      });
      await run(
        `{ let value; try { value = ${name}(); } catch {} window.mobileApp?.postMessage({ answerTo: ${question}, value }); }`,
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
