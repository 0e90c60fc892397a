import type { AttendanceRecord } from '@/requests/attendance/record';

/** By day, by hour, by half a day. */
export type BaseType = 'D' | 'H' | 'S';

/** What a type of leave asks for. */
export interface LeaveDemands {
  AllowBaseTypeDay: boolean;
  AllowBaseTypeHour: boolean;
  AllowBaseTypeSession: boolean;
  LVDeclaration: string;
  LVInformation: string;
  IsRequireReason: boolean;
  IsRequireRemark: boolean;
  VisibleRefDate: boolean;
  RefDateDesc: string;
  ReadonlyRefDate: boolean;
  IsRequireRefDate: boolean;
  /** "True": a document is required once the unit reaches the limit. */
  hasRequiredDocPolicy: string;
  requiredDocLimitDate: number | '';
  /** The step of the minutes that can be entered. */
  MinutesLimited: string;
}

/** The record of a leave, or of off-site work. Lookups are held as their value's text. */
export interface LeaveRecord extends AttendanceRecord, LeaveDemands {
  LVType: string;
  LVReason: string;
  LVSubReason: string;
  BaseType: BaseType | '';
  /** One of the company's two sessions; "W" for a leave by day or hour. */
  SessionType: string;
  /** With flexible hours, `TimeTo` holds how long the leave is. */
  TimeFrom: string;
  TimeTo: string;
  AssignDayOffDates: string;
  RefDate: string;
  LVRemark: string;
  LVApproverRemark: string;
  LVAttachmentID: string;
  /** The user agrees to the declaration. */
  Declaration: boolean;
  IsRequireDocument: boolean;
  LVSystemInformation: string;
  TerminatedDate: string;
  LVEmpInformation: string;
  HideMsgTerminated: boolean;
  ScheduleFrom: string;
  ScheduleTo: string;
  ShiftFromCode: string;
  ShiftFromColor: string;
  ShiftToCode: string;
  ShiftToColor: string;
  /** "OSR" where employees trade their days off. */
  PatternRotationTypeDateFrom: string;
  PatternRotationTypeDateTo: string;
  /** The amount of leave as the back office words it, and as a number. */
  LeaveUnit: string;
  LVUnit: number | '';
  DetailData: unknown;
}

export const noDemands: LeaveDemands = {
  AllowBaseTypeDay: false,
  AllowBaseTypeHour: false,
  AllowBaseTypeSession: false,
  LVDeclaration: '',
  LVInformation: '',
  IsRequireReason: false,
  IsRequireRemark: false,
  VisibleRefDate: false,
  RefDateDesc: '',
  ReadonlyRefDate: false,
  IsRequireRefDate: false,
  hasRequiredDocPolicy: 'False',
  requiredDocLimitDate: '',
  MinutesLimited: '',
};

/** The fields that a leave has from the start. */
export const emptyLeave: Omit<LeaveRecord, keyof AttendanceRecord> = {
  ...noDemands,
  LVType: '',
  LVReason: '',
  LVSubReason: '',
  BaseType: '',
  SessionType: 'W',
  TimeFrom: '',
  TimeTo: '',
  AssignDayOffDates: '',
  RefDate: '',
  LVRemark: '',
  LVApproverRemark: '',
  LVAttachmentID: '',
  Declaration: false,
  IsRequireDocument: false,
  LVSystemInformation: '',
  TerminatedDate: '',
  LVEmpInformation: '',
  HideMsgTerminated: false,
  ScheduleFrom: '',
  ScheduleTo: '',
  ShiftFromCode: '',
  ShiftFromColor: '',
  ShiftToCode: '',
  ShiftToColor: '',
  PatternRotationTypeDateFrom: '',
  PatternRotationTypeDateTo: '',
  LeaveUnit: '',
  LVUnit: '',
  DetailData: '',
};
