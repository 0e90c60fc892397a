/*
 * Works out the values that a movement form fills in by itself when the user picks a unit,
 * function, location, position or pay rate. The handlers for places keep a choice already on the
 * form if it still fits the new place, and otherwise fall back. The pay handlers run through
 * ofPay, which loads the employee and settles the position first. Nothing is stored here.
 */
import { positions } from '../../company/organisation';
import { byMode, type Call, type Handler, type Handlers } from '../../handler';
import { aboutEmployee } from '../../movement/desk';
import { employmentOf, type Values } from '../../movement/employment';
import {
  calendarOf,
  costCentreOf,
  functionsOf,
  packageOf,
  salaryPlans,
  socialBranchOf,
  termsOf,
} from '../../movement/structure';

const functionsAsked = (call: Call) => functionsOf(call.field('oucode'));
const functionAsked = (call: Call) => functionsAsked(call).find(({ code }) => code === call.field('functioncode'));
/**
 * Gives back the field's value if the list contains it, else undefined, so that callers can add
 * their own fallback with ??. A missing list counts as empty.
 */
const kept = (call: Call, name: string, among: string[] = []) => among.find(code => code === call.field(name));

function ofUnit(call: Call) {
  // A function that the unit does not have is replaced by the unit's first one. A unit without
  // functions gets an empty answer.
  const place = functionAsked(call) ?? functionsAsked(call)[0];
  if (!place) return {};
  // The fallbacks differ: the last position listed, but the first location. With positions A, B
  // and C and an unknown code sent, C is chosen.
  const positioncode = kept(call, 'positioncode', place.positions) ?? place.positions.at(-1)!;
  const locationcode = kept(call, 'locationcode', place.locations) ?? place.locations[0]!;
  const { jobcode, categorycode, levelcode, gradecode } = termsOf(positioncode)!;
  return {
    functioncode: place.code,
    secondaryfunctioncode: '',
    positioncode,
    jobcode,
    categorycode,
    levelcode,
    gradecode,
    locationcode,
    socialbranch: socialBranchOf(locationcode),
    costcentercode: costCentreOf(place.code),
    // Only this company pays from one account for all.
    companyOBCode: place.unit === 'LBT' ? 'OB-ANY' : '',
  };
}

function ofFunction(call: Call) {
  const locations = functionAsked(call)?.locations;
  // An unknown function offers no locations, which leaves the location code empty.
  const locationcode = kept(call, 'locationcode', locations) ?? locations?.[0] ?? '';
  return { locationcode, socialbranch: socialBranchOf(locationcode) };
}

function ofLocation(call: Call) {
  const there = functionsAsked(call).filter(({ locations }) => locations.includes(call.field('locationcode')));
  // Stays with the chosen function if it is found at the new location, else takes the first one
  // there. The position survives only if that function offers it; no other is put in its place.
  const place = there.find(({ code }) => code === call.field('functioncode')) ?? there[0];
  return { functioncode: place?.code ?? '', positioncode: kept(call, 'positioncode', place?.positions) ?? '' };
}

function ofPosition(call: Call) {
  const terms = termsOf(call.field('positioncode'));
  if (!terms) return {};
  // Managers report to the managing director; for the others, the position leaves it open.
  if (call.field('positioncode') === 'MGR') return { ...terms, supervisorid: '10001' };
  // With SUPPOS the terms go out as they are. Otherwise the mode is cleared and the person making
  // the call is proposed as supervisor.
  return terms.supervisormode === 'SUPPOS'
    ? terms
    : { ...terms, supervisormode: '', supervisorid: call.employee.id, supervisorposition: call.employee.position.code };
}

/** About the position asked for, else the employee's own. */
const ofPay =
  (answer: (call: Call, position: string, now: Values) => object): Handler =>
  call =>
    aboutEmployee(call, call.field('empid'), employee => {
      const now = employmentOf(call.office, employee);
      return answer(call, call.field('positioncode') || String(now.OU04_PositionCode), now);
    });

/**
 * Divisors for a monthly amount: 24,000 gives 800 for D and 100 for H. Other frequencies are
 * divided by 1 and stay monthly.
 */
const daysPaid: Partial<Record<string, number>> = { D: 30, H: 240 };

export default {
  'HRM/HR/MovementView/MMHandler.ashx': byMode({
    DEFAULTSALRY: ofPay((call, position, now) => {
      // The employee's own salary counts only while the position stays the same and the pay is
      // monthly, since the division below expects a monthly amount. Otherwise the position's pay
      // is used, or 0 for an unknown position.
      const monthly =
        position === now.OU04_PositionCode && now.HR05_RateFrequency === 'M'
          ? Number(now.HR05_Salary)
          : positions[position]?.pay;
      const frequency = call.field('ratefreq') || call.field('ratefrequency');
      return { dfsalary: Math.round((monthly ?? 0) / (daysPaid[frequency] ?? 1)) };
    }),
    // Only what differs from the package that the employee has.
    FIXALLOWANCE: ofPay((_, position, now) => {
      // An allowance going from 1,000 to 1,500 is listed with both amounts, an equal one is left
      // out, and one that is new has 0 as its previous amount.
      const before = packageOf(String(now.OU04_PositionCode));
      const changed = Object.entries(packageOf(position)).filter(([code, amount]) => before[code] !== amount);
      return {
        FixAllowances: changed.map(([CompensationCode, NewAmount]) => ({
          CompensationCode,
          CurrencyCode: 'THB',
          PreviousAmount: before[CompensationCode] ?? 0,
          NewAmount,
        })),
      };
    }),
    DEFAULTBYOU: call => ({ payrollcalendarcode: calendarOf(call.field('oucode')) }),
    TRANSFER: ofUnit,
    DEFAULTBYBU: ofFunction,
    DEFAULTBYPOS: ofPosition,
    // An unknown plan gets zeros, so the caller finds both numbers in any case.
    CHANGESALARYPLAN: call => salaryPlans[call.field('salaryplan')] ?? { hourperday: 0, daypermonth: 0 },
    LOCATIONCHANGE: ofLocation,
  }),
} satisfies Handlers;
