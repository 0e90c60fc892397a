import { AppRoot, addState } from '@/AppRoot';
import { readAddress } from '@/device/addresses';
import { environmentUrl, isBackOfficeAddress } from '../known/company';

declare module '@/AppRoot' {
  interface AppRootState {
    /** The back office's session id. */
    fssid: string;
    /** Its cookie pairs, joined by ";". */
    Cookie: string;
    /** The load balancer's cookie value. */
    CookieBIGipServerpool: string;
  }
}

const noSession = { fssid: '', Cookie: '', CookieBIGipServerpool: '' };

addState(noSession);

/** Forgets the session before another back office is asked anything, which must not learn it. */
export function forgetSession(): void {
  Object.assign(AppRoot, noSession);
}

/** The session id, for addresses and forms that name it themselves. */
export const sessionId = () => AppRoot.fssid;

/**
 * Asks the address parser, which overlooks blanks and line breaks that a pattern would stumble over. "https:a.example" is
 * a path to a page that came by https, and a host to all others.
 */
const hasHost = (address: string) =>
  ['http://nowhere.invalid', 'https://nowhere.invalid'].some(page => readAddress(address, page)?.origin !== page);

/** Adds a query to an address, in front of its fragment. */
export function withQuery(address: string, query: string): string {
  const [, path = '', fragment = ''] = /^([^#]*)(.*)$/s.exec(address) ?? [];
  return `${path}${path.includes('?') ? '&' : '?'}${query}${fragment}`;
}

/** Puts the session id into the address of a back-office page or handler, and into no other address. */
export function hasFSSID(address: string): string {
  const company = AppRoot.ClientDetail;
  if (!company || company.PenTestSecurity || !AppRoot.fssid || !environmentUrl() || /[?&]fssid=/i.test(address))
    return address;
  if (hasHost(address) && !isBackOfficeAddress(address)) return address;
  return withQuery(address, `fssid=${encodeURIComponent(AppRoot.fssid)}`);
}

/**
 * A text without the session ids in its addresses, which users copy from back-office pages. Some commands encode their
 * whole text once more, so what follows an id may be a "%20".
 */
export const withoutSessionIds = (text: string) =>
  text.replace(/(?:&|%26)fssid(?:=|%3D)[\w-]*/gi, '').replace(/(\?|%3F)fssid(?:=|%3D)[\w-]*(?:&|%26)?/gi, '$1');
