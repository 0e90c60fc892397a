import type { SampleRequests } from '../requests';
import { fileSample, malee } from '../sampleRequest';

export default (requests => {
  fileSample(requests, malee, 'CHDO', [12], ['Planned day off', 'วางแผนวันหยุด'], {
    PDOReason: 'FAMILY',
    PDORemark: 'Instead of Saturday',
  });
}) satisfies SampleRequests;
