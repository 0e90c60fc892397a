import type { Plugin } from 'vite';
import { answerFrom, isSandboxAddress } from './server.js';

/** Hands the sandbox's addresses to it, through the dev server, so that it reloads as you type. */
export function sandboxServer(): Plugin {
  return {
    name: 'sandbox',
    configureServer(server) {
      server.middlewares.use((request, response, next) => {
        if (!isSandboxAddress(request.url)) return next();
        server
          .ssrLoadModule('/sandbox/served.ts')
          .then(({ sandbox }) => answerFrom(sandbox, request, response))
          .catch(next);
      });
    },
  };
}
