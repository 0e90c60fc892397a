/*
 * Builds the rules that react to changed fields of an assignment by asking the company for
 * defaults. A reply is written into the record through rules.set, and some replies then start a
 * request for salary or allowances. Other changes, such as a new grade or effective date, ask for
 * these directly. The table holds only what differs between the rules; what they share is added at
 * the end.
 */
import { readDay } from '@/controls/dates/days';
import { acGetExtra1 } from '@/core/values/lookupValues';
import type { Allowances } from '../shared/allowances';
import {
  asTheyCome,
  codesOf,
  placement,
  supervisorIn,
  termsIn,
  wholeReply,
  type DefaultsReply,
} from '../shared/defaults';
import { businessUnit, location, position, unit } from '../shared/employment';
import type { MovementForm } from '../shared/form';
import type { MovementRecord } from '../shared/record';
import type { Rule } from '../shared/rules';

/**
 * Salary and allowances are asked for with the same placement, rate frequency and day, so the two
 * proposals rest on the same facts.
 */
const payFields = (record: MovementRecord) => ({
  ...codesOf(record, [...placement, 'ratefreq']),
  effdate: readDay(record.NewEffectiveDate),
});

/** A position switches clocking and overtime on, never off. */
const positionValues = (reply: DefaultsReply): MovementRecord => ({
  ...termsIn(reply),
  ...(supervisorIn(reply) ?? asTheyCome(reply, ['supervisorid', 'supervisorposition'])),
  ...(reply.swipeinout === 'Y' && { HR02_SwipeInOut: true }),
  ...(reply.oteligible === 'Y' && { HR02_OTEligible: true }),
});

// prettier-ignore
const organisation = [
  unit, 'OU27_JobCode', 'OU06_GradeCode', 'OU05_CategoryCode', 'OU07_LevelCode', position,
  'HR02_SupervisorOU',
];

/** What the company proposes while an assignment is changed. */
export function assignmentRules(form: MovementForm, allowances: Allowances): Rule[] {
  const { record, rules, defaults } = form;

  const askSalary = () => form.askDefaultSalary(payFields);
  const askAllowances = () =>
    allowances.getFixAllowances(now => ({
      ...payFields(now),
      oldEffdate: readDay(now.HR02_EffectiveDateFrom),
      adAllowance: '',
    }));

  function askPay(): void {
    askSalary();
    askAllowances();
  }

  // Makes a reply handler that sets the proposed values first and only then calls the follow-up.
  // In the other order, the request for pay would start before the business unit's or position's
  // defaults had been handed over.
  const take = (valuesIn: (reply: DefaultsReply) => MovementRecord, then?: () => void) => (reply: DefaultsReply) => {
    rules.set(valuesIn(reply));
    then?.();
  };

  // prettier-ignore
  const table: Rule[] = [
    { on: ['HR05_RateFrequency'], run: askSalary },
    { on: [businessUnit], run: () => defaults.ask('DEFAULTBYBU', take(reply => wholeReply('DEFAULTBYBU', reply), askPay)) },
    { on: [position], run: () => defaults.ask('DEFAULTBYPOS', take(positionValues, askAllowances)) },
    { on: [location], run: () => form.askPlace(askPay) },
    { on: ['OU21_SalaryPlanCode'], run: () => defaults.ask('CHANGESALARYPLAN', take(reply => wholeReply('CHANGESALARYPLAN', reply))) },
    // Only a picked type knows its rate frequency; a plain code would pass itself off as one.
    { on: ['HR28_EmployeeType'], by: ['user'], run: () => rules.set({ HR05_RateFrequency: acGetExtra1(record.value.HR28_EmployeeType) }) },
    { on: [...organisation, 'NewEffectiveDate'], run: askPay },
  ];

  // Without an employee's record there is nothing to propose for.
  const hasRecord = () => Object.keys(form.old.value).length > 0;
  // The spread comes first, so the guarded run replaces the rule's own, which it still calls
  // through rule. The guard is checked at each run, so the rules start to work once a record is
  // loaded.
  return table.map(rule => ({ ...rule, filled: true, proposes: true, run: former => hasRecord() && rule.run(former) }));
}
