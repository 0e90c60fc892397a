/*
 * Keeps one leave record in step with the back office while the user fills it in. A choice writes
 * to the record and may raise a flag for a default; the lookups react to the record, and their
 * replies are written back to it at once by synchronous watchers. The type's rules and the default
 * end date come before the count of the unit, which waits for them. The form and the slide share
 * the same record object, so what is written here is also what the slide posts.
 */
import { computed, ref, watch, watchEffect, type WatchOptions } from 'vue';
import { readDays, writeDays } from '@/controls/dates/dateValue';
import { readDay } from '@/controls/dates/days';
import { post } from '@/core/backOffice';
import { acGetCode, acGetExtra1, objCodeData, objValueData } from '@/core/lookupValues';
import { localText, resourceText } from '@/texts';
import { wording } from '@/texts/wording';
import { pickDates, pickLastDate, type RequestDates } from '@/requests/attendance/dates';
import { dataText } from '@/requests/attendance/record';
import type { AttendanceScreen, AttendanceSlide } from '@/requests/attendance/useAttendanceRequest';
import { useFollowUp } from '@/requests/followUp';
import { findMissing, missingText, type RequiredItem } from '@/requests/requiredItems';
import { emptyLeave, noDemands, type BaseType, type LeaveRecord } from './leaveKind';
import { asMoment, ask, dayFirst, first, isNoDate, readTypeRules, type Row } from './leaveLookups';

interface UnitReply {
  UnitDetail?: string | null;
  Unit?: number | string | null;
  DetailData?: unknown;
}

/** What the back office says when there is no unit. */
const noUnit = 999999;

const nothingToCount = () =>
  wording({
    en: 'There is no working time in this period.',
    th: 'ไม่มีเวลาทำงานในช่วงที่เลือก',
    ms: 'Tiada waktu bekerja dalam tempoh ini.',
    my: 'ဤကာလတွင် အလုပ်ချိန် မရှိပါ။',
  });

/** The record follows a reply at once, so that nothing reads one with the other's old state. */
const atOnce = { flush: 'sync' } satisfies WatchOptions;

