import { AppRoot } from '@/AppRoot';
import { HttpFailure, send, type HttpReply, type HttpRequest } from '@/device/http';
import { connectionType } from '@/device/network';
import { environmentUrl, isBackOfficeAddress } from '../known/company';
import type { ResultEnvelope } from '../values/outcome';
import { hasFSSID, sessionId, withoutSessionIds, withQuery } from './sessionId';
import { holdSignIn, sendAlone, sendInTurn } from './signInOrder';

export type Fields = Record<string, unknown>;

export interface PostOptions {
  /** "form" by default; "json" sends the fields as one JSON text. */
  as?: 'form' | 'json';
  /** The reply's text as it came, instead of the JSON in it. */
  raw?: boolean;
  /** The fields alone and untouched: no default fields, and no session id beyond what the caller gives. */
  bare?: boolean;
  method?: 'POST' | 'GET';
  /** Milliseconds until it fails like a broken line: a minute by default. 0 only where the user can cancel. */
  timeout?: number;
  signal?: AbortSignal;
  /** Nothing that the user does waits for it. */
  aside?: boolean;
  /**
   * What it does to the session, where it does not just use it. "opens" begins a new one, whoever the last one belonged
   * to: it travels alone, and without a session id. "settles" travels alone too, so that no late reply replaces what it
   * finds. "keeps" leaves with the cookie of a session, and so brings none: nobody has to wait for it.
   */
  session?: 'opens' | 'settles' | 'keeps';
  /** Where the company pins its certificate, only that one will do. By default as `isPinned` says. */
  pinned?: boolean;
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

/** The back office has answered in good order, and has no such record. */
export class NothingThere extends RequestFailure {
  constructor() {
    super('reply', 200, 'It is not there any more');
  }
}

/** The running requests of the screen shown now. */
const inFlight = new Set<Promise<unknown>>();
let waiting: (() => void)[] = [];

function letGo(): void {
  if (inFlight.size) return;
  const ready = waiting;
  waiting = [];
  for (const run of ready) run();
}

/** Counts a request of any kind while it runs, so that the screen's skeleton and open pickers wait for it. */
export async function countRequest<T>(request: Promise<T>): Promise<T> {
  inFlight.add(request);
  try {
    return await request;
  } finally {
    inFlight.delete(request);
    // Whoever asked reads the reply first, and may ask on.
    setTimeout(letGo);
  }
}

/** Another screen is entered: what earlier ones have asked runs on, but nobody waits for it. */
export function restartRequestCount(): void {
  inFlight.clear();
  letGo();
}

/** Resolves once no request of this screen runs, those included that the current event still starts. */
export async function fnEndAjax(): Promise<void> {
  await new Promise(resolve => setTimeout(resolve, 50));
  if (inFlight.size) await new Promise<void>(resolve => waiting.push(resolve));
}

function addPairs(pairs: string[], name: string, value: unknown): void {
  if (Array.isArray(value)) {
    value.forEach((item, index) =>
      addPairs(pairs, `${name}[${item !== null && typeof item === 'object' ? index : ''}]`, item),
    );
  } else if (value !== null && typeof value === 'object') {
    for (const [key, item] of Object.entries(value)) addPairs(pairs, `${name}[${key}]`, item);
  } else {
    pairs.push(`${encodeURIComponent(name)}=${encodeURIComponent(withoutSessionIds(String(value ?? '')))}`);
  }
}

/** What the back office expects with every request. */
export function defaultFields(): Fields {
  return {
    IsMobile: true,
    Application: AppRoot.AppConfig?.application ?? '',
    AppVersion: AppRoot.VersionPublish,
    MobileLanguage: AppRoot.Lang,
  };
}

const formDefaults = (): Fields => ({ ...defaultFields(), BIGipServerpool_cookie: AppRoot.CookieBIGipServerpool });

function pairsOf(fields: Fields): string[] {
  const pairs: string[] = [];
  for (const [name, value] of Object.entries(fields)) addPairs(pairs, name, value);
  return pairs;
}

export function formText(fields: Fields, toBackOffice: boolean): string {
  if (!toBackOffice) return pairsOf(fields).join('&');
  const { fssid, ...own } = fields;
  const pairs = pairsOf({ ...formDefaults(), ...own, fssid: sessionId() || fssid });
  // Behind a load balancer the back office reads the last of these.
  if (AppRoot.CookieBIGipServerpool) addPairs(pairs, 'BIGipServerpool_cookie', AppRoot.CookieBIGipServerpool);
  return pairs.join('&');
}

/** The address of a GET request, whose fields travel in its query. */
function addressWith(address: string, fields: Fields): string {
  const toBackOffice = isBackOfficeAddress(address);
  const query = pairsOf(toBackOffice ? { ...formDefaults(), ...fields } : fields).join('&');
  const whole = query ? withQuery(address, query) : address;
  return toBackOffice ? tidyQuery(hasFSSID(whole)) : whole;
}

function jsonText(fields: Fields, toBackOffice: boolean): string {
  if (!toBackOffice || Array.isArray(fields)) return JSON.stringify(fields);
  return JSON.stringify({ ...fields, ...defaultFields(), fssid: AppRoot.fssid });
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
    throw reply.text.trim() ? new RequestFailure('reply', reply.status, cause) : new NothingThere();
  }
}

