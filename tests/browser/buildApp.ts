import { rm } from 'node:fs/promises';
import { build } from 'vite';

/** Builds the app for the journeys, unless `npm test` has done so. */
export default async function buildApp() {
  if (process.env.TEST_BUILD) return;
  // Of its own, so that two runs never meet.
  const outDir = `.cache/journeys-${process.pid}`;
  await build({ mode: 'test', logLevel: 'error', build: { outDir, emptyOutDir: true, reportCompressedSize: false } });
  process.env.TEST_BUILD = outDir;
  return () => rm(outDir, { recursive: true, force: true });
}
