/*
 * Runs a back office in memory as a Hono application. The handler families are merged into one map
 * from lower-case address to handler; a request passes the CORS and origin checks and a possible
 * delay, then gets its session, its handler's reply and, where needed, a session cookie. Paths
 * under `/office/` go through `answer`, the others straight to their handler. The returned object
 * shares the office's `switches` and sessions with the running application, so a switch changed
 * there holds from the next request on.
 */
import { Hono, type Context } from 'hono';
import { cors } from 'hono/cors';
import { readBody } from './body';
import { Call, type Office } from './call';
import { createCompany } from './company';
import { fileSampleRequests } from './company/requests';
import { answer, joinModes, withoutSignIn, type Handler, type Handlers, type Reply } from './handler';
import { Sessions } from './sessions';
import { defaultSwitches } from './switches';

const families = import.meta.glob<Handlers>('./handlers/**/*.ts', { import: 'default', eager: true });

/**
 * `Web/Page.aspx` becomes `/office/web/page.aspx`, while a path with a leading slash stays where
 * it is. The lower case has to match `getPath`, which lowers the path of each request.
 */
const addressOf = (path: string) => (path.startsWith('/') ? path : `/office/${path}`).toLowerCase();

function collectHandlers(): Map<string, Handler> {
  const handlers = new Map<string, Handler>();
  for (const [path, handler] of Object.values(families).flatMap(family => Object.entries(family))) {
    // Two families may take the same address: the handler found so far and the new one are joined,
    // and the result replaces the earlier entry.
    handlers.set(addressOf(path), joinModes(path, handlers.get(addressOf(path)), handler));
  }
  return handlers;
}

const sessionCookie = 'ASP.NET_SessionId';

function cookie(request: Request, name: string): string | undefined {
  const pairs = (request.headers.get('cookie') ?? '').split(';').map(pair => pair.trim().split('='));
  return pairs.find(([key]) => key === name)?.[1];
}

/**
 * A replacer for `JSON.stringify`. Empty strings and lists become null, and under a name ending in
 * `Code` the text '10016' becomes the number 10016. '007' stays text because it would lose its
 * zeros, and so does anything above 15 digits, which a number might not hold exactly.
 */
function untidied(name: string, value: unknown): unknown {
  if (value === '' || (Array.isArray(value) && !value.length)) return null;
  return /Code$/.test(name) && /^[1-9]\d{0,14}$/.test(String(value)) ? Number(value) : value;
}

function asResponse(reply: Reply, isUntidy = false): Response {
  // The copy has headers that can be changed, which `respond` needs to append its cookie.
  if (reply instanceof Response) return new Response(reply.body, reply);
  if (typeof reply === 'string')
    return new Response(reply, { headers: { 'Content-Type': 'text/html; charset=utf-8' } });
  // An undefined reply has no JSON form, so it goes out as an empty body.
  return new Response(reply === undefined ? '' : JSON.stringify(reply, isUntidy ? untidied : undefined), {
    headers: { 'Content-Type': 'application/json; charset=utf-8' },
  });
}

function openOffice(): Office {
  const office: Office = {
    company: createCompany(),
    sessions: new Sessions(),
    switches: { ...defaultSwitches },
    messages: [],
    kept: new Map(),
  };
  fileSampleRequests(office);
  return office;
}

/** Where an app runs that is being developed: on this machine, or packaged on a phone. */
const isLocal = (origin: string) => /^\w+:\/\/(localhost|127(\.\d+){3}|\[::1\])(:\d+)?$/.test(origin);

/** Cookies that come along outside of the headers, which a page's own requests may not write. */
type Jar = Map<string, string>;

/** A small company's back office with the services around it, complete in itself: each one has its own state. */
export function createSandbox(onCall?: (call: Call) => void, office: Office = openOffice()) {
  const { sessions, switches } = office;
  // The map belongs to this sandbox, so a path replaced through `answer` leaves other sandboxes
  // alone.
  const handlers = collectHandlers();

  async function respond(context: Context<{ Bindings: { jar?: Jar } }>): Promise<Response> {
    const { path } = context.req;
    const jar = context.env?.jar;
    const handler = handlers.get(path);
    if (!handler) return new Response(`Nothing here: ${path}`, { status: 404 });
    const known = jar?.get(sessionCookie) ?? cookie(context.req.raw, sessionCookie);
    const call = new Call(context.req.raw, await readBody(context.req.raw), office, call => {
      // The session named in the form is tried before the one in the cookie, or after it when
      // `goesByCookie` is on. If neither is found, a new session begins.
      const ids = [call.field('fssid'), known];
      if (switches.goesByCookie) ids.reverse();
      return sessions.find(ids[0]) ?? sessions.find(ids[1]) ?? sessions.create();
    });
    onCall?.(call);
    if (!path.startsWith('/office/')) return asResponse(await handler(call));
    const response = asResponse(await answer(handler, call), switches.untidy);
    // A request that already named this session gets no cookie. Otherwise the jar is updated along
    // with the header, so that the next call with the same jar finds the session.
    if (known !== call.session.id) {
      jar?.set(sessionCookie, call.session.id);
      response.headers.append('Set-Cookie', `${sessionCookie}=${call.session.id}; Path=/; HttpOnly; SameSite=Lax`);
    }
    return response;
  }

  // Paths match in any letter case.
  const application = new Hono<{ Bindings: { jar?: Jar } }>({
    getPath: request => decodeURIComponent(new URL(request.url).pathname).toLowerCase(),
  });
  // The local origin is echoed because browsers accept no wildcard for requests with credentials.
  application.use(cors({ origin: origin => (isLocal(origin) ? origin : null), credentials: true }));
  // The other websites that a developer has open may set nothing here, either.
  application.use(async (context, next) => {
    const origin = context.req.header('Origin') ?? '';
    const isOwn = !origin || isLocal(origin) || origin === new URL(context.req.url).origin;
    return isOwn ? next() : context.text('Not for other websites', 403);
  });
  application.all('*', async context => {
    if (switches.delay && !context.req.path.startsWith('/sandbox'))
      await new Promise(resolve => setTimeout(resolve, switches.delay));
    return respond(context);
  });
  application.onError((error, context) => {
    console.error(`The sandbox failed at ${context.req.path}:`, error);
    return new Response(String(error), { status: 500 });
  });

  return {
    ...office,
    fetch: async (request: Request, jar?: Jar): Promise<Response> => application.fetch(request, { jar }),
    /** Whether the line to an address is cut: a server then drops the connection without a word. */
    isCutOff: (address: string) =>
      switches.noNetwork && !new URL(address, 'http://sandbox').pathname.startsWith('/sandbox'),
    /** Lets a test say what one path answers from now on. */
    answer(path: string, handler: Handler) {
      // This replaces the whole entry without `joinModes`, so the new handler answers for every
      // mode of the address.
      handlers.set(addressOf(path), withoutSignIn(handler));
    },
  };
}

export type Sandbox = ReturnType<typeof createSandbox>;
