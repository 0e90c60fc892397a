import { AppRoot } from '@/AppRoot';
import { canReadSession, readCookie, writeCookie } from '@/device/http';
import { isPhone } from '@/device/platform';
import { wording } from '@/texts/wording';
import { environmentUrl } from '../known/company';
import { defaultFields, post, RequestFailure, type PostOptions } from '../office/backOffice';
import { millisecondsNow } from '../office/commonFields';
import { holdRequests } from '../office/signInOrder';
import { showSystemMessage } from '../screens/dialogs';
import type { SessionReply } from '../values/outcome';
import { textOf, type Sent } from '../values/replies';
import { companyHandler } from './clientDetail';
import { sessionFields } from './sessionFields';
import { openSignIn } from './signInLink';

/** For asking whose session it is: such a request leaves while all others wait for its answer. */
const asideOfAll = { session: 'keeps' } as const;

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
export const getCookieValue = () => refreshCookies(currentCookies()).catch(() => undefined);

/** The same from the back office, on every platform: it knows of cookies that the phone's store does not tell. */
export const askCookieValue = () => refreshCookies(askSessionCookie()).catch(() => undefined);

/**
 * Called when another page may have signed somebody else in, whose cookie would then go with all that this user does.
 * No request leaves until the session is known to be this user's.
 */
export function doubtSession(): void {
  if (!AppRoot.IsAuthen) return;
  holdRequests(() => {
    const finding = currentCookies(asideOfAll).then(
      cookies => cookies || null,
      () => null,
    );
    return refreshCookies(finding, true).catch(failure => {
      // Some back offices never say whose session it is. That must not hold up the user's requests for good.
      if (failure instanceof RequestFailure && /transport|aborted/.test(failure.kind)) throw failure;
    });
  });
}

/**
 * Takes over the cookies that `finding` brings, unless their session is somebody else's. Where another person may have
 * signed in (`mayBeTaken`), the session may still have the same id. So its user is asked for in any case, also when the
 * cookies cannot be read (null).
 */
async function refreshCookies(finding: Promise<string | null>, mayBeTaken = false): Promise<void> {
  const { fssid, UserID } = AppRoot;
  const office = environmentUrl();
  // A sign-in or a registration has brought newer cookies meanwhile.
  const isOvertaken = () => AppRoot.fssid !== fssid || AppRoot.UserID !== UserID || environmentUrl() !== office;
  // The id is mostly the same, so its user is asked for beside the cookies: on a slow line that is one wait, not two.
  const likely = mayBeTaken ? ownerOf(fssid, asideOfAll) : null;
  likely?.catch(() => undefined);
  const cookies = await finding;
  const found = /ASP\.NET_Session[^=]*=([^;]*)/.exec(cookies ?? '')?.[1]!.trim();
  if (isOvertaken()) return;
  if (UserID && (likely || (found && found !== fssid))) {
    // A new id may still be this user's: the back office may have given him another.
    const owner = await (likely && found === fssid ? likely : ownerOf(found, asideOfAll));
    if (isOvertaken()) return;
    if (owner !== UserID) return refuseSession(owner);
  }
  if (cookies === null) return;
  AppRoot.Cookie = cookies;
  if (found) AppRoot.fssid = found;
  await addBalancerCookie();
}

/** The user of a session, by default of the one that the cookies hold; empty when nobody has signed in there. */
export async function ownerOf(fssid = '', options?: PostOptions): Promise<string> {
  const fields = { ...defaultFields(), ...(await sessionFields(false)), fssid };
  const asking = { bare: true, aside: true, ...options };
  const reply = await post<SessionReply<{ UserID?: Sent<string> }>>(companyHandler, fields, asking);
  return textOf(reply?.data?.UserID);
}

/**
 * The cookie is no longer that of the user's session. A phone puts it back, and goes on if that session is still his.
 * In a browser no page can write it, so the user has to sign in again.
 */
async function refuseSession(owner: string): Promise<void> {
  if (isPhone()) {
    const { fssid, UserID } = AppRoot;
    await writeCookie(environmentUrl(), sessionCookie, fssid);
    owner = await ownerOf(fssid, asideOfAll);
    if (owner === UserID) return;
  }
  // A session without a user is simply over: the next request finds that out.
  if (!owner) return;
  await yieldSession();
  throw new RequestFailure('aborted');
}

/** Somebody else has the session now: the user is told so, and signs in again. */
export const yieldSession = () => openSignIn(() => showSystemMessage('I', somebodyElse()));

const somebodyElse = () =>
  isPhone()
    ? wording({
        en: 'Somebody else has signed in on this phone. Please sign in again.',
        th: 'มีผู้ใช้อื่นเข้าสู่ระบบในโทรศัพท์เครื่องนี้ กรุณาเข้าสู่ระบบอีกครั้ง',
        ms: 'Orang lain telah log masuk pada telefon ini. Sila log masuk semula.',
        my: 'ဤဖုန်းတွင် အခြားသူတစ်ဦး အကောင့်ဝင်ထားပါသည်။ ကျေးဇူးပြု၍ အကောင့်ပြန်ဝင်ပါ။',
      })
    : wording({
        en: 'Somebody else has signed in in this browser. Please sign in again.',
        th: 'มีผู้ใช้อื่นเข้าสู่ระบบในเบราว์เซอร์นี้ กรุณาเข้าสู่ระบบอีกครั้ง',
        ms: 'Orang lain telah log masuk dalam pelayar ini. Sila log masuk semula.',
        my: 'ဤဘရောက်ဇာတွင် အခြားသူတစ်ဦး အကောင့်ဝင်ထားပါသည်။ ကျေးဇူးပြု၍ အကောင့်ပြန်ဝင်ပါ။',
      });

const currentCookies = (options?: PostOptions) => (canReadSession() ? readSessionCookie() : askSessionCookie(options));

async function readSessionCookie(): Promise<string> {
  const value = await readCookie(environmentUrl(), sessionCookie);
  return value ? `${sessionCookie}=${value}` : '';
}

async function askSessionCookie(options?: PostOptions): Promise<string> {
  const fields = { Date: millisecondsNow() };
  // A short time, since a sign-in waits for this request, and the session's user can be found without it.
  const asking = { aside: true, timeout: 10_000, ...options };
  return textOf((await post<Sent<{ Value: string }>>('Handler/GetCookie.ashx', fields, asking))?.Value);
}

/**
 * For steps that somebody takes without signing in, as for a forgotten password: the back office keeps them in his
 * session. The reply to an earlier request could bring another session in between, and the steps would be lost. After a
 * sign-in the session stays.
 */
export async function settleSession(): Promise<void> {
  if (!AppRoot.IsAuthen) await askSessionCookie({ session: 'settles' }).catch(() => undefined);
  await getCookieValue();
}

/** Takes over the cookie text of an accepted sign-in, and the load balancer's cookie with it. */
export async function takeSessionCookies(cookies: Sent<string>): Promise<void> {
  AppRoot.Cookie = textOf(cookies);
  await addBalancerCookie();
}
