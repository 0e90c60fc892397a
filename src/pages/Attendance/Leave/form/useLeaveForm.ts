import { computed, ref, watch, watchEffect, type WatchOptions } from 'vue';
import { readDays, writeDays } from '@/controls/dates/dateValue';
import { dayAfter, readDay, today } from '@/controls/dates/days';
import { post } from '@/core/office/backOffice';
import { acGetCode, acGetExtra1, codeOf, objValueData } from '@/core/values/lookupValues';
import { flagOf, numberOf, textOf, type Sent } from '@/core/values/replies';
import { resourceText } from '@/texts';
import { wording } from '@/texts/wording';
import { pickDates, pickLastDate, type RequestDates } from '@/requests/attendance/dates';
import { noContext } from '@/requests/attendance/dayContext';
import { dataText } from '@/requests/attendance/record';
import { useLostAnswers } from '@/requests/attendance/lostAnswers';
import { offers } from '@/requests/attendance/standing';
import type { AttendanceSlide } from '@/requests/attendance/useAttendanceRequest';
import type { AttendanceScreen } from '@/requests/attendance/useAttendanceScreen';
import { useFollowUp } from '@/requests/followUp';
import { findMissing, missingText } from '@/requests/requiredItems';
import { countedItems, requiredItems, type LeaveLocks } from './leaveItems';
import { emptyLeave, noDemands, type BaseType, type LeaveRecord } from './leaveRecord';
import { asMoment, ask, dayFirst, first, proposedDate, readTypeRules, searchesOf, type Row } from './leaveLookups';
import { useLeaveFacts } from './useLeaveFacts';

type UnitReply = Sent<{ UnitDetail: string; Unit: number; DetailData: unknown }>;

/** What the back office says when there is no unit. */
const noUnit = 999999;

const nothingToCount = () =>
  wording({
    en: 'There is no working time in this period.',
    th: 'ไม่มีเวลาทำงานในช่วงที่เลือก',
    ms: 'Tiada waktu bekerja dalam tempoh ini.',
    my: 'ဤကာလတွင် အလုပ်ချိန် မရှိပါ။',
  });

/** The record changes at once with a reply, or code that runs in between would read the old record beside it. */
const atOnce = { flush: 'sync' } satisfies WatchOptions;

export const dayBeside = (day: string, step: 1 | -1) => (day ? dayAfter(day, step) : '');

