import { onUserReset } from '@/AppRoot';
import { HttpFailure } from '@/device/http';

/**
 * A back office gives every request without a session a new one, and the last cookie to arrive stays. So a request that
 * others rely on for their session, above all a sign-in, travels alone: no reply to another can then replace it.
 */
const running = new Set<Promise<unknown>>();
let alone: Promise<unknown> | null = null;

/** Finds out whose session the next request would use, while that is in doubt. */
let doubt: (() => Promise<unknown>) | null = null;
let answering: Promise<unknown> | null = null;
onUserReset(() => (doubt = answering = null));

/** Lets no request leave until `ask` has ended. If it fails, so do those that wait, and the next request asks again. */
export function holdRequests(ask: () => Promise<unknown>): void {
  doubt = ask;
  void sendInTurn(async () => undefined).catch(() => undefined);
}

function endDoubt(ask: () => Promise<unknown>): Promise<unknown> {
  doubt = null;
  // A sign-in does not wait for this answer: it begins a new session, whoever had the last one.
  const mine = ask()
    .catch(failure => {
      if (answering === mine) doubt ??= ask;
      throw failure;
    })
    .finally(() => {
      // The user has changed meanwhile. The requests that waited are the former user's, and would now leave in the
      // session of the next one: they fail.
      if (answering !== mine) throw new HttpFailure('aborted');
      answering = null;
    });
  return (answering = mine);
}

const afterReaders = () => new Promise(resolve => setTimeout(resolve));

/** Lets a sign-in wait for a request that has left already. */
export function holdSignIn<T>(request: Promise<T>): Promise<T> {
  running.add(request);
  return request.finally(() => running.delete(request));
}

/** Sends a request once none that travels alone is under way, and it is known whose session it would use. */
export async function sendInTurn<T>(send: () => Promise<T>): Promise<T> {
  while (alone || answering || doubt) await (alone ?? answering ?? endDoubt(doubt!));
  return holdSignIn(send());
}

/** Sends a request that travels alone, once all requests have ended, also those that their replies led to. */
export async function sendAlone<T>(send: () => Promise<T>): Promise<T> {
  while (running.size || alone) await Promise.allSettled([...running, alone]).then(afterReaders);
  const request = send();
  alone = Promise.allSettled([request]).then(() => (alone = null));
  return request;
}
