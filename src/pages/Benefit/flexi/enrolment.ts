/*
 * Holds the rules of an enrolment: which plan, family members and units a line has, and what they
 * cost in points. Records are copied from the reply and keep their unread fields, so they can go
 * back whole. Edits go to temporary fields first and are then taken over or dropped. After a
 * change of plan or family the line is charged again, so TB14_UsedPoint matches what is chosen.
 */
import {
  asItCame,
  flagOf,
  list,
  numberOf,
  shape,
  textOf,
  type Present,
  type Read,
  type Sent,
} from '@/core/values/replies';
import { replyTexts } from '@/core/values/replyTexts';
import { sum } from '@/core/values/sum';

/** One kind of insurance: one plan out of several ("C"), or a number of units ("U"). */
export type InsuranceLine = Present<{
  TB02_ReimbursementType: string;
  TB02_ReimbursementTypeDesc: string;
  TB51_InsuranceType: string;
  TB14_ActualInsuranceCode: string;
  TB14_ActualInsuranceDesc: string;
  TB51_IntroductionImage: string;
  TB51_IntroductionDetail: string;
  TB14_ActualInsuranceUnit: number;
  /**
   * The sheet edits this one; TB14_ActualInsuranceUnit changes only when the sheet is kept.
   */
  TB14_ActualInsuranceUnitTemp: number;
  TB51_PointPerUnit: number;
  TB51_LimitPerUnit: number;
  TB51_PolicyPerUnitDesc: string;
  TB14_UsedPointEmployee: number;
  TB51_ChooseFamily: boolean;
  TB14_UsedPointFamily: number;
  TB14_UsedPoint: number;
  isShow: boolean;
}>;

/** A member of the family, as offered for one plan. */
export type FamilyRow = Present<{
  TB02_ReimbursementType: string;
  TB14_ActualInsuranceCode: string;
  HR09_RelationType: string;
  HR09_FamilyName: string;
  /**
   * Of the marks that follow, isSelected is what is charged, isSelectedTemp is what the sheet
   * edits, and isSelectedDefault holds the mark as it was sent.
   */
  TB51_PointPerUnit: number;
}> & { isSelected?: unknown; isSelectedTemp?: unknown; isSelectedDefault?: unknown };

const plan = shape({
  TB02_ReimbursementType: textOf,
  /** Goes back with the line that it is chosen for. */
  TB51_InsuranceCode: asItCame<Sent<string>>,
  TB51_Description: textOf,
  TB51_IntroductionDetail: textOf,
  TB51_IntroductionImage: textOf,
  TB51_PointPerUnit: numberOf,
  IsIncludesFamily: flagOf,
});
export type Plan = Read<typeof plan>;

const enrolmentReply = shape({
  FlexiBenefit_Master: list(
    shape({
      TB13_EntitlementEnrollPoint: numberOf,
      TB13_BalanceEnrollPoint: numberOf,
      TitleMessage: textOf,
      TB08_ConsentMessage: textOf,
    }),
  ),
  FlexiBenefit_Detail: list(asItCame<InsuranceLine>),
  FlexiBenefit_Family: list(asItCame<FamilyRow>),
  FlexiBenefit_InsuranceMaster: list(plan),
  RelationType: list(shape({ CM04_GeneralCode: textOf, CM04_Description: textOf })),
  Resource: replyTexts,
});
type EnrolmentReply = Read<typeof enrolmentReply>;

/** Without the record of the employee's points there is nothing to spend. */
export function readEnrolment(sent: unknown) {
  // Only the first master row is used. With no row the result is undefined, and the rest of the
  // reply is dropped too.
  const { FlexiBenefit_Master: masters, ...data } = enrolmentReply(sent);
  return masters[0] && { ...data, master: masters[0] };
}

/** What the employee has chosen. Its records go back whole, with what the screen has added to them. */
export interface Enrolment {
  FlexiPointDetail: InsuranceLine[];
  FlexiPointFamily: FamilyRow[];
}

export const hasPlans = (line: InsuranceLine) => line.TB51_InsuranceType === 'C';
export const hasUnits = (line: InsuranceLine) => line.TB51_InsuranceType === 'U';

/**
 * Both sides are compared as text, so a type sent as 1 matches one sent as "1".
 */
export const ofType = <Row extends FamilyRow | Plan>(rows: Row[], line: InsuranceLine) =>
  rows.filter(row => textOf(row.TB02_ReimbursementType) === textOf(line.TB02_ReimbursementType));

const chosenPlan = (plans: Plan[], line: InsuranceLine) =>
  ofType(plans, line).find(plan => textOf(plan.TB51_InsuranceCode) === textOf(line.TB14_ActualInsuranceCode));

/**
 * Goes by the mark alone, whatever plan the row belongs to. That is why choosePlan has to clear
 * the marks of the whole type.
 */
export const coveredFamily = ({ FlexiPointFamily }: Enrolment, line: InsuranceLine) =>
  ofType(FlexiPointFamily, line).filter(row => flagOf(row.isSelected));

