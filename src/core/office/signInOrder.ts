/**
 * A back office gives every request without a session a new one, and the last cookie to arrive stays. So a request that
 * others rely on for their session, above all a sign-in, travels alone: no reply to another can then replace it.
 */
const running = new Set<Promise<unknown>>();
let alone: Promise<unknown> | null = null;

const afterReaders = () => new Promise(resolve => setTimeout(resolve));

/** Lets a sign-in wait for a request that has left already. */
export function holdSignIn<T>(request: Promise<T>): Promise<T> {
  running.add(request);
  return request.finally(() => running.delete(request));
}

/** Sends a request to the back office as soon as none is under way that travels alone. */
export async function sendInTurn<T>(send: () => Promise<T>): Promise<T> {
  while (alone) await alone;
  return holdSignIn(send());
}

/** Sends a request that travels alone, once all requests have ended, also those that their replies led to. */
export async function sendAlone<T>(send: () => Promise<T>): Promise<T> {
  while (running.size || alone) await Promise.allSettled([...running, alone]).then(afterReaders);
  const request = send();
  alone = Promise.allSettled([request]).then(() => (alone = null));
  return request;
}
