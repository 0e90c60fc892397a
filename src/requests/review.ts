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

/** What an approver decides on, and its status. */
type Reviewed = Shown & { status(): string };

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

/** The approver's part of a request screen: what he decides on, and what becomes of his decision. */
export function useReview({ disableContent, errorData, lock, show }: RequestScreen, ofScreen: Shown['standing']) {
  /** At which stage he has found the request, and whether it has left his hands. */
  const opened = keptForBack('review', () => ({ stage: '', isOver: false }));
  if (opened.isOver) disableContent.value = true;

  let reviewed: Reviewed | undefined;
  /** His last decision, while it may still turn out to have been carried out, and the status that it was about. */
  let decided: { status?: string; isAnswered: boolean } | undefined;

  /** Some offices answer each decision with nothing, others when they have failed: where the request stands now tells. */
  async function isCarriedOut(): Promise<boolean> {
    if (reviewed) doubt(reviewed);
    const failure = reviewed && (await whileLoading(settle(reviewed)));
    if (disableContent.value) return true;
    if (decided) decided.isAnswered = false;
    if (failure && reviewed) void catchUp(reviewed);
    await showCommandFailure(new RequestFailure('transport'));
    return false;
  }

  return {
    /**
     * The request may be corrected while he is away, and he shall decide on what he has read. Once that is decided, be it
     * by himself and the answer was lost, he has nothing left to decide.
     */
    review({ data, state, failure, renew }: Omit<Load<unknown>, 'reload'>, standing = ofScreen): void {
      /** All that came of it, before the screen and its controls write into the record. */
      let said: string | undefined;
      watch(data, answer => (said = contentOf(answer)), { immediate: true, flush: 'sync' });
      const status = () => textOf(standing?.());

      function check(isGone = false): void {
        const stage = stageOf(status());
        opened.stage ||= stage;
        // When another approver agrees, it still waits for him; when he has himself, it does not.
        const isMoved = stage !== opened.stage || (!!decided && decided.status !== status());
        if (disableContent.value || !(isGone || isMoved)) return;
        opened.isOver = true;
        lock();
        // Whoever has just been answered knows what has become of it.
        if (!decided?.isAnswered) sayDecided();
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
      const shown: Reviewed = { reload, status, standing: () => said, isOver: () => disableContent.value };
      reviewed = shown;
      const stop = onReturn(() => {
        if (disableContent.value) return;
        // What has become of a decision that is still under way, its own answer says best.
        if (isLoading.value) return doubt(shown);
        if (!shown.doubt) decided = undefined;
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
      if (reviewed) reviewed.seen = reviewed.standing?.();
      const own = (decided = { status: reviewed?.status(), isAnswered: false });
      const decision = {
        isApprove: command === 'APR',
        isReject: command === 'REJ',
        ...(command === 'REV' && { isRevise: true }),
        approverRemark: '',
      };
      callback?.(
        decision,
        async reply => {
          decided = Object.assign(own, { isAnswered: true });
          const outcome = statedOutcomeOf(reply, listOutcomeOf);
          if (!outcome) return isCarriedOut();
          const isAsked = outcomeOf(reply).ask !== undefined;
          show(outcome, reply, isAsked ? { isTaken: () => false } : options);
          opened.isOver = disableContent.value;
          // Somebody else may have decided, or the request was corrected.
          if (reviewed && !disableContent.value) void catchUp(reviewed);
          return !isFailure(outcome) && !isAsked;
        },
        reviewed,
      );
    },
  };
}
