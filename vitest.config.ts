import vue from '@vitejs/plugin-vue';
import { defineConfig } from 'vitest/config';
import { aliases, constants } from './vite.config.js';

/** "unit" runs in process against the sandbox; "journeys" drives the built app in a real browser. */
export default defineConfig({
  test: {
    projects: [
      {
        plugins: [vue()],
        resolve: { alias: aliases },
        define: constants('test'),
        test: {
          name: 'unit',
          include: ['src/**/*.test.ts', 'sandbox/**/*.test.ts', 'tokenInput/**/*.test.ts'],
          environment: 'happy-dom',
          environmentOptions: { happyDOM: { url: 'http://phone.test/' } },
          setupFiles: ['tests/unit/unitSetup.ts'],
          // Loading a screen's modules takes its time on a busy machine.
          testTimeout: 20_000,
        },
      },
      {
        plugins: [vue()],
        resolve: { alias: aliases },
        define: constants('test'),
        test: {
          name: 'journeys',
          include: ['tests/**/*.journey.ts'],
          globalSetup: 'tests/browser/buildApp.ts',
          environment: 'node',
          // The longest roads take a quarter of this on a machine that does nothing else.
          testTimeout: 180_000,
          hookTimeout: 60_000,
          expect: { poll: { timeout: 15_000 } },
          maxWorkers: 4,
          // A worker keeps its modules from file to file, and with them its browser.
          isolate: false,
        },
      },
    ],
  },
});
