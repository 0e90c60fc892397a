import { getCurrentScope, onScopeDispose } from 'vue';
import { post } from '@/core/office/backOffice';

/** Asks the back office for values that it works out from others: `Result1`, `Result2` … */
export async function askComputed(
  ObjectType: string,
  params: Record<string, unknown>,
  signal: AbortSignal,
): Promise<(position: number) => unknown> {
  const reply = await post<Record<string, unknown> | null>(
    'HelpSearch/AutoCompleteDynamic.ashx',
    { ObjectType, ...params },
    { signal },
  );
  signal.throwIfAborted();
  return position => (reply?.[`Result${position}`] === '' ? undefined : (reply?.[`Result${position}`] ?? undefined));
}

type Run = (signal: AbortSignal) => Promise<void>;

interface PendingCall {
  run: Run;
  controller: AbortController;
  timer?: ReturnType<typeof setTimeout>;
  running?: Promise<void>;
  hasFailed?: boolean;
}

/**
 * Calls that fill fields in the background: one for each key, of which only the latest counts. Unlike a load, they can
 * be hurried and waited for, so that no command overtakes them. They end with the screen.
 */
export function usePendingCalls() {
  const calls = new Map<unknown, PendingCall>();

  function start(key: unknown, call: PendingCall): Promise<void> {
    clearTimeout(call.timer);
    return (call.running ??= call.run(call.controller.signal).then(
      () => void (calls.get(key) === call && calls.delete(key)),
      () => void (call.hasFailed = true),
    ));
  }

  function drop(key: unknown): void {
    clearTimeout(calls.get(key)?.timer);
    calls.get(key)?.controller.abort();
    calls.delete(key);
  }

  function ask(key: unknown, delay: number, run: Run): void {
    drop(key);
    const call: PendingCall = { run, controller: new AbortController() };
    call.timer = setTimeout(() => start(key, call), delay);
    calls.set(key, call);
  }

  /** Resolves once nothing is pending. What has failed gets one more try, and else leaves its fields as they were. */
  async function finish(): Promise<void> {
    for (const [key, { hasFailed, run }] of [...calls]) if (hasFailed) ask(key, 0, run);
    // An answer may start further calls; rules that feed each other without end must not hold a command for ever.
    for (let round = 0; round < 20; round++) {
      const open = [...calls].filter(([, call]) => !call.hasFailed);
      if (!open.length) return;
      await Promise.all(open.map(([key, call]) => start(key, call)));
    }
  }

  if (getCurrentScope()) onScopeDispose(() => [...calls.keys()].forEach(drop));
  return { ask, drop, finish };
}

export type PendingCalls = ReturnType<typeof usePendingCalls>;
