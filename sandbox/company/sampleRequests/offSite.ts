/*
 * Files three off-site requests of one day each: one of Malee's, left undecided, and two of the
 * irregular worker's, approved at once. The inner function looks up the names of the type, submits
 * the request and returns it, so that `requests.decide` can take it directly.
 */
import { findLeaveType } from '../leaveTypes';
import type { SampleRequests } from '../requests';
import { day, malee } from '../sampleRequest';
import { irregularWorker, nextWorkDay } from '../workSchedule';

export default ((requests, company) => {
  function offSite(employeeId: string, OWType: string, on: string, OWRemark = '') {
    // The result is taken apart without a check, so `OWType` must be a code that `findLeaveType`
    // knows.
    const { nameI, nameL } = findLeaveType(OWType)!;
    const record = { OWType, DateFrom: on, DateTo: on, OWBaseType: 'D', OWSessionType: 'W', OWRemark };
    return requests.submit({ kind: 'OFFS', employeeId, dates: [on], title: [nameI, nameL], record });
  }
  const workDayOf = (employeeId: string, from: number) => nextWorkDay(company.employee(employeeId)!, from);

  offSite(malee, 'VISIT', workDayOf(malee, 4), 'Two shops in Ayutthaya that want our new menu');
  requests.decide(offSite(irregularWorker, 'WFH01', workDayOf(irregularWorker, -8)), true);
  // Approved, on a day whose times are still to be worked out.
  requests.decide(offSite(irregularWorker, 'COURSE', day(-1)), true);
}) satisfies SampleRequests;
