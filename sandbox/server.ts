import { getRequestListener } from '@hono/node-server';
import type { IncomingMessage, ServerResponse } from 'node:http';
import type { Sandbox } from './index';

/** The sandbox's addresses: the company's back office, the maker's service, public services, its own page. */
const addresses = /^\/(office|central|public|sandbox)(\/|\?|$)/i;

export const isSandboxAddress = (url = '') => addresses.test(url);

/** Answers a Node server's request; a cut line looks like one to the browser. */
export async function answerFrom(sandbox: Sandbox, request: IncomingMessage, response: ServerResponse): Promise<void> {
  if (sandbox.isCutOff(request.url ?? '')) request.socket.destroy();
  else
    await getRequestListener(incoming => sandbox.fetch(incoming), { overrideGlobalObjects: false })(request, response);
}
