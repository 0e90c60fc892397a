import { firstDeclaration, type TaxRecord } from '../../payroll/taxGroups';
import { today } from '../days';
import type { SampleRequests } from '../requests';
import { fileSample, malee } from '../sampleRequest';

/** It corrects last year, in which she forgot her husband, so that this year is still to be declared. */
export default (requests => {
  const before = { ...firstDeclaration, marital: 'S' };
  const record: TaxRecord = {
    year: Number(today().slice(0, 4)) - 1,
    before,
    now: { ...before, marital: 'M', values: { ...before.values, LIFE: 20_000, MOTHER: 1 } },
  };
  fileSample(requests, malee, 'TAX', [-3], ['Tax allowance', 'ลดหย่อนภาษี'], record);
}) satisfies SampleRequests;
