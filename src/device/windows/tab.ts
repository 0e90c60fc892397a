import type { AppWindow, WindowOptions } from '../windows';
import { answerOf } from './answer';

/** A tab of the browser. It tells nothing by itself: that the user has closed it shows when it is asked. */
export function openTab(address: string, { closed }: WindowOptions): AppWindow {
  const tab = open(address, '_blank');
  // Else the page could send the app's own tab elsewhere.
  if (tab) tab.opener = null;
  const nothing = async () => undefined;
  return {
    run: nothing,
    post: nothing,
    async ask(name) {
      if (!tab || tab.closed) closed?.();
      return answerOf(tab, name);
    },
    show: nothing,
    async close() {
      tab?.close();
    },
  };
}
