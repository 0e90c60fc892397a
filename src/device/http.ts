import { HttpFailure } from './http/failure';
import { isPhone, platform } from './platform';
import { hasPlugin } from './plugins';
import type { ServerTrustMode } from './phoneServices';

export { HttpFailure } from './http/failure';

export interface HttpRequest {
  url: string;
  method: string;
  headers?: Record<string, string>;
  body?: string | FormData | Blob;
  /** Milliseconds; without one only the line itself decides. */
  timeout?: number;
  signal?: AbortSignal;
  /** Phones cannot call a request back, and its reply still sets cookies: gets the real end of one that is aborted. */
  runsOn?(end: Promise<unknown>): unknown;
  /** On a phone, false sends through the web view instead of the native client. */
  native?: boolean;
  /** While the trust mode is "pinned", it accepts only the certificates packaged with the app. Phones only. */
  pinned?: boolean;
  /** The reply is a file, and its `text` the bytes in base64. Phones only. */
  isFile?: boolean;
}

export interface HttpReply {
  status: number;
  /** The address that answered, after redirects. */
  url: string;
  /** Names in lower case. */
  headers: Record<string, string>;
  text: string;
}

async function sendByPage(request: HttpRequest, signal: AbortSignal): Promise<HttpReply> {
  const reply = await globalThis.fetch(request.url, {
    method: request.method,
    headers: request.headers,
    body: request.body,
    credentials: 'include',
    signal,
  });
  return {
    status: reply.status,
    url: reply.url || request.url,
    headers: Object.fromEntries(reply.headers),
    text: await reply.text(),
  };
}

/**
 * On a phone the page has an origin of its own, which a back office that never heard of it would refuse. The
 * native client knows no origins and shares its cookies with the web view, so requests take that road there.
 */
export async function send(request: HttpRequest): Promise<HttpReply> {
  const stop = new AbortController();
  const abort = () => stop.abort();
  let late = false;
  const timer = request.timeout && setTimeout(() => stop.abort((late = true)), request.timeout);
  if (request.signal?.aborted) abort();
  request.signal?.addEventListener('abort', abort);
  try {
    // A relative address is a file of the app itself, which only the page can reach.
    if (!isPhone() || request.native === false || !/^\w+:/.test(request.url))
      return await sendByPage(request, stop.signal);
    const { sendByPhone } = await import('./http/native');
    return await sendByPhone(request, stop.signal);
  } catch (cause) {
    if (cause instanceof HttpFailure) throw cause;
    throw new HttpFailure(late ? 'timeout' : stop.signal.aborted ? 'aborted' : 'network', cause);
  } finally {
    clearTimeout(timer);
    request.signal?.removeEventListener('abort', abort);
  }
}

/** The value of one cookie that the phone holds for an address; null when there is none, or it does not tell. */
export async function readCookie(address: string, name: string): Promise<string | null> {
  if (!isPhone()) return null;
  return (await cookiesOf(address))[name] ?? null;
}

/** Sets a cookie for all requests and windows of a phone, in place of the one of that name. */
export async function writeCookie(address: string, name: string, value: string): Promise<void> {
  await (await import('./http/native')).setCookie(address, name, value);
}

async function cookiesOf(address: string): Promise<Record<string, string>> {
  if (canReadSession()) {
    const { InAppBrowser } = await import('@capgo/capacitor-inappbrowser');
    return InAppBrowser.getCookies({ url: address, includeHttpOnly: true });
  }
  const { CapacitorCookies } = await import('@capacitor/core');
  return CapacitorCookies.getCookies({ url: address });
}

/** Browsers and iPhones keep the session's cookie from a page: there the back office must be asked for it. */
export function canReadSession(): boolean {
  return platform() === 'android' && hasPlugin('CapgoInAppBrowser', 'getCookies');
}

/** Forgets the cookies of one address. There is one store for all requests, so a session there ends with it. */
export async function clearNativeCookies(address: string): Promise<void> {
  if (!isPhone()) return;
  const { CapacitorCookies } = await import('@capacitor/core');
  await CapacitorCookies.clearCookies({ url: address });
}

/**
 * Empties cookies and cache, which all windows and requests of an Android share, but keeps the cookies of one address.
 * An iPhone has none to forget: it opens a window that remembers nothing.
 */
export async function forgetOtherSites(address: string): Promise<void> {
  if (platform() !== 'android') return;
  const { InAppBrowser } = await import('@capgo/capacitor-inappbrowser');
  const kept = await cookiesOf(address);
  await InAppBrowser.clearAllCookies();
  for (const [name, value] of Object.entries(kept)) await writeCookie(address, name, value);
  await InAppBrowser.clearCache();
}

/** Which certificates a request marked `pinned` accepts. Rejects where the phone, or a browser, leaves no choice. */
export async function setServerTrustMode(mode: ServerTrustMode): Promise<void> {
  if (!hasPlugin('PhoneServices', 'setServerTrust')) throw new Error('The certificates cannot be chosen here');
  const { PhoneServices } = await import('./phoneServices');
  await PhoneServices.setServerTrust({ mode });
}
