import { ref } from 'vue';
import { AppRoot } from '@/AppRoot';
import { HttpFailure, send, type HttpReply } from '@/device/http';
import { connectionType } from '@/device/network';
import { environmentUrl, isBackOfficeAddress } from './company';
import { hasFSSID, sessionId, withoutSessionId } from './sessionId';

export type Fields = Record<string, unknown>;

export interface PostOptions {
  /** "form" by default; "json" sends the fields as one JSON text. */
  as?: 'form' | 'json';
  /** The reply's text as it came, instead of the JSON in it. */
  raw?: boolean;
  method?: 'POST' | 'GET';
  timeout?: number;
  signal?: AbortSignal;
}

/** A request that brought no usable reply. */
export class RequestFailure extends Error {
  readonly kind: 'transport' | 'aborted' | 'certificate' | 'status' | 'reply';
  readonly status: number;

  constructor(kind: RequestFailure['kind'], status = 0, cause?: unknown) {
    super(`Request failed: ${kind} ${status}`, { cause });
    this.kind = kind;
    this.status = status;
  }
}

const inFlight = ref(0);
let waiting: (() => void)[] = [];

/** Counts a request of any kind while it runs, so that open pickers wait for it. */
export async function countRequest<T>(request: Promise<T>): Promise<T> {
  inFlight.value++;
  try {
    return await request;
  } finally {
    inFlight.value--;
    if (inFlight.value === 0) {
      const ready = waiting;
      waiting = [];
      for (const run of ready) run();
    }
  }
}

/** Resolves once no request runs, those included that the current event still starts. */
export async function fnEndAjax(): Promise<void> {
  await new Promise(resolve => setTimeout(resolve, 50));
  if (inFlight.value > 0) await new Promise<void>(resolve => waiting.push(resolve));
}

function addPairs(pairs: string[], name: string, value: unknown): void {
  if (Array.isArray(value)) {
    value.forEach((item, index) => addPairs(pairs, `${name}[${item !== null && typeof item === 'object' ? index : ''}]`, item));
  } else if (value !== null && typeof value === 'object') {
    for (const [key, item] of Object.entries(value)) addPairs(pairs, `${name}[${key}]`, item);
  } else {
    const text = value == null ? '' : String(value);
    pairs.push(`${encodeURIComponent(name)}=${encodeURIComponent(/\?(.*&)?fssid=/i.test(text) ? withoutSessionId(text) : text)}`);
  }
}

/** What the back office expects with every request. */
function defaultFields(): Fields {
  return {
    IsMobile: true,
    Application: AppRoot.AppConfig?.application ?? '',
    AppVersion: AppRoot.VersionPublish,
    BIGipServerpool_cookie: AppRoot.CookieBIGipServerpool,
    MobileLanguage: AppRoot.Lang,
  };
}

export function formText(fields: Fields, toBackOffice: boolean): string {
  const { fssid, ...own } = fields;
  const pairs: string[] = [];
  for (const [name, value] of Object.entries(toBackOffice ? { ...defaultFields(), ...own } : fields)) addPairs(pairs, name, value);
  if (toBackOffice) {
    pairs.push(`fssid=${encodeURIComponent(sessionId() || String(fssid ?? ''))}`);
    // Behind a load balancer the back office reads the last of these.
    if (AppRoot.CookieBIGipServerpool) addPairs(pairs, 'BIGipServerpool_cookie', AppRoot.CookieBIGipServerpool);
  }
  return pairs.join('&');
}

function jsonText(fields: Fields): string {
  const { BIGipServerpool_cookie: _, ...defaults } = defaultFields();
  return JSON.stringify(Array.isArray(fields) ? fields : { ...fields, ...defaults, fssid: AppRoot.fssid });
}

/** The back office wants each name once: without empty values, distinct values of one name joined by "+". */
export function tidyQuery(address: string): string {
  const start = address.indexOf('?');
  if (start < 0) return address;
  const values = new Map<string, Set<string>>();
  for (const pair of address.slice(start + 1).split('&')) {
    const equals = pair.indexOf('=');
    const name = pair.slice(0, equals);
    const value = pair.slice(equals + 1);
    if (equals > 0 && value) values.set(name, (values.get(name) ?? new Set()).add(value));
  }
  const query = [...values].map(([name, all]) => `${name}=${[...all].join('+')}`).join('&');
  return `${address.slice(0, start)}?${query}`;
}

function read<T>(reply: HttpReply, raw?: boolean): T {
  if (reply.status < 200 || reply.status >= 300) throw new RequestFailure('status', reply.status);
  if (raw) return reply.text as T;
  try {
    return JSON.parse(reply.text) as T;
  } catch (cause) {
    throw new RequestFailure('reply', reply.status, cause);
  }
}

/**
 * Posts fields to an address and reads the JSON reply. Session id, cookies and default fields go with it only
 * when the address lies under the registered environment.
 */
export async function postTo<T>(address: string, fields: Fields = {}, options: PostOptions = {}): Promise<T> {
  const toBackOffice = isBackOfficeAddress(address);
  const isGet = options.method === 'GET';
  const body = options.as === 'json' ? (toBackOffice ? jsonText(fields) : JSON.stringify(fields)) : formText(fields, toBackOffice);
  let url = toBackOffice ? tidyQuery(hasFSSID(address)) : address;
  if (isGet && body) url += `${url.includes('?') ? '&' : '?'}${body}`;
  try {
    const reply = await countRequest(
      send({
        url,
        method: options.method ?? 'POST',
        // Also for JSON text: any other type would make the browser ask the server first.
        headers: isGet ? undefined : { 'Content-Type': 'application/x-www-form-urlencoded; charset=UTF-8' },
        body: isGet ? undefined : body,
        timeout: options.timeout,
        signal: options.signal,
      }),
    );
    return read<T>(reply, options.raw);
  } catch (failure) {
    if (!(failure instanceof HttpFailure)) throw failure;
    const kind = failure.kind === 'aborted' || failure.kind === 'certificate' ? failure.kind : 'transport';
    throw new RequestFailure(kind, 0, failure);
  }
}

/** Posts fields to a handler of the company's back office. */
export function post<T>(path: string, fields?: Fields, options?: PostOptions): Promise<T> {
  return postTo<T>(environmentUrl() + path, fields, options);
}

/** The technical suffix of the connection notices: how far the request came, its status, the kind of connection. */
export async function getXhrErrorCode(failure: unknown): Promise<string> {
  if (!(failure instanceof RequestFailure)) return '';
  const readyState = failure.kind === 'aborted' ? 0 : 4;
  return ` (${readyState}:${failure.status}:${await connectionType()})`;
}
