/*
 * Chooses the title and hint for the step a recovery stands on. wordsOf answers the last two steps
 * itself, since they depend on the road's secret and on whether a link was sent, and looks up the
 * others in a table. The texts are built on each call from the recovery's current state.
 */
import { builtInText, resourceText } from '@/texts';
import { wording } from '@/texts/wording';
import type { Recovery, RecoveryStep } from './useRecovery';

interface StepWords {
  /** What is asked. */
  title: string;
  /** What it is for, or what comes next. */
  hint?: string;
}

const characters = () =>
  wording({
    en: 'Type the characters',
    th: 'พิมพ์ตัวอักษรในภาพ',
    ms: 'Taip aksara dalam gambar',
    my: 'ပုံထဲမှ စာလုံးများကို ရိုက်ပါ',
  });

/**
 * Names both code and link, as it serves before and after a channel is picked.
 */
const willSend = () =>
  wording({
    en: 'We will send you a code or a link.',
    th: 'เราจะส่งรหัสหรือลิงก์ให้คุณ',
    ms: 'Kami akan menghantar kod atau pautan kepada anda.',
    my: 'သင့်ထံ ကုဒ် သို့မဟုတ် လင့်ခ်တစ်ခု ပို့ပေးပါမည်။',
  });

/**
 * The Record type makes a newly added step a type error until it has its words here.
 */
const words: Record<Exclude<RecoveryStep, 'secret' | 'done'>, (recovery: Recovery) => StepWords> = {
  user: ({ road }) => ({
    title: road.words?.name?.() ?? resourceText('ForgotPassword'),
    hint: builtInText('PleaseEnterUserID'),
  }),
  firstCaptcha: () => ({
    title: characters(),
    hint: wording({
      en: 'Then you choose how to prove that it is you.',
      th: 'จากนั้นเลือกวิธียืนยันว่าเป็นคุณ',
      ms: 'Kemudian pilih cara untuk membuktikan identiti anda.',
      my: 'ထို့နောက် သင်ဖြစ်ကြောင်း သက်သေပြမည့်နည်းကို ရွေးပါ။',
    }),
  }),
  identity: () => ({
    title: resourceText('PersonalInfo'),
    hint: wording({
      en: 'As your company has it on file.',
      th: 'ตามที่บริษัทบันทึกไว้',
      ms: 'Seperti dalam rekod syarikat anda.',
      my: 'ကုမ္ပဏီမှတ်တမ်းရှိသည့်အတိုင်း ဖြည့်ပါ။',
    }),
  }),
  // A question gets no hint: nothing is sent, and the answer is checked only after the second
  // captcha.
  method: ({ rootModel: { methods } }) =>
    methods.isQuestion
      ? {
          title: wording({
            en: 'Your security question',
            th: 'คำถามเพื่อความปลอดภัย',
            ms: 'Soalan keselamatan anda',
            my: 'သင့်လုံခြုံရေးမေးခွန်း',
          }),
        }
      : {
          title: wording({
            en: 'Where can we reach you?',
            th: 'เลือกช่องทางติดต่อ',
            ms: 'Bagaimana kami boleh menghubungi anda?',
            my: 'ဘယ်လို ဆက်သွယ်ရမလဲ',
          }),
          hint: willSend(),
        },
  secondCaptcha: ({ rootModel: { methods } }) => ({
    title: characters(),
    hint: methods.isQuestion
      ? wording({
          en: 'Then we check your answer.',
          th: 'จากนั้นเราจะตรวจคำตอบของคุณ',
          ms: 'Kemudian kami semak jawapan anda.',
          my: 'ထို့နောက် သင့်အဖြေကို စစ်ဆေးပါမည်။',
        })
      : willSend(),
  }),
  // choiceText is a computed ref in a plain object, so it needs .value, unlike the fields of the
  // reactive rootModel.
  code: ({ choiceText }) => ({
    title: wording({ en: 'Enter the code', th: 'กรอกรหัส OTP', ms: 'Masukkan kod', my: 'ကုဒ်ကို ထည့်ပါ' }),
    hint: `${builtInText('YourOTPNumberWillBe')} ${choiceText.value}`,
  }),
};

export function wordsOf(recovery: Recovery): StepWords {
  const { step, isByLink } = recovery.rootModel;
  const { secret } = recovery.road;
  if (step === 'secret') return { title: secret ? builtInText(secret.request) : '' };
  // With 'secret' and 'done' ruled out, the step is known to be a key of the table.
  if (step !== 'done') return words[step](recovery);
  // Comes before the success text: with a link, 'done' is reached without a new secret having been
  // set.
  if (isByLink) return { title: recovery.road.words?.linkSent?.() ?? resourceText('PleaseCheckYourEmail') };
  return { title: builtInText('YouAccountHasBeenRecovered'), hint: secret && builtInText(secret.success) };
}
