/*
 * Runs the screen on which a time entry is filed, changed, cancelled or decided on. Configuration
 * and days come first; then fetched loads the entry and hands it to useVersions, which keeps the
 * loaded version, the one on the summary and the draft of an open tab. Readonly state and buttons
 * are computed from the entry's standing, which includes whether it differs from the loaded
 * version. A tab must be opened before its draft is edited and then confirmed or dropped, and
 * submitting waits until the times have been counted.
 */
import { computed, onScopeDispose, ref, watch } from 'vue';
import { AppRoot } from '@/AppRoot';
import { post } from '@/core/office/backOffice';
import { missingIn } from '@/core/office/missing';
import { showSystemMessage } from '@/core/screens/dialogs';
import { offerBack } from '@/core/screens/navigation';
import type { StateParams } from '@/core/screens/states';
import { objValueData } from '@/core/values/lookupValues';
import { withoutNulls } from '@/core/values/records';
import { flagOf, listOf } from '@/core/values/replies';
import { defaultReason } from '@/requests/attendance/configuration';
import { pickDates } from '@/requests/attendance/dates';
import type { AttendanceKind } from '@/requests/attendance/kind';
import { useLostAnswers } from '@/requests/attendance/lostAnswers';
import { useNotes } from '@/requests/attendance/notes';
import { dataText } from '@/requests/attendance/record';
import { useAttendanceScreen } from '@/requests/attendance/useAttendanceScreen';
import { approvalButtons, isDecision } from '@/requests/buttons';
import { useFollowUp } from '@/requests/followUp';
import { builtInText, resourceText } from '@/texts';
import { entrySearches, loadOvertimeRequestTypes, namedShift } from './entry/lookups';
import { enteredText, listedDates, loadedEntry, preparedEntry, type Reply, type TimeEntry } from './entry/rules/record';
import * as rows from './entry/rules/rows';
import { entrySetup, textKeyOf, type EditionText, type Tab } from './entry/rules/setup';
import { agreeAsFiled, dropShiftChange, isMultiDayType } from './entry/rules/shiftChange';
import { hasCommands, isLocked, ownerButtons, type EntryStanding } from './entry/rules/standing';
import { entryProblem, tabProblem } from './entry/rules/validation';
import { useVersions } from './entry/useVersions';

const timeEntry: AttendanceKind = {
  mode: 'TE',
  rights: 'TE',
  screenCode: 'ESS0000H13',
  subScreenCode: 'EME0000005',
  rosterScreens: ['ETMH000002'],
  startsToday: true,
};

/** Paid, as days off, paid twice. */
const payCodes = ['P', 'CDO', 'DP'];

export type TimeEntryScreen = ReturnType<typeof CtrlTimeEntryRequest>;

