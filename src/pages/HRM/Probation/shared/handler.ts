import { shallowReactive } from 'vue';
import { post, type Fields } from '@/core/office/backOffice';
import { showOutcome } from '@/core/screens/dialogs';
import { isFailure, outcomeOf, type Outcome, type ResultEnvelope } from '@/core/values/outcome';
import { flagOf, listOf, textOf, type Present, type Sent } from '@/core/values/replies';
import type { ReplyText } from '@/core/values/replyTexts';
import { hasProp } from '@/core/values/values';
import { useCommands } from '@/requests/commands';

export const evaluatorMenu = 'HRM0000071';
export const adminMenu = 'HRM0000072';

type Reply<Data = unknown> = ResultEnvelope<Present<Data> | null> | null;

/** Names one evaluation. */
export interface ProbationEmployeeKey {
  EmployeeID: string;
  PM02_PAGroup: string;
  PM01_PAPeriod: string;
  HR29_OUSequence: number;
}

export const keyOf = (record: Sent<ProbationEmployeeKey>): Present<ProbationEmployeeKey> => ({
  EmployeeID: record?.EmployeeID ?? '',
  PM02_PAGroup: record?.PM02_PAGroup ?? '',
  PM01_PAPeriod: record?.PM01_PAPeriod ?? '',
  HR29_OUSequence: record?.HR29_OUSequence ?? '',
});

export const postProbation = <Data>(mode: string, fields: Fields, signal?: AbortSignal) =>
  post<Reply<Data>>(`K5/SysView/ProbationHandler.ashx?mode=${mode}`, fields, { as: 'json', signal });

export const postEvaluation = (fields: Fields) =>
  post<Reply>('K5/SysView/SubmitProbationEvaluateHandler.ashx', fields, { as: 'json' });

/** These handlers know no confirmed second call, so a question of theirs is a message like any other. */
function read(reply: unknown): Outcome {
  const { ask, ...outcome } = outcomeOf(reply);
  return ask ? { ...outcome, lines: [ask] } : outcome;
}

/** What a load brings, or nothing after saying why not. Rejects when no reply comes. */
export async function askData<Data>(
  mode: string,
  fields: Fields,
  signal?: AbortSignal,
  { needsSuccess = false } = {},
): Promise<Present<Data> | undefined> {
  const reply = await postProbation<Data>(mode, fields, signal);
  signal?.throwIfAborted();
  if (reply?.Data && (!needsSuccess || flagOf(reply.Success))) return reply.Data;
  const outcome = read(reply);
  if (outcome.lines.length || isFailure(outcome)) void showOutcome(outcome);
  return undefined;
}

/** The commands of one screen. None of them locks it. */
export function useProbationCommands() {
  const { run, errorData } = useCommands({ read, isTaken: () => false, silentSuccess: true });

  /**
   * `answered` runs on any reply that says something, and before its message is shown; without one all input stays.
   * `reload` runs after a lost answer.
   */
  async function command(
    send: () => Promise<Reply>,
    answered: (isDone: boolean) => unknown,
    reload?: () => unknown,
  ): Promise<void> {
    async function ask(): Promise<Reply> {
      const reply = await send();
      if (hasProp(reply)) await answered(flagOf(reply?.Success));
      return reply;
    }
    await run(ask, { reload });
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

  function addCaptions(resources: Sent<ReplyText[]>): void {
    for (const { ResourceKey, Description } of listOf(resources))
      hmResourceKey.set(textOf(ResourceKey), textOf(Description));
  }

  return { text, addCaptions };
}
