import { ref } from 'vue';
import { builtInText, resourceText } from '@/texts';
import { wording } from '@/texts/wording';
import { RequestFailure } from '../office/backOffice';
import { checkInternetAccess, closeNetworkNotice, isExplained } from './connection';
import { showOutcome } from './dialogs';

/** The line broke, or a gateway gave up waiting: the back office may have carried the command out. */
export const isAnswerLost = (failure: unknown) =>
  failure instanceof RequestFailure && (failure.kind === 'transport' || failure.status > 500);

/** Grows with each lost answer, and once the request could be loaded again: what shows where it stands then asks anew. */
export const lostAnswers = ref(0);

const lostAnswerText = () =>
  wording({
    en: 'No answer came, but what you sent may have arrived. Please check that before you send it again.',
    th: 'ไม่ได้รับการตอบกลับ แต่รายการที่ส่งอาจถึงระบบแล้ว กรุณาตรวจสอบก่อนส่งอีกครั้ง',
    ms: 'Tiada jawapan diterima, tetapi apa yang anda hantar mungkin telah sampai. Sila semak sebelum menghantarnya lagi.',
    my: 'အကြောင်းပြန်ချက် မရရှိပါ။ သို့သော် သင်ပို့လိုက်သည်မှာ ရောက်ရှိသွားနိုင်ပါသည်။ ထပ်မပို့မီ စစ်ဆေးပါ။',
  });

/** For a password, PIN or passcode, where each try with the wrong one may count against the user. */
export const lostChangeText = () =>
  wording({
    en: 'No answer came, but the change may have been made. Please try the new one first.',
    th: 'ไม่ได้รับการตอบกลับ แต่อาจเปลี่ยนเรียบร้อยแล้ว กรุณาลองใช้รหัสใหม่ก่อน',
    ms: 'Tiada jawapan diterima, tetapi perubahan mungkin telah dibuat. Sila cuba yang baharu dahulu.',
    my: 'အကြောင်းပြန်ချက် မရရှိပါ။ သို့သော် ပြောင်းပြီးသား ဖြစ်နိုင်ပါသည်။ အသစ်ကို အရင် စမ်းကြည့်ပါ။',
  });

interface FailureWords {
  /** What has failed, instead of that something has. */
  what?: string;
  /** What to do when it may have arrived all the same. */
  ifLost?: string;
}

async function failureLines(failure: unknown, { what, ifLost = lostAnswerText() }: FailureWords): Promise<string[]> {
  const lines = what ? [what] : [];
  if (failure instanceof RequestFailure && failure.kind === 'certificate')
    return [...lines, resourceText('SslPinningWarning')];
  if (failure && !(await checkInternetAccess())) lines.push(builtInText('NoAccessInternet'));
  if (isAnswerLost(failure)) lines.push(ifLost);
  return lines;
}

/**
 * Says that a command has brought no usable answer, unless an expired session explains it. Resolves once it is said,
 * without waiting until it is read.
 */
export async function showCommandFailure(failure?: unknown, words: FailureWords = {}): Promise<void> {
  if (isAnswerLost(failure)) lostAnswers.value++;
  if (await isExplained(failure)) return;
  const lines = await failureLines(failure, words);
  if (lines.includes(builtInText('NoAccessInternet'))) closeNetworkNotice();
  // By itself, the level would blame what the user has entered.
  void showOutcome({ level: 'E', lines, id: '', details: [] }, { title: builtInText('Error') });
}
