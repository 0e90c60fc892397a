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
  isDoubtful?: boolean;
  /** Asks for it anew. A new request has none: only the user can find out whether it has arrived. */
  reload?: Load<unknown>['reload'];
  /** What a command relies on, such as the request's status: once it is another, nothing is sent. */
  standing?: () => unknown;
}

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

async function renew(shown: Shown): Promise<Error | undefined> {
  const failure = await shown.reload?.();
  if (failure) return failure;
  shown.isDoubtful = false;
  lostAnswers.value++;
  return undefined;
}

const retryTime = 3000;

/** A refusal is an answer as well: asked again, it would only be said again. */
const isUnanswered = (failure: unknown) =>
  isAnswerLost(failure) || (failure instanceof RequestFailure && failure.kind === 'aborted');

const catchingUp = new WeakSet<Shown>();

/** Asks anew until an answer comes: a line that has just died often stays dead for a while. */
export async function catchUp(shown: Shown): Promise<void> {
  shown.isDoubtful = true;
  if (!shown.reload || catchingUp.has(shown)) return;
  catchingUp.add(shown);
  while (shown.isDoubtful && isUnanswered(await renew(shown))) await new Promise(go => setTimeout(go, retryTime));
  catchingUp.delete(shown);
  void getNotificationAmount();
}

/** Whether a command may go: what it was meant for is there as it was, or the user wants it all the same. */
export async function isSure(shown: Shown): Promise<boolean> {
  if (!shown.isDoubtful) return true;
  if (!shown.reload) {
    shown.isDoubtful = !(await confirm(againText(), { title: builtInText('Warning') }));
    return !shown.isDoubtful;
  }
  const before = shown.standing?.();
  const failure = await whileLoading(renew(shown));
  if (failure) void showConnectionFailure(failure);
  else if (shown.standing && shown.standing() === before) return true;
  else showChanged();
  return false;
}
