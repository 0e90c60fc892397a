import { getCurrentScope, onScopeDispose, ref, shallowRef, watch } from 'vue';
import { NothingThere, RequestFailure } from '@/core/office/backOffice';
import type { Load } from '@/core/office/loads';
import { isAnswerLost, showCommandFailure } from '@/core/screens/commandFailure';
import { isExplained } from '@/core/screens/connection';
import { showOutcome, showSystemMessage, type ErrorListEntry } from '@/core/screens/dialogs';
import { current, keptForBack } from '@/core/screens/navigation';
import {
  getMessageLevel,
  isFailure,
  outcomeOf,
  type MessageList,
  type Outcome,
  type ResultEnvelope,
} from '@/core/values/outcome';
import { textOf } from '@/core/values/replies';
import { whileLoading } from '@/core/screens/overlays';
import '@/core/session/sessionChecks';
import { onReturn } from '@/device/returns';
import { wording } from '@/texts/wording';
import { stageOf } from './codes';
import type { ApprovalCallback } from './handOver';
import { catchUp, doubt, isSure, settle, type Shown } from './shown';
import { statedOutcomeOf } from './statedOutcome';

/**
 * Sends a command while the screen waits. Resolves with the reply, or with nothing after saying that none came, or that
 * the session is over. When it may have been carried out without an answer, what the screen has `shown` is asked for
 * until it comes.
 */
export async function sendCommand<Reply>(send: () => Promise<Reply>, shown: Shown = {}): Promise<Reply | undefined> {
  if (!(await isSure(shown))) return undefined;
  return whileLoading(async () => {
    try {
      const reply = await send();
      if (reply) return reply;
      await showCommandFailure();
    } catch (failure) {
      if (!(failure instanceof RequestFailure)) throw failure;
      if (isAnswerLost(failure)) void catchUp(shown);
      await showCommandFailure(failure);
    }
    return undefined;
  });
}

/** A reply of either kind: which of the fields it has tells the one from the other. */
type Reply = MessageList & ResultEnvelope;

/** What a reply says about single days or items, for the error icon of a screen's header. */
export function errorEntriesOf({ ErrorDetail, MessageDetails, UniqueID, ErrorListMessage }: Reply): ErrorListEntry[] {
  const details = ErrorDetail?.length ? ErrorDetail : MessageDetails;
  if (!details?.length) return [];
  return [
    {
      ErrorListID: UniqueID ?? '',
      ErrorListMessage: ErrorListMessage ?? null,
      HasMessage: true,
      MessageListType: details,
    },
  ];
}

export interface CommandOptions<Answer = Reply> {
  /** What a reply means, for a handler that `outcomeOf` would misjudge. */
  read?: (reply: Answer) => Outcome;
  /** After which replies there is nothing left to change on the screen. By default, after all but a failure. */
  isTaken?: (outcome: Outcome, reply: Answer) => boolean;
  /** The title of the outcome's dialog, where it is not that of its level. */
  title?: (outcome: Outcome, reply: Answer) => string | undefined;
  /** A success that brings no message opens no dialog. */
  silentSuccess?: boolean;
  /** Runs once the user has closed that dialog. */
  onRead?: () => void;
  /** The caption of the button that agrees to the back office's question, instead of "OK". */
  confirmText?: string;
  /** The title of that question. */
  confirmTitle?: string;
  /** It takes back what was sent, so that nobody agrees to that question in passing. */
  danger?: boolean;
  /**
   * Loads an existing request again after a lost answer, since a second tap could undo what the first has done. The
   * screen offers no commands until that load is ready, and keeps what was typed. Without it, the user is asked before
   * the same is sent again.
   */
  reload?: Shown['reload'];
  /**
   * Gives the request's status. What takes something back (`danger`) does so as the request stands in the back office:
   * so it is loaded again before, and nothing is sent once somebody has decided on it.
   */
  standing?: Shown['standing'];
}

/** Where nobody can answer a question of the back office, the user shall at least read it. Nothing has been done yet. */
const withoutChoice = ({ ask, ...outcome }: Outcome): Outcome =>
  ask === undefined ? outcome : { ...outcome, level: 'I', lines: [...outcome.lines, ask] };

