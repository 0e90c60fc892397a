import type { SampleRequests } from '../requests';
import { fileSample, malee } from '../sampleRequest';

export default (requests => {
  fileSample(requests, malee, 'INF', [-1], ['Employee information', 'ข้อมูลพนักงาน'], {
    Type: 'PS',
    DataDetail: ['Mobile phone, address', 'โทรศัพท์มือถือ ที่อยู่'],
  });
}) satisfies SampleRequests;
