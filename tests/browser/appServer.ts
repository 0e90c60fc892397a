/*
 * Runs a local HTTP server for the built app. Each call creates its own sandbox, which answers the
 * requests for its addresses, while Hono serves the rest from the folder. The caller ends it with
 * `stop`.
 */
import { getRequestListener } from '@hono/node-server';
import { serveStatic } from '@hono/node-server/serve-static';
import { createSandbox } from '@sandbox/index';
import { answerFrom, isSandboxAddress } from '@sandbox/server';
import { Hono } from 'hono';
import { compress } from 'hono/compress';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';

/** Serves a folder with the built app, and a back office of its own beside it. */
export async function serveApp(folder: string, { compressed = false } = {}) {
  const sandbox = createSandbox();
  const app = compressed ? new Hono().use(compress()) : new Hono();
  const files = getRequestListener(app.use(serveStatic({ root: folder })).fetch, {
    overrideGlobalObjects: false,
  });
  const server = createServer((request, response) => {
    void (isSandboxAddress(request.url) ? answerFrom(sandbox, request, response) : files(request, response));
  });
  // Port 0 lets the system pick a free one, which is known only once the server listens.
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve));
  return {
    sandbox,
    address: `http://127.0.0.1:${(server.address() as AddressInfo).port}/`,
    stop() {
      // close() alone would wait for requests still under way.
      server.closeAllConnections();
      server.close();
    },
  };
}
