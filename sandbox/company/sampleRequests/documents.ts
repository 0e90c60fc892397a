/*
 * Files one salary certificate request for the demo employee, dated yesterday, and leaves it
 * waiting for a decision.
 */
import type { SampleRequests } from '../requests';
import { fileSample, malee } from '../sampleRequest';

export default (requests => {
  fileSample(requests, malee, 'DOC', [-1], ['Salary certificate', 'หนังสือรับรองเงินเดือน'], {
    HR46_DocumentType: 'SALARY',
    HR46_DocumentLanguage: 'EN',
    HR46_isShowSalary: true,
    HR46_RequestedRemark: 'For a visa, in English please',
  });
}) satisfies SampleRequests;
