/*
 * Starts a Vite development server for the app and prints where to open it and whom to sign in as.
 * The sample users are loaded through that same server, because they are TypeScript that Vite has
 * to translate.
 */
import { bold, dim, readArguments, setUp } from './setUp.mjs';

setUp();
/**
 * Vite may only just have been installed by setUp(); a static import would be resolved before
 * that.
 */
const { createServer } = await import('vite');
const { options } = readArguments();

const server = await createServer({
  logLevel: 'error',
  server: {
    host: options.host === true ? '0.0.0.0' : (options.host ?? '127.0.0.1'),
    port: Number(options.port ?? 5173),
  },
});
await server.listen();
/**
 * Vite moves on to another port when the wanted one is taken, so the real one is asked for.
 */
const { port } = server.httpServer.address();
const address = `http://${typeof options.host === 'string' ? options.host : '127.0.0.1'}:${port}/`;
const { demoPassword, demoUsers } = await server.ssrLoadModule('/sandbox/company/users.ts');

console.log(`
  ${bold('The app is ready, with a small company behind it.')}

  Open       ${bold(address)}
  As phone   ${address}?phone=android   ${dim('with a camera, push messages and the rest made up; also ios, huawei')}
  Register   ${address}office/   ${dim('the environment address, which the app asks for')}
  Sandbox    ${address}sandbox/  ${dim('QR code, messages, and what can go wrong')}

  Sign in with the password ${bold(demoPassword)} as

${demoUsers.map(({ id, road }) => `    ${id.padEnd(12)} ${dim(road)}`).join('\n')}

  ${dim('Ctrl+C ends it.')}
`);
