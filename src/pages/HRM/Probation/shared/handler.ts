import { shallowReactive } from 'vue';
import { postJson, type Fields } from '@/core/office/backOffice';
import { showOutcome } from '@/core/screens/dialogs';
import { isFailure, outcomeOf, type Outcome, type ResultEnvelope } from '@/core/values/outcome';
import { flagOf, shape, textOf, type Read } from '@/core/values/replies';
import type { replyTextList } from '@/core/values/replyTexts';
import { hasProp } from '@/core/values/values';
import { useCommands } from '@/requests/commands';
import type { Shown } from '@/requests/shown';

export const evaluatorMenu = 'HRM0000071';
export const adminMenu = 'HRM0000072';

export const probationHandler = 'K5/SysView/ProbationHandler.ashx';
export const evaluationHandler = 'K5/SysView/SubmitProbationEvaluateHandler.ashx';

const orNone = (sent: unknown) => sent ?? '';

/** Names one evaluation, and goes back as it came. */
export const evaluationKey = {
  EmployeeID: textOf,
  PM02_PAGroup: orNone,
  PM01_PAPeriod: orNone,
  HR29_OUSequence: orNone,
};
export const evaluationKeyOf = shape(evaluationKey);
export type EvaluationKey = Read<typeof evaluationKeyOf>;

/** These handlers know no confirmed second call, so a question of theirs is a message like any other. */
function outcomeFrom(reply: unknown): Outcome {
  const { ask, ...outcome } = outcomeOf(reply);
  return ask ? { ...outcome, lines: [ask] } : outcome;
}

/** What a load brings, read by `read`, or nothing after saying why not. Rejects when no reply comes. */
export async function askData<Data>(
  mode: string,
  fields: Fields,
  read: (data: unknown) => Data,
  signal?: AbortSignal,
  { needsSuccess = false } = {},
): Promise<Data | undefined> {
  const reply = await postJson(`${probationHandler}?mode=${mode}`, fields, signal);
  signal?.throwIfAborted();
  if (reply?.Data && (!needsSuccess || flagOf(reply.Success))) return read(reply.Data);
  const outcome = outcomeFrom(reply);
  if (outcome.lines.length || isFailure(outcome)) void showOutcome(outcome);
  return undefined;
}

/** The commands of one screen. None of them locks it. */
export function useProbationCommands() {
  const { run, errorData } = useCommands({ read: outcomeFrom, isTaken: () => false, silentSuccess: true });

  /**
   * `answered` runs on any reply that says something, and before its message is shown; without one all input stays.
   */
  async function command(
    send: () => Promise<ResultEnvelope | null>,
    answered: (isDone: boolean) => unknown,
    shown?: Shown,
  ): Promise<void> {
    async function ask(): Promise<ResultEnvelope | null> {
      const reply = await send();
      if (hasProp(reply)) await answered(flagOf(reply?.Success));
      return reply;
    }
    await run(ask, shown);
  }

  return { command, errorData };
}

export type Command = ReturnType<typeof useProbationCommands>['command'];

/** A caption by its key; empty when no reply has brought it. */
export type Caption = (key: string) => string;

/** The captions that come with the replies of one screen. */
export function useCaptions() {
  const hmResourceKey = shallowReactive(new Map<string, string>());
  const text: Caption = key => hmResourceKey.get(key) ?? '';

  function addCaptions(texts: Read<typeof replyTextList>): void {
    for (const { ResourceKey, Description } of texts) hmResourceKey.set(ResourceKey, Description);
  }

  return { text, addCaptions };
}
