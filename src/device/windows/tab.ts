import type { AppWindow, WindowOptions } from './window';
import { answerOf } from './answer';

/** Null when the browser forbids it: it opens one tab for each tap, and only within a few seconds. */
export function newTab(address: string): Window | null {
  const tab = open(address, '_blank');
  // A page that knows its opener can send the app's own tab elsewhere. With "noopener" nobody would learn whether there
  // is a tab.
  if (tab) tab.opener = null;
  return tab;
}

/** A tab of the browser. It tells nothing by itself: that the user has closed it shows when it is asked. */
export function openTab(address: string, { closed, failed }: WindowOptions): AppWindow {
  const tab = newTab(address);
  if (!tab) failed?.(true);
  const nothing = async () => undefined;
  return {
    run: nothing,
    post: nothing,
    async ask(name) {
      if (tab?.closed) closed?.();
      return answerOf(tab, name);
    },
    show: nothing,
    async close() {
      tab?.close();
    },
  };
}
