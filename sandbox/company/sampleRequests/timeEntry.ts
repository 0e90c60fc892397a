/*
 * Files six undecided requests about working time, four of them Malee's: an adjustment, overtime,
 * changes of shift and one entry that combines them. The overtime fields come from `overtimeOf`,
 * which also counts the totals.
 */
import type { SampleRequests } from '../requests';
import { day, fileSample, malee, working } from '../sampleRequest';
import { overtimeOf } from '../timeEntries';

export default (requests => {
  // Kept as offsets from today, because `fileSample` takes offsets, while the fields of a record
  // need the dates that `day` makes of them.
  const [beforeLast, last, next, second, fifth] = [working(-2), working(-1), working(1), working(2), working(5)];
  fileSample(requests, malee, 'EDT', [last], ['Adjust time', 'ปรับเวลา'], {
    TEAdjustmentType: 'MA',
    TEAWTime: [
      { EffDateFrom: day(last), From: '08:30', To: '12:00', AWTimeReason: 'FORGOT' },
      {
        From: '13:00',
        To: '18:15',
        AWTimeReason: 'SITE',
        AWTimeSubReason: 'SONGKRAN',
        AWTimeCodeforSubReasonTitle: 'PRO',
        HasOffSite: true,
      },
    ],
    TERemark: 'I came straight from the dentist.',
  });
  fileSample(
    requests,
    '10011',
    'OT',
    [next],
    ['Overtime', 'ล่วงเวลา'],
    overtimeOf('P', 'CNT', [day(next), '17:30', '20:30']),
  );
  // Ratchanee has no roster, so her list opens the standard edition.
  fileSample(requests, '10018', 'CSH', [fifth], ['Change of shift', 'เปลี่ยนกะ'], {
    TEChangeType: 'SCH',
    TEDeviationShift: 'S1',
    TECSHReason: 'COVER',
  });
  // Two spans across midnight, the second dated on the next calendar day, whether that is a
  // working day or not. Each lasts 150 minutes, so the total is 300 minutes, or 5 hours.
  const twice = overtimeOf('CDO', 'URG', [day(next), '17:30', '20:00'], [day(next + 1), '00:30', '03:00']);
  fileSample(requests, malee, 'OT', [next], ['Overtime', 'ล่วงเวลา'], twice);
  fileSample(requests, malee, 'CSH', [second], ['Change of shift', 'เปลี่ยนกะ'], {
    TEChangeType: 'SCH',
    TEDeviationShift: 'S1',
    TECSHReason: 'SCHOOL',
  });
  // Shift, clock times, overtime and an allowance in one entry, which is why its kind is TE:
  // `kindOf` gives that to an entry of more than one part. The overtime comes to 90 minutes, or
  // 1.5 hours.
  fileSample(requests, malee, 'TE', [beforeLast], ['Time entry', 'บันทึกเวลา'], {
    TEChangeType: 'SCH',
    TEDeviationShift: 'FL',
    TECSHReason: 'COVER',
    TEAdjustmentType: 'MA',
    TEAWTime: [{ EffDateFrom: day(beforeLast), From: '09:40', To: '18:50', AWTimeReason: 'TRAIN' }],
    ...overtimeOf('P', '', [day(beforeLast), '19:00', '20:30']),
    TM25_Allw1: 120,
  });
}) satisfies SampleRequests;
