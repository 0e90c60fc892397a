/*
 * Builds the calendar data of employees who work by roster, for one day and for a month.
 * `rosterLists` takes the marks already made for a day, in the shape that `timeMarks` returns plus
 * the leaves, and sorts them into lists named after their kind and standing; `rosterMonth` turns a
 * run of days into shift rows and sums. Both start from `rosterDay` and narrow it with `workedOn`,
 * so a day that is not of type 'W' adds no shifts or duties. No state is kept here between calls.
 */
import type { Employee } from '../company';
import { dutiesOn, dutyKinds, fixedRotation, groupOf, type Duty } from '../company/duties';
import { requestStore } from '../company/requests';
import { changedDay, rosterChangesOf, rosterDay, type RosterDay } from '../company/rosterChanges';
import { minutesIn } from '../company/timeEntries';
import { processStatus, timeSheet, timesOn } from '../company/timeSheet';
import { statusWords } from '../company/transactionSteps';
import { hoursOf, type Shift } from '../company/workSchedule';
import type { Call } from '../handler';
import { clockedText, marks } from './timeMarks';

/* What the calendar of employees with rosters says beyond the other one. */

interface Entry {
  Status: string;
  Desc: string;
}

/** An employee's leaves or off-site work on a day, as the calendar marks them. `prefix` begins the names of their details. */
export const absencesOn = (call: Call, employee: Employee, day: string, kind: string, prefix = '') =>
  requestStore(call.office)
    .takenOn(employee.id, day, kind)
    .map(request => ({
      transId: request.id,
      Desc: call.say(...request.title),
      Status: marks[request.status],
      [`${prefix}StatusDesc`]: call.say(...statusWords(request.status)),
      [`${prefix}Title`]: call.say(...request.title),
      [`${prefix}UnitDesc`]: '',
    }));

/**
 * Any type but 'W' gives an empty list, even if the roster still carries shifts, so callers can
 * map over the result without looking at the type.
 */
const workedOn = ({ type, shifts }: RosterDay) => (type === 'W' ? shifts : []);

/**
 * Curried so that it can be handed straight to `map`. Role and function come from the employee,
 * not the duty, and so are the same for each duty of a day.
 */
const assignmentOf = (call: Call, employee: Employee) => (duty: Duty) => ({
  ShiftGroup: groupOf(duty.shift),
  ShiftCategory: duty.kind,
  ShiftCode: duty.shift.code,
  InCharge: duty.isInCharge,
  Desc: hoursOf(duty.shift),
  RoleDesc: call.say(employee.position.nameI, employee.position.nameL),
  FunctionDesc: call.say(employee.department.nameI, employee.department.nameL),
});

/** The shifts that the employee would have on the day if a waiting request were approved. */
function shiftsAskedFor(call: Call, employee: Employee, roster: RosterDay) {
  // One request can change several days and employees, so its changes are flattened before both
  // are matched. The first match wins; a later waiting request for the same day is not looked at.
  const asked = requestStore(call.office)
    .requestsOf(employee.id)
    .filter(({ status }) => status === 'P')
    .flatMap(rosterChangesOf)
    .find(({ employeeId, day }) => employeeId === employee.id && day === roster.day);
  // Asking for a day off gives an empty list too, because `workedOn` drops the shifts of the
  // changed day.
  return asked ? workedOn(changedDay(roster, asked)) : [];
}

/**
 * A day's entries by their status, and its duties. While the day's times are still being worked out, settled entries
 * are listed as waiting.
 */
