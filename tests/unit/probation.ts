import { vi } from 'vitest';
import { openDialogs } from '@/core/screens/dialogs';
import type { Office } from './office';

/** The bodies of the calls of one mode, oldest first. */
export const sentIn = (office: Office, mode: string) =>
  office
    .sent('K5/SysView/ProbationHandler.ashx')
    .filter(call => call.field('mode') === mode)
    .map(call => call.body);

/** Waits for a dialog, answers it, and returns what it said. */
export async function answerDialog(answer?: unknown): Promise<string> {
  const dialog = await vi.waitUntil(() => openDialogs[0], { timeout: 10_000 });
  dialog.settle(answer);
  const { content } = dialog;
  return content.kind === 'message' ? content.lines.join('\n') : content.kind === 'alert' ? content.message : '';
}

/** Decides about the next call of a mode: `pass` sends it on, whenever that is. */
export function interceptNext(mode: string, handle: (pass: () => Promise<Response>) => Promise<Response>): void {
  const line = globalThis.fetch;
  let isDone = false;
  globalThis.fetch = (address, init) => {
    if (isDone || !new RegExp(`\\b${mode}\\b`).test(String(address))) return line(address, init);
    isDone = true;
    // An answer that is on its way arrives, whether or not it is still wanted.
    return handle(() => line(address, { ...init, signal: undefined }));
  };
}

export const loseNext = (mode: string) => interceptNext(mode, () => Promise.reject(new TypeError('Failed to fetch')));

/** Holds the next call of a mode back until the returned function is called. */
export function holdNext(mode: string): () => void {
  let release!: () => void;
  const released = new Promise<void>(resolve => (release = resolve));
  interceptNext(mode, pass => released.then(pass));
  return release;
}