/** The form of a leave or of off-site work: what the user's choices bring along, and what they come to. */
export function useLeaveForm(slide: AttendanceSlide, screen: AttendanceScreen) {
  const { isExisting, loaded } = slide;
  const isLeave = slide.kind.mode === 'LV';
  const { empID, context, disableContent } = screen;
  const record = Object.assign(slide.record, { ...emptyLeave, ...slide.record }) as LeaveRecord;
  const type = computed(() => acGetCode(record.LVType));
  const reason = computed(() => acGetCode(record.LVReason));
  const date = screen.openedAt;

  /**
   * `TimeTo` is the end of a span in one time field, and the length of the leave in the other. So the times are cleared
   * when the field changes.
   */
  const clearTimes = () => Object.assign(record, { TimeFrom: '', TimeTo: '' });
  /** With flexible hours a leave has no span but a length. While other days load, the field stays as it is. */
  const isFlexible = ref(false);
  watch(
    context,
    days => {
      if (days === noContext || days.isFlexibleShift === isFlexible.value) return;
      isFlexible.value = days.isFlexibleShift;
      if (!isExisting) clearTimes();
    },
    { ...atOnce, immediate: true },
  );

  /** Defaults that the user's last choice has asked for. Once they have come, they are the user's to change. */
  const awaited = ref({ endDate: false, typeDate: false, reasonDate: false });
  /** What the back office has proposed last, to be told from what the user has entered since. */
  const proposed = { lastDay: '', reasonsDate: '' };
  /** The reference date before the chosen reason proposed another. It comes back with the next reason. */
  let formerDate = '';

  const endDate = useFollowUp(
    () =>
      awaited.value.endDate && empID.value && type.value && record.DateFrom
        ? { EmpCode: empID.value, EffDate: dayFirst(record.DateFrom), LeaveCode: type.value, date }
        : null,
    async (fields, signal) => ({
      last: readDay(first(await ask('acLeaveDefaultEndDate.ashx', fields, signal), 'Desc')),
    }),
    found => {
      if (!found) return;
      awaited.value.endDate = false;
      // An end before the first day, such as 01/01/1900, stands for none.
      proposed.lastDay = found.last > record.DateFrom ? found.last : record.DateFrom;
      screen.dates.value = pickLastDate(proposed.lastDay, screen.dates.value);
    },
  );

  const rules = useFollowUp(
    () =>
      empID.value && type.value
        ? {
            MSC: screen.screenCode,
            date,
            LeaveType: type.value,
            EmpID: empID.value,
            EffDateFrom: asMoment(record.DateFrom),
            EffDateTo: asMoment(record.DateTo),
          }
        : null,
    async (fields, signal) => readTypeRules(await ask<Row[][]>('acEvenDependLeave.ashx', fields, signal)),
    found => {
      if (!found) return;
      Object.assign(record, found.demands);
      // Off-site work knows only half hours.
      if (!isLeave && record.MinutesLimited) record.MinutesLimited = '30';
      const [preferred] = found.bases;
      // What has been sent stays as it was, whatever the type allows by now.
      if (!isExisting && preferred && !found.bases.includes(record.BaseType as BaseType)) chooseBaseType(preferred);
      if (awaited.value.typeDate) record.RefDate = found.referenceDate;
      awaited.value.typeDate = false;
    },
  );

  const reasonDate = useFollowUp(
    () => {
      if (!awaited.value.reasonDate || rules.state.value !== 'ready' || !reason.value) return null;
      const from = record.DateFrom || today();
      const days = { EffDateFrom: asMoment(from), EffDateTo: asMoment(record.DateTo || from) };
      return {
        LeaveType: type.value,
        EmpID: empID.value,
        date,
        ...days,
        ReasonType: reason.value,
        RefDate: acGetExtra1(record.LVReason),
      };
    },
    async (fields, signal) => ({
      day: proposedDate(first((await ask<Row[][]>('acEvenDependReason.ashx', fields, signal))?.[0], 'DateData')),
    }),
    found => {
      if (!found) return;
      awaited.value.reasonDate = false;
      if (!found.day) return;
      formerDate = record.RefDate;
      record.RefDate = proposed.reasonsDate = found.day;
    },
  );

  const facts = useLeaveFacts(record, screen);
  /** Only a new request needs these answers: one that has been sent holds what followed from them. */
  const lost = useLostAnswers({
    needed: isExisting ? [] : [screen.days, endDate, reasonDate, facts.schedule, facts.subReasons],
    others: () => (isExisting ? [] : [loaded, rules, unit, facts.person, facts.information, facts.reasons]),
    isOver: () => disableContent.value,
  });

  /** Counted last: what a type or day brings along may change what there is to count. */
  const unit = useFollowUp(
    () => {
      const { MultiDates, DateFrom, DateTo, TimeFrom, TimeTo, AssignDayOffDates, SessionType, BaseType } = record;
      const canCount =
        !isExisting &&
        !lost.missing.value.length &&
        loaded.state.value === 'ready' &&
        rules.state.value === 'ready' &&
        endDate.state.value !== 'loading' &&
        DateFrom &&
        BaseType;
      return canCount
        ? [
            empID.value,
            type.value,
            MultiDates,
            DateFrom,
            DateTo,
            TimeFrom,
            TimeTo,
            AssignDayOffDates,
            SessionType,
            BaseType,
          ]
        : null;
    },
    (_, signal) => {
      const fields = {
        MSC: screen.screenCode,
        saction: 'getunit',
        data: dataText(slide.posted()),
        tk: screen.configuration.value.token,
      };
      return post<UnitReply>(screen.paths.request, fields, { signal });
    },
    counted => {
      const { UnitDetail, Unit, DetailData } = counted ?? {};
      const isNone = numberOf(Unit) === noUnit;
      Object.assign(record, {
        LeaveUnit: isNone ? '' : textOf(UnitDetail),
        LVUnit: isNone ? '' : (Unit ?? ''),
        DetailData: DetailData ?? '',
      });
    },
  );

  // A request that was sent may also come back with the code for "no unit".
  watch(
    () => record.LVUnit,
    amount => numberOf(amount) === noUnit && (record.LVUnit = ''),
    atOnce,
  );

  watchEffect(() => {
    const { TerminatedDate, DateFrom, DateTo, hasRequiredDocPolicy, requiredDocLimitDate, LVUnit } = record;
    const lastDay = readDay(TerminatedDate);
    record.HideMsgTerminated = lastDay > DateFrom || lastDay > DateTo;
    record.IsRequireDocument = flagOf(hasRequiredDocPolicy) && Number(LVUnit) >= Number(requiredDocLimitDate);
  }, atOnce);

  /** Lookups also replace a plain code by its record, which is no new choice. */
  function chooseType(value: string | null | undefined): void {
    const isSame = acGetCode(value) === type.value;
    record.LVType = value ?? '';
    if (isSame || isExisting) return;
    Object.assign(record, noDemands, { LVReason: '', LVSubReason: '', RefDate: '' });
    proposed.reasonsDate = '';
    // Off-site work has no field for the last day: the one in the record was proposed for the former type.
    if (!isLeave) takeDates(pickDates(record.MultiDates), false);
    awaited.value = { endDate: record.DateFrom === record.DateTo, typeDate: true, reasonDate: false };
  }

  function chooseReason(value: string | null | undefined): void {
    const isSame = (value ?? '') === record.LVReason || codeOf(value) === textOf(record.LVReason);
    const hasOtherDetails = codeOf(value) !== textOf(reason.value);
    record.LVReason = value ?? '';
    if (isSame || isExisting) return;
    if (hasOtherDetails) record.LVSubReason = '';
    if (proposed.reasonsDate && record.RefDate === proposed.reasonsDate) record.RefDate = formerDate;
    proposed.reasonsDate = '';
    awaited.value.reasonDate = true;
  }

  /** The user's own date stands, whatever is still proposed. */
  function chooseReferenceDate(day: string | null | undefined): void {
    record.RefDate = day ?? '';
    proposed.reasonsDate = '';
    Object.assign(awaited.value, { typeDate: false, reasonDate: false });
  }

  /** Some companies have codes of their own for the halves of a day, which may come after the type's rules. */
  function settleSession(): void {
    const codes = facts.sessions.value.map(({ code }) => textOf(code));
    if (record.BaseType !== 'S') record.SessionType = 'W';
    else if (!codes.includes(record.SessionType)) record.SessionType = codes.includes('F') ? 'F' : (codes[0] ?? 'F');
  }

  function chooseBaseType(base: BaseType): void {
    if (base !== record.BaseType) clearTimes();
    record.BaseType = base;
    settleSession();
  }

  function takeDates(dates: RequestDates, asksEndDate: boolean): void {
    // Days off can only be assigned between the first and the last day.
    const isBetween = (day: string) => day > dates.DateFrom && day < dates.DateTo;
    record.AssignDayOffDates = writeDays(readDays(record.AssignDayOffDates).filter(isBetween));
    awaited.value.endDate = asksEndDate;
    screen.dates.value = dates;
  }

  function chooseDates(picked: string | null | undefined): void {
    // Only a leave has a field for its last day, which a new first day leaves alone.
    const dates = pickDates(picked ?? '', isLeave ? screen.dates.value : undefined);
    if (dates.MultiDates !== record.MultiDates) takeDates(dates, dates.DateFrom === dates.DateTo);
  }

  function chooseLastDate(day: string | null | undefined): void {
    if (day) takeDates(pickLastDate(day, screen.dates.value), day < record.DateFrom);
  }

  const isReadonly = computed((): LeaveLocks => {
    const { cantRequest } = context.value;
    const isLocked = slide.disableControl.value || cantRequest || disableContent.value;
    return {
      request: screen.isModeGet || disableContent.value || isExisting,
      type: isLocked || isExisting,
      reason: isLocked || isExisting || (facts.reasons.state.value === 'ready' && !facts.hasReason.value),
      // Who asks to cancel an approved leave may say why.
      remark: isLocked || (isExisting && !offers(slide.kind, slide.standing.value, 'CNL')),
      attachment: disableContent.value || !offers(slide.kind, slide.standing.value, 'SAVE', 'SUB'),
    };
  });

  const leaveCase = () => ({
    employeeId: empID.value,
    typeLabel: slide.kind.typeLabel?.() ?? resourceText('LeaveType'),
    isFlexible: isFlexible.value,
  });

  /** Why nothing can be submitted yet; empty once it can be, or while the back office counts. */
  const obstacle = computed(() => {
    if (context.value.cantRequest) return resourceText('CantRequestLeave');
    const missing = findMissing(countedItems(record, leaveCase()));
    if (missing) return missingText(missing.label);
    return unit.state.value === 'ready' && !record.LeaveUnit ? nothingToCount() : '';
  });

  // A sent record holds the balance and the type's rules as they were on the day that it was sent. When it is loaded
  // again it brings those back, so both are asked for anew.
  watch(
    loaded.data,
    (found, before) => {
      if (found && before) for (const load of [rules, facts.information]) void load.reload();
    },
    atOnce,
  );

  // What is left of the leave is less once it has been asked for.
  watch(disableContent, isTaken => isTaken && void facts.information.reload(), atOnce);

  /** Crews that trade their days off say which ones lie between the first and the last day. */
  const canAssignDaysOff = computed(
    () =>
      !record.IsMultiDate &&
      record.PatternRotationTypeDateFrom === 'OSR' &&
      dayBeside(record.DateFrom, 1) < record.DateTo,
  );
  if (!isExisting) {
    watch(facts.sessions, settleSession, atOnce);
    watch(canAssignDaysOff, can => can || (record.AssignDayOffDates = ''), atOnce);
    // The reasons for a day off in lieu are the days that this employee has worked for it.
    watch(empID, () => facts.isMultiReason.value && chooseReason(''), atOnce);
    // The reference date, also one that the user has entered, is the former employee's. The next one's is asked for.
    watch(
      empID,
      () => {
        const hasOwnEnd = record.IsMultiDate || record.DateTo !== proposed.lastDay;
        record.RefDate = proposed.reasonsDate = '';
        awaited.value = { endDate: awaited.value.endDate || !hasOwnEnd, typeDate: true, reasonDate: true };
      },
      atOnce,
    );
    // The tick under the declaration holds for one employee, and for the text that he has read.
    watch([() => record.LVDeclaration, empID], () => (record.Declaration = false), atOnce);
  }

  return {
    searches: computed(() => searchesOf(record, empID.value, screen.screenCode, isLeave)),
    canAssignDaysOff,
    leave: record,
    ...facts,
    dataBaseType: computed(() => {
      const texts = { D: 'aDay', H: 'aHour', S: 'Session' } as const;
      return (rules.data.value?.bases ?? []).map(base => objValueData(base, resourceText(texts[base])));
    }),
    isFlexible,
    isReadonly,
    obstacle,
    isCounting: computed(() => {
      const awaitsRecord = !!type.value && (!screen.areDaysKnown.value || loaded.state.value === 'loading');
      return (
        awaitsRecord || lost.isAsking.value || [rules, endDate, unit].some(({ state }) => state.value === 'loading')
      );
    }),
    /** Without these nothing can be submitted: they are to be asked for again. */
    failedLoads: computed(() =>
      [loaded, rules, facts.reasons, unit, ...lost.missing.value].filter(({ state }) => state.value === 'failed'),
    ),
    isAskingAgain: lost.isAsking,
    isUnchecked: computed(() => lost.isUnchecked.value && !disableContent.value),
    tryAgain: lost.tryAgain,
    hasUnit: computed(() => record.LeaveUnit !== ''),
    requiredItems: (command?: string) => requiredItems(record, leaveCase(), isReadonly.value, command),
    chooseType,
    chooseReason,
    chooseReferenceDate,
    chooseBaseType,
    chooseDates,
    chooseLastDate,
  };
}

export type LeaveForm = AttendanceSlide & ReturnType<typeof useLeaveForm>;
