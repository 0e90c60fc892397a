import { jsonDate } from '../days';
import type { SampleRequests } from '../requests';
import { day, fileSample, malee } from '../sampleRequest';

export default (requests => {
  fileSample(requests, malee, 'MP', [45], ['Manpower', 'อัตรากำลัง'], {
    BusinessUnitDesc: ['Sales, Bangkok', 'ฝ่ายขาย กรุงเทพฯ'],
    PositionDesc: ['Sales Representative', 'พนักงานขาย'],
    NoOfVacant: 2,
    EffectiveDateFrom: jsonDate(day(45)),
    PositionCode: 'REP',
    CategoryCode: 'PERM',
    BUCode: 'SAL',
    HierarchyCode: 'MAIN',
    ObjectCode: 'POS',
    OUCode: 'SAL',
    Remark: 'For the stands in the new shopping centre',
  });
}) satisfies SampleRequests;
