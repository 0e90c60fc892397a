import type { SampleRequests } from '../requests';
import { fileSample, malee } from '../sampleRequest';

export default (requests => {
  fileSample(requests, malee, 'PF', [30], ['Provident fund', 'กองทุนสำรองเลี้ยงชีพ'], {
    HR65_ScreenModeDesc: ['Change of rate', 'เปลี่ยนอัตราสะสม'],
    BF10_EmployeeRate: '7',
    BF10_EmployeeRateDesc: ['Own share 7 %', 'สะสม 7 %'],
    BF13_InvestmentGroup: 'G2',
    BF13_InvestmentGroupCode: 'G2',
    BF13_InvestmentGroupDesc: ['Balanced', 'ผสม'],
    IsBeneficiary: true,
    BeneficiaryDesc: ['New beneficiary', 'ผู้รับผลประโยชน์ใหม่'],
  });
}) satisfies SampleRequests;
