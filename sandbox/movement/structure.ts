import { positions, type Named } from '../company/organisation';

/* How the group is built: its companies, what each does where, and what comes with a position. */

interface Unit extends Named {
  probation?: { ParameterCode: 'PROBA_M' | 'PROBA_D'; ParameterValue: number };
}

// prettier-ignore
export const units: Unit[] = [
  { code: 'LBF', nameI: 'Lantern Bay Foods', nameL: 'แลนเทิร์น เบย์ ฟู้ดส์', probation: { ParameterCode: 'PROBA_D', ParameterValue: 120 } },
  { code: 'LBL', nameI: 'Lantern Bay Logistics', nameL: 'แลนเทิร์น เบย์ โลจิสติกส์', probation: { ParameterCode: 'PROBA_M', ParameterValue: 3 } },
  { code: 'LBT', nameI: 'Lantern Bay Trading', nameL: 'แลนเทิร์น เบย์ เทรดดิ้ง' },
];

/** Company, function, its locations (the first is its home), its positions (the last is where people start). */
const table: [string, string, string[], string[]][] = [
  ['LBF', 'EXE', ['BKK'], ['MD']],
  ['LBF', 'HRD', ['BKK', 'PEN'], ['MGR', 'SOF', 'OFF']],
  ['LBF', 'FIN', ['BKK'], ['DIR', 'SOF', 'OFF']],
  ['LBF', 'ITS', ['BKK', 'PEN'], ['MGR', 'ENG']],
  ['LBF', 'SAL', ['BKK', 'YGN', 'PEN'], ['MGR', 'SOF', 'OFF', 'REP']],
  ['LBF', 'MKT', ['BKK', 'PEN'], ['MGR', 'SOF', 'OFF', 'INT']],
  ['LBF', 'PRD', ['SKN'], ['DIR', 'SUP', 'OPR']],
  ['LBF', 'QAS', ['SKN', 'PEN'], ['MGR', 'SOF', 'ENG']],
  ['LBF', 'LOG', ['YGN', 'SKN'], ['MGR', 'OFF', 'DRV']],
  ['LBL', 'LOG', ['SKN', 'YGN'], ['SUP', 'DRV', 'OFF']],
  ['LBL', 'FIN', ['BKK'], ['SOF', 'OFF']],
  ['LBT', 'SAL', ['PEN', 'BKK'], ['MGR', 'REP']],
  ['LBT', 'MKT', ['PEN'], ['SOF', 'OFF']],
];

const places = table.map(([unit, code, locations, posts]) => ({ unit, code, locations, positions: posts }));

/** The functions of a company; without one, of all. */
export const functionsOf = (unit: string) => places.filter(place => !unit || place.unit === unit);

export const socialBranchOf = (location: string) => location && `SS-${location}`;
export const costCentreOf = (functionCode: string) => functionCode && `CC-${functionCode}`;
export const calendarOf = (unit: string) => (unit === 'LBL' ? 'FORTNIGHT' : 'MONTH');

/** Hours per day and days per month. Under "CSTM" they are agreed one by one. */
export const salaryPlans: Partial<Record<string, { hourperday: number; daypermonth: number }>> = {
  OFFICE: { hourperday: 8, daypermonth: 30 },
  PLANT: { hourperday: 7.5, daypermonth: 26 },
};

export const rateFrequencies = { PERM: 'M', CONTRACT: 'M', DAILY: 'D' };

/** What a position prescribes, in the words of the defaults handler. */
export function termsOf(positionCode: string) {
  const position = positions[positionCode];
  if (!position) return undefined;
  const isInPlant = ['SUP', 'OPR', 'DRV'].includes(positionCode);
  const leads = position.grade >= 8;
  const salaryplancode = isInPlant ? 'PLANT' : 'OFFICE';
  return {
    jobcode: `J-${positionCode}`,
    categorycode: leads ? 'MANAGEMENT' : isInPlant ? 'OPERATIONS' : 'STAFF',
    gradecode: `G${position.grade}`,
    levelcode: leads ? 'L3' : position.grade >= 6 ? 'L2' : 'L1',
    patterncode: isInPlant ? 'SHIFTS' : 'DAYS',
    labourtype: isInPlant ? 'DIRECT' : 'INDIRECT',
    // A trainee's terms are agreed one by one.
    salaryplancode: positionCode === 'INT' ? '' : salaryplancode,
    employeetype: positionCode === 'INT' ? '' : 'PERM',
    ratefrequency: 'M',
    ...salaryPlans[salaryplancode]!,
    supervisormode: positionCode === 'OPR' ? 'SUPPOS' : 'SUPEMP',
    supervisorposition: positionCode === 'OPR' ? 'SUP' : null,
    swipeinout: leads ? 'N' : 'Y',
    oteligible: position.grade <= 5 ? 'Y' : 'N',
  };
}

/** The package of a position, by compensation code. A movement lists what a new one adds below what there was. */
export function packageOf(positionCode: string): Record<string, number> {
  const grade = positions[positionCode]?.grade ?? 0;
  return { ...(grade >= 6 && { POSITION: 3500 }), ...(grade && { LIVING: 1000 }) };
}

// prettier-ignore
export const banks = [
  { code: 'RVB', nameI: 'Riverside Bank', nameL: 'ธนาคารริมน้ำ', format: '###-#-#####-#' },
  { code: 'ORB', nameI: 'Orchid Savings Bank', nameL: 'ธนาคารออมทรัพย์กล้วยไม้', format: '####-####-####' },
  { code: 'STB', nameI: 'Straits Merchant Bank', nameL: 'ธนาคารพาณิชย์ช่องแคบ', format: null },
];

// prettier-ignore
export const outboundCodes = [
  { code: 'OB-RVB', nameI: 'Payroll account at Riverside Bank', nameL: 'บัญชีเงินเดือน ธนาคารริมน้ำ', option: 'DIRECT', bank: 'RVB' },
  { code: 'OB-ANY', nameI: 'Transfer to any bank', nameL: 'โอนไปยังทุกธนาคาร', option: 'OTHER', bank: 'ORB' },
];

export const mainBranchOf = (bank: string) => `${bank}-001`;
