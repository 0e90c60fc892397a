/*
 * Gives a forgotten password or passcode back to somebody who cannot sign in. The steps share one
 * Recovery record in the session's notes: two captcha rounds open it, a question or a sent code
 * proves it, and setting the new password removes it. Steps that come too early are refused,
 * because each looks at the flags the earlier ones left. A mailed link goes another way: opening
 * it writes the stored values straight to the user.
 */
import { demoPassword } from '../../company/users';
import { byMode, withoutSignIn, type Call, type Handlers } from '../../handler';
import { passwordProblem, passwordRules } from '../../passwords';
import { captcha } from '../../pictures/captcha';
import {
  channelsOf,
  isAnswerRight,
  isCaptchaRight,
  methodOf,
  questions,
  recoveryOf,
  sendCode,
  sendLink,
  sentLinks,
  takeCode,
  wrongCaptcha,
  type Recovery,
} from '../../recovery';
import { inData, refusalText } from '../../replies';

/**
 * Called once for each captcha round. The first right answer creates the record, and a second one
 * for the same user sets hasPassedCaptchas, which send and checkQuestion demand. Naming another
 * user in the second round begins a new record for that user, so a passed round does not carry
 * over.
 */
function checkCaptcha(call: Call): string {
  const user = call.company.user(call.field('txtUserID'));
  // The captcha is judged before the user ID, so an unknown ID is reported only to somebody whose
  // captcha was right.
  if (!isCaptchaRight(call)) return 'InvalidCaptcha';
  if (!user) return 'InvalidInputData';
  const begun = recoveryOf(call);
  if (call.field('isCaptcha2') !== 'false' && begun?.user === user) {
    begun.hasPassedCaptchas = true;
  } else {
    // Who is signed in need not show his card.
    const isIdentified = call.session.user === user;
    // This replaces the whole former record, so a reference, channel or proof gained earlier in
    // the session is lost with it.
    const recovery: Recovery = {
      user,
      isIdentified,
      hasPassedCaptchas: false,
      channel: '',
      reference: '',
      isProven: false,
      proof: '',
    };
    call.session.notes.recovery = recovery;
  }
  return 'Passed';
}

const startAgain = (call: Call) => call.say('This took too long. Please start again.', 'ใช้เวลานานเกินไป กรุณาเริ่มใหม่');

/**
 * Nothing is written to the record until every check has passed, so a refused request leaves the
 * former channel and reference in place.
 */
function send(call: Call) {
  const recovery = recoveryOf(call);
  const channel = call.field('Mode');
  const isForPasscode = call.field('Type') === 'PCD';
  // A passcode asks for more than a password: the user must be signed in already or have passed
  // verifyEmployee, which both show as isIdentified.
  if (!recovery?.hasPassedCaptchas || (isForPasscode && !recovery.isIdentified))
    return { IsSuccess: false, Message: startAgain(call) };
  if (!isCaptchaRight(call)) return { IsSuccess: false, Message: wrongCaptcha(call) };
  if (call.switches.refusal) return { IsSuccess: false, Message: refusalText(call) };
  recovery.channel = channel;
  // A channel with OTP in its name gets a code, whose reference checkCode later returns. Other
  // channels get a link carrying the fields to overwrite; for a password these include failures:
  // 0, which also lifts the lock that sign-in sets after too many wrong tries.
  if (channel.includes('OTP')) recovery.reference = sendCode(call, recovery.user, channel);
  else sendLink(call, recovery.user, isForPasscode ? { passcode: '' } : { password: demoPassword, failures: 0 });
  return { IsSuccess: true, Message: '' };
}

function checkQuestion(call: Call) {
  const recovery = recoveryOf(call);
  if (!recovery?.hasPassedCaptchas) return { IsSuccess: false, Message: startAgain(call) };
  if (!isCaptchaRight(call)) return { IsSuccess: false, Message: wrongCaptcha(call) };
  if (!isAnswerRight(call))
    return {
      IsSuccess: false,
      Message: call.say('That is not what we know. Please try again.', 'คำตอบไม่ตรงกับที่บันทึกไว้ กรุณาลองอีกครั้ง'),
    };
  // The random proof goes back as Message, and setPassword accepts the new password only if
  // PassQuestion repeats it.
  Object.assign(recovery, { isProven: true, proof: crypto.randomUUID() });
  return { IsSuccess: true, Message: recovery.proof };
}

function checkCode(call: Call) {
  const recovery = recoveryOf(call);
  // Without a record takeCode is not called, and the reply is simply not valid.
  const IsValid = !!recovery && takeCode(call, call.field('txtOTP'), call.field('txtReference'));
  if (IsValid) recovery.isProven = true;
  const CM106_TokenParam = IsValid ? `token-${recovery.reference}` : '';
  return { IsValid, CM106_ReferCode: recovery?.reference ?? '', CM106_TokenParam };
}

