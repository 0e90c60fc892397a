import { reactive } from 'vue';
import { flagOf, listOf, textOf, type Present } from '@/core/values/replies';
import { commandsOf, type AllDetail, type SignEntry } from './records';
import { fails, knownFacts, passes, passFacts, shownDate, showsNotice, type Fact, type ResultSetting } from './result';

/** The signatures so far, and the one that an administrator is about to give. */
export function readSignSection(sent: Present<AllDetail>) {
  const sign = sent.EmployeeSign;
  const result = textOf(sign?.ProbationResult);
  const isOwn = (entry: Present<SignEntry>) => entry.Role === sent.Role && flagOf(entry.AllowSign);
  const own = [passes, fails].includes(result) ? listOf(sign?.AdminDetails).find(isOwn) : undefined;

  return {
    sent,
    result,
    supervisors: listOf(sign?.SupervisorDetails),
    employees: listOf(sign?.EmployeeDetails),
    admins: listOf(sign?.AdminDetails).filter(entry => !isOwn(entry)),
    signature:
      own &&
      reactive({
        name: textOf(own.EmployeeName),
        comment: textOf(own.EmployeeComment),
        isSigned: flagOf(own.EmployeeSign),
      }),
    canSubmit: !!own && commandsOf(sent).save,

    facts(setting: ResultSetting): Fact[] {
      if (result === passes) return passFacts(setting, sign?.ConfirmDate, sign?.SalaryAdjustment);
      if (result !== fails || !showsNotice(setting, sent.Role)) return [];
      return knownFacts([
        [setting.text('TerminateDate'), shownDate(sign?.TerminateDate)],
        [setting.text('LastAvailableDate'), shownDate(sign?.LastAvailableDate)],
      ]);
    },
  };
}
