import { getCurrentScope, onScopeDispose, watch, type Ref } from 'vue';
import { NothingThere, RequestFailure } from '@/core/office/backOffice';
import type { Load } from '@/core/office/loads';
import { showCommandFailure } from '@/core/screens/commandFailure';
import { isExplained } from '@/core/screens/connection';
import { showSystemMessage, type ErrorListEntry } from '@/core/screens/dialogs';
import { keptForBack } from '@/core/screens/navigation';
import { isLoading, whileLoading } from '@/core/screens/overlays';
import { isFailure, outcomeOf, type MessageList, type Outcome } from '@/core/values/outcome';
import { textOf } from '@/core/values/replies';
import { onReturn } from '@/device/returns';
import { wording } from '@/texts/wording';
import { stageOf } from './codes';
import type { ApprovalCallback } from './handOver';
import { listOutcomeOf } from './lists/listOutcome';
import { catchUp, contentOf, doubt, settle, type Shown } from './shown';
import { statedOutcomeOf } from './statedOutcome';

function sayDecided(): void {
  const text = wording({
    en: 'This request no longer waits for your decision.',
    th: 'คำขอนี้ไม่ได้รอการพิจารณาของคุณแล้ว',
    ms: 'Permohonan ini tidak lagi menunggu keputusan anda.',
    my: 'ဤတောင်းဆိုချက်သည် သင်၏ ဆုံးဖြတ်ချက်ကို မစောင့်တော့ပါ။',
  });
  void showSystemMessage('I', text);
}

interface DecisionOptions {
  /** After which replies there is nothing left to decide. By default, after all but a failure. */
  isTaken?: (outcome: Outcome, reply: MessageList) => boolean;
}

interface RequestScreen {
  disableContent: Ref<boolean>;
  errorData: Ref<ErrorListEntry[]>;
  /** Nothing can be changed on it any more, nor lost. */
  lock(): void;
  /** Says what came of a command, and locks the screen once it was taken. */
  show(outcome: Outcome, reply: MessageList, options: DecisionOptions): unknown;
}

/**
 * The approver's part of a request screen. The list sends his decision by `sendCommand`. After a lost answer, a refusal or
 * an absence the request is loaded again, and the screen is locked if it no longer waits for him. His decision is
 *
 *   none       it waits while its stage is the same: another approver may have agreed
 *   given      from his tap on. It waits while its status is the same: else the decision has arrived, answered or not
 *   answered   likewise, but he knows why it no longer waits, and is not told
 */
export function useReview({ disableContent, errorData, lock, show }: RequestScreen, statusOfScreen: Shown['standing']) {
  let decision: 'none' | 'given' | 'answered' = 'none';
  /** The status that he has found or decided on, and whether the request has left his hands. */
  const opened = keptForBack('review', () => ({ status: '', isOver: false }));
  if (opened.isOver) disableContent.value = true;

  const shown: Shown = { isOver: () => disableContent.value };
  let status = () => '';

  /** An empty reply means success in some offices and a failure in others: the request's status tells which. */
  async function isCarriedOut(): Promise<boolean> {
    doubt(shown);
    const failure = await whileLoading(settle(shown));
    if (disableContent.value) return true;
    decision = 'given';
    if (failure) void catchUp(shown);
    await showCommandFailure(new RequestFailure('transport'));
    return false;
  }

  return {
    /** Takes the load of the request that he decides on. */
    review({ data, state, failure, renew }: Omit<Load<unknown>, 'reload'>, statusOf = statusOfScreen): void {
      status = () => textOf(statusOf?.());
      /** What he reads, as text, since the screen's controls write into the record. */
      let said: string | undefined;
      watch(data, answer => (said = contentOf(answer)), { immediate: true, flush: 'sync' });

      function check(isGone = false): void {
        if (decision === 'none') opened.status ||= status();
        const isSame = decision === 'none' ? stageOf(status()) === stageOf(opened.status) : status() === opened.status;
        if (disableContent.value || (isSame && !isGone)) return;
        opened.isOver = true;
        lock();
        if (decision !== 'answered') sayDecided();
      }

      const isMissing = async (cause?: Error) => cause instanceof NothingThere && !(await isExplained(cause));
      watch(state, async now => {
        if (now === 'ready') check();
        // Withdrawn since the list came. No decision is offered, and "Try again" may still bring it.
        else if (now === 'failed' && (await isMissing(failure.value))) sayDecided();
      });

      async function reload(): Promise<Error | undefined> {
        const cause = await renew();
        const isGone = state.value === 'ready' && (await isMissing(cause));
        if (cause && !isGone) return cause;
        check(isGone);
        return undefined;
      }
      Object.assign(shown, { reload, standing: () => said });

      const stop = onReturn(() => {
        if (disableContent.value) return;
        // His decision is under way: its answer says best what has become of the request.
        if (isLoading.value) return doubt(shown);
        // His last decision came to nothing: what changes from now on is somebody else's doing.
        if (!shown.doubt) decision = 'none';
        void catchUp(shown);
      });
      if (getCurrentScope()) onScopeDispose(stop);
    },

    /**
     * Hands his decision ("APR", "REJ" or "REV") to the list, and shows what came of it. The reply is that of the list's
     * handler, so the screen's way of reading its own does not apply.
     */
    decide(command: string, callback: ApprovalCallback | undefined, options: DecisionOptions = {}): void {
      errorData.value = [];
      shown.seen = shown.standing?.();
      opened.status = status();
      decision = 'given';
      callback?.(
        {
          isApprove: command === 'APR',
          isReject: command === 'REJ',
          ...(command === 'REV' && { isRevise: true }),
          approverRemark: '',
        },
        async reply => {
          decision = 'answered';
          const outcome = statedOutcomeOf(reply, listOutcomeOf);
          if (!outcome) return isCarriedOut();
          const isAsked = outcomeOf(reply).ask !== undefined;
          show(outcome, reply, isAsked ? { isTaken: () => false } : options);
          opened.isOver = disableContent.value;
          // It was refused: somebody else may have decided, or the request was corrected.
          if (!disableContent.value && shown.reload) void catchUp(shown);
          return !isFailure(outcome) && !isAsked;
        },
        shown,
      );
    },
  };
}
