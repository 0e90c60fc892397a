/*
 * Handles the gates that a user may have to pass between giving a password and entering the
 * session: a new password, the policy and the security questions. A session keeps its gates in
 * order and userAt accepts only the first, so a later step can't be answered early: with policy
 * before questions, the questions get the expired reply. Passing a gate moves the session on,
 * except for a password change, which ends it. Consents are different, as they are asked of a user
 * who is already signed in.
 */
import { demoAnswer } from '../company/users';
import { byMode, withoutSignIn, type Call, type Handlers } from '../handler';
import { passwordProblem, passwordRules } from '../passwords';
import { envelope } from '../replies';
import { passGate, type Gate } from '../sessions';

/** Who stands at a gate on the way into the session. */
const userAt = (call: Call, gate: Gate) => (call.session.entering?.gates[0] === gate ? call.session.entering.user : null);

const expired = (call: Call) => call.say('Please sign in again.', 'กรุณาเข้าสู่ระบบอีกครั้ง');

function forceChange(call: Call) {
  const user = userAt(call, 'newPassword');
  if (!user) return envelope(null, { type: 'E', text: expired(call) });
  const problem = passwordProblem(call, user, call.field('NewPassword'), call.field('ConfirmPassword'));
  if (problem) return envelope(null, { type: 'E', text: problem });
  // The user object is changed in place, so the next sign-in meets the new password and no longer
  // this gate. Both fields are set together, after passwordProblem has found nothing to object to.
  Object.assign(user, { password: call.field('NewPassword'), mustChangePassword: false });
  // The gate is not passed but the session ended, which is why the message asks for a new sign-in.
  call.office.sessions.end(call.session);
  return envelope(null, { type: 'S', text: call.say('Your password is changed. Please sign in with it.', 'เปลี่ยนรหัสผ่านแล้ว กรุณาเข้าสู่ระบบด้วยรหัสใหม่') });
}

/**
 * One address does two jobs: without an answer it returns the policy's text, with one it records
 * the answer. The text needs no user at the gate, the answer does.
 */
function acceptablePolicy(call: Call) {
  const answer = call.field('setAcceptPolicy');
  if (!answer) {
    const text = call.say(
      '[h3]Using company systems[/h3][p]Keep your password to yourself, lock your phone, and tell IT when it is lost.[/p][p]Read the [a href="[URL]Web/Page.aspx?menu=POLICY"]full policy[/a].[/p]',
      '[h3]การใช้ระบบของบริษัท[/h3][p]เก็บรหัสผ่านเป็นความลับ ล็อกโทรศัพท์ และแจ้งฝ่ายไอทีเมื่อสูญหาย[/p][p]อ่าน[a href="[URL]Web/Page.aspx?menu=POLICY"]นโยบายฉบับเต็ม[/a][/p]',
    );
    return [{ SC01_AcceptablePolicyMessage: text, SC02_isAcceptabled: false, ForceCheckbox: false }];
  }
  const user = userAt(call, 'policy');
  if (!user) return { isSuccess: false };
  // Without the tick the question comes back at the next sign-in.
  user.hasAcceptedPolicy = answer === 'true';
  // Either answer opens the gate; they differ only in what is remembered on the user.
  passGate(call.session, 'policy');
  return { isSuccess: true };
}

const questions = [
  { QuestionCode: 'Q1', DescriptionI: 'What was the name of your first school?', DescriptionL: 'โรงเรียนแรกของคุณชื่ออะไร' },
  { QuestionCode: 'Q2', DescriptionI: 'In which town were you born?', DescriptionL: 'คุณเกิดที่เมืองใด' },
];

const allowedTries = 3;

/**
 * The codes steer the app: 1 allows another try, 2 means passed, and 3 ends the attempt, both for
 * too many tries and for a user who is not at this gate.
 */
