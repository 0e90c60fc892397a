import { resourceText, type TextKey } from '@/texts';
import { dayTypes } from '@/requests/attendance/dayTypes';
import type { DayMarks } from './day';

/** What each mark of a day says, by its state. */
export const markTexts = {
  leave: { waiting: 'LeaveWaitingForApproval', approved: 'ApprovedLeave' },
  shift: { waiting: 'ShiftWaitingForApproval', approved: 'ApprovedShift' },
  overtime: { pending: 'SuggestedOT', waiting: 'OTWaitingForApproval', approved: 'ApprovedOT' },
  processing: { queued: 'WaitingQueue', running: 'Processing', failed: 'Fail' },
} as const satisfies Record<string, Record<string, TextKey>>;

/** The marks of a day in words, for those who cannot see them; plain work has none. */
export function marksText({ type, exception, ...states }: DayMarks): string {
  const stated = Object.entries(markTexts).map(([kind, texts]) => {
    const state = states[kind as keyof typeof markTexts];
    return state && (texts as Partial<Record<string, TextKey>>)[state];
  });
  const keys = [type !== 'W' && dayTypes[type], exception && ('AlertAbsence' as const), ...stated];
  return keys.flatMap(key => (key ? resourceText(key) : [])).join(', ');
}
