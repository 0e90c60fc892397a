import { RequestFailure } from '@/core/office/backOffice';
import type { Load } from '@/core/office/loads';
import { isAnswerLost, lostAnswers } from '@/core/screens/commandFailure';
import { showConnectionFailure } from '@/core/screens/connection';
import { confirm, showSystemMessage } from '@/core/screens/dialogs';
import { whileLoading } from '@/core/screens/overlays';
import { getNotificationAmount } from '@/core/session/notificationCounts';
import { builtInText } from '@/texts';
import { wording } from '@/texts/wording';

/**
 * What a screen shows, as far as its commands rely on it. `sendCommand` asks `isSure` before it sends, and calls `catchUp`
 * when the answer gets lost. What is shown is
 *
 *   known       while `doubt` is undefined: the last answer still holds
 *   in doubt    'open', after a lost answer, a refusal or an absence, and before a request is cancelled: it may have
 *               changed. `catchUp` asks for it at once, otherwise the next command does
 *   asked for   'asked', until the answer makes it known. After a failure, or a doubt that arose meanwhile, it is in doubt
 */
export interface Shown {
  doubt?: 'open' | 'asked';
  /** Asks for it anew. A new request has none: its user is asked whether to send it again. */
  reload?: Load<unknown>['reload'];
  /**
   * What a command relies on, such as the request's status, all that an approver reads, or how many of the chosen rows
   * still say the same. A command that had to wait for an answer goes only if this is the same as before; without it, the
   * user has to look and tap again.
   */
  standing?: () => unknown;
  /** The `standing` as an approver tapped: while he writes his remark, the request may change. */
  seen?: unknown;
  /** The screen is locked: the user knows that nothing is left to do, and no command goes. */
  isOver?: () => boolean;
  /** What has come of the latest question: a failure, or nothing. */
  answer?: Promise<Error | undefined>;
}

/** Keys to files and the numbers of rows, which the back office can make anew with each answer. */
const madeAnew = /^(SSID.*|RowNo)$/;

/** What an answer says, to tell whether the next one says anything else. */
export const contentOf = (answer: unknown) =>
  JSON.stringify(answer, (name, member: unknown) => (madeAnew.test(name) ? undefined : member));

export const doubt = (shown: Shown) => void (shown.doubt = 'open');

/** What a `reload` resolves with; nothing once the screen is `leaving`. */
export const failureOf = (task: Promise<unknown>, leaving?: AbortSignal): Promise<Error | undefined> =>
  task.then(
    () => undefined,
    (failure: Error) => (leaving?.aborted ? undefined : failure),
  );

const changedText = () =>
  wording({
    en: 'This may have changed meanwhile, so nothing was sent. Please look at it again.',
    th: 'ข้อมูลนี้อาจเปลี่ยนไปแล้ว จึงยังไม่ได้ส่งรายการใด กรุณาตรวจดูอีกครั้ง',
    ms: 'Ini mungkin telah berubah, jadi tiada apa-apa dihantar. Sila lihat semula.',
    my: 'ဤအချက်အလက် ပြောင်းလဲသွားနိုင်သဖြင့် ဘာမျှ မပို့ရသေးပါ။ ထပ်မံ ကြည့်ရှုပါ။',
  });

/** Says that a command was held back, since what it was meant for is no longer there as it was. */
export const showChanged = () => void showSystemMessage('I', changedText());

const againText = () =>
  wording({
    en: 'It may have arrived. Send it again?',
    th: 'รายการอาจถึงระบบแล้ว ต้องการส่งอีกครั้งหรือไม่',
    ms: 'Ia mungkin telah sampai. Hantar sekali lagi?',
    my: 'ရောက်ရှိပြီး ဖြစ်နိုင်ပါသည်။ ထပ်ပို့မလား။',
  });

/** Asks for it. When a command asks while `catchUp` still waits, both get the later answer. */
function ask(shown: Shown): Promise<Error | undefined> {
  shown.doubt = 'asked';
  const answer: Promise<Error | undefined> = shown.reload!().then(failure => {
    if (answer !== shown.answer) return shown.answer;
    if (shown.doubt === 'asked') shown.doubt = failure ? 'open' : undefined;
    // The steps of the request, which the screen shows beside it, are then asked for anew, too.
    if (!failure) lostAnswers.value++;
    return failure;
  });
  return (shown.answer = answer);
}

/** A line that has just died often stays dead for a while. */
const pause = () => new Promise<void>(go => setTimeout(go, 3000));

/** Worth asking again: a refusal would only be repeated. */
const isUnanswered = (failure: unknown) =>
  isAnswerLost(failure) || (failure instanceof RequestFailure && failure.kind === 'aborted');

const catchingUp = new WeakSet<Shown>();

/** Asks until it is known or refused, however long the line is dead. */
export async function catchUp(shown: Shown): Promise<void> {
  doubt(shown);
  if (!shown.reload || catchingUp.has(shown)) return;
  catchingUp.add(shown);
  while (shown.doubt) {
    const failure = await ask(shown);
    if (failure && !isUnanswered(failure)) break;
    if (failure) await pause();
  }
  catchingUp.delete(shown);
  void getNotificationAmount();
}

/** Resolves once it is known, or with what has failed. */
export async function settle(shown: Shown): Promise<Error | undefined> {
  // `catchUp` mostly gets its answer in a moment; on a line that has changed since, never.
  await Promise.race([shown.answer, pause()]);
  let failure: Error | undefined;
  while (shown.doubt && shown.reload && !failure) failure = await ask(shown);
  return failure;
}

/** Whether a command may go; if not, the user has been told why. */
export async function isSure(shown: Shown): Promise<boolean> {
  const { doubt: wasInDoubt, reload, standing, seen = standing?.() } = shown;
  if (wasInDoubt && !reload) {
    if (await confirm(againText(), { title: builtInText('Warning') })) shown.doubt = undefined;
    return !shown.doubt;
  }
  const failure = wasInDoubt && (await whileLoading(settle(shown)));
  if (failure) {
    if (isUnanswered(failure)) void catchUp(shown);
    void showConnectionFailure(failure);
    return false;
  }
  if (shown.isOver?.()) return false;
  const isSame = standing ? standing() === seen : !wasInDoubt;
  if (!isSame) showChanged();
  return isSame;
}
