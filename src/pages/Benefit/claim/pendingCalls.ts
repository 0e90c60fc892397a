import { getCurrentScope, onScopeDispose, shallowReactive } from 'vue';
import { post, RequestFailure } from '@/core/office/backOffice';
import { readJson } from '@/core/values/values';

/** Asks the back office for values that it works out from others: `Result1`, `Result2` … */
export async function askComputed(
  ObjectType: string,
  params: Record<string, unknown>,
  signal: AbortSignal,
): Promise<(position: number) => unknown> {
  const text = await post<string>(
    'HelpSearch/AutoCompleteDynamic.ashx',
    { ObjectType, ...params },
    // The screen stands without it; only a command waits.
    { signal, aside: true, raw: true },
  );
  signal.throwIfAborted();
  // An empty reply says that there is no value, in whatever form it comes. A refusal is a record too, a page is none.
  const reply = (/^\s*(null|"")?\s*$/.test(text) ? {} : readJson(text)) as Record<string, unknown> | undefined;
  const names = Object.keys(reply ?? {});
  if (!reply || (names.length && !names.some(name => name.startsWith('Result'))))
    throw new RequestFailure('reply', 200);
  return position => (reply[`Result${position}`] === '' ? undefined : (reply[`Result${position}`] ?? undefined));
}

type Run = (signal: AbortSignal) => Promise<void>;

/** Calls under way at a time: behind those for hundreds of items, all else that the user does would have to wait. */
const most = 20;

interface PendingCall {
  run: Run;
  controller: AbortController;
  timer?: ReturnType<typeof setTimeout>;
  running?: Promise<void>;
  failure?: unknown;
}

/**
 * Calls that fill fields in the background: one for each key, of which only the latest counts. Unlike a load, they can
 * be hurried and waited for, so that no command overtakes them. They end with the screen.
 */
export function usePendingCalls() {
  const calls = shallowReactive(new Map<unknown, PendingCall>());
  const turns: (() => void)[] = [];
  let underWay = 0;

  async function runInTurn({ run, controller: { signal } }: PendingCall): Promise<void> {
    if (underWay === most) await new Promise<void>(resolve => turns.push(resolve));
    else underWay++;
    try {
      signal.throwIfAborted();
      await run(signal);
    } finally {
      const next = turns.shift();
      if (next) next();
      else underWay--;
    }
  }

  function start(key: unknown, call: PendingCall): Promise<void> {
    clearTimeout(call.timer);
    return (call.running ??= runInTurn(call).then(
      () => void (calls.get(key) === call && calls.delete(key)),
      failure => void (call.failure = failure),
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

  /**
   * Resolves once nothing is pending: with the failure of a call that has stayed without an answer, if there is one.
   * What had failed before is asked again.
   */
  async function finish(): Promise<unknown> {
    for (const [key, { failure, run }] of [...calls]) if (failure) ask(key, 0, run);
    // An answer may start further calls; rules that feed each other without end must not hold a command for ever.
    for (let round = 0; round < 40; round++) {
      const open = [...calls].filter(([, call]) => !call.failure);
      if (!open.length) break;
      await Promise.all(open.map(([key, call]) => start(key, call)));
    }
    return [...calls.values()].find(call => call.failure)?.failure;
  }

  /** Whether one of the keys still waits for its answer, or has not got any. */
  const isAsking = (keys: readonly unknown[]) => calls.size > 0 && keys.some(key => calls.has(key));

  if (getCurrentScope()) onScopeDispose(() => [...calls.keys()].forEach(drop));
  return { ask, drop, finish, isAsking };
}

export type PendingCalls = ReturnType<typeof usePendingCalls>;
