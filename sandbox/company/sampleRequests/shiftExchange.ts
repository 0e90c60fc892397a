/*
 * Files one exchange for Malee, offering D1 on one working day for the irregular worker's shift on
 * the next offset. That shift's code is read from the schedule, so the day must have a shift.
 */
import type { SampleRequests } from '../requests';
import { day, fileSample, malee, working } from '../sampleRequest';
import { irregularWorker, workDay } from '../workSchedule';

export default ((requests, company) => {
  fileSample(requests, malee, 'EXCHG', [working(4)], ['Shift exchange', 'แลกกะ'], {
    XCHMyShift: 'D1',
    XCHSwapEmp: irregularWorker,
    XCHSwapDate: day(working(5)),
    XCHSwapShift: workDay(company.employee(irregularWorker)!, day(working(5))).shift!.code,
    XCHReason: 'DOCTOR',
  });
}) satisfies SampleRequests;
