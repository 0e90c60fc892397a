import { today } from '../days';
import type { SampleRequests } from '../requests';
import { fileSample, malee } from '../sampleRequest';

export default (requests => {
  fileSample(requests, malee, 'TAX', [-3], ['Tax allowance', 'ลดหย่อนภาษี'], {
    TX25_Year: today().slice(0, 4),
    TaxAllowanceDetail: [
      {
        Description: ['Life insurance', 'ประกันชีวิต'],
        ValueType: 'DEC',
        ValueFrom: '1234.5',
        ValueTo: '2000',
        MaritalStatusPrev: ['Single', 'โสด'],
        MaritalStatus: ['Married', 'สมรส'],
      },
      { Description: ['Children', 'บุตร'], ValueType: 'NUM', ValueFrom: '0', ValueTo: '1' },
      {
        Description: ['Father', 'บิดา'],
        ValueType: 'CI',
        ValueFrom: '0',
        ValueTo: '1',
        FileNamePrev: '',
        FileName: 'card.pdf',
      },
    ],
  });
}) satisfies SampleRequests;
