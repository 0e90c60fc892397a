import { dayFirst } from '../days';
import type { SampleRequests } from '../requests';
import { day, fileSample, malee } from '../sampleRequest';

export default (requests => {
  fileSample(requests, malee, 'EXCHG', [8], ['Shift exchange', 'แลกกะ'], {
    ScheduleTime: '08:30 - 17:30',
    EmployeeSwapName: ['Ratchanee Srisawat', 'รัชนี ศรีสวัสดิ์'],
    SwapDateDetail: dayFirst(day(9)),
    SwapTimeDetail: '07:00 - 16:00',
  });
}) satisfies SampleRequests;
