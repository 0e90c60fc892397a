/*
 * Shows consent cards one at a time, mandatory ones first, and saves the answer to each. A saved
 * answer marks its card and starts a short pause, after which the next card comes into view or,
 * after the last, the home screen. The count of open mandatory cards decides what Back does. The
 * timer and the Back handler belong to the surrounding effect scope, so the controller has to be
 * called inside one.
 */
import { computed, onScopeDispose, reactive, ref } from 'vue';
import { post } from '@/core/office/backOffice';
import { showCommandFailure } from '@/core/screens/commandFailure';
import { copy } from '@/core/values/copy';
import { confirm } from '@/core/screens/dialogs';
import { goto, offerBack } from '@/core/screens/navigation';
import { logOut } from '@/core/session/session';
import type { StateParams } from '@/core/screens/states';
import { flagOf, listOf, type Present, type Sent } from '@/core/values/replies';
import { sendCommand } from '@/requests/commands';
import { builtInText, resourceText } from '@/texts';
import { wording } from '@/texts/wording';

/** A consent that the company wants an answer to, with what the screen adds to it. */
export interface ConsentItem {
  HR43_ConsentType: string;
  HR43_Sequence: number | string;
  HR43_Description: string;
  HR43_Detail: string;
  HR43_isMandatory: Sent<boolean>;
  /**
   * A box is shown, and its tick required, only if its message is not empty; the matching tick is
   * isConfirmMessage1 or isConfirmMessage2.
   */
  HR43_ConfirmMessage1?: string | null;
  HR43_ConfirmMessage2?: string | null;
  /** What is said when a box lacks its tick. */
  RequireAllConsent: string;
  Agree: string;
  NotAgree: string;
  Accept: string;
  IsSummitted?: Sent<boolean>;
  HR45_ModifiedDate?: string;
  HR45_IsConsent?: boolean;
  isConfirmMessage1?: boolean;
  isConfirmMessage2?: boolean;
  /** The last consent failed for want of a tick. */
  IsValidateAction?: boolean;
}

interface SaveReply {
  IsSuccess?: Sent<boolean>;
  HR45_ModifiedDate?: string;
}

const notAgree = () => wording({ en: 'Not agree', th: 'ไม่ยินยอม', ms: 'Tidak setuju', my: 'သဘောမတူပါ' });
const tickAll = () =>
  wording({
    en: 'Please tick every box first.',
    th: 'กรุณาทำเครื่องหมายในทุกช่องก่อน',
    ms: 'Sila tandakan setiap kotak dahulu.',
    my: 'အကွက်အားလုံးကို အရင် အမှန်ခြစ်ပါ။',
  });

/** A card that can be answered, whatever the company has left unsaid. */
const readCard = (card: Present<ConsentItem>) =>
  ({
    ...card,
    Agree: card.Agree || builtInText('Agree'),
    NotAgree: card.NotAgree || notAgree(),
    Accept: card.Accept || builtInText('PolicyAccept'),
    RequireAllConsent: card.RequireAllConsent || tickAll(),
  }) as ConsentItem;

/**
 * Both flags go through flagOf, since the office may send them as numbers, strings or booleans:
 * '0' is not mandatory.
 */
export const isPending = (card: ConsentItem) => flagOf(card.HR43_isMandatory) && !flagOf(card.IsSummitted);

/** A card may want up to two ticks. */
export const boxes = [1, 2] as const;

/** Time to see what was answered. */
const pause = 2000;

