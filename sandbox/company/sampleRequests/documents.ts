import type { SampleRequests } from '../requests';
import { fileSample, malee } from '../sampleRequest';

export default (requests => {
  fileSample(requests, malee, 'DOC', [-1], ['Salary certificate', 'หนังสือรับรองเงินเดือน'], {
    DocumentTypeDesc: ['Salary certificate', 'หนังสือรับรองเงินเดือน'],
    HR46_DocumentType: 'SALARY',
    Remark: 'For a visa, in English please',
  });
}) satisfies SampleRequests;
