import { jsonDate } from '../days';
import type { SampleRequests } from '../requests';
import { day, fileSample } from '../sampleRequest';

/** From the head of Marketing, since only managers have the menu. The head of Sales decides on his department. */
export default (requests => {
  const request = fileSample(requests, '10006', 'MP', [45], ['Manpower', 'อัตรากำลัง'], {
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
  request.approverId = '10005';
}) satisfies SampleRequests;
