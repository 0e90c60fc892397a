/*
 * Files one time sheet for Malee over five past working days, from `working(-7)` to `working(-3)`.
 */
import type { SampleRequests } from '../requests';
import { fileSample, malee, working } from '../sampleRequest';

export default (requests => {
  fileSample(requests, malee, 'TS', [-7, -6, -5, -4, -3].map(working), ['Time sheet', 'ใบบันทึกงาน'], {
    Charge: 32,
    NonCharge: 8,
  });
}) satisfies SampleRequests;
