import { computed, onScopeDispose, reactive } from 'vue';
import { RequestFailure } from '@/core/office/backOffice';
import { showConnectionFailure } from '@/core/screens/connection';
import { confirm, showSystemMessage } from '@/core/screens/dialogs';
import { whileLoading } from '@/core/screens/overlays';
import { settleSession } from '@/core/session/sessionCookies';
import { isAnswerLost, lostChangeText, showCommandFailure } from '@/core/screens/commandFailure';
import { builtInText, resourceText } from '@/texts';
import { wording } from '@/texts/wording';
import { useCaptcha } from './captcha';
import { goesByMail, readMethods, sendsCode, type RecoveryMethods } from './methods';
import { Refusal, type Proof, type Reception, type RecoveryOffice } from './office';
import { useResendLock } from './resendLock';
import type { SecretKind } from './secretKinds';

export type RecoveryStep =
  'user' | 'firstCaptcha' | 'identity' | 'method' | 'secondCaptcha' | 'code' | 'secret' | 'done';

/** One way out of trouble, as data. */
export interface RecoveryRoad {
  /** What is asked, in this order, each with the step that Back leads to; from the others, Back leaves the road. */
  steps: Partial<Record<RecoveryStep, RecoveryStep | null>>;
  office: RecoveryOffice & Partial<Reception>;
  secret?: SecretKind;
  /** The captcha takes neither the focus nor, after a refusal, a new picture by itself. */
  hasQuietCaptcha?: boolean;
  /** Where its words differ from those of the other roads. */
  words?: { name?(): string; refusalTitle?(step: RecoveryStep): string | undefined; linkSent?(): string };
  /** Where a road without a new secret goes on once the user has proven who he is. */
  proven?(): unknown;
  /** Ends it, with or without success. */
  leave(): unknown;
}

/** How the roads begin on which a stranger names himself. */
export const fromUserToCode: RecoveryRoad['steps'] = {
  user: null,
  firstCaptcha: 'user',
  method: 'firstCaptcha',
  secondCaptcha: 'method',
  code: 'secondCaptcha',
};

function need(value: string, ...missing: string[]): void {
  if (!value) throw new Refusal(missing.join(' '));
}

