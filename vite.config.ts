import vue from '@vitejs/plugin-vue';
import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vite';
import { sandboxServer } from './sandbox/vitePlugin';

export const aliases = {
  '@': fileURLToPath(new URL('./src', import.meta.url)),
  '@sandbox': fileURLToPath(new URL('./sandbox', import.meta.url)),
};

/** The release build leaves the simulated phone out; every other build can be started as one. */
export function constants(mode: string) {
  return { __SIMULATED_PHONE__: JSON.stringify(mode !== 'production') };
}

export default defineConfig(({ mode }) => ({
  base: './',
  plugins: [vue(), sandboxServer()],
  resolve: { alias: aliases },
  define: constants(mode),
  build: {
    outDir: mode === 'production' ? 'dist' : 'dist-test',
    target: 'es2022',
    chunkSizeWarningLimit: 1000,
  },
  optimizeDeps: { exclude: ['@sqlite.org/sqlite-wasm'] },
}));
