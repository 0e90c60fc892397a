/*
 * Looks up what follows from the employee, the days and the type, and writes much of it into the
 * shared `record`. Each follow-up builds its question from reactive values, or gives null while
 * something it needs is missing. The schedule's reply also supplies the times of the sessions, and
 * the replies on reasons decide whether those fields apply. `useLeaveForm` passes these facts on
 * and reloads `information` when the balance may have changed.
 */
import { computed, watch } from 'vue';
import { acGetCode, acGetExtra1, objCodeData } from '@/core/values/lookupValues';
import { flagOf } from '@/core/values/replies';
import { localText } from '@/texts';
import type { AttendanceScreen } from '@/requests/attendance/useAttendanceScreen';
import { useFollowUp } from '@/requests/followUp';
import type { LeaveRecord } from './leaveRecord';
import { ask, dayFirst, first, type Row } from './leaveLookups';

/** What the company knows about the employee, the days and the type of a leave, and nobody has to enter. */
export function useLeaveFacts(record: LeaveRecord, screen: AttendanceScreen) {
  const { empID } = screen;
  const common = { MSC: screen.screenCode, date: screen.openedAt };
  const type = computed(() => acGetCode(record.LVType));

  const person = useFollowUp(
    () => (empID.value ? { ...common, EmpID: empID.value } : null),
    (fields, signal) => ask<Row[][]>('acLeaveEmployeeInfo.ashx', fields, signal),
    tables =>
      Object.assign(record, {
        TerminatedDate: first(tables?.[1], 'Desc'),
        LVEmpInformation: first(tables?.[2], 'Desc'),
      }),
  );

  // Asks for the first day only; the shift found there is written for both ends of the period.
  const schedule = useFollowUp(
    () =>
      empID.value && record.DateFrom ? { ...common, EmpCode: empID.value, EffDate: dayFirst(record.DateFrom) } : null,
    (fields, signal) => ask('acEmployeeWorkSchedule.ashx', fields, signal),
  );
  /** Of several separate days, each may have a shift of its own. */
  const ofDay = (field: string) => (record.IsMultiDate ? '' : first(schedule.data.value, field));
  // `IsMultiDate` is watched too, since `ofDay` depends on it: a switch to separate days must
  // empty the shifts even without a new reply.
  watch(
    [schedule.data, () => record.IsMultiDate],
    ([rows]) => {
      // Read past `ofDay`, so it also holds for separate days. Upper case matters because the form
      // compares it with "OSR".
      const rotation = first(rows, 'PatternRotationType').toUpperCase();
      Object.assign(record, {
        ScheduleFrom: ofDay('ScheduleTimeFrom'),
        ScheduleTo: ofDay('ScheduleTimeTo'),
        ShiftFromCode: ofDay('ShiftCode'),
        ShiftToCode: ofDay('ShiftCode'),
        ShiftFromColor: ofDay('ShiftColor'),
        ShiftToColor: ofDay('ShiftColor'),
        PatternRotationTypeDateFrom: rotation,
        PatternRotationTypeDateTo: rotation,
      });
    },
    { flush: 'sync' },
  );

  // A day or a type is enough to ask. The reason is part of the question, so another reason brings
  // another answer.
  const information = useFollowUp(
    () =>
      record.DateFrom || type.value
        ? {
            EmpID: empID.value,
            date: common.date,
            StartDate: record.DateFrom,
            EndDate: record.DateTo,
            LeaveType: type.value,
            ReasonType: acGetCode(record.LVReason),
          }
        : null,
    (fields, signal) => ask<Row[][]>('acSystemInformationGet.ashx', fields, signal),
    tables => (record.LVSystemInformation = first(tables?.[0], 'Desc')),
  );

  // The question holds nothing but the type, so other days or another employee do not change it.
  // The code is encoded because it becomes part of the address.
  const ofType = (handler: string) =>
    useFollowUp(
      () => (type.value ? { type: type.value } : null),
      ({ type }, signal) => ask(`${handler}?&LeaveCode=${encodeURIComponent(type)}`, { MSC: common.MSC }, signal),
    );
  const reasons = ofType('acGetReason.ashx');
  const subReasons = ofType('acGetSubReason.ashx');
  /** A day off in lieu may make up for several days, each a reason of its own. */
  const isMultiReason = computed(
    () => reasons.state.value === 'ready' && ['CMPL', 'HOL'].includes(acGetExtra1(record.LVType)),
  );

  return {
    person,
    schedule,
    information,
    reasons,
    subReasons,
    isMultiReason,
    hasReason: computed(() => isMultiReason.value || flagOf(first(reasons.data.value, 'Code'))),
    hasSubReason: computed(() => flagOf(first(subReasons.data.value, 'Code'))),
    /** The two halves of the working day, with their times. */
    sessions: computed(() =>
      screen.configuration.value.sessionType.slice(0, 2).map((row, index) => {
        const text = localText(row, 'CM04_Description');
        // The first row gets the times of the first session, the second those of the last. For
        // separate days `ofDay` leaves them empty.
        return objCodeData(row.CM04_GeneralCode, text, text, ofDay(index ? 'LastSessionDetail' : 'FirstSessionDetail'));
      }),
    ),
  };
}
