import { fileURLToPath } from 'node:url';
import { build, type Plugin, type Rolldown } from 'vite';

const fileName = 'tokenInput/lumoField.js';

/** The field as one classic script, built apart from the app so that the two share no file. */
async function buildScript(): Promise<string> {
  const built = await build({
    configFile: false,
    publicDir: false,
    logLevel: 'error',
    build: {
      write: false,
      target: 'es2022',
      rolldownOptions: { input: fileURLToPath(new URL('main.ts', import.meta.url)), output: { format: 'iife' } },
    },
  });
  return (built as Rolldown.RolldownOutput).output[0].code;
}

/** Puts the lookup field's script beside the app: in every build, and fresh at each request to the dev server. */
export function lookupFieldScript(): Plugin {
  return {
    name: 'lookup-field',
    async generateBundle() {
      this.emitFile({ type: 'asset', fileName, source: await buildScript() });
    },
    configureServer(server) {
      server.middlewares.use(`/${fileName}`, (_request, response, next) => {
        buildScript().then(script => response.setHeader('Content-Type', 'text/javascript').end(script), next);
      });
    },
  };
}