const formType = 'application/x-www-form-urlencoded; charset=UTF-8';

function bareBody(fields: Fields, as: PostOptions['as']): Pick<HttpRequest, 'headers' | 'body'> {
  if (as === 'json') return { headers: { 'Content-Type': 'application/json' }, body: JSON.stringify(fields) };
  const pairs = Object.entries(fields).map(([name, value]) => [name, String(value ?? '')]);
  return { headers: { 'Content-Type': formType }, body: String(new URLSearchParams(pairs)) };
}

function requestFor(
  address: string,
  fields: Fields | FormData,
  { method = 'POST', as, bare }: PostOptions,
): HttpRequest {
  // An upload travels as its caller made it, address included.
  if (fields instanceof FormData) return { url: address, method, body: fields };
  if (bare) return { url: address, method, ...bareBody(fields, as) };
  if (method === 'GET') return { url: addressWith(address, fields), method };
  const toBackOffice = isBackOfficeAddress(address);
  return {
    url: toBackOffice ? tidyQuery(hasFSSID(address)) : address,
    method,
    // Also for JSON text: any other type would make the browser ask the server first.
    headers: { 'Content-Type': formType },
    body: as === 'json' ? jsonText(fields, toBackOffice) : formText(fields, toBackOffice),
  };
}

let isSensitive = () => false;

/** Says when the screen shown is one whose requests are pinned. */
export function pinWhile(condition: () => boolean): void {
  isSensitive = condition;
}

/**
 * Whether a request or download made now accepts only the packaged certificates. Most do not: after a change of the
 * server's certificate a phone must still be able to sign in, and to learn that pinning is off.
 */
export function isPinned(address: string): boolean {
  return !!AppRoot.ClientDetail?.IsServerTrustMode && isSensitive() && isBackOfficeAddress(address);
}

let follow = (_: RequestFailure): unknown => undefined;

/** Gets each answer that was none, unless nothing that the user does waits for it: the session may be over. */
export function followRefusals(by: typeof follow): void {
  follow = by;
}

/**
 * Posts fields to an address and reads the JSON reply. Session id, cookies and default fields go with it only
 * when the address lies under the registered environment.
 */
export async function postTo<T>(
  address: string,
  fields: Fields | FormData = {},
  options: PostOptions = {},
): Promise<T> {
  const { timeout = 60_000, signal, aside, session, pinned = isPinned(address) } = options;
  const isAlone = session === 'opens' || session === 'settles';
  const mayBringCookie = isBackOfficeAddress(address) && session !== 'keeps';
  // A request without a limit could hold a sign-in for ever.
  const runsOn = timeout && mayBringCookie ? holdSignIn : undefined;
  function leave(): Promise<HttpReply> {
    if (session === 'opens') AppRoot.fssid = '';
    return send({ ...requestFor(address, fields, options), timeout, signal, pinned, runsOn });
  }
  try {
    const reply = isAlone ? sendAlone(leave) : mayBringCookie ? sendInTurn(leave) : leave();
    return read<T>(await (aside ? reply : countRequest(reply)), options.raw);
  } catch (failure) {
    if (failure instanceof RequestFailure && !aside) follow(failure);
    if (!(failure instanceof HttpFailure)) throw failure;
    const kind = failure.kind === 'aborted' || failure.kind === 'certificate' ? failure.kind : 'transport';
    throw new RequestFailure(kind, 0, failure);
  }
}

/** Posts fields to a handler of the company's back office. */
export async function post<T>(path: string, fields?: Fields | FormData, options?: PostOptions): Promise<T> {
  if (!AppRoot.IsRegist) throw new RequestFailure('transport');
  return postTo<T>(environmentUrl() + path, fields, options);
}

/** Posts a record as JSON text to one of the newer handlers. */
export const postJson = (path: string, fields: Fields, signal?: AbortSignal) =>
  post<ResultEnvelope | null>(path, fields, { as: 'json', signal });

/** Posts a command whose reply may be any text. A whole page in its place comes from a sign-in or a proxy, not from it. */
export async function postUnread(path: string, fields: Fields, options?: PostOptions): Promise<string> {
  const reply = await post<string>(path, fields, { ...options, raw: true });
  if (/<(!doctype|html)\b/i.test(reply)) throw new RequestFailure('reply', 200);
  return reply;
}

/** The technical suffix of the connection notices: how far the request came, its status, the kind of connection. */
export async function getXhrErrorCode(failure: unknown): Promise<string> {
  if (!(failure instanceof RequestFailure)) return '';
  return ` (${failure.status ? 4 : 0}:${failure.status}:${await connectionType()})`;
}
