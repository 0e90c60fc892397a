/* What can go wrong between a controller under test and its back office. Each lasts until the returned function is called. */

/** Changes what comes of requests that hold a text. */
function interfere(text: string, meddle: (send: () => Promise<Response>) => Promise<Response>): () => void {
  const { fetch } = globalThis;
  globalThis.fetch = (address, init) =>
    `${address}${init?.body}`.includes(text) ? meddle(() => fetch(address, init)) : fetch(address, init);
  return () => void (globalThis.fetch = fetch);
}

const failure = () => Promise.reject(new TypeError('Failed to fetch'));

/** They do not arrive. */
export const breakLine = (text: string) => interfere(text, failure);

/** They arrive, and are refused. */
export const refuse = (text: string, reply: () => Response) => interfere(text, () => Promise.resolve(reply()));

/** They arrive, but their answer does not. */
export const loseAnswer = (text: string) => interfere(text, send => send().then(failure));

/** The first of them arrives, and from then on nothing passes any more, either way. */
export function loseLine(text: string): () => void {
  const { fetch } = globalThis;
  let isDead = false;
  globalThis.fetch = async (address, init) => {
    const reply = isDead ? undefined : await fetch(address, init);
    isDead ||= `${address}${init?.body}`.includes(text);
    return reply && !isDead ? reply : failure();
  };
  return () => void (globalThis.fetch = fetch);
}

/** The next request arrives, but its answer waits until the returned function is called. */
export function delayAnswer(): () => void {
  const { fetch } = globalThis;
  let letGo = () => {};
  const delay = new Promise<void>(resolve => (letGo = resolve));
  globalThis.fetch = async (address, init) => {
    globalThis.fetch = fetch;
    const reply = await fetch(address, init);
    return delay.then(() => reply);
  };
  return () => letGo();
}

/** Changes the record of each get. */
export const amendGet = (more: object) =>
  interfere('saction=get', async send => Response.json([{ ...(await (await send()).json())[0], ...more }]));

/** Each get finds nothing. */
export const emptyGet = () => refuse('saction=get', () => Response.json([]));

export function holdBack(text: string): () => void {
  let letGo = () => {};
  const held = new Promise<void>(resolve => (letGo = resolve));
  const stop = interfere(text, send => held.then(send));
  return () => (stop(), letGo());
}
