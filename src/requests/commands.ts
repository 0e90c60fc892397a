import { ref, shallowRef } from 'vue';
import { RequestFailure } from '@/core/office/backOffice';
import { isAnswerLost, showCommandFailure } from '@/core/screens/commandFailure';
import { showOutcome, type ErrorListEntry } from '@/core/screens/dialogs';
import { current } from '@/core/screens/navigation';
import { isFailure, outcomeOf, type MessageList, type Outcome, type ResultEnvelope } from '@/core/values/outcome';
import { whileLoading } from '@/core/screens/overlays';
import '@/core/session/sessionChecks';
import { useReview } from './review';
import { catchUp, doubt, isSure, type Shown } from './shown';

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

/** Handlers answer in one of two forms. The fields of the reply tell which. */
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
  /** The command takes back what was sent. The back office's question then stands out, so that nobody agrees in passing. */
  danger?: boolean;
  /**
   * Loads an existing request again after a lost answer, since a second tap could undo what the first has done. The
   * screen offers no commands until that load is ready, and keeps what was typed. Without it, the user is asked before
   * the same is sent again.
   */
  reload?: Shown['reload'];
  /**
   * Gives the request's status, by which the back office decides what a cancellation takes back. So before a `danger`
   * command the request is loaded again, and nothing is sent if somebody has decided on it meanwhile.
   */
  standing?: Shown['standing'];
}

const isFine = (outcome: Outcome) => !isFailure(outcome);

/** For screens that a decision locks only when its reply states a level. */
export const byStatedLevel: CommandOptions<MessageList> = {
  isTaken: (outcome, reply) => !!reply.Summary && isFine(outcome),
};

/** The commands of one request screen, and what has become of them. A single command may overrule the screen's options. */
export function useCommands<Answer = Reply>(screenOptions: CommandOptions<Answer> = {}) {
  const visit = current.value;
  /** The back office has taken a command, so nothing on the screen can be changed any more. */
  const disableContent = ref(false);
  const errorData = shallowRef<ErrorListEntry[]>([]);
  let isRunning = false;

  /** A screen can hold several requests, each of which is loaded by itself. */
  const allShown = new Map<CommandOptions['reload'], Shown>();
  function shownBy({ reload, standing }: Pick<CommandOptions, 'reload' | 'standing'>): Shown {
    const shown = allShown.get(reload) ?? { reload };
    allShown.set(reload, shown);
    return Object.assign(shown, { standing });
  }

  function lock(): void {
    disableContent.value = true;
    if (visit) visit.isSent = true;
  }

  function show<Any>(outcome: Outcome, reply: Any, options: CommandOptions<Any>): Outcome {
    const { isTaken = isFine, silentSuccess } = options;
    errorData.value = errorEntriesOf(reply as Reply);
    if (isTaken(outcome, reply)) lock();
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
    // Who cancels a waiting leave would, if it has been approved meanwhile, ask to cancel the approved one.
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
    ...useReview({ disableContent, errorData, lock, show }, screenOptions.standing),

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
  };
}