/**
 * What came of a command about rows of a request list, wherever it was given: there the messages count, and the summary
 * is for a reply without any.
 */
export function listOutcomeOf(reply: MessageList): Outcome {
  const worst = getMessageLevel(reply);
  const outcome = outcomeOf(reply);
  if (outcome.ask !== undefined) return withoutChoice(outcome);
  if (worst !== 'I') return outcomeOf({ ...reply, Summary: worst });
  const hasErrors = outcome.details.some(({ type }) => type === 'E');
  return outcome.level === 'I' && hasErrors ? { ...outcome, level: 'E' } : outcome;
}

const isFine = (outcome: Outcome) => !isFailure(outcome);

const decidedText = () =>
  wording({
    en: 'This request no longer waits for your decision.',
    th: 'คำขอนี้ไม่ได้รอการพิจารณาของคุณแล้ว',
    ms: 'Permohonan ini tidak lagi menunggu keputusan anda.',
    my: 'ဤတောင်းဆိုချက်သည် သင်၏ ဆုံးဖြတ်ချက်ကို မစောင့်တော့ပါ။',
  });

/** The back office makes the key to a file anew with each answer. */
const withoutKeys = (name: string, member: unknown) => (name.startsWith('SSID') ? undefined : member);

/** For screens that a decision locks only when its reply states a level. */
export const byStatedLevel: CommandOptions<MessageList> = {
  isTaken: (outcome, reply) => !!reply.Summary && isFine(outcome),
};

