/*
 * Files one planned day off for Malee, on the day `working(6)` gives, and leaves it undecided.
 */
import type { SampleRequests } from '../requests';
import { fileSample, malee, working } from '../sampleRequest';

export default (requests => {
  fileSample(requests, malee, 'CHDO', [working(6)], ['Planned day off', 'วางแผนวันหยุด'], {
    PDOReason: 'FAMILY',
    PDORemark: 'Instead of Saturday',
  });
}) satisfies SampleRequests;
