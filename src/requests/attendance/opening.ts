import { AppRoot } from '@/AppRoot';
import { today } from '@/controls/dates/days';
import type { StateParams } from '@/core/screens/states';
import '@/core/known/user';
import type { ESSRequestParams } from '../handOver';
import type { RequestMetadata } from './configuration';
import { asRange, noDates, pickDates, type RequestDates } from './dates';
import type { AttendanceKind } from './kind';

interface Params extends Partial<Omit<ESSRequestParams, 'modeGet'>> {
  modeGet?: boolean;
  newLeave?: boolean;
  screenCode?: string;
  subScreenCode?: string;
}

/** How a request screen was opened: from a calendar with days, from a menu, or from a request list with one request. */
interface Opening {
  screenCode: string;
  subScreenCode: string;
  employeeId: string;
  /** As a request list hands it over. */
  employeeName: string;
  /** The employee's photo. */
  imageCode: string;
  /** The request to look at; empty for a new one. */
  transId: string;
  dates: RequestDates;
  /** One request is looked at, perhaps by the one who decides on it. */
  isModeGet: boolean;
  isESSApproval: boolean;
  /** The requests that the day has already are left out. */
  newLeave: boolean;
  disabled: boolean;
  /** Who filed the request, as its load wants to know it. */
  creator: { UserID?: string; RoleID?: string };
  metadata?: RequestMetadata;
}

export function readOpening(kind: AttendanceKind, { effectiveDate, metadata, params = {} }: StateParams): Opening {
  const given = params as Params;
  const picked = pickDates([effectiveDate ?? ''].flat().join(','));
  const { screenCode, subScreenCode = '' } = given.screenCode && kind.rosterScreens ? given : kind;
  const isModeGet = !!given.modeGet;
  const isESSApproval = isModeGet && !!given.isEssApproval;
  const isFromCalendar = !isModeGet && !!picked.MultiDates && !given.transactionID;
  const hasDates = !!given.transactionID || isFromCalendar;
  const withoutDates = kind.startsToday && !isModeGet ? pickDates(today()) : noDates;
  const isOwn = (given.HR01_EmployeeID || AppRoot.EmployeeID) === AppRoot.EmployeeID;
  const { CreateByUserID: UserID, CreateByRoleID: RoleID } = given;
  return {
    screenCode: screenCode!,
    subScreenCode,
    employeeId: ((!isModeGet || isESSApproval) && given.HR01_EmployeeID) || AppRoot.EmployeeID,
    employeeName: given.HR01_EmployeeName ?? '',
    imageCode: given.EmployeeImageCode || (isOwn && AppRoot.SecurityDetail?.EmployeeImageCode) || '',
    transId: (isModeGet && given.transactionID) || '',
    dates: isFromCalendar && kind.foldsRun ? asRange(picked) : hasDates ? picked : withoutDates,
    isModeGet,
    isESSApproval,
    newLeave: !isModeGet && !!given.newLeave,
    disabled: !isModeGet && !isFromCalendar && !!given.disabled,
    creator: isModeGet ? { ...(UserID && { UserID }), ...(RoleID && { RoleID }) } : {},
    metadata:
      isFromCalendar && !kind.loadsConfiguration && (metadata as Partial<RequestMetadata> | undefined)?.accessRight
        ? (metadata as RequestMetadata)
        : undefined,
  };
}
