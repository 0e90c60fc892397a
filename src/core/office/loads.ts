import { getCurrentScope, onScopeDispose, shallowRef, watch, type ShallowRef } from 'vue';
import { RequestFailure } from './backOffice';

/** Idle while there is nothing to ask for. */
export type LoadState = 'idle' | 'loading' | 'ready' | 'failed';

export interface Load<T> {
  data: ShallowRef<T | undefined>;
  state: ShallowRef<LoadState>;
  /** Why the last question has failed, until an answer comes. */
  failure: ShallowRef<Error | undefined>;
  /** Asks again, for instance after a failure or an action. Resolves with what has failed, if anything. */
  reload(): Promise<Error | undefined>;
  /** Asks again while the last answer stays in view, and leaves it there when the request fails. */
  renew(): Promise<Error | undefined>;
}

/** An expected failure is a `RequestFailure`; all else is a fault of ours, which the console and tests have to show. */
export function reportFault(failure: unknown, signal: AbortSignal): void {
  if (!(failure instanceof RequestFailure || failure === signal.reason)) reportError(failure);
}

/**
 * A looked-up result that follows its inputs: gone from the moment an input changes, and only the answer to the latest
 * input counts. `inputs` gives null while there is nothing to ask. Ends with its screen. A reply that lacks what it
 * should hold is a `RequestFailure` too. `take` runs whenever `data` changes: with the new answer, or with nothing once
 * an input has changed.
 */
export function useLoad<Inputs, T>(
  inputs: () => Inputs | null,
  ask: (inputs: Inputs, signal: AbortSignal) => Promise<T>,
  take?: (answer: T | undefined, before: T | undefined) => unknown,
): Load<T> {
  const data = shallowRef<T>();
  const state = shallowRef<LoadState>('idle');
  const failure = shallowRef<Error>();
  /** None until something is asked: a form has hundreds of loads, most of which never ask. */
  let controller: AbortController | undefined;
  let isOver = false;
  let latest: Promise<Error | undefined> | undefined;

  function show(answer: T | undefined): void {
    const before = data.value;
    data.value = answer;
    if (answer !== before) take?.(answer, before);
  }

  async function load(isAside: boolean): Promise<Error | undefined> {
    if (isOver) return undefined;
    controller?.abort();
    controller = undefined;
    const now = inputs();
    const isKept = isAside && state.value === 'ready';
    if (!isKept) state.value = now === null ? 'idle' : 'loading';
    if (now === null) {
      failure.value = undefined;
      return undefined;
    }
    controller = new AbortController();
    const { signal } = controller;
    try {
      const answer = await ask(now, signal);
      signal.throwIfAborted();
      // Writing an equal answer again would close what the user has opened on the screen.
      if (!isKept || JSON.stringify(answer) !== JSON.stringify(data.value)) show(answer);
      state.value = 'ready';
      failure.value = undefined;
      return undefined;
    } catch (cause) {
      reportFault(cause, signal);
      // A newer load has replaced this one: whoever waits for this one gets the result of that.
      if (signal.aborted) return isOver ? undefined : latest;
      if (isKept) return cause as Error;
      failure.value = cause as Error;
      state.value = 'failed';
      return failure.value;
    }
  }

  const reload = () => (latest = load(false));

  watch(
    () => JSON.stringify(inputs()),
    () => {
      show(undefined);
      void reload();
    },
    { immediate: true, flush: 'sync' },
  );
  if (getCurrentScope())
    onScopeDispose(() => {
      isOver = true;
      controller?.abort();
    });
  return { data, state, failure, reload, renew: () => (latest = load(true)) };
}
