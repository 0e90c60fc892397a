import type { Call } from './call';
import type { User } from './company';
import { demoAnswer } from './company/users';

type RecoveryMethod = 'OTP' | 'OTPANDLINK' | 'QUESTION';

/** Everybody else gets a one-time code. */
const methods: Record<string, RecoveryMethod> = { manager: 'OTPANDLINK', admin: 'QUESTION', questions: 'QUESTION' };
/** The company knows no address of theirs. */
const unreachable = new Set(['consent']);

export const methodOf = (user: User) => methods[user.id] ?? 'OTP';

export function channelsOf(call: Call, user: User) {
  if (unreachable.has(user.id)) return [];
  const { phone, email } = call.company.employee(user.employeeId)!;
  const mail = email.replace(/^(.).*@/, '$1•••@');
  const channel = (CM04_GeneralCode: string, CM04_DescriptionI: string, CM04_DescriptionL = CM04_DescriptionI) => ({
    CM04_GeneralCode,
    CM04_DescriptionI,
    CM04_DescriptionL,
  });
  return [
    channel('OTPSMS', `SMS •••-${phone.slice(-4)}`),
    channel('OTPEMAIL', `<div><b>${mail}</b></div>`),
    ...(methodOf(user) === 'OTPANDLINK' ? [channel('LINKEMAIL', `A link to ${mail}`, `ลิงก์ไปที่ ${mail}`)] : []),
  ];
}

export const questions = [
  {
    SC13_QuestionCode: 'R1',
    SC13_DescriptionI: 'What was the name of your first pet?',
    SC13_DescriptionL: 'สัตว์เลี้ยงตัวแรกของคุณชื่ออะไร',
  },
  {
    SC13_QuestionCode: 'R2',
    SC13_DescriptionI: 'Where did your parents meet?',
    SC13_DescriptionL: 'พ่อแม่ของคุณพบกันที่ไหน',
  },
];

export const isAnswerRight = (call: Call) =>
  questions.some(question => question.SC13_QuestionCode === call.field('question')) &&
  call.field('answer').trim().toLowerCase() === demoAnswer;

function random(alphabet: string, length: number): string {
  return Array.from(crypto.getRandomValues(new Uint32Array(length)), value => alphabet[value % alphabet.length]).join(
    '',
  );
}

const letters = 'ACDEFHJKLMNPRTUVWXY34679';

export function newCaptcha({ session }: Call): void {
  session.notes.captcha = random(letters, 5);
}

export function isCaptchaRight(call: Call): boolean {
  const { captcha } = call.session.notes;
  return Boolean(captcha) && call.field('Captcha').trim().toUpperCase() === captcha;
}

export const wrongCaptcha = (call: Call) =>
  call.say('These are not the characters in the picture.', 'ตัวอักษรไม่ตรงกับในภาพ');

/** How far somebody has come who forgot his password or passcode; each step is open only after the one before it. */
export interface Recovery {
  user: User;
  /** Card number and birth date were right. */
  isIdentified: boolean;
  hasPassedCaptchas: boolean;
  channel: string;
  reference: string;
  /** His one-time code or answer was right. */
  isProven: boolean;
  /** What an answered question is worth when the new password comes. */
  proof: string;
}

export const recoveryOf = ({ session }: Call) => session.notes.recovery as Recovery | undefined;

const validity = 5 * 60_000;

/** Sends a one-time code by SMS or mail, and returns the reference by which the user tells it from an older one. */
export function sendCode(call: Call, user: User, channel: string): string {
  const { phone, email } = call.company.employee(user.employeeId)!;
  const code = random('0123456789', 6);
  const reference = random(letters, 4);
  call.session.notes.oneTimeCode = { code, reference, end: Date.now() + validity };
  call.sendMessage(
    channel.includes('EMAIL') ? email : phone,
    `${code} is your one-time password, reference ${reference}.`,
  );
  return reference;
}

/** A right code counts once. */
export function takeCode({ session }: Call, code: string, reference: string): boolean {
  const sent = session.notes.oneTimeCode as { code: string; reference: string; end: number } | undefined;
  const isRight = !!sent && sent.code === code.trim() && sent.reference === reference && Date.now() < sent.end;
  if (isRight) delete session.notes.oneTimeCode;
  return isRight;
}

/** The links that were sent, each with what it gives back to its user. */
export const sentLinks = (call: Call) =>
  call.keep('recoveryLinks', () => new Map<string, { user: User; gives: Partial<User> }>());

export function sendLink(call: Call, user: User, gives: Partial<User>): void {
  const token = crypto.randomUUID();
  sentLinks(call).set(token, { user, gives });
  const address = new URL(`/sandbox/recovered?link=${token}`, call.request.url);
  call.sendMessage(call.company.employee(user.employeeId)!.email, `Open this link to set it back: ${address}`);
}