/** The leave's own part of a request: what is looked up for it, and what the user's choices bring along. */
export function useLeaveForm(slide: AttendanceSlide, screen: AttendanceScreen) {
  const { isExisting } = slide;
  // Fills in the fields that the slide's record lacks and keeps the values it has, because its own
  // fields are spread last. Assigning into slide.record, not into a copy, keeps slide and form on
  // one object.
  const record = Object.assign(slide.record, { ...emptyLeave, ...slide.record }) as LeaveRecord;
  const common = { MSC: screen.screenCode, date: screen.openedAt };
  const type = computed(() => acGetCode(record.LVType));
  const reason = computed(() => acGetCode(record.LVReason));

  /** Defaults that the user's last choice has asked for. Once they have come, they are the user's to change. */
  const awaited = ref({ endDate: false, typeDate: false, reasonDate: false });

  const employeeInformation = useFollowUp(
    () => (screen.empID.value ? { ...common, EmpID: screen.empID.value } : null),
    (fields, signal) => ask<Row[][]>('acLeaveEmployeeInfo.ashx', fields, signal),
  );
  watch(
    employeeInformation.data,
    tables => Object.assign(record, { TerminatedDate: first(tables?.[1], 'Desc'), LVEmpInformation: first(tables?.[2], 'Desc') }),
    atOnce,
  );

  // Only the first day is asked about, so a new last day brings no new schedule. The watcher below
  // writes that one day's times, shift and rotation to both the From and the To fields.
  const schedule = useFollowUp(
    () => (record.DateFrom ? { ...common, EmpCode: screen.empID.value, EffDate: dayFirst(record.DateFrom) } : null),
    (fields, signal) => ask('acEmployeeWorkSchedule.ashx', fields, signal),
  );
  watch(
    schedule.data,
    rows => {
      // Separate days may have a shift each.
      const ofDay = (field: string) => (record.IsMultiDate ? '' : first(rows, field));
      // The rotation is kept for separate days too, unlike the times and shifts, which ofDay
      // empties for them.
      const rotation = first(rows, 'PatternRotationType').toUpperCase();
      Object.assign(record, {
        ScheduleFrom: ofDay('ScheduleTimeFrom'),
        ScheduleTo: ofDay('ScheduleTimeTo'),
        ShiftFromCode: ofDay('ShiftCode'),
        ShiftToCode: ofDay('ShiftCode'),
        ShiftFromColor: ofDay('ShiftColor'),
        ShiftToColor: ofDay('ShiftColor'),
        PatternRotationTypeDateFrom: rotation,
        PatternRotationTypeDateTo: rotation,
      });
    },
    atOnce,
  );
  // The position of a row picks its field: the first row gets FirstSessionDetail and the second
  // LastSessionDetail. A third row would have no field to read, hence the slice.
  const sessions = computed(() =>
    screen.configuration.value.sessionType.slice(0, 2).map((row, index) => {
      const text = localText(row, 'CM04_Description');
      const times = record.IsMultiDate ? '' : first(schedule.data.value, ['FirstSessionDetail', 'LastSessionDetail'][index]!);
      return objCodeData(row.CM04_GeneralCode, text, text, times);
    }),
  );

  const reasons = useFollowUp(
    () => (type.value ? { type: type.value } : null),
    ({ type }, signal) => ask(`acGetReason.ashx?&LeaveCode=${encodeURIComponent(type)}`, { MSC: common.MSC }, signal),
  );
  const subReasons = useFollowUp(
    () => (type.value ? { type: type.value } : null),
    ({ type }, signal) => ask(`acGetSubReason.ashx?&LeaveCode=${encodeURIComponent(type)}`, { MSC: common.MSC }, signal),
  );
  /** A day off in lieu may make up for several days, each a reason of its own. */
  const isMultiReason = computed(() => reasons.state.value === 'ready' && ['CMPL', 'HOL'].includes(acGetExtra1(record.LVType)));
  // Several reasons imply that there are reasons, whatever the Code says. That holds only once the
  // reasons have loaded, as isMultiReason waits for the ready state.
  const hasReason = computed(() => isMultiReason.value || first(reasons.data.value, 'Code') === '1');
  const hasSubReason = computed(() => first(subReasons.data.value, 'Code') === '1');

  // The default is asked for while its flag is up and employee, type and first day are known. The
  // day comes wrapped in an object so that an answer without a day still counts as an answer and
  // gets past the check in the watcher.
  const endDate = useFollowUp(
    () =>
      awaited.value.endDate && screen.empID.value && type.value && record.DateFrom
        ? { EmpCode: screen.empID.value, EffDate: dayFirst(record.DateFrom), LeaveCode: type.value, date: common.date }
        : null,
    async (fields, signal) => ({ last: readDay(first(await ask('acLeaveDefaultEndDate.ashx', fields, signal), 'Desc')) }),
  );
  watch(
    endDate.data,
    found => {
      // Without a reply the flag stays up, so the default is still awaited.
      if (!found) return;
      // Lowered before the dates are written, so that the lookup is already off when they change.
      // Without a default day the leave ends on its first day.
      awaited.value.endDate = false;
      screen.dates.value = pickLastDate(found.last || record.DateFrom, screen.dates.value);
    },
    atOnce,
  );

  // The dates are part of the question, so the rules are read anew when either day changes, not
  // just for a new type.
  const rules = useFollowUp(
    () =>
      screen.empID.value && type.value
        ? { ...common, LeaveType: type.value, EmpID: screen.empID.value, EffDateFrom: asMoment(record.DateFrom), EffDateTo: asMoment(record.DateTo) }
        : null,
    async (fields, signal) => readTypeRules(await ask<Row[][]>('acEvenDependLeave.ashx', fields, signal)),
  );
  watch(
    rules.data,
    found => {
      if (!found) return;
      Object.assign(record, found.demands);
      // The first base is a fallback and not an order: with D and H allowed, a record at H stays
      // at H; with D alone it goes to D. An empty list leaves the base as it is.
      const [preferred] = found.bases;
      if (preferred && !found.bases.includes(record.BaseType as BaseType)) chooseBaseType(preferred);
      // Only the first reply after a new type may set the reference date. Later replies, brought
      // on by changed dates, would otherwise overwrite what the user has entered since.
      if (awaited.value.typeDate) record.RefDate = found.referenceDate;
      awaited.value.typeDate = false;
    },
    atOnce,
  );
  const dataBaseType = computed(() => {
    const texts = { D: 'aDay', H: 'aHour', S: 'Session' };
    return (rules.data.value?.bases ?? []).map(base => objValueData(base, resourceText(texts[base])));
  });

  // Works like the default end date: one question for each new reason, with the text wrapped so
  // that an empty one still ends the waiting.
  const reasonDate = useFollowUp(
    () =>
      awaited.value.reasonDate && type.value && reason.value
        ? {
            LeaveType: type.value,
            EmpID: screen.empID.value,
            date: common.date,
            EffDateFrom: asMoment(record.DateFrom),
            EffDateTo: asMoment(record.DateTo),
            ReasonType: reason.value,
            RefDate: acGetExtra1(record.LVReason),
          }
        : null,
    async (fields, signal) => ({ text: first((await ask<Row[][]>('acEvenDependReason.ashx', fields, signal))?.[0], 'DateData') }),
  );
  watch(
    reasonDate.data,
    found => {
      if (!found) return;
      awaited.value.reasonDate = false;
      // An answer that holds no date leaves the reference date as it stands, for instance the one
      // that came with the type.
      if (!isNoDate(found.text)) record.RefDate = found.text;
    },
    atOnce,
  );

  const information = useFollowUp(
    () =>
      type.value
        ? { EmpID: screen.empID.value, date: common.date, StartDate: record.DateFrom, EndDate: record.DateTo, LeaveType: type.value, ReasonType: reason.value }
        : null,
    (fields, signal) => ask<Row[][]>('acSystemInformationGet.ashx', fields, signal),
  );
  watch(information.data, tables => (record.LVSystemInformation = first(tables?.[0], 'Desc')), atOnce);

  /** Counted last: what a type or day brings along may change what there is to count. */
  const unit = useFollowUp(
    () => {
      // The list returned here decides when to count again, but is not itself sent: the request
      // posts the whole record. A field that changes the count has to be in this list, or the old
      // unit stays on the record.
      const { MultiDates, DateFrom, DateTo, TimeFrom, TimeTo, AssignDayOffDates, SessionType, BaseType } = record;
      // The rules must have come, whereas the default end date merely must not be under way. If
      // that lookup fails, the count goes ahead with the dates at hand, which is why failedLoad
      // below does not name it.
      const canCount = !isExisting && screen.isConfigured.value && rules.state.value === 'ready' && endDate.state.value !== 'loading' && DateFrom && BaseType;
      return canCount ? [screen.empID.value, type.value, MultiDates, DateFrom, DateTo, TimeFrom, TimeTo, AssignDayOffDates, SessionType, BaseType] : null;
    },
    (_, signal) => {
      const fields = { MSC: common.MSC, saction: 'getunit', data: dataText(slide.posted()), tk: screen.configuration.value.token };
      return post<UnitReply>(screen.paths.request, fields, { signal });
    },
  );
  watch(
    unit.data,
    counted => {
      // With no count at hand the three fields are emptied, so that a unit of earlier dates does
      // not linger beside new ones.
      const { UnitDetail, Unit, DetailData } = counted ?? {};
      // The comparison goes through Number, so 999999 is recognised as text too. A unit of 0 is
      // kept, since ?? replaces just null and undefined.
      Object.assign(record, { LeaveUnit: UnitDetail ?? '', LVUnit: Number(Unit) === noUnit ? '' : (Unit ?? ''), DetailData: DetailData ?? '' });
    },
    atOnce,
  );

  // Runs again whenever a field it reads changes, so a document can become required once the unit
  // has been counted. With the policy "True" and a limit of 3, a unit of 2.5 requires none and 3
  // does; an empty unit counts as 0.
  watchEffect(() => {
    const { TerminatedDate, DateFrom, DateTo, hasRequiredDocPolicy, requiredDocLimitDate, LVUnit } = record;
    const lastDay = readDay(TerminatedDate);
    record.HideMsgTerminated = lastDay > DateFrom || lastDay > DateTo;
    record.IsRequireDocument = hasRequiredDocPolicy === 'True' && Number(LVUnit) >= Number(requiredDocLimitDate);
  }, atOnce);

  /** Days off can only be assigned between the first and the last day. */
  function takeDates(dates: RequestDates, asksEndDate: boolean): void {
    // Both ends are excluded: of a leave from the 1st to the 5th, the 2nd, 3rd and 4th can stay
    // days off, and a leave of one day keeps none. The dates are written last, when days off and
    // flag already fit them.
    const isBetween = (day: string) => day > dates.DateFrom && day < dates.DateTo;
    record.AssignDayOffDates = writeDays(readDays(record.AssignDayOffDates).filter(isBetween));
    awaited.value.endDate = asksEndDate;
    screen.dates.value = dates;
  }

  /** Date fields also write what they already hold. */
  function chooseDates(picked: string | null | undefined): void {
    const dates = pickDates(picked ?? '', screen.dates.value);
    // A pick that yields the dates already held ends here, or it would ask for the default end
    // again and undo the user's own last day. A range that was picked as such keeps its end.
    if (dates.MultiDates !== record.MultiDates) takeDates(dates, dates.DateFrom === dates.DateTo);
  }

  function chooseLastDate(day: string | null | undefined): void {
    // Passing false also calls off a default that is still awaited, which would otherwise replace
    // the day just chosen.
    if (day && day !== record.DateTo) takeDates(pickLastDate(day, screen.dates.value), false);
  }

  // Keeps base and session in agreement: W goes with days and hours, and a base of S needs another
  // session. Changing to S turns W into F but leaves a half that was already chosen; changing away
  // sets W again.
  function chooseBaseType(base: BaseType): void {
    record.BaseType = base;
    if (base !== 'S') record.SessionType = 'W';
    else if (record.SessionType === 'W') record.SessionType = 'F';
  }

  /** Lookups also replace a plain code by its record, which is no new choice. */
  function chooseType(value: string | null | undefined): void {
    // Compared before LVType is written, because type is computed from that field and would
    // afterwards always be equal.
    const isSame = acGetCode(value) === type.value;
    record.LVType = value ?? '';
    if (isSame || isExisting) return;
    // Demands, reasons and reference date belonged to the former type. They are cleared at once
    // and do not wait for the new rules.
    Object.assign(record, noDemands, { LVReason: '', LVSubReason: '', RefDate: '' });
    // A default end is asked for only where the leave has a single day, so a range the user has
    // set survives a change of type. A reason's date still awaited is dropped along with the
    // reason.
    awaited.value = { endDate: record.DateFrom === record.DateTo, typeDate: true, reasonDate: false };
  }

  function chooseReason(value: string | null | undefined): void {
    // The second comparison covers a record that arrives for the plain code already held. It must
    // be made before the field is overwritten.
    const isSame = (value ?? '') === record.LVReason || acGetCode(value) === record.LVReason;
    record.LVReason = value ?? '';
    if (!isSame && !isExisting) awaited.value.reasonDate = true;
  }

  const isLocked = computed(() => slide.disableControl.value || screen.context.value.cantRequest || screen.disableContent.value);
  // An existing request keeps its type and dates. Its attachment does not depend on isExisting,
  // and its remark opens again at the statuses A and QR unless the form is locked.
  const isReadonly = computed(() => ({
    request: screen.isModeGet || screen.disableContent.value || isExisting,
    type: isLocked.value || isExisting,
    // Who asks to cancel an approved leave may say why.
    remark: isLocked.value || (isExisting && !['A', 'QR'].includes(record.LVStatus)),
    attachment: screen.disableContent.value || screen.isESSApproval || slide.disableSave.value || screen.context.value.cantRequest,
  }));

  function requiredItems(): RequiredItem[] {
    const { type: isTypeReadonly, remark, attachment } = isReadonly.value;
    // Gives a list of one or none, so that the spreads below drop what is not required. The last
    // parameter hides the outer isReadonly and falls back to the state of the type field.
    const item = (isRequired: unknown, label: string, value: unknown, isReadonly = isTypeReadonly) => (isRequired ? [{ label, value, isReadonly }] : []);
    const isByHour = record.BaseType === 'H';
    // On a flexible shift TimeTo holds the number of hours and goes by the label LeaveHour, and no
    // start time is asked for. On other shifts both times are required.
    const isFlexible = screen.context.value.isFlexibleShift;
    return [
      ...item(true, resourceText('Employee'), screen.empID.value, false),
      ...item(true, resourceText('LeaveType'), record.LVType),
      ...item(record.IsRequireRefDate, record.RefDateDesc, record.RefDate, isTypeReadonly || record.ReadonlyRefDate),
      ...item(record.IsRequireReason, resourceText('Reason'), record.LVReason),
      ...item(true, resourceText('EffectiveDateFrom'), record.DateFrom, isReadonly.value.request),
      ...item(isByHour && isFlexible, resourceText('LeaveHour'), record.TimeTo),
      ...item(isByHour && !isFlexible, resourceText('TimeFrom'), record.TimeFrom),
      ...item(isByHour && !isFlexible, resourceText('TimeTo'), record.TimeTo),
      ...item(record.IsRequireRemark, resourceText('Remark'), record.LVRemark, remark),
      ...item(record.IsRequireDocument, resourceText('DocumentAttach'), record.LVAttachmentID, attachment),
      ...item(record.LVDeclaration, resourceText('Declaration'), record.Declaration),
    ];
  }

  /** Without these there is nothing to count. */
  const countedItems = (): RequiredItem[] => {
    const needsTime = record.BaseType === 'H';
    const isFlexible = screen.context.value.isFlexibleShift;
    return [
      { label: resourceText('LeaveType'), value: record.LVType },
      { label: resourceText('EffectiveDateFrom'), value: record.DateFrom },
      { label: resourceText('TimeFrom'), value: record.TimeFrom, isReadonly: !needsTime || isFlexible },
      { label: resourceText(isFlexible ? 'LeaveHour' : 'TimeTo'), value: record.TimeTo, isReadonly: !needsTime },
    ];
  };

  /** Why nothing can be submitted yet; empty once it can be, or while the back office counts. */
  const obstacle = computed(() => {
    // The order sets which reason is shown: a ban on requests first, then the first missing entry,
    // then a count that came back empty. Once a count is ready, an empty LeaveUnit means there was
    // nothing to count.
    if (screen.context.value.cantRequest) return resourceText('CantRequestLeave');
    const missing = findMissing(countedItems());
    if (missing) return missingText(missing.label);
    return unit.state.value === 'ready' && !record.LeaveUnit ? nothingToCount() : '';
  });

  return {
    leave: record,
    isReadonly,
    sessions,
    dataBaseType,
    hasReason,
    isMultiReason,
    hasSubReason,
    obstacle,
    isCounting: computed(() => [rules, endDate, unit].some(({ state }) => state.value === 'loading')),
    /** What the unit waits for in vain, to be asked again. */
    failedLoad: computed(() => [rules, unit].find(({ state }) => state.value === 'failed')),
    hasUnit: computed(() => record.LeaveUnit !== ''),
    requiredItems,
    chooseType,
    chooseReason,
    chooseBaseType,
    chooseDates,
    chooseLastDate,
  };
}

export type LeaveForm = ReturnType<typeof useLeaveForm>;
