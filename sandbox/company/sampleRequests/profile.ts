import { fileChange } from '../../profile/changes';
import { profileOf } from '../../profile/records';
import type { SampleRequests } from '../requests';
import { day, malee } from '../sampleRequest';

const colleague = '10018';

export default ((requests, _company, office) => {
  const withMobile = (employeeId: string, HR03_Mobile: string) => [
    { ...profileOf(office, employeeId).information[0], HR03_Mobile, HR01_NewEffectiveDate: day(-1), SDataState: 'E' },
  ];
  requests.decide(fileChange(office, malee, 'PS', { information: withMobile(malee, '0812345678') }), true);

  const [former] = profileOf(office, colleague).contacts;
  const friend = { HR40_OrderNo: 2, HR40_FullName: 'Orathai Bunnag', HR40_Relation: 'FRD', HR40_Title: 'MISS' };
  fileChange(office, colleague, 'PS', {
    information: withMobile(colleague, '0898765432'),
    contacts: [
      { ...former, SDataState: 'D' },
      { ...former, ...friend, HR40_Mobile: '0861112222', SDataState: 'A' },
    ],
  });
}) satisfies SampleRequests;
