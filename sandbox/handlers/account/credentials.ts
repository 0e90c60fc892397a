/*
 * Lets a signed-in user change the password or the PIN, and publishes the rules for both and for
 * passwords on files. Each change first checks that the user knows the old secret, then has the
 * new one judged, and hands the outcome to `change`, which alone decides whether to store.
 * Refusals and successes both come back as an envelope, told apart by the types "E" and "S".
 */
import { byMode, withoutSignIn, type Call, type Handlers } from '../../handler';
import { passwordProblem, passwordRules } from '../../passwords';
import { pinProblem, pinRules } from '../../pins';
import { envelope, refusalText } from '../../replies';

/** Stores a new secret unless something speaks against it, and says which of the two it was. */
function change(call: Call, problem: string, store: () => void, done: string) {
  // A real problem comes before the refusal switch, so the user reads the more useful text. An
  // empty `problem` means that nothing is wrong.
  const refusal = problem || (call.switches.refusal && refusalText(call));
  if (refusal) return envelope(null, { type: 'E', text: refusal });
  // Storing is passed in as a function so that it runs only here, after all objections.
  store();
  return envelope(null, { type: 'S', text: done });
}

/**
 * The new password is judged only once the old one is right; until then the reply speaks of the
 * old one alone.
 */
function changePassword(call: Call) {
  const { user } = call;
  const password = call.field('NewPassword');
  const isKnown = call.field('OldPassword') === user.password;
  const problem = isKnown
    ? passwordProblem(call, user, password, call.field('ConfirmPassword'))
    : call.say('The old password is not right.', 'รหัสผ่านเดิมไม่ถูกต้อง');
  return change(
    call,
    problem,
    () => (user.password = password),
    call.say('Your password is changed.', 'เปลี่ยนรหัสผ่านแล้ว'),
  );
}

/** Who is made to change the PIN has just opened the gate with it. */
function changePin(call: Call, isForced: boolean) {
  const { user } = call;
  const pin = call.field('NewPin');
  // A forced change doesn't read `OldPin`; the session's `passkey` note stands in for it. Without
  // that note the user gets the same message as for a wrong old PIN.
  const isKnown = isForced ? !!call.session.notes.passkey : call.field('OldPin') === user.pin;
  const problem = isKnown
    ? pinProblem(call, user, pin, call.field('ConfirmPin'))
    : call.say('The old PIN is not right.', 'PIN เดิมไม่ถูกต้อง');
  // The closure writes to the user object itself, so the next comparison with `user.pin` already
  // uses the new PIN.
  return change(call, problem, () => (user.pin = pin), call.say('Your PIN is changed.', 'เปลี่ยน PIN แล้ว'));
}

/** What a password that the user puts on a file has to be like. */
const filePasswordPolicy = (call: Call) => ({
  PasswordPolicyDetail: [
    call.say('8 to 20 characters', '8 ถึง 20 ตัวอักษร'),
    call.say('At least one letter and one digit', 'มีตัวอักษรและตัวเลขอย่างน้อยอย่างละหนึ่งตัว'),
  ],
  PasswordPolicy1: '[A-Za-z]',
  PasswordPolicy2: '[0-9]',
  PasswordPolicy3: '',
  PasswordPolicy4: '',
  PasswordMinLength: 8,
  PasswordMaxLength: 20,
  MessageDocumentPassword: call.say('Please choose a password for the document.', 'กรุณาตั้งรหัสผ่านของเอกสาร'),
  PasswordMinMaxLength: call.say('The password needs 8 to 20 characters.', 'รหัสผ่านต้องมี 8 ถึง 20 ตัวอักษร'),
  MessagePasswordFormat: call.say(
    'Only letters, digits and signs, please, and no blanks.',
    'ใช้ได้เฉพาะตัวอักษรอังกฤษ ตัวเลข และเครื่องหมาย ไม่มีช่องว่าง',
  ),
  PasswordIncorrect: call.say(
    'The password needs at least one letter and one digit.',
    'รหัสผ่านต้องมีตัวอักษรและตัวเลขอย่างน้อยอย่างละหนึ่งตัว',
  ),
});

/**
 * PSECUR's PasswordHandler path is also answered in `gates.ts`. `joinModes` can merge the two only
 * while both use `byMode` and their mode names differ. `GetPasswordPolicy` is open without
 * sign-in; the modes that change something are not.
 */
export default {
  'SECUR/Handler/PasswordHandler.ashx': byMode({
    GetPasswordPolicy: withoutSignIn(call =>
      envelope({
        PolicyTitle: call.say('Password rules', 'กฎรหัสผ่าน', 'စကားဝှက် စည်းမျဉ်း', 'Peraturan kata laluan'),
        Policy: passwordRules(call),
      }),
    ),
  }),
  'PSECUR/Handler/PasswordHandler.ashx': byMode({ ChangePwd: changePassword }),
  'PSECUR/Handler/PINHandler.ashx': byMode({
    GetPINPolicy: call =>
      envelope({
        PolicyTitle: call.say('PIN rules', 'กฎ PIN', 'ပင်နံပါတ် စည်းမျဉ်း', 'Peraturan PIN'),
        Policy: pinRules(call),
      }),
    ChangePIN: call => changePin(call, false),
    // Shares `changePin` with the mode above; only the proof of the old PIN differs.
    ForceChangePIN: call => changePin(call, true),
  }),
  'Handler/PasswordPolicy.ashx': filePasswordPolicy,
} satisfies Handlers;