export function useRecovery(road: RecoveryRoad) {
  const order = Object.keys(road.steps) as RecoveryStep[];
  const model = reactive({
    userID: '',
    card: '',
    birthday: '',
    choice: '',
    answer: '',
    code: '',
    secret: '',
    confirmation: '',
  });
  const rootModel = reactive({
    step: order[0]!,
    methods: readMethods(),
    /** Tells the code that was sent last from older ones. */
    reference: '',
    isByLink: false,
    rules: [] as string[],
  });
  const captcha = useCaptcha();
  const lock = useResendLock();
  const choiceText = computed(
    () => rootModel.methods.choices.find(choice => choice.value === model.choice)?.text ?? '',
  );

  /** Nothing the company knows could prove who he is: it has to help him itself. */
  const isStuck = computed(() => rootModel.step === 'method' && rootModel.methods.choices.length === 0);

  let isLeft = false;
  onScopeDispose(() => {
    isLeft = true;
    Object.assign(model, { answer: '', code: '', secret: '', confirmation: '' });
  });

  function show(step: RecoveryStep): void {
    rootModel.step = step;
    captcha.text = '';
    // The back office keeps code and progress in the web session of this phone.
    if (step === 'firstCaptcha') void captcha.refresh(settleSession());
    if (step === 'secondCaptcha') void captcha.refresh();
  }

  function offer(methods: RecoveryMethods): void {
    rootModel.methods = methods;
    model.choice = methods.choices[0]?.value ?? '';
  }

  const proof = (): Proof => ({
    type: rootModel.methods.type,
    choice: model.choice,
    choiceText: choiceText.value,
    answer: model.answer,
    captcha: captcha.text,
  });

  function takeReference(reference: string): void {
    rootModel.reference = reference;
    model.code = '';
    lock.close();
  }

  function askSecret(): RecoveryStep {
    model.secret = model.confirmation = '';
    // The question also tells the back office which code was right. Who gets no rules to read is told by a refusal.
    void road.office.rules().then(
      rules => (rootModel.rules = rules),
      () => undefined,
    );
    return 'secret';
  }

  /** What the main button does on each step: it returns where to go, by default to the next one. */
  const actions: Record<RecoveryStep, () => Promise<RecoveryStep | void>> = {
    async user() {
      need(model.userID, builtInText('PleaseEnterUserID'));
    },
    async firstCaptcha() {
      offer(await road.office.findMethods!(model.userID, captcha.text));
    },
    async identity() {
      need(model.card, builtInText('PleaseInsert'), resourceText('IDCard'));
      need(model.birthday, builtInText('PleaseInsert'), resourceText('DateOfBirth'));
      await road.office.verifyEmployee!(model.card, model.birthday);
    },
    async method() {
      if (rootModel.methods.isQuestion) need(model.answer, builtInText('PleaseEnterAnswer'));
    },
    async secondCaptcha() {
      const reference = await road.office.prove(proof());
      if (rootModel.methods.isQuestion) return askSecret();
      rootModel.isByLink = !sendsCode(model.choice);
      if (rootModel.isByLink) return 'done';
      takeReference(reference);
    },
    async code() {
      await road.office.checkCode(model.code, rootModel.reference, proof());
      return askSecret();
    },
    async secret() {
      const problem = road.secret?.problem(model.secret, model.confirmation);
      if (problem) throw new Refusal(problem);
      await road.office.change(model.secret, model.confirmation);
      model.secret = model.confirmation = '';
    },
    async done() {
      await road.leave();
    },
  };

  /** Runs what the user asked for, and says what speaks against it: he then stands where he stood. */
  async function attempt(task: () => Promise<void>): Promise<void> {
    try {
      await whileLoading(task);
    } catch (failure) {
      if (isAnswerLost(failure) && rootModel.step === 'secret') {
        void showCommandFailure(failure, { ifLost: lostChangeText() });
      } else if (failure instanceof RequestFailure) {
        void showConnectionFailure(failure);
      } else if (failure instanceof Refusal) {
        void showSystemMessage('E', failure.message, road.words?.refusalTitle?.(rootModel.step));
        if (rootModel.step.endsWith('Captcha') && !road.hasQuietCaptcha) void captcha.refresh();
      } else {
        throw failure;
      }
    }
  }

  function next(): Promise<void> {
    return attempt(async () => {
      const step = isStuck.value ? 'done' : rootModel.step;
      const target = (await actions[step]()) ?? order[order.indexOf(step) + 1];
      if (isLeft || !target) return;
      if (target === 'secret' && road.proven) await road.proven();
      else show(target);
    });
  }

  async function resend(): Promise<void> {
    if (lock.secondsLeft.value > 0) return;
    await attempt(async () => {
      takeReference(await road.office.resend(proof()));
      void showSystemMessage(
        'S',
        builtInText(goesByMail(model.choice) ? 'OTPpleasecheckemail' : 'OTPpleasecheckmobile'),
      );
    });
  }

  const startAgain = () =>
    wording({
      en: 'Do you want to stop here? You would have to start again.',
      th: 'ต้องการหยุดที่นี่หรือไม่ คุณจะต้องเริ่มใหม่ทั้งหมด',
      ms: 'Adakah anda mahu berhenti di sini? Anda perlu bermula semula.',
      my: 'ဤနေရာတွင် ရပ်လိုပါသလား။ အစမှ ပြန်စရပါမည်။',
    });

  /** One step back. From where there is none, a sent code or a passed check is given up only on purpose. */
  async function back(): Promise<void> {
    const { step } = rootModel;
    const previous = step === 'code' && lock.secondsLeft.value > 0 ? null : road.steps[step];
    if (previous) show(previous);
    else if ((step !== 'code' && step !== 'secret') || (await confirm(startAgain()))) await road.leave();
  }

  return {
    model,
    rootModel,
    captcha,
    choiceText,
    isStuck,
    secondsLeft: lock.secondsLeft,
    order,
    road,
    offer,
    show,
    next,
    resend,
    back,
  };
}

export type Recovery = ReturnType<typeof useRecovery>;