export function CtrlConsentPolicy({ params }: StateParams = {}) {
  const pending = copy(listOf(params?.lstConsentPolicy as Present<ConsentItem>[] | undefined)).map(readCard);
  // Mandatory counts as 1 and optional as 0, so comparing a mandatory card with an optional one
  // gives 0 - 1 = -1 and puts it first. Equal cards give 0 and keep their order, as the sort is
  // stable.
  const lstConsentPolicy = reactive(
    pending.sort((one, other) => Number(flagOf(other.HR43_isMandatory)) - Number(flagOf(one.HR43_isMandatory))),
  );
  /** The place of the card in view. */
  const active = ref(0);
  const currPopupContent = computed(() => lstConsentPolicy[active.value]);
  const countMandatory = computed(() => lstConsentPolicy.filter(isPending).length);

  const consentedPolicy = () => goto('goTabMenu.goHome', { params: { isCheckConsented: true } });

  /** Whether every box that the card shows is ticked. */
  function validateAction(card: ConsentItem): boolean {
    // With only the second message set, box 1 passes for want of a message and box 2 passes only
    // with its tick. A card without messages is complete.
    const isComplete = boxes.every(box => !card[`HR43_ConfirmMessage${box}`] || card[`isConfirmMessage${box}`]);
    card.IsValidateAction = !isComplete;
    return isComplete;
  }

  let onward: ReturnType<typeof setTimeout> | undefined;
  // Without this, a pause still running when the screen closes could send the user home from
  // elsewhere.
  onScopeDispose(() => clearTimeout(onward));

  // Compares by identity, so the card has to be the reactive one taken from lstConsentPolicy; a
  // plain object with the same content would not match.
  function goOn(card: ConsentItem): void {
    // The user has moved on by himself.
    if (currPopupContent.value !== card) return;
    // With three cards, index 0 and 1 move on by one, and index 2 goes home.
    if (active.value < lstConsentPolicy.length - 1) active.value++;
    else void consentedPolicy();
  }

  async function fnSubmitAgree(card: ConsentItem, answer: boolean): Promise<void> {
    // Ticks are needed only to agree; a refusal is sent without them.
    if (answer && !validateAction(card)) return;
    const fields = {
      Mode: 'SaveConsent',
      ConsentType: card.HR43_ConsentType,
      Sequence: card.HR43_Sequence,
      IsConsent: answer,
    };
    const reply = await sendCommand(() => post<SaveReply>(`K5/SysView/ConsentHandler.ashx?Date=${Date.now()}`, fields));
    // No reply means there is nothing to record: the card stays unanswered and no timer starts.
    if (!reply) return;
    if (!flagOf(reply.IsSuccess)) return showCommandFailure();
    // Done only after the office has confirmed, because IsSummitted takes a mandatory card out of
    // the count that holds the user here.
    Object.assign(card, {
      HR45_ModifiedDate: reply.HR45_ModifiedDate,
      IsSummitted: 1,
      HR45_IsConsent: answer,
      IsValidateAction: false,
    });
    // Answering again during the pause starts it anew, so that a single timer is pending at a
    // time.
    clearTimeout(onward);
    onward = setTimeout(() => goOn(card), pause);
  }

  const mustAnswer = () =>
    wording({
      en: 'The app opens once you have accepted this. Do you want to log out instead?',
      th: 'คุณต้องยอมรับก่อนจึงจะใช้แอปได้ ต้องการออกจากระบบหรือไม่',
      ms: 'Anda perlu menerimanya untuk menggunakan aplikasi. Mahu log keluar?',
      my: 'သင် လက်ခံပြီးမှ အက်ပ်ကို ဖွင့်ပါမည်။ အကောင့်မှ ထွက်လိုပါသလား။',
    });

  /** Home would only send the user here again. */
  async function btnBack(): Promise<void> {
    if (!countMandatory.value) await consentedPolicy();
    else if (await confirm(mustAnswer(), { ok: resourceText('Logout') })) await logOut();
  }
  // What offerBack returns runs when the scope ends.
  onScopeDispose(offerBack(btnBack));

  // With no card to answer there would be nothing on the screen and no answer to lead on.
  if (!lstConsentPolicy.length) void consentedPolicy();

  return { lstConsentPolicy, active, currPopupContent, countMandatory, fnSubmitAgree, btnBack };
}
