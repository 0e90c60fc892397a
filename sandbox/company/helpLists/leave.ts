import { needing, rows, type HelpLists } from '../helpList';
import { leaveLeft, leaveTypesOf } from '../leaveTypes';
import { requestStore } from '../requests';

export const leaveReasons = rows(
  ['FAM', 'Family matters', 'ธุระครอบครัว'],
  ['TRIP', 'Travel', 'เดินทางท่องเที่ยว'],
  ['REST', 'Rest', 'พักผ่อน'],
  ['OTH', 'Other', 'อื่น ๆ'],
);
export const leaveSubReasons = rows(
  ['SELF', 'Myself', 'ตนเอง'],
  ['PAR', 'Parents', 'บิดามารดา'],
  ['CHI', 'Children', 'บุตร'],
);

export default {
  /** The leave types, each with what the employee in `XmlParam` has left of it on the day that stands there too. */
  LVEMP00002: needing(['XmlParam'], call => {
    const [, id = '', day] = /Attr2>(\d+).*Attr3>([\d-]+)/.exec(call.field('XmlParam')) ?? [];
    const employee = call.company.employee(id) ?? call.employee;
    return leaveTypesOf(employee).map(type => {
      const left = leaveLeft(requestStore(call.office), employee, type, day);
      return {
        code: type.code,
        nameI: type.nameI,
        nameL: type.nameL,
        Extra2: call.say(`${left} days left`, `คงเหลือ ${left} วัน`),
      };
    });
  }),
  /** The reasons of the leave type in the first parameter, for the employee in the second. */
  LVMAS00002: needing(['Param1', 'Param2'], leaveReasons),
  LVMAS00008: needing(['Param1', 'Param2'], leaveSubReasons),
} satisfies HelpLists;
