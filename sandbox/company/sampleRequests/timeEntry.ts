import type { SampleRequests } from '../requests';
import { day, fileSample, malee } from '../sampleRequest';
import { overtimeOf } from '../timeEntries';

export default (requests => {
  fileSample(requests, malee, 'EDT', [-1], ['Adjust time', 'ปรับเวลา'], {
    TEAdjustmentType: 'MA',
    TEAWTime: [
      { EffDateFrom: day(-1), From: '08:30', To: '12:00', AWTimeReason: 'FORGOT' },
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
  fileSample(requests, '10011', 'OT', [2], ['Overtime', 'ล่วงเวลา'], overtimeOf('P', 'CNT', [day(2), '17:30', '20:30']));
  // Without a roster: her list opens the standard edition.
  fileSample(requests, '10018', 'CSH', [9], ['Change of shift', 'เปลี่ยนกะ'], {
    TEChangeType: 'SCH',
    TEDeviationShift: 'S1',
    TECSHReason: 'COVER',
  });
  const twice = overtimeOf('CDO', 'URG', [day(3), '17:30', '20:00'], [day(4), '00:30', '03:00']);
  fileSample(requests, malee, 'OT', [3], ['Overtime', 'ล่วงเวลา'], twice);
  fileSample(requests, malee, 'CSH', [6], ['Change of shift', 'เปลี่ยนกะ'], {
    TEChangeType: 'SCH',
    TEDeviationShift: 'S1',
    TECSHReason: 'SCHOOL',
  });
  fileSample(requests, malee, 'TE', [-2], ['Time entry', 'บันทึกเวลา'], {
    TEChangeType: 'SCH',
    TEDeviationShift: 'FL',
    TECSHReason: 'COVER',
    TEAdjustmentType: 'MA',
    TEAWTime: [{ EffDateFrom: day(-2), From: '09:40', To: '18:50', AWTimeReason: 'TRAIN' }],
    ...overtimeOf('P', '', [day(-2), '19:00', '20:30']),
    TM25_Allw1: 120,
  });
}) satisfies SampleRequests;
