import { vi } from 'vitest';
import { switchTable } from '@/texts';

// What loads on first use can take longer than the usual second on a busy machine.
const { waitFor } = vi;
vi.waitFor = (check, options) =>
  waitFor(check, { timeout: 10_000, ...(typeof options === 'number' ? { timeout: options } : options) });

await switchTable('en-US');