function resend(call: Call) {
  const recovery = recoveryOf(call);
  // The channel is filled in by send after its own checks, so a code can be repeated only once one
  // message has been asked for.
  if (!recovery?.channel || call.switches.refusal) return { IsValid: false };
  recovery.reference = sendCode(call, recovery.user, recovery.channel);
  return { IsValid: true, CM106_ReferCode: recovery.reference };
}

function setPassword(call: Call) {
  const recovery = recoveryOf(call);
  const refuse = (Message: string) => inData({ IsSuccess: false, Message });
  // Being proven is not enough: PassQuestion must also equal the record's proof. checkCode leaves
  // proof as it was, so the value to match depends on whether a question was answered before.
  if (!recovery?.isProven || recovery.proof !== call.field('PassQuestion')) return refuse(startAgain(call));
  const problem = call.switches.refusal
    ? refusalText(call)
    : passwordProblem(call, recovery.user, call.field('password'), call.field('confirmpass'));
  if (problem) return refuse(problem);
  // Besides the password this ends a forced change and clears the failures, so a locked user can
  // sign in again.
  Object.assign(recovery.user, { password: call.field('password'), mustChangePassword: false, failures: 0 });
  // With the record gone, one proof serves for one change. A refused password returns earlier and
  // keeps the record, so the user can try another.
  delete call.session.notes.recovery;
  return inData({ IsSuccess: true, Message: '' });
}

/** The card number is the number on the badge. */
function verifyEmployee(call: Call) {
  const recovery = recoveryOf(call);
  const employee = recovery && call.company.employee(recovery.user.employeeId);
  if (!employee) return { EmployeeVerify: false, Message: startAgain(call) };
  // The card number may differ in case and outer spaces. Only the first ten characters of the date
  // count, so a time behind it does no harm.
  const EmployeeVerify =
    call.field('CardNumber').trim().toUpperCase() === employee.code &&
    call.field('BirthDate').slice(0, 10) === employee.birthDate;
  if (EmployeeVerify) recovery.isIdentified = true;
  // Whoever plays this employee has to know what is asked.
  else
    call.sendMessage('HR', `${recovery.user.id} has the card ${employee.code} and was born on ${employee.birthDate}.`);
  return {
    EmployeeVerify,
    Message: EmployeeVerify ? '' : call.say('This is not what we know about you.', 'ข้อมูลไม่ตรงกับที่บันทึกไว้'),
  };
}

export default {
  'Handler/Captcha.ashx': withoutSignIn(call => {
    const picture = captcha(String(call.session.notes.captcha ?? ''));
    // The address stays the same when the captcha changes, so a stored picture would show the old
    // text.
    return new Response(picture, { headers: { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'no-store' } });
  }),

  'PSECUR/RegisPassword/RegisNewPassword.aspx': withoutSignIn(checkCaptcha),
  'PSECUR/RegisPassword/RegisNewPassword_2.aspx': withoutSignIn(send),
  'PSECUR/RegisPassword/RegisNewPassword_3.aspx': byMode({
    GetData: withoutSignIn(checkCode),
    Resend: withoutSignIn(resend),
  }),
  'PSECUR/RegisPassword/RegisNewPassword_4.aspx': byMode({
    init: withoutSignIn(call => ({ policyDetail: passwordRules(call) })),
    InsertData: withoutSignIn(setPassword),
  }),
  'PSECUR/ForgotPassword2.aspx': byMode({ question: withoutSignIn(checkQuestion) }),

  'K5/SysHandler/MobileForgotPassword.ashx': byMode({
    GetPolicyByUserID: withoutSignIn(call => {
      const user = recoveryOf(call)?.user;
      if (!user) return {};
      // A user whose method is QUESTION gets the list of questions, and others get the channels
      // that send can use.
      return { type: methodOf(user), detail: methodOf(user) === 'QUESTION' ? questions : channelsOf(call, user) };
    }),
    GetRefCode: withoutSignIn(call => JSON.stringify(recoveryOf(call)?.reference ?? '')),
    EmployeeVerify: withoutSignIn(verifyEmployee),
  }),

  /** Where the links in the mails lead. */
  '/sandbox/recovered': call => {
    // The link is deleted after its first use, so opening it again changes nothing and shows the
    // other heading.
    const link = sentLinks(call).get(call.field('link'));
    if (link) Object.assign(link.user, link.gives);
    sentLinks(call).delete(call.field('link'));
    return `<!doctype html><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>Lantern Bay</title><h1>${link ? 'It is what it was at the start.' : 'This link has been used.'}</h1>`;
  },
} satisfies Handlers;
