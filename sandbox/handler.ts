import type { Call } from './call';

export type { Call } from './call';

/** A record or list goes out as JSON, a text as it is, a Response unchanged. */
export type Reply = object | string | null | undefined;
export type Handler = (call: Call) => Reply | Promise<Reply>;

/**
 * The handlers of one family by path below the back office's address (or, beginning with "/", the sandbox's), as the
 * default export of each file in `handlers/`. Files may share a path when each brings its own modes.
 */
export type Handlers = Record<string, Handler>;

const open = new WeakSet<Handler>();

/** Marks a handler that answers without a signed-in user; all others refuse. */
export function withoutSignIn(handler: Handler): Handler {
  open.add(handler);
  return handler;
}

const refuseStranger = () => new Response('Session expired', { status: 401 });

export function answer(handler: Handler, call: Call): Reply | Promise<Reply> {
  return open.has(handler) || call.session.user ? handler(call) : refuseStranger();
}

const modesOf = new WeakMap<Handler, Record<string, Handler>>();

/** Chooses by command or mode, in any letter case; the mode '' takes all others. */
export function byMode(modes: Record<string, Handler>): Handler {
  const lower = new Map(Object.entries(modes).map(([name, handler]) => [name.toLowerCase(), handler]));
  const choose = withoutSignIn(call => {
    const asked = ['cmd', 'mode', 'method', 'action']
      .flatMap(name => call.fields(name))
      .map(name => name.toLowerCase());
    const handler = lower.get(asked.find(name => lower.has(name)) ?? '');
    return handler ? answer(handler, call) : new Response(`No such command: ${asked.join(', ')}`, { status: 400 });
  });
  modesOf.set(choose, modes);
  return choose;
}

/** One handler for a path that two files answer. */
export function joinModes(path: string, first: Handler | undefined, second: Handler): Handler {
  if (!first) return second;
  const modes = [modesOf.get(first), modesOf.get(second)];
  if (modes[0] && modes[1]) return byMode({ ...modes[0], ...modes[1] });
  // Only this path is out of order then, and says why.
  return withoutSignIn(() => new Response(`Two files answer ${path}: both need byMode() to share it`, { status: 500 }));
}
