import { computed, ref, shallowRef } from 'vue';
import { today } from '@/controls/dates/days';
import { RequestFailure, post } from '@/core/office/backOffice';
import { answerOrNull } from '@/core/office/missing';
import { useLoad, type Load } from '@/core/office/loads';
import { keptForBack } from '@/core/screens/navigation';
import type { StateParams } from '@/core/screens/states';
import { acGetCode } from '@/core/values/lookupValues';
import type { MessageList } from '@/core/values/outcome';
import { resourceText } from '@/texts';
import { useCommands } from '../commands';
import { useFollowUp } from '../followUp';
import type { ESSRequestParams } from '../handOver';
import { menuTitle } from '../menuRights';
import type { Shown } from '../shown';
import { statedOutcomeOf } from '../statedOutcome';
import { loadRequestConfig, noConfiguration } from './configuration';
import { dayContext, noContext, type CalendarMonthReply } from './dayContext';
import { isAbsence, pathsOf, type AttendanceKind } from './kind';
import { readOpening } from './opening';
import { isProcessing } from './standing';

export type AttendanceScreen = ReturnType<typeof useAttendanceScreen>;

/** What every attendance request begins with: who asks, for which days, and what the back office says of both. */
export function useAttendanceScreen(kind: AttendanceKind, params: StateParams) {
  const opening = readOpening(kind, params);
  const paths = pathsOf(kind, opening.subScreenCode);
  /** Sent with the loads of one visit, to tell them from those of the next. */
  const openedAt = String(new Date());

  /** A lookup's value, or a plain id. */
  const accEmpID = keptForBack('employee', () => ref<string | null>(opening.employeeId));
  const empID = computed(() => acGetCode(accEmpID.value));
  /** The days of the request that the screen was opened for. Other requests on the same day have dates of their own. */
  const dates = shallowRef(opening.dates);

  const configured = useLoad(
    () => (opening.metadata ? null : {}),
    (_, signal) => loadRequestConfig(paths.configuration, signal),
  );
  const configuration = computed(() => opening.metadata ?? configured.data.value ?? noConfiguration);

  const asksForDays = computed(() => {
    const { DateFrom, DateTo } = dates.value;
    return !!empID.value && (!kind.asksForOneDay || (!!DateFrom && DateFrom === DateTo));
  });
  const days = useFollowUp(
    () => (asksForDays.value ? { EmployeeID: empID.value, picked: dates.value.MultiDates } : null),
    async ({ EmployeeID, picked }, signal) => {
      const { DateFrom, DateTo } = dates.value;
      const effectiveDateFrom = DateFrom || today();
      const fields = { EmployeeID, effectiveDateFrom, effectiveDateTo: DateTo || effectiveDateFrom };
      const reply = await post<CalendarMonthReply | null>(paths.days, fields, { signal });
      return dayContext(reply ?? {}, picked, kind.mode);
    },
  );
  const areDaysKnown = computed(() => days.state.value !== 'loading');
  const context = computed(() => days.data.value ?? noContext);

  const { disableContent, errorData, run, decide, review } = useCommands({
    confirmText: isAbsence(kind.mode) ? undefined : resourceText('Confirm'),
  });
  disableContent.value ||= opening.disabled;

  return {
    ...opening,
    dates,
    paths,
    openedAt,
    accEmpID,
    empID,
    configuration,
    configured,
    isConfigured: computed(() => !!opening.metadata || configured.state.value === 'ready'),
    context,
    days,
    asksForDays,
    areDaysKnown,
    isProcessing: computed(() => isProcessing(context.value)),
    title: menuTitle(opening.subScreenCode),
    disableContent,
    errorData,

    /** Posts the owner's command with the record's text; `shown` is the sent request that it is about. */
    send: (saction: string, data: string, shown: Shown) =>
      run(
        async isConfirmed => {
          const fields = { saction, data, confirm: isConfirmed ? '1' : '0', tk: configuration.value.token };
          const reply = await answerOrNull(post<MessageList | null>(paths.command, fields));
          // A reply that states no outcome is like a lost one: the command may have arrived or not.
          if (!statedOutcomeOf(reply)) throw new RequestFailure('transport');
          return reply;
        },
        { ...shown, read: reply => statedOutcomeOf(reply)!, danger: ['CNL', 'APY2'].includes(saction) },
      ),

    /** On an approver's screen: the load of the request that he decides on, and its status. */
    review: (loaded: Load<unknown>, standing: () => string) => opening.isESSApproval && review(loaded, standing),
    decide: (command: string) => decide(command, (params.params as Partial<ESSRequestParams> | undefined)?.$callback),
  };
}
