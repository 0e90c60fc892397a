/*
 * Guards payslips and documents with a PIN and lets a signed-in user replace a forgotten one.
 * Opening leaves a passkey in the session's notes. Replacing takes two steps that share the same
 * notes: a question or a code proves the user, then setPin uses that proof up. A link instead
 * carries the demo PIN.
 */
import type { User } from '../../company';
import { demoPin } from '../../company/users';
import { byMode, withoutSignIn, type Call, type Handlers } from '../../handler';
import { endSession } from '../../payroll/guardedFiles';
import { pinProblem, pinRules } from '../../pins';
import {
  channelsOf,
  isAnswerRight,
  isCaptchaRight,
  methodOf,
  newCaptcha,
  questions,
  sendCode,
  sendLink,
  takeCode,
  wrongCaptcha,
} from '../../recovery';
import { refusalText } from '../../replies';

const refuse = (Message: string) => ({ IsSuccess: false, Message });

/** A PIN, or the token that the company's sign-on page gave the same user, opens payslips and documents. */
function open(call: Call) {
  // This is the map that the identity page in signIn.ts fills, so both must use the same key and
  // kind of value.
  const tokens = call.keep('identityTokens', () => new Map<string, User>());
  const token = call.field('token');
  // If a token is sent, the PIN is not looked at. The token must lead to the very user who is
  // signed in, so one issued to somebody else fails.
  const isRight = token ? tokens.get(token) === call.user : call.field('PWD2') === call.user.pin;
  // The token is spent even when it was wrong for this user.
  tokens.delete(token);
  if (!isRight) return refuse(token ? '' : call.say('This PIN is not right.', 'PIN ไม่ถูกต้อง'));
  const Passkey = crypto.randomUUID();
  // The session holds one passkey, so opening again replaces the earlier one.
  call.session.notes.passkey = Passkey;
  // The first PIN that somebody was given is to be replaced at once.
  return {
    IsSuccess: true,
    Passkey,
    IsForceChange: call.user.id === 'newpassword' && call.user.pin === demoPin,
    Message: '',
  };
}

/**
 * This is a typed view of the session's notes and not a copy, so what is assigned to it stays in
 * the session.
 */
const proofs = (call: Call) => call.session.notes as { isPinProven?: boolean; pinAnswer?: string };

function checkQuestion(call: Call) {
  if (!isCaptchaRight(call)) return refuse(wrongCaptcha(call));
  if (!isAnswerRight(call))
    return refuse(call.say('That is not what we know. Please try again.', 'คำตอบไม่ตรงกับที่บันทึกไว้ กรุณาลองอีกครั้ง'));
  const Passkey = crypto.randomUUID();
  // The Passkey here is the answer's proof, which setPin expects back as hdQuestionSuccess. It is
  // not stored as notes.passkey, the one that open hands out.
  Object.assign(proofs(call), { isPinProven: true, pinAnswer: Passkey });
  return { IsSuccess: true, Passkey, Message: '' };
}

function send(call: Call) {
  const channel = call.field('selectedValue');
  if (!isCaptchaRight(call)) return refuse(wrongCaptcha(call));
  if (call.switches.refusal) return refuse(refusalText(call));
  // For a code, Message carries the result of sendCode, and checkCode takes it back as Reference.
  if (channel.includes('OTP')) return { IsSuccess: true, Message: sendCode(call, call.user, channel) };
  sendLink(call, call.user, { pin: demoPin });
  return { IsSuccess: true, Message: '' };
}

function checkCode(call: Call) {
  const IsValid = takeCode(call, call.field('SecurityCode'), call.field('Reference'));
  if (IsValid) proofs(call).isPinProven = true;
  return { IsValid };
}

function setPin(call: Call) {
  const { isPinProven, pinAnswer } = proofs(call);
  const pin = call.field('newPIN');
  // A proof by code alone leaves pinAnswer unset, so only the flag counts. Once a question was
  // answered, its Passkey has to come back too.
  if (!isPinProven || (pinAnswer && call.field('hdQuestionSuccess') !== pinAnswer))
    return refuse(call.say('Please start again.', 'กรุณาเริ่มใหม่'));
  if (call.switches.refusal) return refuse(refusalText(call));
  const problem = pinProblem(call, call.user, pin, call.field('ConfirmPIN'));
  if (problem) return refuse(problem);
  call.user.pin = pin;
  // Clearing both makes the next change need a new proof. A PIN refused above leaves them, so the
  // user may try another at once.
  Object.assign(proofs(call), { isPinProven: false, pinAnswer: '' });
  return { IsSuccess: true, Message: '' };
}

export default {
  'SECUR/Authenticate.aspx': byMode({
    'init': call => {
      // The method decides which list is filled; the other stays an empty list, so both fields are
      // present in either case.
      const type = methodOf(call.user);
      return {
        type,
        choiceDetail: type === 'QUESTION' ? [] : channelsOf(call, call.user),
        questionDetail: type === 'QUESTION' ? questions : [],
        policyDetail: pinRules(call),
      };
    },
    'submit': open,
    'question': checkQuestion,
    'OTP': send,
    'SPIN': checkCode,
    'NEWPWD': setPin,
    '': withoutSignIn(call => {
      if (call.field('refreshCaptcha') !== 'true') return { IsSuccess: false };
      newCaptcha(call);
      return { IsSuccess: true };
    }),
  }),

  'K5/SysHandler/MobilePaySlip.ashx': byMode({
    ClearSession2ndPassword: endSession,
  }),
} satisfies Handlers;
