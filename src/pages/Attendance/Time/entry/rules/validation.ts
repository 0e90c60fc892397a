/*
 * Finds the first thing that keeps a tab from being confirmed or a whole time entry from being
 * submitted, and returns it as the text to show, or an empty text. Each part of the entry has its
 * own check, and both exported functions put these together with conditions of their own. The
 * checks change nothing in the entry, and the order of their arguments decides which of several
 * problems the user reads first.
 */
import { flagOf } from '@/core/values/replies';
import { isEmpty } from '@/core/values/values';
import type { RequestDayParams } from '@/requests/attendance/dayContext';
import { missingText } from '@/requests/requiredItems';
import { resourceText, type TextKey } from '@/texts';
import type { TimeEntry } from './record';
import type { EntrySetup, Tab } from './setup';
import { shiftStanding } from './shiftChange';

interface Demands {
  setup: EntrySetup;
  days: RequestDayParams;
  /** What the edition calls the new shift. */
  newShift: string;
}

const words = (...keys: TextKey[]) => keys.map(resourceText).join(' ');
/**
 * Gives false, not an empty text, for a value that is there, so it can stand in a list for firstOf
 * beside conditions joined with &&.
 */
const lacks = (value: unknown, key: TextKey) => isEmpty(value) && missingText(resourceText(key));
const firstOf = (...problems: (string | false)[]) => problems.find(Boolean) || '';

function shiftProblem(entry: TimeEntry, { setup, days, newShift }: Demands): string {
  if (entry.TEChangeType === 'N') return '';
  const { asksHalfDay, asksFullDay } = shiftStanding(entry, days);
  // The two day questions are answered differently: a full day is settled by its tick or by a
  // second shift, a half day by its tick alone.
  return firstOf(
    entry.TEChangeType === 'SCH' && isEmpty(entry.TEDeviationShift) && missingText(newShift),
    entry.TEChangeType === 'DT' && lacks(entry.TENewDayType, 'NewDayType'),
    asksHalfDay && !entry.cshAcceptHalfDay && missingText(words('SecondShift', 'Or', 'Check', 'CFFullHalf')),
    asksFullDay && !entry.cshAcceptFullDay && isEmpty(entry.TEDeviationShift2) && words('PleaseCheck', 'CFHalfFull'),
    setup.needsReason && lacks(entry.TECSHReason, 'Reason'),
  );
}

/**
 * Every row needs a reason of its own, and the first one without it is reported. No rows means no
 * problem.
 */
const adjustmentProblem = ({ TEAdjustmentType, TEAWTime }: TimeEntry, { setup }: Demands) =>
  TEAdjustmentType !== 'N' && setup.needsReason
    ? firstOf(...TEAWTime.map(row => lacks(row.AWTimeReason, 'Reason')))
    : '';

/**
 * Only the first row is looked at. With no rows, first is undefined, so the missing start time is
 * reported.
 */
function overtimeProblem({ TEOTPayType, TEOTTime: [first], TEOTReason }: TimeEntry, { setup }: Demands): string {
  if (TEOTPayType === 'N') return '';
  return firstOf(
    lacks(first?.From, 'TimeFrom'),
    lacks(first?.To, 'TimeTo'),
    setup.needsOvertimeReason && lacks(TEOTReason, 'Reason'),
  );
}

/** Whether the employee's consent to overtime is on the screen, and can be given there. */
export const consentStanding = (entry: TimeEntry, { consent }: EntrySetup) => ({
  isShown: consent.isShown && flagOf(entry.OTConsentIsVisible),
  isReadonly: consent.isReadonly || flagOf(entry.OTConsentIsReadonly),
});

function consentProblem(entry: TimeEntry, { setup }: Demands): string {
  const { consent } = setup;
  const { isShown, isReadonly } = consentStanding(entry, setup);
  // A consent that is hidden or read-only is not demanded, since the user could not give it here.
  const isMissing = consent.isRequired && isShown && !isReadonly && !entry.OTConsent;
  return isMissing ? consent.error || `${resourceText('PleaseCheck')} ${consent.text}` : '';
}

/** Why a tab cannot be confirmed; empty when it can. */
export function tabProblem(tab: Tab, entry: TimeEntry, demands: Demands): string {
  if (tab === 'CSH') return shiftProblem(entry, demands);
  if (tab === 'EDT') return adjustmentProblem(entry, demands);
  if (tab !== 'OT') return '';
  // Without a type the times would be dropped without a word.
  const lacksType = entry.TEOTPayType === 'N' && entry.TEOTTime.some(({ From, To }) => From || To);
  // The missing type needs its own check, because overtimeProblem passes everything while the type
  // is "N".
  return firstOf(
    consentProblem(entry, demands),
    lacksType && missingText(resourceText('RequestType')),
    overtimeProblem(entry, demands),
  );
}

/** Why an entry cannot be submitted; empty when it can. What the user cannot enter stops nothing. */
export function entryProblem(entry: TimeEntry, demands: Demands, isReadonly: boolean): string {
  const { access, needsRemark } = demands.setup;
  const isShiftFixed = flagOf(entry.CSHCantChangeShift);
  // A read-only entry with a date passes here, and without a date nothing else is checked.
  if (!entry.DateFrom || isReadonly) return firstOf(lacks(entry.DateFrom, 'EffectiveDateFrom'));
  // Consent and times without a type are not asked about here, only in tabProblem. A fixed shift
  // lifts the demand for a remark too.
  return firstOf(
    access.CSH && !isShiftFixed && shiftProblem(entry, demands),
    access.EDT && adjustmentProblem(entry, demands),
    access.OT && overtimeProblem(entry, demands),
    needsRemark && !isShiftFixed && lacks(entry.TERemark, 'Remark'),
    flagOf(entry.IsRequireDocument) && lacks(entry.TEAttachmentID, 'DocumentAttach'),
  );
}
