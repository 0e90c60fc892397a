/**
 * A back office gives every request without a session a new one, and the last cookie to arrive stays. So a sign-in
 * travels alone: no reply to another request can then replace the session that it opens.
 */
const running = new Set<Promise<unknown>>();
let signIn: Promise<unknown> | null = null;

const afterReaders = () => new Promise(resolve => setTimeout(resolve));

/** Lets a sign-in wait for a request that has left already. */
export function holdSignIn<T>(request: Promise<T>): Promise<T> {
  running.add(request);
  return request.finally(() => running.delete(request));
}

/** Sends a request to the back office as soon as no sign-in is under way. */
export async function sendInTurn<T>(send: () => Promise<T>): Promise<T> {
  while (signIn) await signIn;
  return holdSignIn(send());
}

/** Sends a sign-in once all requests have ended, also those that their replies led to. */
export async function sendAlone<T>(send: () => Promise<T>): Promise<T> {
  while (running.size || signIn) await Promise.allSettled([...running, signIn]).then(afterReaders);
  const request = send();
  signIn = Promise.allSettled([request]).then(() => (signIn = null));
  return request;
}
