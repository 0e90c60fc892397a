import { AppRoot, addState } from '@/AppRoot';
import { isBackOfficeAddress } from './company';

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

addState({ fssid: '', Cookie: '', CookieBIGipServerpool: '' });

/** The session id to send: the session's own, else the one kept on the company record. */
export function sessionId(): string {
  return AppRoot.fssid || AppRoot.ClientDetail?.fssid || '';
}

const hasHost = (address: string) => /^([a-z][a-z\d+.-]*:|[/\\]{2})/i.test(address.trim());

/** Puts the session id into the address of a back-office page or handler, and into no other address. */
export function hasFSSID(address: string): string {
  const company = AppRoot.ClientDetail;
  if (!company || company.PenTestSecurity || !AppRoot.fssid || /[?&]fssid=/i.test(address)) return address;
  if (hasHost(address) && !isBackOfficeAddress(address)) return address;
  return `${address}${address.includes('?') ? '&' : '?'}fssid=${encodeURIComponent(AppRoot.fssid)}`;
}

/** An address without the session id it was once given. */
export function withoutSessionId(address: string): string {
  const start = address.indexOf('?');
  if (start < 0) return address;
  const kept = address.slice(start + 1).split('&').filter(pair => !/^fssid=/i.test(pair));
  return `${address.slice(0, start)}?${kept.join('&')}`;
}
