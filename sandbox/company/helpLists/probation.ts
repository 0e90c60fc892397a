/*
 * Supplies the lists for evaluating a probation: reasons with their sub-reasons, evaluators,
 * managers and the actions to choose from. People are drawn from `colleagues`, whose `code` is the
 * employee id.
 */
import type { Call } from '../../call';
import { probations } from '../../probation/store';
import { rows, type HelpLists } from '../helpList';
import { colleagues } from './people';

export const reasons = rows(
  ['PRB-WORK', 'Work below standard', 'ผลงานต่ำกว่ามาตรฐาน'],
  ['PRB-CONDUCT', 'Conduct', 'ความประพฤติ'],
);

/**
 * The keys must match the codes in `reasons`; a reason without an entry here gets no sub-reasons.
 */
export const subReasons: Record<string, typeof reasons> = {
  'PRB-WORK': rows(['PRB-QUALITY', 'Too many mistakes', 'ผิดพลาดบ่อย'], ['PRB-PACE', 'Too slow', 'ทำงานช้า']),
  'PRB-CONDUCT': rows(
    ['PRB-LATE', 'Often late', 'มาสายบ่อย'],
    ['PRB-SAFETY', 'Ignores safety rules', 'ไม่ทำตามกฎความปลอดภัย'],
  ),
};

/** Who evaluates the employees that the parameter names. */
function evaluators(call: Call) {
  // `EmployeeID="12,15"` gives the ids 12 and 15; without the attribute there are none, and nobody
  // is offered.
  const ids = /EmployeeID="([^"]*)"/.exec(call.field('XmlParam'))?.[1]?.split(',') ?? [];
  const found = ids.map(id => probations(call).get(id)?.evaluatorId);
  // Somebody who evaluates several of the employees is still listed once. An id without a
  // probation leaves `undefined` in `found`, which matches no code.
  return colleagues(call).filter(({ code }) => found.includes(code));
}

const actions = rows(['NO_ACTION', 'Leave as it is', 'ไม่เปลี่ยนแปลง'], ['CHANGE', 'Change to', 'เปลี่ยนเป็น']);

export default {
  'MMREAS0002 PROBNP': reasons,
  'MMSRE00001 PROBNP': call => subReasons[call.field('Param2')] ?? [],
  'PMSPROB001': evaluators,
  'PMSPROB002': call => colleagues(call).filter(({ code }) => call.company.user(code)?.roles.includes('MGR')),
  // A probation cannot do without its final approver.
  'PMSPROB003': call =>
    call.field('Param2') === 'X' ? actions : [...actions, ...rows(['RESET', 'Back to the manager', 'กลับเป็นหัวหน้างาน'])],
} satisfies HelpLists;
