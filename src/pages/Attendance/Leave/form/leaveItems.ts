import { builtInText, resourceText } from '@/texts';
import type { RequiredItem } from '@/requests/requiredItems';
import type { LeaveRecord } from './leaveRecord';

/** Which fields the user cannot enter anything into. */
export interface LeaveLocks {
  /** Whose leave it is, and when. */
  request: boolean;
  /** Its type, and what follows from that. */
  type: boolean;
  /** Also locked where the type has none. */
  reason: boolean;
  remark: boolean;
  attachment: boolean;
}

/** What the record does not say of itself. */
interface LeaveCase {
  employeeId: string;
  typeLabel: string;
  isFlexible: boolean;
}

/** The times of a leave by the hour; with flexible hours only how long it is. */
function timeItems({ BaseType, TimeFrom, TimeTo }: LeaveRecord, isFlexible: boolean): RequiredItem[] {
  if (BaseType !== 'H') return [];
  if (isFlexible) return [{ label: resourceText('LeaveHour'), value: TimeTo }];
  return [
    { label: resourceText('TimeFrom'), value: TimeFrom },
    { label: resourceText('TimeTo'), value: TimeTo },
  ];
}

/** Without these there is nothing to count. */
export const countedItems = (leave: LeaveRecord, { typeLabel, isFlexible }: LeaveCase): RequiredItem[] => [
  { label: typeLabel, value: leave.LVType },
  { label: resourceText('EffectiveDateFrom'), value: leave.DateFrom },
  ...timeItems(leave, isFlexible),
  { label: resourceText('BaseType'), value: leave.BaseType },
];

/** What must be entered before a command is sent, in the order in which it is asked for. */
export function requiredItems(
  leave: LeaveRecord,
  { employeeId, typeLabel, isFlexible }: LeaveCase,
  locks: LeaveLocks,
  command?: string,
): RequiredItem[] {
  const isCancelling = command === 'APY2' || command === 'CNL';
  const item = (isRequired: unknown, label: string, value: unknown, isReadonly = locks.type) =>
    isRequired ? [{ label, value, isReadonly }] : [];
  return [
    ...item(true, resourceText('Employee'), employeeId, locks.request),
    ...item(true, typeLabel, leave.LVType),
    ...item(leave.IsRequireRefDate, leave.RefDateDesc, leave.RefDate, locks.type || leave.ReadonlyRefDate),
    ...item(leave.IsRequireReason, resourceText('Reason'), leave.LVReason, locks.reason),
    ...item(true, resourceText('EffectiveDateFrom'), leave.DateFrom, locks.request),
    ...timeItems(leave, isFlexible).flatMap(({ label, value }) => item(true, label, value)),
    ...item(leave.IsRequireRemark, resourceText('Remark'), leave.LVRemark, locks.remark),
    ...item(
      leave.IsRequireDocument && !isCancelling,
      builtInText('DocumentAttach'),
      leave.LVAttachmentID,
      locks.attachment,
    ),
    ...item(leave.LVDeclaration, resourceText('Declaration'), leave.Declaration),
  ];
}
