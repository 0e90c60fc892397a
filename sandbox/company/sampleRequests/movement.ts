/*
 * Files three movements through `fileMovement`: a transfer, a corrected join date and a
 * resignation. The first two are left as filed, while the third goes straight on to
 * `requests.decide` and is approved. Each hands over the form as `sent` and the day it counts
 * from; the first two also pass the altered fields by themselves as `changes`.
 */
import { keep } from '../../call';
import type { StoredFile } from '../../handlers/common/files';
import { fileMovement } from '../../movement/desk';
import { employmentOf } from '../../movement/employment';
import { dayAfter } from '../days';
import type { SampleRequests } from '../requests';
import { day, malee } from '../sampleRequest';

const byPeople = { filerId: '10004' };

export default ((requests, company, office) => {
  const newPlace = {
    OU01_OUCode: 'LBT',
    OU11_LocationCode: 'PEN',
    BF22_SocialSecurityBranch: 'SS-PEN',
    HR05_Salary: 33_000,
  };
  // The order of the spreads matters: the new place comes after the present employment, so its
  // four fields win and the rest stays as it is.
  const transfer = {
    ...employmentOf(office, company.employee(malee)!),
    ...newPlace,
    HR01_EmployeeID: malee,
    HR61_MovementReason: 'HOME',
    HR61_EffectiveDateFrom: day(60),
  };
  fileMovement(
    office,
    'TRF',
    { sent: transfer, from: day(60), changes: newPlace },
    { ...byPeople, approverId: '10005' },
  );

  // Ratchanee's join date is being corrected.
  const { joinDate } = company.employee('10018')!;
  // Thirteen days before the join date on record, so 14 March would become 1 March. The earlier
  // day is also the `from` of the movement, while the form keeps the old date as its effective
  // date.
  const corrected = { HR29_JoinDate: dayAfter(joinDate, -13) };
  const correction = {
    HR01_EmployeeID: '10018',
    HR61_MovementReason: 'FIX',
    OU01_OUCode: 'LBF',
    HR61_EffectiveDateFrom: joinDate,
    ...corrected,
  };
  fileMovement(office, 'JND', { sent: correction, from: corrected.HR29_JoinDate, changes: corrected }, byPeople);

  // Ahmad leaves.
  const card: StoredFile = { name: 'identification.txt', bytes: Buffer.from('Ahmad Faizal Osman') };
  // The key has to be the file code that the attachment below names, or the request would point to
  // a file that is not there.
  keep(office, 'files', () => new Map<string, StoredFile>()).set('ID10019', card);
  const termination = {
    HR01_EmployeeID: '10019',
    HR61_MovementReason: 'RESIGN',
    HR07_SubReason: 'STUDY',
    HR07_TerminateDate: day(75),
    HR07_LastAvailableDate: day(70),
    HR07_NoticeDate: day(-5),
    HR07_Remark: 'Takes his last days as leave.',
  };
  const attachments = { IDN: { CM57_FileCode: 'ID10019' } };
  requests.decide(fileMovement(office, 'TRM', { sent: termination, from: day(75), attachments }, byPeople), true);
}) satisfies SampleRequests;
