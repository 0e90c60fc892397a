/*
 * Carries out the requests of a recovery for someone not signed in, in three variants chosen by
 * kind. The calls build on each other: findMethods stores the user ID that later requests send,
 * prove checks the second captcha before it sends a code or checks an answer, and the result of
 * checkCode or of the answer is kept for rules and change. A reply that is missing or not flagged
 * as success mostly ends in a Refusal, which useRecovery shows while the user stays on his step.
 */
import { AppRoot } from '@/AppRoot';
import { post, type Fields } from '@/core/office/backOffice';
import { flagOf, listOf, textOf, type Sent } from '@/core/values/replies';
import { builtInText, resourceText } from '@/texts';
import { readMethods, sendsCode } from './methods';
import { Refusal, type Reception, type RecoveryOffice } from './office';

const page = (step: string) => `PSECUR/RegisPassword/RegisNewPassword${step}.aspx`;
const handler = 'K5/SysHandler/MobileForgotPassword.ashx';

/** Some replies are a plain text, which a back office may write as JSON. */
async function askText(path: string, fields: Fields): Promise<string> {
  const text = (await post<string>(path, fields, { raw: true })).trim();
  // One pair of enclosing quotes is taken off, so "AB12" in quotes becomes AB12, while a bare null
  // counts as empty. The s flag lets the text span several lines.
  return text === 'null' ? '' : text.replace(/^"(.*)"$/s, '$1');
}

interface Reply {
  IsSuccess?: Sent<boolean>;
  Message?: string | null;
}

interface CodeReply {
  IsValid?: Sent<boolean>;
  CM106_ReferCode?: string | null;
  CM106_TokenParam?: string | null;
}

