/*
 * Answers the calls for time entry, where one form can hold corrected attendance, overtime and
 * more, and kindOf decides under which kind it is filed. A get lays the record over a blank form
 * and adds what the roster and the clock say now. A submission checks the days, turns the entered
 * overtime into minutes and then files a new request or changes the waiting one.
 */
import type { AttendanceKinds } from '..';
import { amountOf } from '../../body';
import type { Employee } from '../../company';
import { jsonDate } from '../../company/days';
import { requestKinds } from '../../company/requestRow';
import { requestStore, statusCode, type CompanyRequest } from '../../company/requests';
import { rosterDay } from '../../company/rosterChanges';
import {
  adjustedSpans,
  allowances,
  entryKinds,
  kindOf,
  overtimeSpans,
  unitFields,
  type Span,
} from '../../company/timeEntries';
import { timeSheet } from '../../company/timeSheet';
import { statusWords } from '../../company/transactionSteps';
import { hoursOf } from '../../company/workSchedule';
import type { Call } from '../../handler';
import { messageList } from '../../replies';
import { cancel, command, formOf, requestOf, type Form } from '../commands';
import { blank, file, getOf, obstacleOf, standingOf, waitingOn, withPlainCodes } from '../dayRequests';
import { clockedText } from '../timeMarks';

const lookups = ['TENewDayType', 'TEDeviationShift', 'TEDeviationShift2', 'TECSHReason', 'TEOTReason', 'TECCList'];

const empty: Form = {
  ...blank(...lookups, ...allowances.map(({ Code }) => Code), 'TERemark', 'TEAttachmentID', 'WorkingHour'),
  ...unitFields(0, 0),
  Mode: 'TE',
  TEChangeType: 'N',
  TEAdjustmentType: 'N',
  TEOTPayType: 'N',
  OTBreak: 0,
  OTSBreak: 0,
  OTConsent: false,
  CSHCantChangeShift: false,
  IsRequireDocument: false,
};

/** The rows of a part as they go out; a part without any has an empty one. */
function rowsOf(call: Call, SubMode: 'AW' | 'OT', spans: Span[], request?: CompanyRequest) {
  // The common base of both parts; a span's own fields replace these values, and the row's id and
  // date come last.
  const plain = { SubMode, TransID: '', EffDateTo: null, From: '', To: '', Action: 'A', OTStatus: null };
  if (!request || !spans.length) return [{ ...plain, EffDateFrom: null, IsOverSchedule: false, IsAfterShift: false }];
  // The rows have no ids of their own, so they are numbered from the request: the second overtime
  // row of request 12 gets 12-OT2.
  return spans.map((span, index) => ({
    ...plain,
    ...span,
    TransID: `${request.id}-${SubMode}${index + 1}`,
    EffDateFrom: jsonDate(span.EffDateFrom ?? ''),
    ...(SubMode === 'OT' && { OTStatus: statusCode(request), OTStatusDesc: call.say(...statusWords(request.status)) }),
  }));
}

/** What the roster and the clock say of the day. */
function dayFacts(call: Call, employee: Employee, day: string): Form {
  const roster = rosterDay(call.office, employee, day);
  const shifts = roster.shifts.map(shift => `${shift.code} : ${hoursOf(shift)}`);
  // The fields below rely on overtime being set only when there is both a shift and a clocked
  // time. With a shift until 17:00 and a last mark at 19:30 they show 17:00 to 19:30.
  const { times, overtime } = timeSheet(call.office, employee, roster);
  // The first shift stands in CSHCurrentShift. TECurrentShift stays empty for a single shift and
  // lists all of them as JSON once there are two.
  return {
    CSHDayType: roster.type,
    CSHCurrentShift: shifts[0] ?? '',
    TECurrentShift: shifts.length > 1 ? JSON.stringify(shifts.map(Desc => ({ Desc }))) : '',
    ScheduleFrom: roster.shift?.from ?? '',
    ScheduleTo: roster.shift?.to ?? '',
    TESchedule: JSON.stringify(roster.shifts.map(({ from, to }) => ({ Date: day, SchIN: from, SchOUT: to }))),
    RawActualTime: clockedText(call, employee, roster) || '-',
    OTActualFrom: overtime ? jsonDate(day) : '',
    OTActualTimeFrom: overtime ? roster.shift!.to : '',
    OTActualTimeTo: overtime ? times!.to : '',
    OTConsentIsVisible: true,
    OTConsentSubDescription: call.say('At most 36 hours a week.', 'ไม่เกิน 36 ชั่วโมงต่อสัปดาห์'),
  };
}