function checkAnswers(call: Call) {
  if (!userAt(call, 'questions')) return { Code: 3, Message: expired(call) };
  const answers = (call.body.data ?? []) as { QCode: string; Answer: string }[];
  // Both questions need a matching answer, in whatever order they are sent, so an empty list
  // fails. Answers are trimmed and put in lower case before the comparison, so demoAnswer has to
  // be lower case itself.
  const isRight = questions.every(({ QuestionCode }) =>
    answers.some(({ QCode, Answer }) => QCode === QuestionCode && Answer.trim().toLowerCase() === demoAnswer),
  );
  if (isRight) {
    passGate(call.session, 'questions');
    return { Code: 2, Message: '' };
  }
  // Wrong tries are counted in the session's notes and so last across requests. The first and
  // second give code 1; the third makes 3 < 3 false and gives code 3.
  const tries = Number(call.session.notes.tries ?? 0) + 1;
  call.session.notes.tries = tries;
  return tries < allowedTries
    ? { Code: 1, Message: call.say('That is not what we know. Please try again.', 'คำตอบไม่ตรงกับที่บันทึกไว้ กรุณาลองอีกครั้ง') }
    : { Code: 3, Message: call.say('Too many wrong answers. Please ask HR.', 'ตอบผิดเกินกำหนด กรุณาติดต่อฝ่ายบุคคล') };
}

/**
 * The blank confirm messages are spread before the consent, so PDPA keeps its own first message
 * and PHOTO gets an empty one. Moving them behind the spread would wipe the text out.
 */
const consents = (call: Call) => [
  {
    HR43_ConsentType: 'PHOTO',
    HR43_Sequence: 1,
    HR43_Description: call.say('Photos at company events', 'ภาพถ่ายในกิจกรรมบริษัท'),
    HR43_Detail: call.say('[p]We may show photos of you from company events on our own pages.[/p]', '[p]บริษัทอาจเผยแพร่ภาพของคุณจากกิจกรรมบนหน้าเว็บของบริษัท[/p]'),
    HR43_isMandatory: 0,
  },
  {
    HR43_ConsentType: 'PDPA',
    HR43_Sequence: 1,
    HR43_Description: call.say('Your personal data', 'ข้อมูลส่วนบุคคลของคุณ'),
    HR43_Detail: call.say('[p]We keep the data that payroll, tax and insurance need, and delete it ten years after you leave.[/p]', '[p]บริษัทเก็บข้อมูลที่จำเป็นต่อเงินเดือน ภาษี และประกัน และลบภายในสิบปีหลังพ้นสภาพ[/p]'),
    HR43_isMandatory: 1,
    HR43_ConfirmMessage1: call.say('I have read this.', 'ฉันอ่านแล้ว'),
  },
].map(consent => ({
  HR43_ConfirmMessage1: '',
  HR43_ConfirmMessage2: '',
  ...consent,
  RequireAllConsent: call.say('Please tick the box first.', 'กรุณาทำเครื่องหมายก่อน'),
  Agree: call.say('Agree', 'ยินยอม'),
  NotAgree: call.say('Not agree', 'ไม่ยินยอม'),
  Accept: call.say('Accept', 'ยอมรับ'),
  IsSummitted: 0,
}));

/**
 * The gate handlers are wrapped in withoutSignIn because their users are still on the way in and
 * would otherwise be turned back. The consent modes are not, since they need call.user.
 */
export default {
  'SECUR/Handler/PasswordHandler.ashx': byMode({
    GetPasswordPolicy: withoutSignIn(call => envelope({ PolicyTitle: call.say('Password rules', 'กฎรหัสผ่าน'), Policy: passwordRules(call) })),
  }),
  'PSECUR/Handler/PasswordHandler.ashx': byMode({ ForceChangePwd: withoutSignIn(forceChange) }),
  'PSECUR/AcceptablePolicy.aspx': withoutSignIn(acceptablePolicy),
  'PSECUR/Quorlan/Handler/RandomQuestion.ashx': byMode({
    get: withoutSignIn(call => (userAt(call, 'questions') ? { Code: 0, Message: '', Data: questions } : { Code: 3, Message: expired(call) })),
    submit: withoutSignIn(checkAnswers),
  }),
  'K5/SysView/ConsentHandler.ashx': byMode({
    GetConsent: call => {
      // Answers are kept by user and consent type. SaveConsent has to use the same key, or a
      // consent would be asked for again after it was answered.
      const answered = call.keep(`consents:${call.user.id}`, () => new Set<string>());
      return call.user.hasPendingConsents ? consents(call).filter(consent => !answered.has(consent.HR43_ConsentType)) : [];
    },
    SaveConsent: call => {
      // Only the type is noted, not whether the user agreed, so a declined consent drops out of
      // the next GetConsent as well.
      call.keep(`consents:${call.user.id}`, () => new Set<string>()).add(call.field('ConsentType'));
      return { IsSuccess: true, HR45_ModifiedDate: new Date().toISOString() };
    },
  }),
} satisfies Handlers;
