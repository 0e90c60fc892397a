import { isPhone } from './platform';

/** In pixels of the page. */
export interface WindowPlace {
  x: number;
  y: number;
  width: number;
  height: number;
}

export interface WindowOptions {
  /** Lays the window over this part of the page, without bars of its own. Absent: the whole screen, with a toolbar. */
  place?: WindowPlace;
  title?: string;
  /** What the page posted to the app, as one record. */
  message?(message: Record<string, unknown>): void;
  /** The page went to another address. */
  address?(address: string): void;
  /** The window went away, by the user's hand or ours. */
  closed?(): void;
}

export interface AppWindow {
  /** Runs a script in the window's current page. */
  run(script: string): Promise<void>;
  /** The value of an expression in the window's current page; undefined when the page has no answer. */
  ask(expression: string): Promise<unknown>;
  move(place: WindowPlace): Promise<void>;
  close(): Promise<void>;
}

/** Shows a web page inside the app. A browser shows it in a frame, or, without a place, in a tab of its own. */
export async function openWindow(address: string, options: WindowOptions = {}): Promise<AppWindow> {
  if (isPhone()) return (await import('./windows/native')).openNativeWindow(address, options);
  if (options.place) return (await import('./windows/frame')).openFrame(address, { ...options, place: options.place });
  open(address, '_blank', 'noopener');
  const nothing = async () => undefined;
  return { run: nothing, ask: nothing, move: nothing, close: nothing };
}

/** Leaves the app for the phone's own browser; in a browser, opens another tab. */
export async function openSystemBrowser(address: string): Promise<void> {
  if (!isPhone()) {
    open(address, '_blank', 'noopener');
    return;
  }
  const { AppLauncher } = await import('@capacitor/app-launcher');
  await AppLauncher.openUrl({ url: address });
}

/** The app's page in the phone's store. */
export function openStorePage(address: string): Promise<void> {
  return openSystemBrowser(address);
}
