/*
 * Supplies the lists for personnel movements, most of them straight from the master data. Some
 * depend on the call: `within` narrows positions and locations to the chosen function, and
 * branches and sub-reasons follow the bank or reason in a parameter. Naming a stored code differs
 * from searching: `within` then ignores the choice, while a list wrapped in `needing` names
 * nothing unless its parameter came along. A search through `needing` goes on without that
 * parameter.
 */
import { branchesOf, masterData as data, subReasons } from '../../movement/masterData';
import { functionsOf } from '../../movement/structure';
import { isResolving, needing, rows, type HelpList, type HelpLists, type HelpRow } from '../helpList';

/** A search offers what the chosen company and function have; a stored code is named whatever they are. */
const within =
  (all: HelpRow[], what: 'positions' | 'locations', functionIn: string): HelpList =>
  call => {
    // The function's code comes in a different parameter for each list, `Param3` for positions and
    // `Param1` for locations, hence `functionIn`.
    const wanted = call.field(functionIn);
    // With no function chosen, every function that `functionsOf` gives for `OUFilter` counts. A
    // code that is not among them leaves no places, and the search finds nothing.
    const places = functionsOf(call.field('OUFilter')).filter(({ code }) => !wanted || code === wanted);
    // The filter runs over the master rows, not over the functions, so a position that two
    // functions share is offered once and the order of the master data stays.
    return isResolving(call) ? all : all.filter(({ code }) => places.some(place => place[what].includes(code)));
  };

// prettier-ignore
export default {
  // Nobody is assigned to another company, but somebody who was transferred has one.
  'OU00000001': call => (isResolving(call) ? data.units : []),
  'OU00000099': data.units,
  'OU00000009': data.units,
  'OUPOS00006': within(data.positions, 'positions', 'Param3'),
  'OULOC00009': within(data.locations, 'locations', 'Param1'),
  'OUJOB00001': data.jobs,
  'OUCAT00099': data.categories,
  'OUCAT00005': data.categories,
  'OULEV00099': data.levels,
  'OULEV00005': data.levels,
  'OUGRA00099': data.grades,
  'OUGRA00005': data.grades,
  'OUCOS00099': data.costCentres,
  'OUSALPL001': data.salaryPlans,
  'PYSSC00099': data.socialBranches,
  'TMPAT00001': data.patterns,
  'TMPAT00002': data.patterns,
  'PMEMT00001': data.employeeTypes,
  'PYCAL00001': data.calendars,
  'PYCOM00012': data.compensations,
  'PYCOB00003': data.outboundCodes,
  'PYBKM00022': data.banks,
  'PYBNKBRN02': call => branchesOf(call.field('Param1')),
  'PYBF000001': data.funds,
  'PYBF000003': needing(['Param1'], data.fundGroups),
  'PYBF000006': needing(['Param1'], rows(['BONDS', 'Bonds', 'ตราสารหนี้'], ['MIXED', 'Bonds and shares', 'ตราสารหนี้และหุ้น'])),
  'MMREAS0002': needing(['Param1'], data.reasons),
  'MMSRE00001': call => subReasons[call.field('Param2')] ?? [],
  'CMGMC00001 HRM0014': data.leavingReasons,
  'CMGMC00001 HRM0062': rows(['SERVED', 'Served in full', 'ครบกำหนด'], ['PAIDOUT', 'Paid in lieu', 'จ่ายเงินแทน']),
  'CMGMC00001 HRM0063': rows(['HELD', 'Held', 'สัมภาษณ์แล้ว'], ['DECLINED', 'Declined', 'ไม่ประสงค์สัมภาษณ์']),
  'CMGMC00001 HRM0116': rows(['SHIRT', 'Shirt', 'เสื้อเชิ้ต'], ['OVERALL', 'Overall', 'ชุดหมี']),
  'CMGMC00001 HRM0117': rows(['BUSNORTH', 'Northern line', 'สายเหนือ'], ['BUSSOUTH', 'Southern line', 'สายใต้']),
  'CMGMC00001 HRM0118': rows(['CANTEEN1', 'Main canteen', 'โรงอาหารหลัก']),
  'CMGMC00001 HRM0119': rows(['CARPARK', 'Car park', 'ลานจอดรถยนต์'], ['BIKEPARK', 'Motorcycle shed', 'ที่จอดจักรยานยนต์']),
  'CMGMC00001 HRM0120': data.labourTypes,
  'CMGMC00001 HRM0140': data.workmenTypes,
  'CMGMC00001 HRM0151': data.unionists,
  'CMGMC00001 CPY0014': rows(['SAVINGS', 'Savings account', 'บัญชีออมทรัพย์'], ['CURRENT', 'Current account', 'บัญชีกระแสรายวัน']),
  'CMGMC00001 CPY0045': rows(['BK', 'Bank transfer', 'โอนเข้าบัญชี'], ['CA', 'Cash', 'เงินสด']),
} satisfies HelpLists;
