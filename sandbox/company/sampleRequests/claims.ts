import type { SampleRequests } from '../requests';
import { fileSample, malee } from '../sampleRequest';

export default (requests => {
  fileSample(requests, malee, 'TC', [-4], ['Taxi to the airport', 'แท็กซี่ไปสนามบิน'], {
    BenefitClaimDesc: ['Travel expenses', 'ค่าเดินทาง'],
    BenefitClaimCode: 'TRV',
    BenefitClaimType: 'EXP',
    Unit: 1250,
    Payable: 1000,
    ReasonDetail: ['Taxi to the airport', 'แท็กซี่ไปสนามบิน'],
  });
  fileSample(requests, '10018', 'TC', [-2], ['Lunch with a customer', 'เลี้ยงอาหารลูกค้า'], {
    BenefitClaimDesc: ['Entertainment', 'ค่ารับรอง'],
    BenefitClaimCode: 'ENT',
    BenefitClaimType: 'EXP',
    Unit: 2480.5,
    ReasonDetail: ['Lunch with a customer', 'เลี้ยงอาหารลูกค้า'],
  });
  const lenses = fileSample(requests, malee, 'TC', [-20], ['Lenses', 'เลนส์แว่นตา'], {
    BenefitClaimDesc: ['Glasses', 'แว่นตา'],
    Unit: 3200,
    PaymentStatusDesc: ['Paid with the next salary', 'จ่ายพร้อมเงินเดือนงวดหน้า'],
  });
  requests.decide(lenses, true);
}) satisfies SampleRequests;
