import { InAppBrowser, ToolBarType } from '@capgo/inappbrowser';
import { listening } from '../plugins';
import type { AppWindow, WindowOptions } from '../windows';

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

export async function openNativeWindow(address: string, options: WindowOptions): Promise<AppWindow> {
  const answers = new Map<number, (value: unknown) => void>();
  let id = '';
  const mine = (event: { id?: string }) => !id || !event.id || event.id === id;

  const stops = [
    InAppBrowser.addListener('messageFromWebview', event => {
      if (!mine(event)) return;
      const message = posted(event);
      const answer = answers.get(message.answerTo as number);
      if (answer) answer(message.value);
      else options.message?.(message);
    }),
    InAppBrowser.addListener('urlChangeEvent', event => mine(event) && options.address?.(event.url)),
    InAppBrowser.addListener('closeEvent', event => {
      if (!mine(event)) return;
      stops.forEach(stop => stop());
      for (const answer of answers.values()) answer(undefined);
      options.closed?.();
    }),
  ].map(listening);

  const opened = await InAppBrowser.openWebView({
    url: address,
    title: options.title ?? '',
    ...(options.place
      ? { ...options.place, toolbarType: ToolBarType.BLANK, enabledSafeTopMargin: false, isAnimated: false }
      : { toolbarType: ToolBarType.NAVIGATION }),
  });
  id = opened.id;
  const run = (script: string) => InAppBrowser.executeScript({ code: script, id });
  return {
    run,
    async ask(expression) {
      const question = ++questions;
      const answer = new Promise<unknown>(resolve => {
        answers.set(question, resolve);
        setTimeout(resolve, patience);
      });
      await run(`{ let value; try { value = (${expression}); } catch {} window.mobileApp?.postMessage({ answerTo: ${question}, value }); }`);
      return answer.finally(() => answers.delete(question));
    },
    move: place => InAppBrowser.updateDimensions({ ...place, id }),
    close: () => InAppBrowser.close({ id }),
  };
}