/**
 * Narrower than the type: only rows offered for the plan now chosen.
 */
export const offeredFamily = ({ FlexiPointFamily }: Enrolment, line: InsuranceLine) =>
  ofType(FlexiPointFamily, line).filter(
    row => textOf(row.TB14_ActualInsuranceCode) === textOf(line.TB14_ActualInsuranceCode),
  );

export const sumOf = (values: unknown[]) => sum(values.map(value => numberOf(value)));

function chargeFamily(enrolment: Enrolment, line: InsuranceLine): void {
  const covered = coveredFamily(enrolment, line);
  // A unit line without covered family keeps its sent points. A plan line goes on, so that taking
  // off the last member brings its family points down to zero.
  if (!covered.length && !hasPlans(line)) return;
  line.TB51_ChooseFamily = covered.length > 0;
  line.TB14_UsedPointFamily = sumOf(covered.map(row => row.TB51_PointPerUnit));
  // Employee points of "0.1" and a member at "0.2" make 0.3. The sent total is overwritten.
  line.TB14_UsedPoint = sumOf([line.TB14_UsedPointEmployee, line.TB14_UsedPointFamily]);
}

export function enrolmentOf(data: Omit<EnrolmentReply, 'FlexiBenefit_Master'>): Enrolment {
  const enrolment: Enrolment = {
    FlexiPointDetail: data.FlexiBenefit_Detail.map(line => {
      const units = numberOf(line.TB14_ActualInsuranceUnit);
      // The copy leaves the loaded reply untouched. Both unit fields start equal, so closing an
      // unedited sheet changes nothing.
      return { ...line, TB14_ActualInsuranceUnit: units, TB14_ActualInsuranceUnitTemp: units, isShow: true };
    }),
    FlexiPointFamily: data.FlexiBenefit_Family.map(row => ({
      ...row,
      isSelectedTemp: flagOf(row.isSelected),
      isSelectedDefault: row.isSelected,
    })),
  };
  for (const line of enrolment.FlexiPointDetail) {
    // Blank employee points are filled from the chosen plan, for example 300 for plan A. A sent 0
    // is not blank and stays 0.
    if (hasPlans(line) && !textOf(line.TB14_UsedPointEmployee))
      line.TB14_UsedPointEmployee = chosenPlan(data.FlexiBenefit_InsuranceMaster, line)?.TB51_PointPerUnit;
    // Has to follow the line above, since the total is built from the employee's points.
    chargeFamily(enrolment, line);
  }
  return enrolment;
}

/** The family was chosen for the former plan, and goes with it. */
export function choosePlan(enrolment: Enrolment, line: InsuranceLine, plan: Plan): void {
  // Choosing the same plan again must not clear the family.
  if (textOf(plan.TB51_InsuranceCode) === textOf(line.TB14_ActualInsuranceCode)) return;
  line.TB14_ActualInsuranceCode = plan.TB51_InsuranceCode;
  line.TB14_UsedPointEmployee = plan.TB51_PointPerUnit;
  // Both marks are cleared; a leftover temporary one would come back when the sheet is next kept.
  for (const row of ofType(enrolment.FlexiPointFamily, line)) row.isSelected = row.isSelectedTemp = false;
  chargeFamily(enrolment, line);
}

export function setValue(enrolment: Enrolment, line: InsuranceLine): void {
  for (const row of ofType(enrolment.FlexiPointFamily, line)) row.isSelected = row.isSelectedTemp;
  // Charges from isSelected, so the marks must be taken over first.
  chargeFamily(enrolment, line);
}

export function clearValue(enrolment: Enrolment, line: InsuranceLine): void {
  // The counterpart of setValue: the sheet's marks go back to the committed ones, and the charge
  // stays as it was.
  for (const row of ofType(enrolment.FlexiPointFamily, line)) row.isSelectedTemp = flagOf(row.isSelected);
}

/** Whole ones, and not fewer than none, which would earn points. */
const editedUnits = (line: InsuranceLine) => Math.max(0, Math.trunc(numberOf(line.TB14_ActualInsuranceUnitTemp)));

/** What the units in the sheet come to, in points or in cover. */
export const forEditedUnits = (line: InsuranceLine, perUnit: unknown) => sum([editedUnits(line) * numberOf(perUnit)]);

export function setValueUnit(line: InsuranceLine): void {
  // The entry is cleaned in both fields, so 1.5 becomes 1 and -2 becomes 0, and the sheet reopens
  // with what was kept.
  line.TB14_ActualInsuranceUnit = line.TB14_ActualInsuranceUnitTemp = editedUnits(line);
  // Three units at 400 points make 1200. The total is set directly, without a share for family.
  line.TB14_UsedPoint = forEditedUnits(line, line.TB51_PointPerUnit);
}

export function clearValueUnit(line: InsuranceLine): void {
  line.TB14_ActualInsuranceUnitTemp = line.TB14_ActualInsuranceUnit;
}
