/*
 * Recovers the second password of a user who is signed in, so no user ID is sent. Every request is
 * a command to one page through askGate, told apart by its action. The policy, loaded once and
 * kept in the WorkSpace, supplies the ways of proof and the rules; prove keeps its proof for
 * resend and the passkey of a right answer for change.
 */
import { AppRoot } from '@/AppRoot';
import { post, type Fields } from '@/core/office/backOffice';
import { flagOf, listOf, textOf, type Sent } from '@/core/values/replies';
import { builtInText } from '@/texts';
import { Refusal, type Proof, type RecoveryOffice } from './office';

/** How a forgotten PIN is recovered, and the rules for a new one. */
export interface PinPolicy {
  type?: string;
  choiceDetail?: Record<string, unknown>[] | null;
  questionDetail?: Record<string, unknown>[] | null;
  policyDetail?: string[] | null;
}

declare module '@/core/known/user' {
  interface WorkSpace {
    configPassword2: PinPolicy;
  }
}

interface Reply {
  IsSuccess?: Sent<boolean>;
  IsValid?: Sent<boolean>;
  IsForceChange?: Sent<boolean>;
  Passkey?: string | null;
  Message?: string | null;
}

/** One command of the second password. */
export function askGate<T = Reply>(action: string, fields: Fields = {}): Promise<T | null> {
  return post<T | null>('SECUR/Authenticate.aspx', { Mode: 'MB', action, ...fields });
}

/** Asked once for as long as the user is signed in. */
export async function loadPinPolicy(): Promise<PinPolicy> {
  const known = AppRoot.WorkSpace.configPassword2;
  if (known) return known;
  // Held across the request, so the policy lands in the WorkSpace it was asked for even if AppRoot
  // has another by then. An empty reply is not stored, and the next call asks again.
  const { WorkSpace } = AppRoot;
  const policy = await askGate<PinPolicy>('init');
  if (policy) WorkSpace.configPassword2 = policy;
  return policy ?? {};
}

/** Recovers the PIN of the signed-in user. */
export function pinOffice(policy: PinPolicy): RecoveryOffice {
  let hdQuestionSuccess = '';
  /** The captcha's characters are asked for once, and count for every further code. */
  let given: Proof;

  async function prove(proof: Proof): Promise<string> {
    given = proof;
    const { type, choice, answer, captcha: Captcha } = proof;
    const isQuestion = type === 'QUESTION';
    const datetime = Date.now();
    const reply = await (isQuestion
      ? askGate('question', { datetime, question: choice, answer, Captcha })
      : askGate('OTP', { datetime, selectedValue: choice, Captcha }));
    if (!reply || !flagOf(reply.IsSuccess)) throw new Refusal(reply?.Message);
    // Only a right answer gets here; change hands the passkey back when the policy's type is
    // QUESTION.
    if (isQuestion) hdQuestionSuccess = textOf(reply.Passkey);
    return textOf(reply.Message);
  }

  return {
    prove,
    // Ignores the proof it is offered: useRecovery has emptied the captcha text on reaching the
    // code step, so the stored one is sent. It needs an earlier prove.
    resend: () => prove(given),

    async checkCode(SecurityCode, Reference) {
      const reply = await askGate('SPIN', { Reference, SecurityCode });
      if (!reply || !flagOf(reply.IsValid)) throw new Refusal(builtInText('TheOTPEnteredIsIncorrect'));
    },

    rules: async () => listOf(policy.policyDetail),

    async change(newPIN, ConfirmPIN) {
      const fields = {
        newPIN,
        ConfirmPIN,
        ForgotPW2Type: policy.type ?? '',
        ...(policy.type === 'QUESTION' && { hdQuestionSuccess }),
      };
      const reply = await askGate('NEWPWD', fields);
      if (!reply || !flagOf(reply.IsSuccess)) throw new Refusal(reply?.Message);
    },
  };
}
