/*
 * Checks a signed-in user's passcode and stores a new one. Storing is open without sign-in, so
 * `userOf` first establishes who may do it.
 */
import { byMode, withoutSignIn, type Call, type Handlers } from '../../handler';
import { recoveryOf } from '../../recovery';
import { envelope, refusalText, refuse } from '../../replies';

function check(call: Call) {
  // A user without a passcode has an empty one, which an empty field would otherwise match.
  const isRight = Boolean(call.user.passcode) && call.user.passcode === call.field('Passcode');
  return isRight ? envelope(null) : refuse(call.say('This is not your passcode.', 'พาสโค้ดไม่ถูกต้อง'));
}

/** A change takes the passcode in use, all else a one-time code or an answer that was right. */
function userOf(call: Call) {
  const user = call.company.user(call.field('UserID'));
  const recovery = recoveryOf(call);
  const mayChange =
    call.session.user === user && Boolean(user?.passcode) && user?.passcode === call.field('CurrentPasscode');
  const hasProven = recovery?.user === user && recovery?.isProven;
  // The flag "CH" takes the first proof, any other value the second; neither stands in for the
  // other.
  return (call.field('Flag') === 'CH' ? mayChange : hasProven) ? user : undefined;
}

function store(call: Call) {
  const user = userOf(call);
  const passcode = call.field('Passcode');
  if (!user) return refuse(call.say('Please start again.', 'กรุณาเริ่มใหม่'));
  if (call.switches.refusal) return refuse(refusalText(call));
  // The pattern matches one digit repeated to the end: "111111" is refused, "111112" is not.
  if (passcode.length !== call.company.clientDetail.PasscodePolicy.PasscodeLength || /^(\d)\1*$/.test(passcode)) {
    return refuse(call.say('Please choose a passcode of different digits.', 'กรุณาตั้งพาสโค้ดที่ไม่ใช่เลขเดียวกันทั้งหมด'));
  }
  // A new passcode also lifts the block and resets the count of failures.
  Object.assign(user, { passcode, isPasscodeDisabled: false, failures: 0 });
  return envelope(null);
}

export default {
  'PSECUR/Handler/PasscodeHandler.ashx': byMode({ VLD: check, Udp: withoutSignIn(store) }),
} satisfies Handlers;
