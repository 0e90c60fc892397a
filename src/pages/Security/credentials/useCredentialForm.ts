/*
 * Holds the state and commands of a form that changes a secret, with a `CredentialChange` saying
 * which fields, rules and addresses it uses. Opening the form fetches the rules in the background.
 * `btnCommand` checks the fields, sends the model and then either reports a refusal or clears the
 * fields and hands the report to `accepted`. Whatever is typed lives in `model`, which is emptied
 * on success and when the surrounding scope ends.
 */
import { onScopeDispose, reactive } from 'vue';
import { post, RequestFailure } from '@/core/office/backOffice';
import { millisecondsNow } from '@/core/office/commonFields';
import { showConnectionFailure } from '@/core/screens/connection';
import { showOutcome, showSystemMessage, type ErrorListEntry } from '@/core/screens/dialogs';
import { outcomeOf, type ResultEnvelope } from '@/core/values/outcome';
import { whileLoading } from '@/core/screens/overlays';
import { flagOf, listOf } from '@/core/values/replies';
import { lostChangeText, showCommandFailure } from '@/core/screens/commandFailure';
import { builtInText } from '@/texts';
import type { CredentialChange } from './changes';

interface Policy {
  Policy?: string[] | null;
  PolicyTitle?: string | null;
}

/** `accepted` may lead away from the form, and says what came of it on the way. */
export function useCredentialForm(
  change: CredentialChange,
  accepted: (say: () => Promise<unknown>) => unknown = say => void say(),
) {
  const model = reactive<Record<string, string>>({});
  const rootModel = reactive({
    policyTitle: builtInText(change.policyTitle),
    policyDetail: [] as string[],
    errorData: [] as ErrorListEntry[],
  });
  /** What the user fills in, in this order. */
  const asked = change.fields.slice(change.isOldKnown ? 1 : 0);

  function clearState(): void {
    // Covers all fields, also one that is not asked for, so its key exists and is sent empty.
    for (const name of change.fields) model[name] = '';
  }
  clearState();
  onScopeDispose(clearState);

  async function getData(): Promise<void> {
    const fields = { IsMobile: true, Date: millisecondsNow() };
    const { Policy, PolicyTitle } =
      (await post<ResultEnvelope<Policy> | null>(change.policy, fields, { as: 'json' }))?.Data ?? {};
    // An empty reply gives an empty list, which `showPolicyMsg` takes as not fetched yet.
    rootModel.policyDetail = listOf(Policy);
    if (PolicyTitle) rootModel.policyTitle = PolicyTitle;
  }
  // Nobody has asked for the rules yet.
  void getData().catch(() => undefined);

  async function showPolicyMsg(): Promise<void> {
    try {
      if (!rootModel.policyDetail.length) await whileLoading(getData);
    } catch (failure) {
      void showConnectionFailure(failure);
      return;
    }
    const rules = rootModel.policyDetail.map(rule => ({ Description: `• ${rule}` }));
    void showSystemMessage('I', rules, rootModel.policyTitle);
  }

  function keepDetails({ MessageDetails, UniqueID, ErrorListMessage }: ResultEnvelope): void {
    // Does not clear older details; `btnCommand` has done so before sending.
    if (!MessageDetails?.length) return;
    rootModel.errorData = [
      {
        ErrorListID: UniqueID ?? '',
        ErrorListMessage: ErrorListMessage ?? null,
        HasMessage: true,
        MessageListType: MessageDetails,
      },
    ];
  }

  async function send(): Promise<ResultEnvelope> {
    const reply = await post<ResultEnvelope | null>(change.command, { ...model }, { as: 'json' });
    // Without this, an empty reply would count as a refusal, although nobody knows whether the
    // change was made.
    if (!reply) throw new RequestFailure('reply', 200);
    return reply;
  }

  async function btnCommand(): Promise<void> {
    // Finds the first empty field in the order shown, so one message names one field.
    const missing = asked.find(name => !model[name]);
    if (missing) {
      void showSystemMessage('E', `${builtInText('PleaseInsert')} ${builtInText(missing)}`);
      return;
    }
    rootModel.errorData = [];
    let reply: ResultEnvelope;
    try {
      reply = await whileLoading(send);
    } catch (failure) {
      // The fields keep their values here, ready for another attempt.
      await showCommandFailure(failure, { ifLost: lostChangeText() });
      return;
    }
    keepDetails(reply);
    const say = () => showOutcome(outcomeOf(reply));
    if (!flagOf(reply.Success)) {
      void say();
      return;
    }
    // Cleared before `accepted`, which may leave the form; `say` needs only the reply.
    clearState();
    await accepted(say);
  }

  return { model, rootModel, asked, showPolicyMsg, btnCommand };
}

export type CredentialForm = ReturnType<typeof useCredentialForm>;
