import type { Call } from '../call';
import { rows } from '../company/helpList';
import type { Answer } from './changes';
import { blankMember } from './records';

/* What both handlers of the family tell alike. */

export const categories = [
  { code: 'P', key: 'parent', caption: 'Parent' },
  { code: 'SB', key: 'sibling', caption: 'Sibling' },
  { code: 'SP', key: 'spouse', caption: 'Spouse' },
  { code: 'C', key: 'child', caption: 'Child' },
  { code: 'OTH', key: 'other', caption: 'Other' },
];

export const liveStatuses = rows(['1', 'Living', 'มีชีวิตอยู่'], ['0', 'Deceased', 'เสียชีวิต']);

const mandatory = ['RelationType', 'RelationStartDate', 'FirstNameI', 'Gender'];
const shown = ['Attachment', 'Attachment1'];
const hidden = ['MiddleNameL', 'MiddleNameI', 'LegalName', 'Attachment2', 'Attachment3'];

export const columnKeys = Object.fromEntries(mandatory.map(key => [`HR09_${key}`, key]));

export const familyEntries = (call: Call, entry: (isVisible: boolean, isMandatory: boolean) => object) => ({
  ...Object.fromEntries(
    [...mandatory, ...shown, ...hidden].map(key => [key, entry(!hidden.includes(key), mandatory.includes(key))]),
  ),
  Actknowledge: {
    ...entry(true, false),
    Information: call.say(
      'I confirm that these details are true.',
      'ข้าพเจ้ายืนยันว่าข้อมูลนี้เป็นความจริง',
      'ဤအချက်အလက်များ မှန်ကန်ကြောင်း အတည်ပြုပါသည်။',
      'Saya mengesahkan bahawa butiran ini benar.',
    ),
  },
});

export const memberTemplate = (call: Call, HR01_EmployeeID: string, category = '') => ({
  HR01_EmployeeID,
  ...blankMember(category),
  CM04_DocumentDescription1: call.say('Identity card or birth certificate', 'บัตรประชาชนหรือสูติบัตร'),
});

export const unacknowledged = (call: Call): Answer => ({
  type: 'E',
  text: call.say('Please confirm the details first.', 'กรุณายืนยันข้อมูลก่อน'),
});
