import { computed, ref, shallowRef, watch, type Ref } from 'vue';
import { AppRoot } from '@/AppRoot';
import { post } from '@/core/office/backOffice';
import { missingIn } from '@/core/office/missing';
import type { StateParams } from '@/core/screens/states';
import { withoutNulls } from '@/core/values/records';
import { flagOf, listOf, textOf } from '@/core/values/replies';
import { hasProp } from '@/core/values/values';
import { defaultReason } from '@/requests/attendance/configuration';
import type { RequestDates } from '@/requests/attendance/dates';
import type { AttendanceKind } from '@/requests/attendance/kind';
import { enteredText, useNotes } from '@/requests/attendance/notes';
import { dataText } from '@/requests/attendance/record';
import { isProcessing } from '@/requests/attendance/standing';
import { useAttendanceScreen } from '@/requests/attendance/useAttendanceScreen';
import { approvalButtons, isDecision } from '@/requests/buttons';
import type { OpenRecord } from '@/requests/fields/descriptor';
import { useFollowUp } from '@/requests/followUp';
import { useRequiredCheck, type RequiredItem } from '@/requests/requiredItems';
import { resourceText } from '@/texts';
import { isLocked, ownerButtons, type DayStanding } from './standing';

export interface DayRequestKind extends Pick<AttendanceKind, 'mode' | 'subScreenCode'> {
  /** Its fields begin with these letters too. */
  rights: 'XCH' | 'PDO';
  /** The record of a get as the form holds it; of an empty one, the fields of a new request. */
  read(found: OpenRecord): OpenRecord;
  /** The fields that do not depend on the day. */
  notes: readonly string[];
  /** A day may hold a colleague's request, which is then shown under that name. */
  showsOthers?: boolean;
}

export type DayRequest = ReturnType<typeof useDayRequest>;

/** The road of a shift exchange and of a planned day off: a day holds one request, whose record replaces the form's. */
export function useDayRequest(kind: DayRequestKind, params: StateParams) {
  const screen = useAttendanceScreen(
    { ...kind, screenCode: 'ETMH000001', loadsConfiguration: true, asksForOneDay: true },
    params,
  );
  const { configuration, configured, context, dates, empID, isModeGet, disableContent } = screen;
  const [statusField, editorField, reasonField] = ['Status', 'IsEditor', 'Reason'].map(name => kind.rights + name);

  /** A record that the back office has not supplied says by itself what it is. */
  const unsupplied = () => ({ Mode: kind.mode, CM01_CompanyCode: AppRoot.CompanyCode });

  function formOf(found: OpenRecord): OpenRecord {
    const record = { ...(hasProp(found) ? found : unsupplied()), ...kind.read(found) };
    const reason = !found.TransID && defaultReason(configuration.value);
    return reason ? { ...record, [reasonField!]: reason } : record;
  }

  const model: Ref<OpenRecord> = ref({});
  const enteredIn = (record: OpenRecord) => Object.keys(kind.read({})).map(name => enteredText(record[name]));
  /** What stood in the form before the user has changed anything. */
  const begun = shallowRef<string[]>([]);
  const { keep, notesFor } = useNotes(() => kind.notes, empID);
  /** Begins with the record of a get, or a new request. */
  function begin(found: OpenRecord = {}): void {
    keep(model.value);
    const record = formOf(found);
    model.value = { ...record, ...notesFor(record) };
    begun.value = enteredIn(model.value);
  }
  begin();
  watch(configured.data, () => begin(), { once: true, flush: 'sync' });

  /** Counts the user's choices of days: one that leads back to the day asked for last still loads it. */
  const choices = ref(0);
  const fetched = useFollowUp(
    () =>
      screen.isConfigured.value && screen.areDaysKnown.value && screen.asksForDays.value
        ? { EmployeeID: empID.value, SelectedDate: dates.value.DateFrom, choice: choices.value }
        : null,
    async ({ EmployeeID, SelectedDate }, signal) => {
      const fields = { saction: 'get', EmployeeID, SelectedDate, TransID: screen.transId };
      const reply = await post<OpenRecord[] | null>(screen.paths.request, fields, { signal });
      const [found] = listOf(reply);
      if (screen.transId && !found) throw missingIn(reply);
      return found ?? {};
    },
    found => {
      // Another day is on its way, and the former one's request is not its own.
      if (found || screen.asksForDays.value) begin(found);
    },
  );
  screen.review(fetched, () => standing.value.status);
  watch(empID, () => begin(), { flush: 'sync' });

  const ownerId = computed(
    () => (kind.showsOthers && !!model.value.TransID && textOf(model.value.EmployeeID)) || empID.value,
  );
  const isOthers = computed(() => ownerId.value !== empID.value);

  const standing = computed((): DayStanding => ({
    status: textOf(model.value[statusField!]),
    isEditor: flagOf(model.value[editorField!]),
    right: configuration.value.accessRight[kind.rights] ?? {},
    processingStatus: textOf(model.value.processingStatus) || context.value.processingStatus,
    isViewed: isModeGet || isOthers.value,
    hasChange: enteredIn(model.value).join('\n') !== begun.value.join('\n'),
  }));
  /** Whatever stands on a day, another one can be looked at. */
  const areDaysFixed = computed(() => isModeGet || disableContent.value);
  const isReadonly = computed(() => disableContent.value || isLocked(standing.value));

  const failedLoad = computed(() => [configured, fetched].find(({ state }) => state.value === 'failed'));
  /** The form holds what the back office has for the picked days, or they are such that it is not asked. */
  const isSettled = computed(
    () => screen.isConfigured.value && (!screen.asksForDays.value || fetched.state.value === 'ready'),
  );

  const { refuse, errorOf } = useRequiredCheck();

  return {
    ...screen,
    errorOf,
    family: kind.rights,
    model,
    begin,
    fetched,
    failedLoad,
    isSettled,
    ownerId,
    standing,
    areDaysFixed,
    isReadonly,
    /** There is a request to read, and nothing of it to change. */
    isSent: computed(() => isReadonly.value && (disableContent.value || !!model.value.TransID)),
    isProcessing: computed(() => isProcessing(standing.value)),
    ownerName: computed(() => textOf(model.value.EmployeeName) || screen.employeeName),

    buttons: computed(() => {
      if (disableContent.value || !isSettled.value) return [];
      return screen.isESSApproval ? approvalButtons() : ownerButtons(standing.value);
    }),

    chooseDays(picked: RequestDates): void {
      dates.value = picked;
      choices.value++;
    },

    /** Runs a button's command. The employee is asked for first, then `items`; `fields` go out in place of the form's. */
    async run(command: string, items: () => RequiredItem[], fields: object): Promise<void> {
      if (isDecision(command)) return screen.decide(command);
      // Submit loads nothing again: that would replace what was typed.
      const reload = command === 'SUB' ? undefined : fetched.reload;
      const shown = { reload, standing: () => standing.value.status };
      if (refuse(() => [{ label: resourceText('Employee'), value: ownerId.value }, ...items()])) return;
      const record = withoutNulls({ ...model.value, ...fields, EmployeeID: ownerId.value });
      await screen.send(command, dataText(record), shown);
    },
  };
}