/** Recovers a password, or the right to a new passcode or PIN. */
export function credentialOffice(kind: 'password' | 'passcode' | 'pin'): RecoveryOffice & Reception {
  // Stays undefined for a password or a PIN, and the spreads below then add no type field at all.
  const type = kind === 'passcode' ? 'PCD' : undefined;
  const isForPin = kind === 'pin';
  // Set by findMethods before its captcha check, so a new attempt with another ID simply
  // overwrites it.
  let userID = '';
  /** What the check of the code or of the answer was worth. */
  let passed: { TokenParam?: string; ReferCode?: string; PassQuestion?: string } = {};

  async function checkCaptcha(Captcha: string, isSecond: boolean): Promise<void> {
    const { Lang: Language, IsLocal } = AppRoot;
    const fields = { txtUserID: userID, Captcha, mode: 'GetData', datetime: Date.now(), Language, IsLocal };
    // A PIN posts to the bare page; the other kinds tell the first captcha from the second by
    // isCaptcha2=false or true.
    const reply = await askText(page('') + (isForPin ? '' : `?isCaptcha2=${isSecond}`), fields);
    if (!reply) throw new Refusal(builtInText('DataNotFound'));
    // For a PIN only this reply and an empty one refuse; for the other kinds InvalidInputData does
    // so too. Any other text lets the captcha pass.
    if (isForPin && reply === 'InvalidCaptcha') throw new Refusal(builtInText(reply));
    if (!isForPin && (reply === 'InvalidInputData' || reply === 'InvalidCaptcha'))
      throw new Refusal(resourceText(reply));
  }

  return {
    async findMethods(user, captcha) {
      userID = user;
      await checkCaptcha(captcha, false);
      const fields = { mode: 'GetPolicyByUserID', UserID: userID, ...(type && { type }) };
      const reply = await post<{ type?: string; detail?: Record<string, unknown>[] } | null>(handler, fields);
      if (!reply?.type) throw new Refusal(builtInText('DataNotFound'));
      return readMethods(reply.type, reply.detail);
    },

    async verifyEmployee(CardNumber, BirthDate) {
      const fields = { Mode: 'EmployeeVerify', Type: type, CardNumber, BirthDate, UserID: userID };
      const reply = await post<Sent<{ EmployeeVerify: boolean; Message: string }>>(handler, fields);
      if (!reply || !flagOf(reply.EmployeeVerify)) throw new Refusal(reply?.Message || builtInText('DataNotFound'));
    },

    async prove({ type: method, choice, answer, captcha: Captcha }) {
      await checkCaptcha(Captcha, true);
      const Language = AppRoot.Lang;
      if (method === 'QUESTION') {
        const fields = {
          Language,
          Mode: 'MB',
          action: 'question',
          ForgotPassword_UserID: userID,
          Captcha,
          question: choice,
          answer,
        };
        const reply = await post<Reply | null>('PSECUR/ForgotPassword2.aspx', fields);
        if (!reply || !flagOf(reply.IsSuccess)) throw new Refusal(reply?.Message);
        // Replaces the whole object, so nothing of an earlier code check remains. The empty
        // reference returned next is not read, because a question leads straight to the new
        // secret.
        passed = { PassQuestion: textOf(reply.Message) };
        return '';
      }
      const fields = {
        Language,
        UserID: userID,
        Captcha,
        IsRegist: '',
        datetime: Date.now(),
        Mode: choice,
        ...(type && { Type: type }),
      };
      const reply = await post<Reply | null>(page('_2'), fields);
      if (!reply || !flagOf(reply.IsSuccess)) throw new Refusal(reply?.Message);
      // A channel without OTP in its code sends a link; useRecovery makes the same test and then
      // goes to 'done' without a reference.
      if (!sendsCode(choice)) return '';
      // The reference is asked for separately once sending has succeeded. Without one the step
      // fails, and the user stays at the second captcha.
      const reference = await askText(handler, { UserID: userID, Mode: 'GetRefCode', datetime: Date.now() });
      if (!reference) throw new Refusal(builtInText('FailSendMessage'));
      return reference;
    },

    async resend({ choice }) {
      const reply = await post<CodeReply | null>(page('_3'), {
        date: String(new Date()),
        mode: 'Resend',
        otpmode: choice,
      });
      if (!reply || !flagOf(reply.IsValid)) throw new Refusal(builtInText('FailSendMessage'));
      return textOf(reply.CM106_ReferCode);
    },

    async checkCode(code, reference, { choiceText }) {
      const fields = {
        txtUserID: userID,
        txtDeliMet: choiceText,
        txtReference: reference,
        txtOTP: code,
        mode: 'GetData',
        random: Math.random(),
      };
      const reply = await post<CodeReply | null>(page('_3'), fields);
      if (!reply || !flagOf(reply.IsValid)) throw new Refusal(builtInText('TheOTPEnteredIsIncorrect'));
      // A PIN goes on with the token from the reply, the other kinds with the code just typed.
      // Empty values become undefined, so rules leaves them out.
      passed = {
        TokenParam: isForPin ? reply.CM106_TokenParam || undefined : code,
        ReferCode: reply.CM106_ReferCode || undefined,
      };
    },

    async rules() {
      const { TokenParam, ReferCode } = passed;
      const fields = { Mode: 'MB', action: 'init', ...(TokenParam && { TokenParam }), ...(ReferCode && { ReferCode }) };
      return listOf((await post<Sent<{ policyDetail: string[] }>>(page('_4'), fields))?.policyDetail);
    },

    async change(password, confirmpass) {
      const { PassQuestion } = passed;
      // Compared with undefined, not tested for truth, so an empty text from a correct answer is
      // still sent; after a code the field is absent.
      const fields = { password, confirmpass, cmd: 'InsertData', ...(PassQuestion !== undefined && { PassQuestion }) };
      const reply = await post<{ data?: Reply | null } | null>(page('_4'), fields);
      if (!reply || !flagOf(reply.data?.IsSuccess)) throw new Refusal(reply?.data?.Message);
    },
  };
}
