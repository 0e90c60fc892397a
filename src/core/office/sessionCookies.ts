import { AppRoot } from '@/AppRoot';
import { canReadSession, readCookie } from '@/device/http';
import { post, type PostOptions } from './backOffice';
import { millisecondsNow } from './commonFields';
import { environmentUrl } from '../known/company';
import { textOf, type Sent } from '../values/replies';

const sessionCookie = 'ASP.NET_SessionId';
const balancerCookie = 'BIGipServerpool_cookie';

function withCookie(cookies: string, name: string, value: string): string {
  const others = cookies
    .split(';')
    .map(pair => pair.trim())
    .filter(pair => pair && !pair.startsWith(`${name}=`));
  return [...others, `${name}=${value}`].join(';');
}

async function addBalancerCookie(): Promise<void> {
  const value = await readCookie(environmentUrl(), balancerCookie).catch(() => null);
  if (!value) return;
  AppRoot.CookieBIGipServerpool = value;
  AppRoot.Cookie = withCookie(AppRoot.Cookie, balancerCookie, value);
}

/** Refreshes session id and cookies from the phone's store, or from the back office where a page cannot read it. */
export const getCookieValue = () => refreshCookies(currentCookies);

/** The same from the back office, on every platform: it knows of cookies that the phone's store does not tell. */
export const askCookieValue = () => refreshCookies(askSessionCookie);

async function refreshCookies(find: () => Promise<string | null>): Promise<void> {
  const before = AppRoot.fssid;
  const office = environmentUrl();
  const cookies = await find().catch(() => null);
  // A sign-in or a registration that came in between knows better.
  if (cookies === null || AppRoot.fssid !== before || environmentUrl() !== office) return;
  AppRoot.Cookie = cookies;
  const session = cookies.split(';').find(pair => pair.includes('ASP.NET_Session'));
  if (session) AppRoot.fssid = session.slice(session.indexOf('=') + 1).trim();
  await addBalancerCookie();
}

function currentCookies(): Promise<string> {
  return canReadSession() ? readSessionCookie() : askSessionCookie();
}

async function readSessionCookie(): Promise<string> {
  const value = await readCookie(environmentUrl(), sessionCookie);
  return value ? `${sessionCookie}=${value}` : '';
}

async function askSessionCookie(options?: PostOptions): Promise<string> {
  const fields = { Date: millisecondsNow() };
  const reply = await post<Sent<{ Value: string }>>('Handler/GetCookie.ashx', fields, { aside: true, ...options });
  return textOf(reply?.Value);
}

/**
 * For what a stranger does in several steps, which the back office keeps in his session: nothing that left without one
 * may bring another in between. Who has signed in has his session for good.
 */
export async function settleSession(): Promise<void> {
  if (!AppRoot.IsAuthen) await askSessionCookie({ session: 'settles', timeout: 10_000 }).catch(() => undefined);
  await getCookieValue();
}

/** Takes over the cookie text of an accepted sign-in, and the load balancer's cookie with it. */
export async function takeSessionCookies(cookies: Sent<string>): Promise<void> {
  AppRoot.Cookie = textOf(cookies);
  await addBalancerCookie();
}
