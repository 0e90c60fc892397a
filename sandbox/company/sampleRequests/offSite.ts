import type { SampleRequests } from '../requests';
import { fileSample, malee } from '../sampleRequest';

export default (requests => {
  fileSample(requests, malee, 'OFFS', [4], ['Off-site work', 'ทำงานนอกสถานที่'], {
    LeaveDesc: ['Customer visit', 'เยี่ยมลูกค้า'],
    UnitDetail: ['1 day', '1 วัน'],
    Unit: 1,
    Remark: 'Two shops in Ayutthaya that want our new menu',
  });
}) satisfies SampleRequests;
