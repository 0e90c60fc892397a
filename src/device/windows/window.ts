export interface WindowOptions {
  /** Lays the window over this part of the page, without bars of its own. Absent: the whole screen, with a toolbar. */
  over?: HTMLElement;
  title?: string;
  /** Fields that travel in the request's body: in the address, logs and the browser's history would keep them. */
  form?: Record<string, string>;
  /** The page was made for a frame: it talks to its parent. */
  asFrame?: boolean;
  /** The page is a stranger's: it may not send the user to other apps. */
  isForeign?: boolean;
  /** The page meets its user as for the first time. Of all sites, the one at this address may be remembered. */
  remembersOnly?: string;
  /**
   * What the page posted to the app, as one record, with the page's origin; that is empty when it is not certain, or
   * when a frame within the page spoke.
   */
  message?(message: Record<string, unknown>, origin: string): void;
  /** The window went to another address; empty when that is hidden from the app. */
  address?(address: string): void;
  /** A page stands. Until the first one does, a window over a part of the app's page stays out of sight. */
  loaded?(): void;
  /** The first page could not be reached. Unless the window is gone, a slow one may stand later all the same. */
  failed?(isGone?: boolean): void;
  /** The window went away, by the user's hand or ours. */
  closed?(): void;
}

export interface AppWindow {
  /** Runs a script in the window's current page, provided that it is one of this origin. */
  run(script: string, origin: string): Promise<void>;
  /** Posts to the window's current page as a frame's parent does, provided that the page is one of this origin. */
  post(message: unknown, origin: string): Promise<void>;
  /** What a function of the window's current page answers; undefined when the page has no such function. */
  ask(name: string): Promise<unknown>;
  /** On a phone the window lies above everything of the app, and must make room for what the app has to show. */
  show(isShown: boolean): Promise<void>;
  close(): Promise<void>;
}
