import { AppRoot, onUserReset } from '@/AppRoot';
import { builtInText, resourceText } from '@/texts';
import { followRefusals, post, RequestFailure } from '../office/backOffice';
import { companyHandler, companyOf, keepClientDetail, type SentCompany } from './clientDetail';
import { explainFailures } from '../screens/connection';
import { alert } from '../screens/dialogs';
import { tellLanguage } from './language';
import { isAt } from '../screens/navigation';
import type { SessionReply } from '../values/outcome';
import { restartApplication } from '../known/restart';
import { openSignIn } from './signInLink';
import { lastInteract } from '../known/touchMemory';
import { flagOf, type Sent } from '../values/replies';

/** Which session is meant: the user's own, or one that still waits at a gate of the sign-in. */
type ExpiryMethod = 'SlideExpired' | 'MFA';

const period = 60_000;

let rounds: ReturnType<typeof setInterval> | undefined;

/** Asks every minute from now on, in place of any earlier round, until the sign-in screen opens. */
export function startExpiryChecks(method?: ExpiryMethod): void {
  stopExpiryChecks();
  // A check that fails says nothing about the session: the next one asks again.
  rounds = setInterval(() => void checkExpired(method).catch(() => undefined), period);
}

export function stopExpiryChecks(): void {
  clearInterval(rounds);
}

onUserReset(stopExpiryChecks);

async function askExpired(method: ExpiryMethod): Promise<boolean> {
  const fields = { Method: method, lastInteract: lastInteract(), Message: 'Device', date: String(new Date()) };
  const session = AppRoot.fssid;
  const reply = await post<Sent<{ IsExpired: boolean }>>('Handler/ValidateSession.ashx', fields, {
    aside: true,
    timeout: 10_000,
  }).catch(failure => {
    // Who has been shut out may not even ask.
    if (failure.status === 401) return { IsExpired: true };
    throw failure;
  });
  // Somebody may have signed in anew meanwhile.
  return flagOf(reply?.IsExpired) && AppRoot.fssid === session;
}

/**
 * For who signs out: when the back office cannot be asked, the session may go on. It may refuse even the question with 403,
 * which elsewhere proves nothing, since a firewall says the same to a phone outside.
 */
export const isSessionOver = () => askExpired('SlideExpired').catch(failure => failure.status === 403);

async function endExpired(method: ExpiryMethod): Promise<boolean> {
  if (!(await askExpired(method))) return true;
  stopExpiryChecks();
  // Who has not signed in yet has nothing to lose, and may be typing his password.
  if (!isAt('goLogin')) await openSignIn(askToSignInAgain);
  return false;
}

let checking: Promise<boolean> | null = null;

/**
 * False once the back office has ended the session: the user is then on the sign-in screen and told so. Rejects
 * when it cannot be asked, which changes nothing. Many failures at once ask once.
 */
export function checkExpired(method: ExpiryMethod = 'SlideExpired'): Promise<boolean> {
  checking ??= endExpired(method).finally(() => (checking = null));
  return checking;
}

async function findReason({ kind, status }: RequestFailure): Promise<boolean> {
  const isAtGate = isAt('goAcceptablePolicy', 'goForceChangePassword', 'goMultipleFactorAuthentication');
  if (!(AppRoot.IsAuthen || isAtGate) || !(kind === 'reply' || status === 401 || status === 403)) return false;
  return !(await checkExpired(AppRoot.IsAuthen ? 'SlideExpired' : 'MFA').catch(() => true));
}

const reasons = new WeakMap<RequestFailure, Promise<boolean>>();

/**
 * Whether a request has failed because the session is over, which the back office shows by refusing it or by sending its
 * sign-in page. The user has then been told, and needs no word about the request.
 */
function isDueToExpiry(failure: RequestFailure): Promise<boolean> {
  const reason = reasons.get(failure) ?? findReason(failure);
  reasons.set(failure, reason);
  return reason;
}

explainFailures(async failure => failure instanceof RequestFailure && isDueToExpiry(failure));
// A load that fails says so on its screen, where trying again would be in vain.
followRefusals(isDueToExpiry);

async function askToSignInAgain(): Promise<void> {
  const answer = await alert(resourceText('MBConfrimExpired'), {
    title: builtInText('Warning'),
    buttons: [builtInText('OK')],
  });
  if (answer === 0) restartApplication();
}

/** Whether the back office takes this session for signed in. Rejects when it cannot be asked. */
export async function checkAuthen(timeout?: number): Promise<boolean> {
  const reply = await post<SessionReply<{ IsAuthen?: Sent<boolean>; ClientDetail?: SentCompany | null }>>(
    companyHandler,
    { cmd: 'CheckAuthen' },
    { timeout },
  );
  const data = reply?.data;
  if (data && !flagOf(data.IsAuthen)) return false;
  const company = companyOf({ data: data?.ClientDetail });
  if (company) await keepClientDetail(company);
  // Nobody waits for it, and the user has asked for nothing: it may fail unsaid.
  void tellLanguage(AppRoot.Lang).catch(() => undefined);
  return true;
}
