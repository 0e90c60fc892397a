/*
 * Lets administrators sign finished probations and hand them to other evaluators or approvers. The
 * commands that change something share one guard, which finds the probations named in the request
 * and checks the caller before the command runs. They then write straight into the stored
 * probations, after their own checks have passed for the whole request. The two validating modes
 * change nothing and only warn.
 */
import { byMode, type Call, type Handlers } from '../../handler';
import { done, nameOf, notYours, refusal, refuse } from '../../probation/replies';
import { isAdministrator, namedIn, resultOf, stageOf, type Probation } from '../../probation/store';
import { envelope } from '../../replies';

/** A command of HR about the employees that a field of the request names. */
const command = (field: string, run: (call: Call, about: Probation[]) => object) => (call: Call) => {
  // The caller's role and the names are checked before the refusal switch, so someone without the
  // right gets the same answer whatever the switch says.
  const about = namedIn(call, field);
  if (!isAdministrator(call) || !about.length) return notYours(call);
  return call.switches.refusal ? refusal(call, about) : run(call, about);
};

/**
 * Either all are signed or none: one probation at another stage stops the command before the first
 * signature is written.
 */
function sign(call: Call, about: Probation[]) {
  if (about.some(one => stageOf(one) !== 'SIGNING'))
    return refuse(call, 'There is nothing to sign for one of them.', 'มีบางรายการที่ไม่ต้องลงชื่อ');
  // The comment of the first entry is used for all of them; without one it is empty.
  const comment = (call.body.Data as { Comment?: string }[])[0]?.Comment ?? '';
  for (const one of about) one.signed = { by: call.employee.id, comment };
  return done(call, `Signed for ${about.length}.`, `ลงชื่อแล้ว ${about.length} รายการ`);
}

/** Who is about to be given notice should not lose the evaluator who knows why. */
function validate(call: Call) {
  // Only the first person with the result PROBNP is named, even if there are several. An empty
  // object means there is nothing to warn about.
  const leaving = namedIn(call, 'EmployeeLists').find(one => resultOf(one) === 'PROBNP');
  if (!leaving) return {};
  const name = nameOf(call, leaving.person);
  const text = call.say(
    `${name} has not passed. Change the evaluator all the same?`,
    `${name} ไม่ผ่านทดลองงาน ยืนยันการเปลี่ยนผู้ประเมินหรือไม่`,
  );
  return { ...envelope(null, { type: 'W', text }), Success: false };
}

const nobody = (call: Call) => refuse(call, 'Please choose who takes over.', 'กรุณาเลือกผู้รับหน้าที่แทน');
const changed = (call: Call) => done(call, 'The evaluators have been changed.', 'เปลี่ยนผู้ประเมินแล้ว');

/**
 * Details are applied in the order they were sent, so a later one for the same role wins. A type
 * other than FINAL_APPROVER means the evaluator, and an action other than CHANGE or RESET leaves
 * the role as it is.
 */
function change(call: Call, about: Probation[]) {
  const details = (call.body.ChangeDetails ?? []) as { Type: string; Action: string; Value: string }[];
  // Checks each new holder before the loops write, so an unknown id cannot leave half of the
  // probations changed. A RESET needs no value, as it goes back to the person's manager, or to
  // 10005 when there is none.
  if (details.some(({ Action, Value }) => Action === 'CHANGE' && !call.company.employee(Value))) return nobody(call);
  for (const one of about) {
    for (const { Type, Action, Value } of details) {
      const role = Type === 'FINAL_APPROVER' ? 'approverId' : 'evaluatorId';
      if (Action === 'CHANGE') one[role] = Value;
      if (Action === 'RESET') one[role] = call.company.employee(one.person.id)?.managerId ?? '10005';
    }
  }
  return changed(call);
}

/**
 * Probations in the selection that have another evaluator stay as they are. Approvers are not
 * touched.
 */
function replace(call: Call, about: Probation[]) {
  const [from, to] = [call.field('FromEvaluator'), call.field('ToEvaluator')];
  if (!from || !call.company.employee(to)) return nobody(call);
  for (const one of about) if (one.evaluatorId === from) one.evaluatorId = to;
  return changed(call);
}

export default {
  'K5/SysView/ProbationHandler.ashx': byMode({
    SubmitProbationSign: command('Data', sign),
    ValidateSubmitChangeEvaluator: validate,
    SubmitChangeEvaluator: command('EmployeeLists', change),
    ValidateSubmitReplaceEvaluator: validate,
    SubmitReplaceEvaluator: command('EmployeeLists', replace),
  }),
} satisfies Handlers;