function asForm(call: Call, employee: Employee, day: string, request?: CompanyRequest): Form {
  const record = request?.record ?? {};
  // The day's facts come after the record, so a roster changed since the filing shows as it is now
  // and not as it was sent in.
  return {
    ...empty,
    ...record,
    ...dayFacts(call, employee, day),
    ...standingOf(call, 'TE', request),
    TEAWTime: rowsOf(call, 'AW', adjustedSpans(record), request),
    TEOTTime: rowsOf(call, 'OT', overtimeSpans(record), request),
  };
}

/** Unit and break in minutes, from the fields in which the company has them entered. */
function minutesEntered(form: Form, decimal: string, name: string, call: Call): number {
  const isByMinutes = call.switches.hoursAndMinutes;
  // 2 hours and 30 minutes give 150. The decimal field on the next line gives the same for 2.5,
  // and 1.33 gives 79.8, rounded to 80.
  const split = amountOf(form[`${name}hour`]) * 60 + amountOf(form[`${name}minute`]);
  const whole = Math.round(amountOf(form[decimal]) * 60);
  // Even where hours and minutes are entered apart, a split of 0 falls back to the decimal field.
  return isByMinutes ? split || whole : whole;
}

function submit(call: Call) {
  const form = formOf(call);
  // With a TransID this skips the search for waiting requests; otherwise a request could not be
  // changed, as it would block itself.
  const obstacle = obstacleOf(call, form, entryKinds);
  if (obstacle) return messageList('E', obstacle);
  const kind = kindOf(form);
  const filed = requestOf(call, form);
  // Only a request that still waits is changed in place. An id of one already decided leads to a
  // new request.
  const waiting = filed?.status === 'P' ? filed : undefined;
  // A form emptied of everything withdraws the waiting request.
  if (!kind) return waiting ? cancel(call) : messageList('E', call.say('Nothing is asked for.', 'ไม่มีรายการที่ขอ'));

  const overtime = overtimeSpans(form);
  const unit = overtime.length ? minutesEntered(form, 'OTUnit', 'OTUnit', call) : 0;
  const pause = overtime.length ? minutesEntered(form, 'OTXBreak', 'BreakUnit', call) : 0;
  // A break as long as the overtime is refused too: 60 of 60 minutes fails, 59 leaves one.
  if (overtime.length && pause >= unit)
    return messageList('E', call.say('The break leaves no overtime.', 'เวลาพักต้องน้อยกว่าเวลาล่วงเวลา'));
  // The times are compared as text: 22:00 to 02:00 counts as past midnight because 02:00 sorts
  // first. Equal times raise no question.
  if (overtime.some(({ From = '', To = '' }) => To < From) && call.field('confirm') !== '1')
    return messageList(
      'CFM',
      call.say('The overtime goes past midnight. Is that right?', 'ล่วงเวลาข้ามเที่ยงคืน ถูกต้องหรือไม่'),
    );

  // The computed minutes are spread after the form, so the unit fields are stored consistently
  // whichever way they were entered.
  const record = {
    ...withPlainCodes(form, ...lookups, 'TEAWReason', 'TEAWSubReason'),
    ...unitFields(unit, pause),
    TEAWTime: adjustedSpans(form).map(span => withPlainCodes(span, 'AWTimeReason', 'AWTimeSubReason')),
  };
  if (!waiting) return file(call, kind, record);
  // The edit may have turned the entry into another kind, so kind and title are set on the request
  // itself; change is given the record alone.
  Object.assign(waiting, { kind, title: requestKinds[kind]!.name });
  requestStore(call.office).change(waiting, record);
  return messageList('S', call.say('Your request has been changed.', 'แก้ไขคำขอแล้ว'));
}

/**
 * A get looks for a waiting request of any entry kind, since all of them share this one form.
 */
export default {
  TE: {
    get: getOf((call, employee, day) => waitingOn(call, employee.id, entryKinds, [day]), asForm),
    SUB: command(submit),
    CNL: command(cancel),
  },
} satisfies AttendanceKinds;
