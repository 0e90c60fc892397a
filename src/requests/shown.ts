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
 * What a screen shows, as far as its commands go by it. While that is in doubt, since a command may have arrived, the
 * user was away or somebody else may have decided, the next command first makes sure of it.
 */
export interface Shown {
  /** The last doubt, until an answer settles it that was asked for after it had arisen. */
  doubt?: symbol;
  /** Asks for it anew. A new request has none: only the user can find out whether it has arrived. */
  reload?: Load<unknown>['reload'];
  /** What a command relies on, such as the request's status: once it is another, nothing is sent. */
  standing?: () => unknown;
  /** Its `standing` as the user gave the command, where he is asked something before it goes. */
  seen?: unknown;
  /** Nothing is left to do with it, and the user knows. */
  isOver?: () => boolean;
  /** The answer to the latest question. */
  answer?: Promise<Error | undefined>;
}

/** Keys to files and the numbers of rows, which the back office can make anew with each answer. */
const madeAnew = /^(SSID.*|RowNo)$/;

/** What an answer says, to tell whether the next one says anything else. */
export const contentOf = (answer: unknown) =>
  JSON.stringify(answer, (name, member: unknown) => (madeAnew.test(name) ? undefined : member));

export const doubt = (shown: Shown) => void (shown.doubt = Symbol());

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

/** Whoever has asked before gets the latest answer, too. */
function renew(shown: Shown): Promise<Error | undefined> {
  const settled = shown.doubt;
  const answer: Promise<Error | undefined> = shown.reload!().then(failure => {
    if (failure) return answer === shown.answer ? failure : shown.answer;
    if (shown.doubt === settled) shown.doubt = undefined;
    lostAnswers.value++;
    return undefined;
  });
  return (shown.answer = answer);
}

/** A line that has just died often stays dead for a while. */
const pause = () => new Promise<void>(go => setTimeout(go, 3000));

/** A refusal is an answer as well: asked again, it would only be said again. */
const isUnanswered = (failure: unknown) =>
  isAnswerLost(failure) || (failure instanceof RequestFailure && failure.kind === 'aborted');

const catchingUp = new WeakSet<Shown>();

/** Asks anew until an answer comes that is younger than every doubt. */
export async function catchUp(shown: Shown): Promise<void> {
  doubt(shown);
  if (!shown.reload || catchingUp.has(shown)) return;
  catchingUp.add(shown);
  while (shown.doubt) {
    const failure = await renew(shown);
    if (failure && !isUnanswered(failure)) break;
    if (failure) await pause();
  }
  catchingUp.delete(shown);
  void getNotificationAmount();
}

/** Resolves once what is shown can be relied on, or with what leaves it in doubt. */
export async function settle(shown: Shown): Promise<Error | undefined> {
  // What is under way mostly comes in a moment; on a line that has changed since, it never does.
  await Promise.race([shown.answer, pause()]);
  let failure: Error | undefined;
  while (shown.doubt && !failure) failure = await renew(shown);
  return failure;
}

/** Whether a command may go: what it was meant for is there as it was, or the user wants it all the same. */
export async function isSure(shown: Shown): Promise<boolean> {
  if (shown.doubt && !shown.reload) {
    if (await confirm(againText(), { title: builtInText('Warning') })) shown.doubt = undefined;
    return !shown.doubt;
  }
  const { standing, seen = standing?.() } = shown;
  const wasKnown = !shown.doubt;
  const failure = wasKnown ? undefined : await whileLoading(settle(shown));
  if (failure) {
    if (isUnanswered(failure)) void catchUp(shown);
    void showConnectionFailure(failure);
  } else if ((wasKnown || standing) && standing?.() === seen) return true;
  else if (!shown.isOver?.()) showChanged();
  return false;
}
