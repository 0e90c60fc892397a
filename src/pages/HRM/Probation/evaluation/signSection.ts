import { reactive } from 'vue';
import { commandsOf, type AllDetail, type SignEntry } from './records';
import { fails, knownFacts, passes, passFacts, shownDate, showsNotice, type Fact, type ResultSetting } from './result';

/** The signatures so far, and the one that an administrator is about to give. */
export function readSignSection(sent: AllDetail) {
  const sign = sent.EmployeeSign;
  const result = sign.ProbationResult;
  const isOwn = (entry: SignEntry) => entry.Role === sent.Role && entry.AllowSign;
  const own = [passes, fails].includes(result) ? sign.AdminDetails.find(isOwn) : undefined;

  return {
    sent,
    /** By which a signature that has arrived is told from one that is still being entered. */
    stored: JSON.stringify(own),
    result,
    supervisors: sign.SupervisorDetails,
    employees: sign.EmployeeDetails,
    admins: sign.AdminDetails.filter(entry => !isOwn(entry)),
    signature:
      own &&
      reactive({
        name: own.EmployeeName,
        comment: own.EmployeeComment,
        isSigned: own.EmployeeSign,
      }),
    canSubmit: !!own && commandsOf(sent).save,

    facts(setting: ResultSetting): Fact[] {
      if (result === passes) return passFacts(setting, sign.ConfirmDate, sign.SalaryAdjustment);
      if (result !== fails || !showsNotice(setting, sent.Role)) return [];
      return knownFacts([
        [setting.text('TerminateDate'), shownDate(sign.TerminateDate)],
        [setting.text('LastAvailableDate'), shownDate(sign.LastAvailableDate)],
      ]);
    },
  };
}

export type SignSection = ReturnType<typeof readSignSection>;
