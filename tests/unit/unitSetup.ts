import { vi } from 'vitest';
import { switchTable } from '@/texts';

// What loads on first use can take longer than the usual second on a busy machine.
const { waitFor } = vi;
vi.waitFor = (check, options) =>
  waitFor(check, { timeout: 10_000, ...(typeof options === 'number' ? { timeout: options } : options) });

// What is still under way when a test ends would ask the real network.
globalThis.fetch = () => Promise.reject(new TypeError('Failed to fetch'));

// As a browser does: the test's window lacks it. What is reported fails the run.
globalThis.reportError = failure => {
  queueMicrotask(() => {
    throw failure;
  });
};

await switchTable('en-US');
