import { nextTick } from 'vue';
import { useLoad, type Load } from '@/core/office/loads';

/** `useLoad` for inputs that one action changes several of: they are asked about once, when the action is through. */
export function useFollowUp<Inputs, Answer>(
  inputs: () => Inputs | null,
  ask: (inputs: Inputs, signal: AbortSignal) => Promise<Answer>,
  take?: (answer: Answer | undefined, before: Answer | undefined) => unknown,
): Load<Answer> {
  const askOnce = async (now: Inputs, signal: AbortSignal) => {
    await nextTick();
    if (signal.aborted) throw signal.reason;
    return ask(now, signal);
  };
  return useLoad(inputs, askOnce, take);
}
