/*
 * Handles the gates between the sign-in and a full session: a forced password change, the
 * acceptable-use policy and the security questions. A user still at a gate is found in
 * `session.entering`, and the first entry of its `gates` says which one is due, so the gates are
 * taken in order. Policy and questions end in `passGate`, whereas a new password ends the session.
 * The handlers are open without sign-in and check the gate themselves.
 */
import { demoAnswer } from '../../company/users';
import { pdf } from '../../drawings';
import { byMode, withoutSignIn, type Call, type Handlers } from '../../handler';
import { passwordProblem } from '../../passwords';
import { envelope } from '../../replies';
import { passGate, type Gate } from '../../sessions';

/** Who stands at a gate on the way into the session. */
const userAt = (call: Call, gate: Gate) =>
  call.session.entering?.gates[0] === gate ? call.session.entering.user : null;

const expired = (call: Call) => call.say('Please sign in again.', 'กรุณาเข้าสู่ระบบอีกครั้ง');

/**
 * Finds the user through the gate and not through a field of the request, so only the one who is
 * entering can be changed.
 */
function forceChange(call: Call) {
  const user = userAt(call, 'newPassword');
  if (!user) return envelope(null, { type: 'E', text: expired(call) });
  const problem = passwordProblem(call, user, call.field('NewPassword'), call.field('ConfirmPassword'));
  if (problem) return envelope(null, { type: 'E', text: problem });
  // The flag is cleared together with the password.
  Object.assign(user, { password: call.field('NewPassword'), mustChangePassword: false });
  // The gate isn't passed here: the session ends, and the user signs in afresh with the new
  // password.
  call.office.sessions.end(call.session);
  return envelope(null, {
    type: 'S',
    text: call.say('Your password is changed. Please sign in with it.', 'เปลี่ยนรหัสผ่านแล้ว กรุณาเข้าสู่ระบบด้วยรหัสใหม่'),
  });
}

/**
 * The link in both languages leads to the `CompanyRules` handler below, which needs no sign-in
 * because this text is read before there is one.
 */
const policyText = (call: Call) =>
  call.say(
    `[h3]Your account[/h3][p]Your password, passcode and PIN are yours alone. Nobody at Lantern Bay Foods will ever ask for them, by telephone, mail or message. Whoever does so is no colleague: tell IT at once.[/p]
[h3]Your phone[/h3][p]Lock it when you put it down. If it is lost, call IT the same day, also at weekends, so that we can end its sessions.[/p]
[h3]What you see here[/h3][p]Payslips, appraisals and the addresses of colleagues are confidential.[/p][ul][li]Send no pictures of them to anybody.[/li][li]Download only what you need, and delete it afterwards.[/li][li]Use your own account, never that of somebody else.[/li][/ul]
[h3]What we keep[/h3][p]We record when and from where somebody signs in, and delete these records after ninety days. Your place is read only while you clock in or out.[/p]
[p]The whole text: [a href="[URL]Handler/CompanyRules.ashx?part=all" type="DOWNLOAD" filename="Company rules.pdf"]company rules[/a]. Questions? Write to [a href="mailto:people@lanternbay.example"]People[/a].[/p]`,
    `[h3]บัญชีของคุณ[/h3][p]รหัสผ่าน พาสโค้ด และ PIN เป็นของคุณเพียงผู้เดียว ไม่มีผู้ใดในแลนเทิร์น เบย์ ฟู้ดส์ ขอรหัสเหล่านี้ทางโทรศัพท์ อีเมล หรือข้อความ หากมีผู้ขอ กรุณาแจ้งฝ่ายไอทีทันที[/p]
[h3]โทรศัพท์ของคุณ[/h3][p]ล็อกหน้าจอทุกครั้งที่วางโทรศัพท์ หากสูญหาย โทรแจ้งฝ่ายไอทีภายในวันเดียวกัน รวมถึงวันหยุด เพื่อให้เราปิดการเข้าใช้งาน[/p]
[h3]ข้อมูลในแอปนี้[/h3][p]สลิปเงินเดือน ผลประเมิน และที่อยู่ของเพื่อนร่วมงานเป็นความลับ[/p][ul][li]ไม่ส่งภาพข้อมูลเหล่านี้ให้ผู้อื่น[/li][li]ดาวน์โหลดเท่าที่จำเป็นและลบเมื่อใช้เสร็จ[/li][li]ใช้บัญชีของตนเองเท่านั้น[/li][/ul]
[h3]สิ่งที่เราบันทึก[/h3][p]เราบันทึกเวลาและสถานที่ที่เข้าสู่ระบบ และลบภายในเก้าสิบวัน ตำแหน่งของคุณจะถูกอ่านเฉพาะเมื่อลงเวลา[/p]
[p]ฉบับเต็ม: [a href="[URL]Handler/CompanyRules.ashx?part=all" type="DOWNLOAD" filename="Company rules.pdf"]ข้อบังคับบริษัท[/a] มีคำถาม เขียนถึง[a href="mailto:people@lanternbay.example"]ฝ่ายบุคคล[/a][/p]`,
  );

/**
 * One address for two requests: without `setAcceptPolicy` it returns the text, with it it takes
 * the answer.
 */
