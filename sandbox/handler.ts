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

type Modes = Record<string, Handler>;

const choices = new WeakMap<Handler, { fields: string[]; modes: Modes }>();

/** Chooses by what one of the fields holds, in any letter case; the mode '' takes all others. */
export function byField(fields: string[], named: Modes): Handler {
  const modes = Object.fromEntries(Object.entries(named).map(([name, handler]) => [name.toLowerCase(), handler]));
  const choose = withoutSignIn(call => {
    const asked = fields.flatMap(name => call.fields(name)).map(name => name.toLowerCase());
    const handler = modes[asked.find(name => name && Object.hasOwn(modes, name)) ?? ''];
    return handler ? answer(handler, call) : new Response(`No such command: ${asked.join(', ')}`, { status: 400 });
  });
  choices.set(choose, { fields, modes });
  return choose;
}

/** Chooses by command or mode, under whichever name a handler family sends it. */
export const byMode = (modes: Modes) => byField(['cmd', 'mode', 'method', 'action', 'MDE', 'MBACT', 'MMTYPE'], modes);

/** Only the path or mode that two files fight over is out of order, and says why. */
const clash = (what: string) => withoutSignIn(() => new Response(`Two files answer ${what}`, { status: 500 }));

/** One handler for a path that two files answer. */
export function joinModes(path: string, first: Handler | undefined, second: Handler): Handler {
  if (!first) return second;
  const [one, other] = [choices.get(first), choices.get(second)];
  if (!one || !other || String(one.fields) !== String(other.fields))
    return clash(`${path}: both need byMode() to share it`);
  const modes = { ...one.modes };
  for (const [name, handler] of Object.entries(other.modes))
    modes[name] = Object.hasOwn(modes, name) ? clash(`"${name}" of ${path}`) : handler;
  return byField(one.fields, modes);
}
