import type { SampleRequests } from '../requests';
import { fileSample, malee } from '../sampleRequest';

export default (requests => {
  fileSample(requests, malee, 'FLEXI', [30], ['Insurance plan', 'แผนประกัน'], {
    TB51_InsuranceCode: 'P1',
    TB51_InsuranceDesc: ['Basic plan', 'แผนพื้นฐาน'],
    TB51_Abbreviate: ['Basic', 'พื้นฐาน'],
    TB51_InsuranceCodeNew: 'P3',
    TB51_InsuranceDescNew: ['Family plan', 'แผนครอบครัว'],
    TB51_AbbreviateNew: ['Family', 'ครอบครัว'],
  });
}) satisfies SampleRequests;
