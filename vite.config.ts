import vue from '@vitejs/plugin-vue';
import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vite';
import { sandboxServer } from './sandbox/vitePlugin.js';

export const aliases = {
  '@': fileURLToPath(new URL('./src', import.meta.url)),
  '@sandbox': fileURLToPath(new URL('./sandbox', import.meta.url)),
};

/** The release build leaves the simulated phone out; every other build can be started as one. */
export function constants(mode: string) {
  return { __SIMULATED_PHONE__: JSON.stringify(mode !== 'production') };
}

/**
 * What the app's first script needs comes in one file, instead of one for each way in which screens share it. The
 * script itself stays out: it waits for the first screen, which could never load from a file that is still waiting.
 */
const codeSplitting = {
  groups: [
    {
      name: 'start',
      tags: ['$initial'] as ['$initial'],
      test: (id: string) => !/(index\.html|src\/main\.ts)$/.test(id),
    },
  ],
};

/** Beside the app, the test build holds the shortcut by which the journeys reach a screen. */
const withShortcut = {
  input: { index: 'index.html', shortcut: 'tests/shortcut.ts' },
  preserveEntrySignatures: 'exports-only' as const,
  output: {
    codeSplitting,
    entryFileNames: ({ name }: { name: string }) => (name === 'shortcut' ? 'shortcut.js' : 'assets/[name]-[hash].js'),
  },
};

export default defineConfig(({ mode }) => ({
  base: './',
  plugins: [vue(), sandboxServer()],
  resolve: { alias: aliases },
  define: constants(mode),
  build: {
    outDir: mode === 'production' ? 'dist' : 'dist-test',
    target: 'es2022',
    chunkSizeWarningLimit: 1000,
    rolldownOptions: mode === 'production' ? { output: { codeSplitting } } : withShortcut,
  },
  optimizeDeps: { entries: ['index.html'], exclude: ['@sqlite.org/sqlite-wasm'] },
}));
