import { moneyText } from '@/controls/typing/numberEntry';
import { isExplained } from '@/core/screens/connection';
import { confirm, showSystemMessage } from '@/core/screens/dialogs';
import { flagOf, numberOf, textOf } from '@/core/values/replies';
import { sum } from '@/core/values/sum';
import { numeralIn, withPlainDigits } from '@/core/values/typedText';
import type { RequestButton } from '@/requests/buttons';
import { stageOf } from '@/requests/codes';
import { menuRights } from '@/requests/menuRights';
import { builtInText, resourceText } from '@/texts';
import { wording } from '@/texts/wording';
import { claimMenu } from '../totalBenefit';

interface Standing {
  Status: unknown;
  isRevise: unknown;
  mayRequestCancel: boolean;
  hasGroup: boolean;
}

/** What the employee can do with a claim, as far as the claim menu allows it. */
export function claimButtons({ Status, isRevise, mayRequestCancel, hasGroup }: Standing): RequestButton[] {
  const rights = menuRights(claimMenu);
  const status = textOf(Status);
  const isOpen = ['', 'cancelled'].includes(stageOf(status)) || flagOf(isRevise);
  const offered: [isShown: boolean | undefined, button: RequestButton][] = [
    [rights.DEL && status === 'WA', { command: 'DEL', text: textOf(rights.DELDesc), look: 'danger' }],
    [rights.DEL && status === 'QC', { command: 'DEL', text: textOf(rights.DELRQCDesc), look: 'soft' }],
    [rights.RQC && mayRequestCancel, { command: 'RQC', text: textOf(rights.RQCDesc), look: 'danger' }],
    [rights.EDT && status === 'WA', { command: 'EDT', text: textOf(rights.EDTDesc), look: 'main' }],
    [rights.SUB && isOpen, { command: 'SUB', text: textOf(rights.SUBDesc), look: 'main', disabled: !hasGroup }],
  ];
  return offered.filter(([isShown]) => isShown).map(([, button]) => button);
}

export const confirmRemoval = () =>
  confirm(resourceText('DeleteTransactionExpense'), { title: resourceText('Confirmation'), danger: true });

/** Says that nothing was sent, since the back office has not worked out an amount. The next command asks it anew. */
export async function showNotWorkedOut(failure: unknown): Promise<void> {
  if (await isExplained(failure)) return;
  const text = wording({
    en: 'The amount to be paid could not be worked out, so nothing was sent. Please try again.',
    th: 'ไม่สามารถคำนวณจำนวนเงินที่จ่ายได้ จึงยังไม่ได้ส่งรายการ กรุณาลองอีกครั้ง',
    ms: 'Jumlah bayaran tidak dapat dikira, jadi tiada apa-apa dihantar. Sila cuba lagi.',
    my: 'ပေးချေမည့် ပမာဏကို တွက်ချက်၍ မရသဖြင့် မပို့ရသေးပါ။ ထပ်မံကြိုးစားပါ။',
  });
  void showSystemMessage('E', text, builtInText('Error'));
}

/** What all transactions of a screen ask for, and what will be paid, once that is known of each. */
export function totalsOf(masters: readonly Record<string, unknown>[], isWorkedOut: boolean) {
  const total = (name: string) => sum(masters.map(master => numberOf(master[name])));
  return { request: total('ReceiptAmount'), pay: isWorkedOut ? total('PayableAmount') : undefined };
}

/** Whether an input holds another figure than was typed there. A rounded third decimal does not count. */
export function isOtherFigure(typed: string, kept: string): boolean {
  const [former, now] = [typed, kept].map(text => numeralIn(withPlainDigits(text)));
  return !!former && Math.abs(Number(former) - Number(now)) > 0.009;
}

export const otherFigureText = (typed: string, kept: string) =>
  wording({
    en: `${typed} is not possible here, so it is now ${kept}. Please check it, then send.`,
    th: `ใส่ ${typed} ไม่ได้ จึงเปลี่ยนเป็น ${kept} กรุณาตรวจสอบแล้วส่งอีกครั้ง`,
    ms: `${typed} tidak boleh diisi di sini, jadi kini ${kept}. Sila semak, kemudian hantar.`,
    my: `ဤနေရာတွင် ${typed} မဖြည့်နိုင်သဖြင့် ယခု ${kept} ဖြစ်သည်။ စစ်ဆေးပြီးမှ ပို့ပါ။`,
  });

/** Asks before a claim goes out whose pay nobody could read yet. */
export function confirmSums(masters: readonly Record<string, unknown>[]): Promise<boolean> {
  const { request, pay } = totalsOf(masters, true);
  const [asked, paid] = [moneyText(request), moneyText(pay)];
  return confirm(
    wording({
      en: `Asked for ${asked}, to be paid ${paid}. Send?`,
      th: `ขอเบิก ${asked} จ่าย ${paid} ต้องการส่งหรือไม่`,
      ms: `Dituntut ${asked}, akan dibayar ${paid}. Hantar?`,
      my: `တောင်းခံသည် ${asked}၊ ပေးမည် ${paid}။ ပို့မည်လား။`,
    }),
  );
}

/** An amount that the back office has still to work out is shown as none. */
export const claimedText = (amount: unknown, isPending: boolean) => (isPending ? '–' : moneyText(amount));
