import { dayAfter, daysBetween } from '../days';
import { findLeaveType } from '../leaveTypes';
import type { RequestStore, SampleRequests } from '../requests';
import { nextWorkDay, workDay } from '../workSchedule';

/** Leaves of Malee's in each state that a request can be in, two more for her manager to decide, and his own and the administrator's share. */
export default ((requests: RequestStore, company) => {
  /** A leave on working days in a row, the first of them that many days from now or later. */
  function leave(
    employeeId: string,
    type: string,
    from: number,
    length: number,
    form: Record<string, string>,
    id?: string,
  ) {
    const employee = company.employee(employeeId)!;
    const runFrom = (first: string) => daysBetween(first, dayAfter(first, length - 1));
    let dates = runFrom(nextWorkDay(employee, from));
    while (dates.some(day => workDay(employee, day).type !== 'W')) dates = runFrom(dayAfter(dates[0]!));
    const { nameI, nameL } = findLeaveType(type)!;
    const record = { LVType: type, DateFrom: dates[0], DateTo: dates.at(-1), BaseType: 'D', SessionType: 'W', ...form };
    return requests.submit({ ...(id && { id }), kind: 'LV', employeeId, dates, title: [nameI, nameL], record });
  }

  // One behind today and one ahead: whatever the date, this month's calendar and this year's balance have something to show.
  requests.decide(leave('10010', 'ANN', -9, 2, { LVReason: 'REST' }, 'TAKEN'), true);
  leave(
    '10010',
    'ANN',
    10,
    2,
    { LVRemark: 'A long weekend in Chiang Mai', LVReason: 'TRIP', LVCCList: '10018,10020' },
    'WAITING',
  );
  requests.decide(leave('10010', 'ANN', 24, 1, {}, 'APPROVED'), true);
  requests.decide(
    leave('10010', 'BUS', 17, 1, { LVReason: 'FAM' }, 'REJECTED'),
    false,
    'We count the stock that day. Could it be the week after?',
  );
  const cancelling = leave('10010', 'ANN', 38, 3, {}, 'CANCELLING');
  requests.decide(cancelling, true);
  requests.cancel(cancelling);
  requests.cancel(leave('10010', 'SICK', -16, 1, {}, 'CANCELLED'));

  leave('10018', 'SICK', -2, 1, { LVRemark: 'Fever' });
  leave('10020', 'CARE', 3, 1, {
    LVReason: 'FAM',
    LVSubReason: 'PAR',
    BaseType: 'H',
    TimeFrom: '08:30',
    TimeTo: '12:30',
    LVRemark: "My mother's operation",
  });

  leave('10005', 'ANN', 45, 3, { LVReason: 'TRIP' });
  leave('10016', 'ANN', 12, 2, { LVReason: 'FAM', LVRemark: "My brother's wedding" });
}) satisfies SampleRequests;
