import { computed, ref, shallowRef } from 'vue';
import { post, RequestFailure, type Fields } from '@/core/office/backOffice';
import { showConnectionFailure } from '@/core/screens/connection';
import { showSystemMessage } from '@/core/screens/dialogs';
import { gotoPreviousScreen } from '@/core/screens/navigation';
import { whileLoading } from '@/core/screens/overlays';
import { getSecurityDetailPath, startExpiryChecks, stopExpiryChecks } from '@/core/session/session';
import { listOf, numberOf } from '@/core/values/replies';
import { builtInText } from '@/texts';
import { wording } from '@/texts/wording';

export interface SecondFactorQuestion {
  QuestionCode: string;
  DescriptionL: string;
  DescriptionI: string;
  Answer: string;
}

interface SecondFactorReply {
  /** 0 goes on asking, 1 refuses, 2 lets the user in, 3 refuses for good. */
  Code: number | string;
  Message?: string | null;
  Data?: SecondFactorQuestion[] | null;
}

const signInAgain = () =>
  wording({
    en: 'Please go back and sign in again.',
    th: 'กรุณากลับไปเข้าสู่ระบบอีกครั้ง',
    ms: 'Sila kembali dan log masuk semula.',
    my: 'နောက်သို့ပြန်သွားပြီး အကောင့်ပြန်ဝင်ပါ။',
  });

async function ask(fields: Fields): Promise<SecondFactorReply> {
  const reply = await post<SecondFactorReply | null>('PSECUR/Quorlan/Handler/RandomQuestion.ashx', fields, {
    as: 'json',
  });
  if (!reply) throw new RequestFailure('reply', 200);
  return reply;
}

export function CtrlMultipleFactorAuthentication() {
  const questions = ref<SecondFactorQuestion[]>([]);
  /** What the button "Try again" does. Until then the answers stay as they are. */
  const tryAgain = shallowRef<(() => unknown) | null>(null);
  const isSubmit = computed(() => questions.value.length > 0 && !tryAgain.value);
  const checkReadonly = computed(() => questions.value.some(question => !question.Answer));

  startExpiryChecks('MFA');

  async function enter(): Promise<void> {
    stopExpiryChecks();
    // The answers have done their work: after a broken line, only the session is still to be loaded.
    if (!(await getSecurityDetailPath(true))) tryAgain.value = enter;
  }

  async function take({ Code, Message, Data }: SecondFactorReply, mode: unknown): Promise<void> {
    const code = numberOf(Code);
    if (code === 2) {
      await enter();
    } else if (code === 1 || code === 3) {
      tryAgain.value = code === 1 ? fetchQuestion : gotoPreviousScreen;
      if (code === 3) stopExpiryChecks();
      void showSystemMessage('E', Message || (code === 1 ? builtInText('PleaseTryAgain') : signInAgain()));
    } else if (mode === 'get') {
      questions.value = listOf(Data).map(question => ({ ...question, Answer: '' }));
      tryAgain.value = questions.value.length ? null : fetchQuestion;
    }
  }

  const send = (fields: Fields) => whileLoading(async () => take(await ask(fields), fields.mode));

  /** The same by the user's hand: whatever keeps it from working is said. */
  const command = (fields: Fields) => send(fields).catch(failure => void showConnectionFailure(failure));
  const fetchQuestion = () => command({ mode: 'get' });

  async function submitAnswer(): Promise<void> {
    if (!isSubmit.value || checkReadonly.value) return;
    const data = questions.value.map(({ QuestionCode, Answer }) => ({ QCode: QuestionCode, Answer }));
    await command({ mode: 'submit', data });
  }

  // The first questions come unasked: that they could not be had is no news, only a reason to offer another try.
  void send({ mode: 'get' }).catch(() => (tryAgain.value = fetchQuestion));

  return { questions, isSubmit, tryAgain, checkReadonly, submitAnswer };
}
