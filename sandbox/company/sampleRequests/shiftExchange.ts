import type { SampleRequests } from '../requests';
import { day, fileSample, malee } from '../sampleRequest';
import { irregularWorker, workDay } from '../workSchedule';

export default ((requests, company) => {
  fileSample(requests, malee, 'EXCHG', [8], ['Shift exchange', 'แลกกะ'], {
    XCHMyShift: 'D1',
    XCHSwapEmp: irregularWorker,
    XCHSwapDate: day(9),
    XCHSwapShift: workDay(company.employee(irregularWorker)!, day(9)).shift!.code,
    XCHReason: 'DOCTOR',
  });
}) satisfies SampleRequests;
