/*
 * Builds the lines for claims, flexible benefits and provident funds from one row of a request
 * list. Each builder returns its lines in the order of display, with `false` where a condition
 * fails; whoever reads the result drops those and the lines without a text.
 */
import { moneyText } from '@/controls/typing/numberEntry';
import { flagOf } from '@/core/values/replies';
import { resourceText } from '@/texts';
import { answer, date, joined, main, reason, remarks, text, type Lines } from './line';

/**
 * In one's own list the date needs a `Unit`, and the reason comes from another field. A `Unit` of
 * 0 passes the null check, so the date stays while the requested amount is left out.
 */
export const claim: Lines = (row, isOwn) => [
  main(row.BenefitClaimDesc),
  !!row.Unit && { look: 'main', label: resourceText('Requested'), text: moneyText(row.Unit) },
  !!row.Payable && text(moneyText(row.Payable), resourceText('Pay')),
  (!isOwn || row.Unit != null) && date(row),
  reason(row, isOwn ? 'SubReason' : 'ReasonDetail'),
  ...remarks(row),
];

/** The present insurance, and the one that is to take its place. */
export const flexibleBenefit: Lines = row => [
  date(row),
  {
    look: 'main',
    label: resourceText('NEW'),
    text: joined([row.TB51_InsuranceCodeNew, row.TB51_InsuranceDescNew, row.TB51_AbbreviateNew], ' - '),
  },
  text(joined([row.TB51_InsuranceCode, row.TB51_InsuranceDesc, row.TB51_Abbreviate], ' - '), resourceText('CUR')),
  answer(row),
];

/**
 * Code first, then its description; the order is that of the display. The code decides whether a
 * line appears, the description is what it says. `as const` keeps the names literal for the
 * lookups in the row.
 */
const fundFields = [
  ['BF09_ReBalance', 'BF09_ReBalanceDesc'],
  ['BF09_ObtainPF', 'BF09_ObtainPFDesc'],
  ['BF01_FundCode', 'BF01_FundName'],
  ['BF05_FundGroup', 'BF05_FundGroupName'],
  ['BF10_EmployeeRate', 'BF10_EmployeeRateDesc'],
  ['BF10_EmployerRate', 'BF10_EmployerRateDesc'],
] as const;

/** Only what the request changes has a code. */
export const providentFund: Lines = (row, isOwn) => [
  main(row.HR65_ScreenModeDesc),
  date(row),
  ...fundFields.map(([code, description]) => !!row[code] && text(row[description])),
  !!row[isOwn ? 'BF13_InvestmentGroup' : 'BF13_InvestmentGroupCode'] && text(row.BF13_InvestmentGroupDesc),
  flagOf(row.IsBeneficiary) && text(row.BeneficiaryDesc),
  answer(row),
];