/** A change of shift, adjusted times, overtime and allowances of some days, filed as one request. */
export function CtrlTimeEntryRequest(params: StateParams = {}) {
  const screen = useAttendanceScreen(timeEntry, params);
  const { configuration, context, dates, empID, isModeGet, isESSApproval, disableContent } = screen;
  const setup = computed(() => entrySetup(configuration.value, isESSApproval));
  const searches = entrySearches(screen.screenCode, () => context.value);
  // Both codes must match; the roster then takes its texts from the resources instead of the
  // built-in ones.
  const isRoster = screen.screenCode === 'ETMH000001' && screen.subScreenCode === 'ETMH000002';
  const text = (name: EditionText) =>
    (isRoster || name === 'ALLW' ? resourceText : builtInText)(textKeyOf(name, isRoster));

  const versions = useVersions();
  const { model, tempModel, sums, changeRows } = versions;
  /** The open tab; none on the summary. */
  const tab = ref<Tab>();

  // A request opened by its id does not wait for the facts of its days, whereas a new one does.
  const lost = useLostAnswers({
    needed: screen.transId ? [] : [screen.days],
    // A function, because fetched is declared further down and cannot be read yet when this object
    // is built.
    others: () => [screen.configured, fetched],
    // Once the form stands, days that come late would empty it.
    isOver: () => fetched.state.value === 'ready',
  });
  const areDaysKnown = computed(() => screen.areDaysKnown.value && !lost.missing.value.length);

  // There is nothing to load by until configuration, days, employee and a first date are all
  // there; a change of employee or dates makes a new query.
  const fetched = useFollowUp(
    () =>
      screen.isConfigured.value && areDaysKnown.value && empID.value && dates.value.DateFrom
        ? { EmployeeID: empID.value, picked: listedDates(dates.value.MultiDates) }
        : null,
    async ({ EmployeeID, picked }, signal) => {
      const asked = { EmployeeID, TransID: screen.transId, Date: screen.openedAt, SelectedDate: picked.DateFrom };
      const fields = { ...asked, saction: 'get', tk: configuration.value.token, ...screen.creator };
      const reply = await post<Reply[] | null>(screen.paths.request, fields, { signal });
      const [found] = listOf(reply);
      // An id must lead to a record, so an empty answer is an error here. Without an id it is no
      // error, and the entry is built from an empty reply.
      if (screen.transId && !found) throw missingIn(reply);
      const entry = loadedEntry(found ?? {}, picked, EmployeeID);
      entry.TEDeviationShift = await namedShift(entry.TEDeviationShift, searches.shifts(entry), signal);
      // Done before the entry becomes the loaded version, so that what is filled in here does not
      // count as a change by the user.
      agreeAsFiled(entry, context.value);
      // Applies to new entries where shift changes are allowed; an empty default leaves the reason
      // that was loaded.
      if (!entry.TransID && setup.value.access.CSH)
        entry.TECSHReason = defaultReason(configuration.value) || entry.TECSHReason;
      return { entry, isFound: !!found };
    },
    (found, before) => {
      // The notes are taken from the old entry now, because versions.start below replaces it.
      keep(tempModel.value);
      // Loaded again after a lost answer: what the user has entered stays.
      if (found && before && modelHasChange.value) {
        // Just id, status and editor flag come from the new answer. The return also skips the
        // reset below, so an open tab stays open.
        const { TransID, TEStatus, TEIsEditor } = found.entry;
        return versions.amend(entry => Object.assign(entry, { TransID, TEStatus, TEIsEditor }));
      }
      tab.value = undefined;
      versions.start(found?.entry);
      // Added after start, so that notes brought from another day differ from the loaded version
      // and SUB is offered.
      if (found) Object.assign(tempModel.value!, notesFor(found.entry));
    },
  );
  screen.review(fetched, () => standing.value.status);

  const modelHasChange = computed(() => {
    const allowances = [...setup.value.amounts, ...setup.value.checks].map(({ name }) => name);
    const [before, now] = [versions.loaded.value, tempModel.value];
    return !!before && !!now && enteredText(before, allowances) !== enteredText(now, allowances);
  });

  const { keep, notesFor } = useNotes(
    // On a day whose shift is fixed, nothing but the file can be entered.
    ({ CSHCantChangeShift }) => [
      'TEAttachmentID',
      ...(flagOf(CSHCantChangeShift) ? [] : ['TERemark', 'TECSHReason', 'TECCList']),
    ],
    empID,
  );

  /** The days of the entry, which for a filed one may be more than were picked. */
  const shownDates = computed(() => tempModel.value ?? dates.value);

  // Follows the days of the entry once it is loaded: if one day was picked but the filed request
  // runs to the next, the types are asked for both.
  const payTypes = useFollowUp(() => {
    const { DateFrom: from, DateTo: to } = shownDates.value;
    return empID.value && from ? { employeeId: empID.value, from, to, MSC: screen.screenCode } : null;
  }, loadOvertimeRequestTypes);

  /**
   * Whether a request keeps its pay type: it does when it is only looked at, when the type is still offered, and until
   * the offer has been loaded.
   */
  const isPayTypeKept = (code: string) => isModeGet || !payTypes.data.value || payTypes.data.value.includes(code);
  // The order is that of payCodes, not of the answer: an offer of DP and P is listed as P, DP. The
  // filed type stays listed even when it is not offered, and a code without a label in the setup
  // drops out.
  const dataOTPayType = computed(() =>
    payCodes
      .filter(code => payTypes.data.value?.includes(code) || code === versions.loaded.value?.TEOTPayType)
      .flatMap(code => setup.value.payTypes.find(({ value }) => value === code) ?? []),
  );
  // Offer and entry may arrive in either order, so both are watched.
  watch([payTypes.data, fetched.data], () =>
    versions.amend(entry => {
      // N means no overtime type and is not among payCodes, so it is left alone.
      if (payCodes.includes(entry.TEOTPayType) && !isPayTypeKept(entry.TEOTPayType)) entry.TEOTPayType = 'N';
    }),
  );

  const dataChangeType = computed(() =>
    setup.value.changeTypes.filter(({ value }) => value !== 'SCH' || !isMultiDayType(context.value)),
  );
  const dataAdjustmentType = computed(() =>
    (['MA', 'AT'] as const)
      .filter(type => type === 'MA' || !context.value.isFlexibleShift)
      .map(type => objValueData(type, text(type))),
  );

  const standing = computed((): EntryStanding => ({
    status: tempModel.value?.TEStatus ?? '',
    isEditor: flagOf(tempModel.value?.TEIsEditor),
    processingStatus: context.value.processingStatus,
    hasChange: modelHasChange.value,
  }));
  // Before the load has finished, and when it found no record, isFound is not true and nothing can
  // be edited.
  const isReadonly = computed(
    () =>
      disableContent.value || isESSApproval || !fetched.data.value?.isFound || isLocked(standing.value, setup.value),
  );

  // The first failure in this order is the one to report: the entry cannot load without the
  // configuration. While lost days are being asked for again, their old failure is hidden.
  const failedLoad = computed(() =>
    [screen.configured, ...(lost.isAsking.value ? [] : lost.missing.value), fetched].find(
      ({ state }) => state.value === 'failed',
    ),
  );
  const isCounted = computed(() => !sums.TEAWTime.isPending.value && !sums.TEOTTime.isPending.value);
  const hasFooter = computed(() => isModeGet || !!failedLoad.value || hasCommands(standing.value));
  // There are no commands before the entry is ready. An owner's buttons also depend on the count,
  // because SUB has to wait for it.
  const buttons = computed(() => {
    if (disableContent.value || fetched.state.value !== 'ready' || !hasFooter.value) return [];
    return isESSApproval ? approvalButtons() : ownerButtons(standing.value, setup.value, isCounted.value);
  });

  // Built anew for each check, so that a check sees the current setup and days.
  const demands = () => ({ setup: setup.value, days: context.value, newShift: text('newShift') });
  // An empty text means no problem; otherwise the message is shown without waiting for it to be
  // closed, and the caller has to stop.
  function refuses(problem: string): boolean {
    if (problem) void showSystemMessage('E', problem);
    return !!problem;
  }

  const listOfTab = (): rows.RowList | undefined =>
    tab.value === 'EDT' ? 'TEAWTime' : tab.value === 'OT' ? 'TEOTTime' : undefined;
  // A tab without rows, such as CSH, has no count to wait for.
  const canConfirm = computed(() => {
    const list = listOfTab();
    return !list || !sums[list].isPending.value;
  });

  /** A tab in which nothing has been asked for yet opens with its first type, and with a row to fill. */
  function beginTab(): void {
    // Writes to the model, which is the draft while a tab is open, so Back undoes these defaults
    // too. Values already chosen are left as they are, which allows a second run.
    const [entry, list] = [model.value, listOfTab()];
    if (!entry || isReadonly.value) return;
    if (tab.value === 'CSH' && entry.TEChangeType === 'N') entry.TEChangeType = dataChangeType.value[0]?.value ?? 'N';
    if (tab.value === 'EDT' && entry.TEAdjustmentType === 'N') entry.TEAdjustmentType = 'MA';
    if (tab.value === 'OT' && entry.TEOTPayType === 'N') entry.TEOTPayType = dataOTPayType.value[0]?.value ?? 'N';
    if (list && !entry[list].length) rows.addRow(entry, list, setup.value.limits[list]);
  }
  // The pay types may arrive while the OT tab is open with N; this then fills in the first one.
  watch(dataOTPayType, beginTab);

  const settleUnits = () => versions.settleUnits(setup.value.isUnit60);

  let withdrawBack: (() => void) | undefined;
  onScopeDispose(() => withdrawBack?.());
  // Synchronous, so that the Back offer comes and goes in the same step as the tab. The earlier
  // offer is withdrawn first, and closing leaves none behind.
  watch(
    tab,
    open => {
      withdrawBack?.();
      withdrawBack = open && offerBack(() => closeTab(false));
    },
    { flush: 'sync' },
  );

  // Clearing the tab withdraws the Back offer before the draft is either taken over or dropped.
  function closeTab(isConfirmed: boolean): void {
    tab.value = undefined;
    versions.closeDraft(isConfirmed);
  }

  // Once the offer is known, each pay code gets a flag: an offer of P alone gives OTPayTypeP true
  // and the other two false. Before that no flags are added. The fields after the spread override
  // those of the entry.
  function posted(entry: TimeEntry): Reply {
    const offered = payTypes.data.value;
    return withoutNulls({
      ...entry,
      ...(offered && Object.fromEntries(payCodes.map(code => [`OTPayType${code}`, offered.includes(code)]))),
      Mode: timeEntry.mode,
      CM01_CompanyCode: AppRoot.CompanyCode,
      IsFlexibleShift: context.value.isFlexibleShift,
    });
  }

  return {
    ...screen,
    setup,
    searches,
    text,
    model,
    tempModel,
    modelHasChange,
    fetched,
    failedLoad,
    isUnchecked: lost.isUnchecked,
    tryAgain: lost.tryAgain,
    payTypes,
    sums,
    dataChangeType,
    dataAdjustmentType,
    dataOTPayType,
    isReadonly,
    hasFooter,
    buttons,
    tab,
    canConfirm,
    settleUnits,

    shownDates,
    chooseDate(day: string | null | undefined): void {
      // Choosing the day already shown does nothing, so it neither loads again nor loses what was
      // entered.
      if (day && day !== shownDates.value.MultiDates) dates.value = pickDates(day);
    },

    openTab(wanted: Tab): void {
      if (tab.value || !tempModel.value || !setup.value.access[wanted]) return;
      // The draft must exist before beginTab writes its defaults, or they would land in the entry
      // on the summary.
      versions.openDraft();
      tab.value = wanted;
      beginTab();
    },
    confirmTab(): void {
      if (!tab.value || !canConfirm.value) return;
      // Units are settled before the check, so that it judges the counted values. A refusal leaves
      // tab and draft open.
      settleUnits();
      if (refuses(tabProblem(tab.value, model.value!, demands()))) return;
      // Comes after the check and before the draft is taken over, so an adjustment left blank does
      // not turn into a change.
      rows.dropBlankAdjustment(model.value!);
      closeTab(true);
    },

    addRow: (list: rows.RowList) => changeRows(list, entry => rows.addRow(entry, list, setup.value.limits[list])),
    changeSpan: (list: rows.RowList, index: number, change: rows.SpanChange) =>
      changeRows(list, entry => rows.changeSpan(entry, list, index, change)),
    chooseAdjustment: (type: string) =>
      changeRows('TEAWTime', (entry, loaded) =>
        rows.changeAdjustment(entry, type, setup.value.limits.TEAWTime, loaded),
      ),

    /* When the user deletes a part's last row on the summary, its type goes too: the part then asks for nothing. */
    deleteTEAWTime: (index: number) =>
      changeRows('TEAWTime', (entry, loaded) => {
        if (rows.removeRow(entry, 'TEAWTime', index, loaded) && !tab.value) entry.TEAdjustmentType = 'N';
      }),
    deleteAllTEAWTime: () =>
      changeRows('TEAWTime', (entry, loaded) => {
        rows.removeAllAdjusted(entry, loaded);
        // Unlike the deletion of a single row, this resets the type in an open tab as well.
        entry.TEAdjustmentType = 'N';
      }),
    deleteTEOTTime: (index: number) =>
      changeRows('TEOTTime', (entry, loaded) => {
        if (rows.removeOvertime(entry, index, loaded) && !tab.value)
          Object.assign(entry, { TEOTPayType: 'N', TEOTReason: '' });
      }),
    deleteCSH: () => dropShiftChange(tempModel.value!, versions.loaded.value!),
    deleteAllowance: (name: string) => void (tempModel.value![name] = ''),

    async btnCommand(command: string): Promise<void> {
      if (isDecision(command)) return screen.decide(command);
      // A lost answer can be cleared up by loading again when the request has an id; a new entry
      // has none to load by.
      const reload = tempModel.value?.TransID ? fetched.reload : undefined;
      const shown = { reload, standing: () => standing.value.status };
      if (!tempModel.value || (command === 'SUB' && !isCounted.value)) return;
      // What is posted is the prepared entry, so the rows on the screen, cancelled ones included,
      // are still there if the office refuses.
      const entry = preparedEntry(tempModel.value);
      // Cancelling skips the check: a request that lacks a document now demanded can still be
      // withdrawn.
      if (command !== 'CNL' && refuses(entryProblem(entry, demands(), isReadonly.value))) return;
      await screen.send(command, dataText(posted(entry), configuration.value.CheckSpecialChar), shown);
    },
  };
}