function acceptablePolicy(call: Call) {
  const answer = call.field('setAcceptPolicy');
  if (!answer)
    return [{ SC01_AcceptablePolicyMessage: policyText(call), SC02_isAcceptabled: false, ForceCheckbox: false }];
  // An empty list of gates counts as "policy", so a repeated acceptance succeeds. With "questions"
  // in front the answer is turned down, as it is when nobody is entering.
  const { entering } = call.session;
  // Who has lost the line after accepting comes again.
  if (call.switches.refusal || !entering || (entering.gates[0] ?? 'policy') !== 'policy') return { isSuccess: false };
  // Without the tick the question comes back at the next sign-in.
  entering.user.hasAcceptedPolicy = answer === 'true';
  // Runs for a no as well: the user goes on, and only the flag above remembers the answer.
  passGate(call.session, 'policy');
  return { isSuccess: true };
}

const questions = [
  {
    QuestionCode: 'Q1',
    DescriptionI: 'What was the name of your first school?',
    DescriptionL: 'โรงเรียนแรกของคุณชื่ออะไร',
  },
  { QuestionCode: 'Q2', DescriptionI: 'In which town were you born?', DescriptionL: 'คุณเกิดที่เมืองใด' },
  { QuestionCode: 'Q3', DescriptionI: 'What was the name of your first pet?', DescriptionL: 'สัตว์เลี้ยงตัวแรกของคุณชื่ออะไร' },
  { QuestionCode: 'Q4', DescriptionI: 'Where did you spend your first holiday?', DescriptionL: 'คุณไปเที่ยวครั้งแรกที่ไหน' },
];

/**
 * The state of the security questions, kept in the session's notes between `get` and `submit`.
 */
interface Interview {
  /**
   * What was put to the user last. Answers are checked against this, not against the codes that
   * the request brings.
   */
  asked: typeof questions;
  /**
   * Wrong submissions so far.
   */
  tries: number;
}

/**
 * Creates the interview at first use. The empty `asked` marks that no question has been put yet.
 */
const interviewOf = ({ session }: Call) => (session.notes.interview ??= { asked: [], tries: 0 }) as Interview;

/** Asks two questions at a time, and others after a wrong answer. */
function ask(call: Call) {
  if (!userAt(call, 'questions')) return { Code: 3, Message: expired(call) };
  const interview = interviewOf(call);
  // With 0 tries Q1 and Q2 are asked, with 1 Q3 and Q4, with 2 the first pair again. Asking again
  // without a wrong answer in between repeats the same pair.
  interview.asked = interview.tries % 2 ? questions.slice(2) : questions.slice(0, 2);
  return { Code: 0, Message: '', Data: interview.asked };
}

const allowedTries = 3;

function checkAnswers(call: Call) {
  if (!userAt(call, 'questions')) return { Code: 3, Message: expired(call) };
  const interview = interviewOf(call);
  const answers = (call.body.data ?? []) as { QCode: string; Answer: string }[];
  // The length check matters because `every` is true for an empty list: without it, a submission
  // before any question would pass. Each question asked needs a matching answer, in any order;
  // blanks around it and letter case don't count, so " Bay " is right.
  const isRight =
    interview.asked.length > 0 &&
    interview.asked.every(({ QuestionCode }) =>
      answers.some(({ QCode, Answer }) => QCode === QuestionCode && Answer.trim().toLowerCase() === demoAnswer),
    );
  if (isRight) {
    passGate(call.session, 'questions');
    return { Code: 2, Message: '' };
  }
  // Counted before the comparison: the first and second wrong submissions give Code 1, the third
  // makes 3 < 3 false and gives Code 3. `asked` stays as it is until the next `get`.
  interview.tries++;
  return interview.tries < allowedTries
    ? { Code: 1, Message: call.say('That is not what we know. Please try again.', 'คำตอบไม่ตรงกับที่บันทึกไว้ กรุณาลองอีกครั้ง') }
    : { Code: 3, Message: call.say('Too many wrong answers. Please ask HR.', 'ตอบผิดเกินกำหนด กรุณาติดต่อฝ่ายบุคคล') };
}

/**
 * The first path is shared with `credentials.ts`, so it has to stay a `byMode` handler with a mode
 * name of its own.
 */
export default {
  'PSECUR/Handler/PasswordHandler.ashx': byMode({ ForceChangePwd: withoutSignIn(forceChange) }),
  'PSECUR/AcceptablePolicy.aspx': withoutSignIn(acceptablePolicy),
  'Handler/CompanyRules.ashx': withoutSignIn(() => {
    const rules = pdf('Company rules', [
      'Keep your password to yourself.',
      'Lock your phone, and tell IT when it is lost.',
      'What you see in the app is confidential.',
    ]);
    // Wrapped in a Response because a bare buffer is an object and would go out as JSON.
    return new Response(new Uint8Array(rules), { headers: { 'Content-Type': 'application/pdf' } });
  }),
  'PSECUR/Quorlan/Handler/RandomQuestion.ashx': byMode({
    get: withoutSignIn(ask),
    submit: withoutSignIn(checkAnswers),
  }),
} satisfies Handlers;