export function rosterLists(
  call: Call,
  employee: Employee,
  day: string,
  { LV, WS, AW, OT }: Record<'LV' | 'OT', Entry[]> & Record<'WS' | 'AW', Entry>,
) {
  const roster = rosterDay(call.office, employee, day);
  // This one flag moves both the settled entries and the duties to the waiting lists, so the two
  // cannot disagree about a day.
  const isQueued = ['W', 'P'].includes(processStatus(employee.id, day));
  const OW = absencesOn(call, employee, day, 'OFFS');
  // With kind 'LV' and one entry marked 'S_A', a settled day gives LV_A one item and LV_W none; a
  // queued day swaps them. 'S_PA' goes to LV_WA in both cases, and a mark that no list asks for,
  // such as 'S_NONE', is left out.
  const byStanding = (kind: string, entries: Entry[], settled = ['S_A', 'S_NOR']) => {
    const those = (...wanted: string[]) =>
      entries.filter(({ Status }) => wanted.includes(Status)).map(({ Desc }) => ({ Desc }));
    // Spreading `false` adds nothing, so WS and AW get no _QC key at all, not an empty list.
    return {
      [`${kind}_A`]: isQueued ? [] : those(...settled),
      [`${kind}_W`]: isQueued ? those(...settled) : [],
      [`${kind}_WA`]: those('S_PA'),
      ...(kind !== 'WS' && kind !== 'AW' && { [`${kind}_QC`]: those('S_QC') }),
    };
  };
  // The shift as the roster has it now, to stand beside a change that still waits. No shifts join
  // to an empty text, which is what brings in the words for a day off.
  const planned = {
    Status: 'S_NOR',
    Desc: workedOn(roster).map(hoursOf).join(', ') || call.say('Day off', 'วันหยุด', 'နားရက်', 'Hari rehat'),
  };
  // Only approved off-site work earns the star; a request that waits does not.
  const away = OW.some(({ Status }) => Status === 'S_A') ? ' <b style="color: #ff8900">*</b>' : '';
  const clocked = clockedText(call, employee, roster);
  // While an adjustment waits, AW holds the times asked for. The clock's own times are put before
  // it as a settled entry, so that both are listed, each under its own standing.
  const times = [...(AW.Status === 'S_PA' && clocked ? [{ Status: 'S_NOR', Desc: clocked }] : []), AW];
  const WSX = dutiesOn(employee, day, workedOn(roster)).map(assignmentOf(call, employee));
  // Overtime settles on 'S_A' alone, because its 'S_NOR' entries go to OT_P; with the default they
  // would be listed twice. Shifts that are only asked for do not pass through `dutiesOn`, so they
  // are given the kind 'DUTY' and nobody in charge.
  return {
    Exception: timesOn(call.office, employee, roster)?.isLate ? 'LATE' : '',
    OW,
    WSX,
    WSX_sA: isQueued ? [] : WSX,
    WSX_sW: isQueued ? WSX : [],
    WSX_sWA: shiftsAskedFor(call, employee, roster)
      .map((shift): Duty => ({ kind: 'DUTY', shift, isInCharge: false }))
      .map(assignmentOf(call, employee)),
    ...byStanding('LV', LV),
    ...byStanding('OW', OW),
    ...byStanding('WS', WS.Status === 'S_PA' ? [planned, WS] : [WS]),
    ...byStanding(
      'AW',
      times.map(entry => ({ ...entry, Desc: entry.Desc + away })),
    ),
    ...byStanding('OT', OT, ['S_A']),
    OT_P: OT.filter(({ Status }) => Status === 'S_NOR').map(({ Desc }) => ({ Desc })),
  };
}

const hoursIn = ({ from, to }: Shift) => minutesIn([{ From: from, To: to }]) / 60;

/**
 * Gives one row for each shift: two shifts make two rows with the same FaceScanTime, and a day off
 * makes none.
 */
function actualRows(call: Call, employee: Employee, roster: RosterDay) {
  // Without times the row stays, but with ActualTime null and '0.00' hours.
  const { times } = timeSheet(call.office, employee, roster);
  return workedOn(roster).map(shift => ({
    TM25_EffectiveDate: roster.day,
    TM07_ShiftCode: shift.code,
    TMC4_Description: call.say(employee.position.nameI, employee.position.nameL),
    BusinessUnit: call.say(employee.department.nameI, employee.department.nameL),
    Abbreviate: hoursOf(shift),
    ActualTime: times ? hoursOf(shift) : null,
    FaceScanTime: timesOn(call.office, employee, roster)?.text ?? null,
    TM25_WH: (times ? hoursIn(shift) : 0).toFixed(2),
  }));
}

/** What holds for the whole month. The sums are of the days that have been worked. */
export function rosterMonth(call: Call, employee: Employee, days: string[]) {
  const rosters = days.map(day => rosterDay(call.office, employee, day));
  // Only the sums use this shorter list; ActualDetail runs over all the rosters, so days without
  // times still show there.
  const worked = rosters.filter(roster => timeSheet(call.office, employee, roster).times);
  const duties = worked.flatMap(roster => dutiesOn(employee, roster.day, workedOn(roster)));
  // Hours are added unrounded and made text at the end: two shifts of 8 hours give '16.00'.
  // SumTime is the number of duties, not of hours.
  const sumOf = (Level: number, name: string, those: Duty[]) => ({
    Level,
    ShiftCategory: name,
    SumHour: those.reduce((sum, { shift }) => sum + hoursIn(shift), 0).toFixed(2),
    SumTime: those.length,
    InCharge: those.filter(({ isInCharge }) => isInCharge).length,
  });
  const kinds = Object.entries(dutyKinds);
  // Counts duties, so two night duties on one day count twice, while the meals below count days.
  const nights = duties.filter(({ shift }) => groupOf(shift) === 'N').length;
  // With nothing worked, both summaries are empty lists, not rows of zeros. Once there is a duty,
  // every kind gets its Level 2 row, also a kind with '0.00' hours.
  return {
    ShiftCategory: kinds.map(([CM04_GeneralCode, { name, color }]) => ({
      CM04_GeneralCode,
      CM04_DescriptionI: name[0],
      CM04_DescriptionL: name[1],
      CM04_Extra1: color,
    })),
    ActualDetail: rosters.flatMap(roster => actualRows(call, employee, roster)),
    ActualSummary: duties.length
      ? [
          sumOf(1, call.say('All duties', 'เวรทั้งหมด'), duties),
          ...kinds.map(([code, { name }]) =>
            sumOf(
              2,
              call.say(name[0]!, name[1]!),
              duties.filter(({ kind }) => kind === code),
            ),
          ),
        ]
      : [],
    ActualSummary2: worked.length
      ? [
          { Level: 1, Allowance: call.say('Meals', 'ค่าอาหาร'), SumTime: worked.length },
          { Level: 1, Allowance: call.say('Nights', 'ค่ากะดึก'), SumTime: nights },
        ]
      : [],
    EmployeePattern: [{ IsFix: employee.id === fixedRotation ? '1' : '0' }],
  };
}
