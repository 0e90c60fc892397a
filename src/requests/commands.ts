import { ref, shallowRef } from 'vue';
import { RequestFailure } from '@/core/office/backOffice';
import { checkInternetAccess } from '@/core/screens/connection';
import { showOutcome, showSystemMessage, type ErrorListEntry } from '@/core/screens/dialogs';
import { isFailure, outcomeOf, type MessageList, type Outcome, type ResultEnvelope } from '@/core/values/outcome';
import { whileLoading } from '@/core/screens/overlays';
import { resourceText } from '@/texts';
import type { ApprovalCallback } from './handOver';

/** Says that a command has not arrived, or was never answered. */
export async function showCommandFailure(): Promise<void> {
  const text = resourceText((await checkInternetAccess()) ? 'SomethingWrong' : 'NoAccessInternet');
  // By itself, the level would blame what the user has entered.
  await showSystemMessage('E', text, resourceText('Error'));
}

/** Sends a command while the screen waits. Resolves with the reply, or with nothing after saying that none came. */
export async function sendCommand<Reply>(send: () => Promise<Reply>): Promise<Reply | undefined> {
  const reply = await whileLoading(send).catch((failure: unknown) => {
    if (!(failure instanceof RequestFailure)) throw failure;
  });
  if (!reply) void showCommandFailure();
  return reply || undefined;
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

const isFine = (outcome: Outcome) => !isFailure(outcome);

/**
 * The commands of one request screen, and what has become of them. `isTaken` says after which replies there is nothing
 * left to change, for handlers that take a part of what was sent, or judge by other levels.
 */
export function useCommands(isTaken: (outcome: Outcome, reply: Reply) => boolean = isFine) {
  /** The back office has taken a command, so nothing on the screen can be changed any more. */
  const disableContent = ref(false);
  const errorData = shallowRef<ErrorListEntry[]>([]);
  let isRunning = false;

  function show(reply: Reply, isOver: typeof isTaken): Outcome {
    const outcome = outcomeOf(reply);
    errorData.value = errorEntriesOf(reply);
    if (isOver(outcome, reply)) disableContent.value = true;
    if (isFailure(outcome) && !outcome.lines.length && !outcome.details.length)
      outcome.lines = [resourceText('SomethingWrong')];
    void showOutcome(outcome);
    return outcome;
  }

  async function attempt(
    send: (isConfirmed: boolean) => Promise<unknown>,
    isConfirmed: boolean,
  ): Promise<Outcome | undefined> {
    const reply = await sendCommand(() => send(isConfirmed));
    if (!reply) return undefined;
    const outcome = outcomeOf(reply);
    if (outcome.ask === undefined) return show(reply, isTaken);
    return (await showOutcome(outcome)) ? attempt(send, true) : undefined;
  }

  return {
    disableContent,
    errorData,

    /**
     * Runs a command, one at a time, and shows what came of it. When the back office asks first and the user agrees,
     * `send` is called again, confirmed: it then sends the same. Resolves with the outcome, or with nothing when there
     * is none: declined, not arrived, or another one runs.
     */
    async run(send: (isConfirmed: boolean) => Promise<unknown>): Promise<Outcome | undefined> {
      if (isRunning) return undefined;
      isRunning = true;
      errorData.value = [];
      try {
        return await attempt(send, false);
      } finally {
        isRunning = false;
      }
    },

    /** Hands the approver's decision ("APR" or "REJ") to the list, and shows what came of it. */
    decide(command: string, callback: ApprovalCallback | undefined): void {
      errorData.value = [];
      callback?.({ isApprove: command === 'APR', isReject: command === 'REJ', approverRemark: '' }, reply =>
        show(reply, isFine),
      );
    },
  };
}

export type Commands = ReturnType<typeof useCommands>;
