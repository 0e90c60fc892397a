import type { SampleRequests } from '../requests';
import { day, fileSample, malee } from '../sampleRequest';

export default (requests => {
  fileSample(requests, malee, 'EXCHG', [8], ['Shift exchange', 'แลกกะ'], {
    XCHMyShift: 'D1',
    XCHSwapEmp: '10018',
    XCHSwapDate: day(9),
    XCHSwapShift: 'S1',
    XCHReason: 'DOCTOR',
  });
}) satisfies SampleRequests;
