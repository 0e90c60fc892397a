import type { SampleRequests } from '../requests';
import { fileSample, malee } from '../sampleRequest';

export default (requests => {
  fileSample(requests, malee, 'CHDO', [12], ['Planned day off', 'วางแผนวันหยุด'], {
    ReasonDetail: ['Family day', 'วันครอบครัว'],
    Remark: 'Instead of Saturday',
  });
}) satisfies SampleRequests;
