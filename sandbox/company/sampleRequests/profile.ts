/*
 * Files two profile changes: a new mobile number of Malee's, approved at once, and a colleague's
 * new number, bank account and contact, left undecided.
 */
import { fileChange } from '../../profile/changes';
import { profileOf, type Row } from '../../profile/records';
import type { SampleRequests } from '../requests';
import { day, malee } from '../sampleRequest';

const colleague = '10018';

export default ((requests, _company, office) => {
  // Starts from the record on file, so that fields missing from `values` keep what they hold now.
  const changed = (employeeId: string, values: Row) => [
    { ...profileOf(office, employeeId).information[0], ...values, HR01_NewEffectiveDate: day(-1), SDataState: 'E' },
  ];
  requests.decide(
    fileChange(office, malee, 'PS', { information: changed(malee, { HR03_Mobile: '0812345678' }) }),
    true,
  );

  // This contact is sent twice below: as it is in the row marked D, and overlaid with the friend's
  // fields in the row marked A. Whatever the friend does not name carries over from it.
  const [former] = profileOf(office, colleague).contacts;
  const friend = { HR40_OrderNo: 2, HR40_FullName: 'Orathai Bunnag', HR40_Relation: 'FRD', HR40_Title: 'MISS' };
  fileChange(office, colleague, 'PS', {
    information: changed(colleague, {
      HR03_Mobile: '0898765432',
      PY20_BankCode: 'ORB',
      PY21_BranchCode: 'ORB-001',
      PY30_AccountCode: '520044447777',
    }),
    contacts: [
      { ...former, SDataState: 'D' },
      { ...former, ...friend, HR40_Mobile: '0861112222', SDataState: 'A' },
    ],
  });
}) satisfies SampleRequests;
