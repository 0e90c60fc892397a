/*
 * Supplies the lists that claim forms search, giving each row a `Desc` in the caller's language
 * beside its two names. `named` wraps a function that gets a reader of the call's fields and is
 * run anew on each call, so a list can depend on a parameter. `listed` puts fixed rows through the
 * same path.
 */
import { claimGroups, claimTypes, expenseItems } from '../../benefits/claimTypes';
import { type HelpLists, type HelpList } from '../helpList';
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

/**
 * The first two names become fields of the row. A third, Burmese one reaches only `call.say` for
 * `Desc`, so it gets no field of its own.
 */
const listed = (...list: [code: string, ...name: Words][]) =>
  named(() => list.map(([code, ...name]) => ({ code, name })));

/**
 * The earlier claim types are narrowed to the group in `Param2`, the expense items to the claim
 * type in `Param1`.
 */
export default {
  'TBGROUP001': named(() => [{ code: 'OLD', name: claimGroups.OLD }]),
  'TBTYPE0004': named(parameter => claimTypes.filter(type => type.isEarlier && type.group === parameter('Param2'))),
  'TBITEM0001': named(parameter => expenseItems.filter(item => item.types.includes(parameter('Param1')))),
  'CMGMC00001 TB00029': listed(
    ['DEPT', 'My department', 'แผนกของฉัน', 'ကျွန်ုပ်၏ ဌာန'],
    ['PROJ', 'A project', 'โครงการ', 'ပရောဂျက်'],
    ['CUST', 'A customer', 'ลูกค้า', 'ဖောက်သည်'],
  ),
  'TBEXPEN001 DEPT': listed(
    ['RUN', 'Running costs', 'ค่าใช้จ่ายดำเนินงาน', 'လည်ပတ်စရိတ်'],
    ['TRN', 'Training', 'ฝึกอบรม', 'သင်တန်း'],
  ),
  'TBEXPEN001 PROJ': listed(
    ['PIER', 'Shop at the pier', 'ร้านที่ท่าเรือ', 'ဆိပ်ကမ်းဆိုင်'],
    ['FAIR', 'Food fair', 'งานแสดงอาหาร', 'အစားအစာ ပြပွဲ'],
  ),
  'TBEXPEN001 CUST': listed(['HARB', 'Harbour Hotels', 'โรงแรมฮาร์เบอร์'], ['MART', 'River Mart', 'ริเวอร์มาร์ท']),
  'TBEXPEN001': [],
} satisfies HelpLists;
