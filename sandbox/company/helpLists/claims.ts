import { claimGroups, claimTypes, expenseItems } from '../../benefits/claimTypes';
import { rows, type HelpLists, type HelpList } from '../helpList';
import type { Words } from '../requests';

/** Rows that are called by their name alone. */
const named =
  (list: (parameter: (name: string) => string) => { code: string; name: Words }[]): HelpList =>
  call =>
    list(name => call.field(name)).map(({ code, name }) => ({
      code,
      nameI: name[0],
      nameL: name[1],
      Desc: call.say(...name),
    }));

export default {
  'TBGROUP001': named(() => [{ code: 'OLD', name: claimGroups.OLD }]),
  'TBTYPE0004': named(parameter => claimTypes.filter(type => type.isEarlier && type.group === parameter('Param2'))),
  'TBITEM0001': named(parameter => expenseItems.filter(item => item.types.includes(parameter('Param1')))),
  'CMGMC00001 TB00029': rows(
    ['DEPT', 'My department', 'แผนกของฉัน'],
    ['PROJ', 'A project', 'โครงการ'],
    ['CUST', 'A customer', 'ลูกค้า'],
  ),
  'TBEXPEN001 DEPT': rows(['RUN', 'Running costs', 'ค่าใช้จ่ายดำเนินงาน'], ['TRN', 'Training', 'ฝึกอบรม']),
  'TBEXPEN001 PROJ': rows(['PIER', 'Shop at the pier', 'ร้านที่ท่าเรือ'], ['FAIR', 'Food fair', 'งานแสดงอาหาร']),
  'TBEXPEN001 CUST': rows(['HARB', 'Harbour Hotels', 'โรงแรมฮาร์เบอร์'], ['MART', 'River Mart', 'ริเวอร์มาร์ท']),
  'TBEXPEN001': [],
} satisfies HelpLists;