/** The commands of one request screen, and what has become of them. A single command may overrule the screen's options. */
export function useCommands<Answer = Reply>(screenOptions: CommandOptions<Answer> = {}) {
  const visit = current.value;
  const isDecided = keptForBack('decided', () => ref(false));
  /** The back office has taken a command, so nothing on the screen can be changed any more. */
  const disableContent = ref(isDecided.value);
  const errorData = shallowRef<ErrorListEntry[]>([]);
  let isRunning = false;

  /** A screen can hold several requests, each of which is loaded by itself. */
  const allShown = new Map<CommandOptions['reload'], Shown>();
  function shownBy({ reload, standing }: Pick<CommandOptions, 'reload' | 'standing'>): Shown {
    const shown = allShown.get(reload) ?? { reload };
    allShown.set(reload, shown);
    return Object.assign(shown, { standing });
  }

  /** What an approver decides on, and its status; none once it is not there any more. */
  let reviewed: (Shown & { status(): string | undefined }) | undefined;
  /** It has left his hands. */
  const isOver = ref(isDecided.value);
  /** The back office has just answered him: what has become of it need not be said as well. */
  let isAnswered = false;

  function endReview(): void {
    isOver.value = isDecided.value = disableContent.value = true;
    if (visit) visit.isSent = true;
  }

  /** Some offices answer each decision with nothing, others when they have failed: where the request stands now tells. */
  async function isCarriedOut(): Promise<boolean> {
    const before = reviewed?.status();
    if (reviewed) doubt(reviewed);
    const failure = reviewed && (await whileLoading(settle(reviewed)));
    if (isOver.value) return true;
    if (!failure && reviewed?.status() !== before) {
      endReview();
      return true;
    }
    isAnswered = false;
    if (failure && reviewed) void catchUp(reviewed);
    await showCommandFailure(new RequestFailure('transport'));
    return false;
  }

  function show<Any>(outcome: Outcome, reply: Any, options: CommandOptions<Any>): Outcome {
    const { isTaken = isFine, silentSuccess } = options;
    errorData.value = errorEntriesOf(reply as Reply);
    if (isTaken(outcome, reply)) {
      disableContent.value = true;
      if (visit) visit.isSent = true;
    }
    if (!(silentSuccess && outcome.level === 'S' && !outcome.lines.length))
      void showOutcome(outcome, { title: options.title?.(outcome, reply) }).then(options.onRead);
    return outcome;
  }

  async function attempt(
    send: (isConfirmed: boolean) => Promise<unknown>,
    isConfirmed: boolean,
    options: CommandOptions<Answer>,
  ): Promise<Outcome | undefined> {
    const shown = shownBy(options);
    // Its status decides what is taken back.
    if (options.danger && options.reload && options.standing && !isConfirmed) doubt(shown);
    const reply = (await sendCommand(() => send(isConfirmed), shown)) as Answer | undefined;
    if (!reply) return undefined;
    const outcome = (options.read ?? outcomeOf)(reply);
    if (outcome.ask === undefined) return show(outcome, reply, options);
    const { confirmTitle: title, confirmText: ok, danger } = options;
    const isAgreed = await showOutcome(outcome, { title, ok, danger });
    return isAgreed ? attempt(send, true, options) : undefined;
  }

  return {
    disableContent,
    errorData,
    isOver,

    /**
     * Runs a command, one at a time, and shows what came of it. When the back office asks first and the user agrees,
     * `send` is called again, confirmed: it then sends the same. Resolves with the outcome, or with nothing when there
     * is none: declined, not answered, or another one runs.
     */
    async run(
      send: (isConfirmed: boolean) => Promise<unknown>,
      options?: CommandOptions<Answer>,
    ): Promise<Outcome | undefined> {
      if (isRunning) return undefined;
      isRunning = true;
      errorData.value = [];
      try {
        return await attempt(send, false, { ...screenOptions, ...options });
      } finally {
        isRunning = false;
      }
    },

    /**
     * For an approver: the request may be corrected while he is away, and he shall decide on what he has read. Once that
     * is decided, be it by himself and the answer was lost, he has nothing left to decide.
     */
    review(
      { data, state, renew }: Pick<Load<unknown>, 'data' | 'state' | 'renew'>,
      standing = screenOptions.standing,
    ): void {
      const opened = keptForBack('reviewed', () => ({ matter: '' }));
      /** All that came of it, before the screen and its controls write into the record. */
      let said: string | undefined;
      watch(data, answer => (said = JSON.stringify(answer, withoutKeys)), { immediate: true, flush: 'sync' });
      let isGone = false;

      function check(): void {
        const matter = isGone ? '' : stageOf(standing?.());
        opened.matter ||= matter;
        if ((matter === opened.matter && !isGone) || disableContent.value) return;
        endReview();
        if (!isAnswered) void showSystemMessage('I', decidedText());
      }
      watch(state, now => now === 'ready' && check());

      async function reload(): Promise<Error | undefined> {
        const failure = await renew();
        isGone = failure instanceof NothingThere && !(await isExplained(failure));
        if (failure && !isGone) return failure;
        check();
        return undefined;
      }
      const shown = (reviewed = {
        reload,
        standing: () => said,
        status: () => (isGone ? undefined : textOf(standing?.())),
        isOver: () => isOver.value,
      });
      const stop = onReturn(() => {
        isAnswered = false;
        if (!disableContent.value) void catchUp(shown);
      });
      if (getCurrentScope()) onScopeDispose(stop);
    },

    /**
     * Hands the approver's decision ("APR", "REJ" or "REV") to the list, and shows what came of it. The reply is that
     * of the list's handler, so the screen's way of reading its own does not apply.
     */
    decide(command: string, callback: ApprovalCallback | undefined, options: CommandOptions<MessageList> = {}): void {
      errorData.value = [];
      isAnswered = false;
      if (reviewed) reviewed.seen = reviewed.standing?.();
      const decision = {
        isApprove: command === 'APR',
        isReject: command === 'REJ',
        ...(command === 'REV' && { isRevise: true }),
        approverRemark: '',
      };
      callback?.(
        decision,
        async reply => {
          isAnswered = true;
          const outcome = statedOutcomeOf(reply, listOutcomeOf);
          if (!outcome) return isCarriedOut();
          const isAsked = outcomeOf(reply).ask !== undefined;
          show(outcome, reply, isAsked ? { ...options, isTaken: () => false } : options);
          isDecided.value = disableContent.value;
          // Somebody else may have decided, or the request was corrected.
          if (reviewed && !disableContent.value) void catchUp(reviewed);
          return !isFailure(outcome) && !isAsked;
        },
        reviewed,
      );
    },
  };
}
