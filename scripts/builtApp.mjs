import { rmSync } from 'node:fs';

/**
 * Builds the app and serves it with a sandbox beside it, which costs less than the development server does for one
 * visit. `load` fetches a module of ours, `stop` ends it all.
 */
export async function serveBuild({ mode, compressed, ...options } = {}) {
  // Of its own, so that several runs at a time never meet.
  const folder = `.cache/build-${process.pid}`;
  process.on('exit', () => rmSync(folder, { recursive: true, force: true }));
  const { build, createServer } = await import('vite');
  await build({ mode, logLevel: 'error', build: { outDir: folder, emptyOutDir: true, ...options } });

  const modules = await createServer({
    logLevel: 'error',
    server: { middlewareMode: true, hmr: false, ws: false, watch: null },
    optimizeDeps: { noDiscovery: true },
  });
  const { serveApp } = await modules.ssrLoadModule('/tests/browser/appServer.ts');
  const { address, stop } = await serveApp(folder, { compressed });
  return {
    address,
    folder,
    load: path => modules.ssrLoadModule(path),
    async stop() {
      stop();
      await modules.close();
    },
  };
}
