import vue from '@vitejs/plugin-vue';
import { existsSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { defineConfig, type Plugin } from 'vite';
import { sandboxServer } from './sandbox/vitePlugin.js';
import { codeSplitting } from './scripts/chunks.js';
import { states } from './src/core/screens/states.js';
import { lookupFieldScript } from './tokenInput/vitePlugin.js';

export const aliases = {
  '@': fileURLToPath(new URL('./src', import.meta.url)),
  '@sandbox': fileURLToPath(new URL('./sandbox', import.meta.url)),
};

/** The release build leaves the simulated phone out, and so does the bench's; every other can be started as one. */
export function constants(mode: string) {
  return { __SIMULATED_PHONE__: JSON.stringify(mode !== 'production' && mode !== 'bench') };
}

/** Beside the app, the test build holds the shortcut by which the journeys reach a screen. */
const withShortcut = {
  input: { index: 'index.html', shortcut: 'tests/browser/shortcut.ts' },
  output: {
    codeSplitting,
    entryFileNames: ({ name }: { name: string }) => (name === 'shortcut' ? 'shortcut.js' : 'assets/[name]-[hash].js'),
  },
};

/** Pages are collected by their folder, so the bundler would not miss one. */
const everyStateHasItsPage: Plugin = {
  name: 'every-state-has-its-page',
  apply: 'build',
  buildStart() {
    for (const { name, page } of states.values())
      if (!existsSync(`src/pages/${page}.vue`)) this.error(`The state ${name} lacks its page, src/pages/${page}.vue`);
  },
};

/** Older phones drop the whole block of such a query, and a declaration that cuts off without a scroll of its own. */
const unread = /@media[^{]*\bnot ?\([^{]*|overflow(-[xy])?: ?clip/;
const withinSupports = /@supports[^{]*\{([^{}]*\{[^{}]*\})*\s*\}/g;

/** The bundler words styles in its own way, `width < 600px` as `not (min-width: 600px)`, so its own words are looked at. */
const stylesForOlderPhones: Plugin = {
  name: 'styles-for-older-phones',
  apply: 'build',
  enforce: 'post',
  generateBundle(_, bundle) {
    for (const file of Object.values(bundle)) {
      if (file.type !== 'asset' || !file.fileName.endsWith('.css')) continue;
      const [found] = unread.exec(String(file.source).replace(withinSupports, '')) ?? [];
      if (found) this.error(`Older phones cannot read this in ${file.fileName}: ${found}`);
    }
  },
};

export default defineConfig(({ mode }) => ({
  base: './',
  plugins: [
    vue({ features: { optionsAPI: false } }),
    sandboxServer(),
    lookupFieldScript(),
    everyStateHasItsPage,
    stylesForOlderPhones,
  ],
  resolve: { alias: aliases },
  define: constants(mode),
  build: {
    outDir: mode === 'production' ? 'dist' : 'dist-test',
    target: ['ios15.4', 'chrome98'],
    chunkSizeWarningLimit: 1000,
    rolldownOptions: {
      preserveEntrySignatures: 'allow-extension',
      // A module that several screens share travels with others on purpose, even where one of them asks for it by itself.
      checks: { ineffectiveDynamicImport: false },
      ...(mode === 'production' ? { output: { codeSplitting } } : withShortcut),
    },
  },
  optimizeDeps: { entries: ['index.html'], exclude: ['@sqlite.org/sqlite-wasm'] },
}));
