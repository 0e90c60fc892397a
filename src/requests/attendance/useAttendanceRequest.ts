import { computed, reactive, ref, shallowRef, watch, type Ref } from 'vue';
import { AppRoot } from '@/AppRoot';
import { today } from '@/controls/dates/days';
import { post } from '@/core/office/backOffice';
import { showSystemMessage } from '@/core/screens/dialogs';
import { useLoad } from '@/core/office/loads';
import { acGetCode } from '@/core/values/lookupValues';
import type { StateParams } from '@/core/screens/states';
import { flagOf } from '@/core/values/replies';
import { resourceText } from '@/texts';
import { isDecision } from '../buttons';
import { useCommands } from '../commands';
import { useFollowUp } from '../followUp';
import type { ESSRequestParams } from '../handOver';
import { menuTitle } from '../menuRights';
import { isMissing, missingText, refuseMissing, type RequiredItem } from '../requiredItems';
import { loadRequestConfig, noConfiguration } from './configuration';
import { dayContext, noContext, type CalendarMonthReply } from './dayContext';
import { useKeyedStates } from './keyedStates';
import { pathsOf, type AttendanceKind } from './kind';
import { readOpening } from './opening';
import { bindRecord, dataText, postedRecord, type AttendanceRecord } from './record';
import { isControlLocked, isProcessing, isSaveLocked, requestButtons, type Standing } from './standing';

/** What a kind of request adds to each of its slides. */
export interface KindForm {
  /** There is something to submit: the back office has counted it. */
  hasUnit: Readonly<Ref<boolean>>;
  /** In the order in which they are asked for. */
  requiredItems(): RequiredItem[];
}

export type AttendanceScreen = ReturnType<typeof useAttendanceScreen>;
export type AttendanceSlide = ReturnType<typeof useSlide>;

/** What every attendance request begins with: who asks, for which days, and what the back office says of both. */
export function useAttendanceScreen(kind: AttendanceKind, params: StateParams) {
  const opening = readOpening(kind, params);
  const paths = pathsOf(kind, opening.subScreenCode);
  /** Sent with the loads of one visit, to tell them from those of the next. */
  const openedAt = String(new Date());

  /** A lookup's value, or a plain id. */
  const accEmpID = ref<string | null>(opening.employeeId);
  const empID = computed(() => acGetCode(accEmpID.value));
  /** The days of the request that the screen was opened for; those that a day has besides know their own. */
  const dates = shallowRef(opening.dates);

  const configured = useLoad(
    () => (opening.metadata ? null : {}),
    (_, signal) => loadRequestConfig(paths.configuration, signal),
  );
  const configuration = computed(() => opening.metadata ?? configured.data.value ?? noConfiguration);

  const days = useFollowUp(
    () => (empID.value ? { EmployeeID: empID.value, picked: dates.value.MultiDates } : null),
    async ({ EmployeeID, picked }, signal) => {
      const { DateFrom, DateTo } = dates.value;
      const effectiveDateFrom = DateFrom || today();
      const fields = { EmployeeID, effectiveDateFrom, effectiveDateTo: DateTo || effectiveDateFrom };
      return dayContext(await post<CalendarMonthReply>(paths.days, fields, { signal }), picked, kind.mode);
    },
  );
  const areDaysKnown = computed(() => days.state.value !== 'loading');
  const context = computed(() => days.data.value ?? noContext);
  watch(
    () => context.value.cantRequest,
    cannot => cannot && !opening.isESSApproval && void showSystemMessage('E', resourceText('CantRequestLeave')),
  );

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
    areDaysKnown,
    isProcessing: computed(() => isProcessing(context.value)),
    title: menuTitle(opening.subScreenCode),
    ...useCommands(),
  };
}

/** One request: the new one, or one that has been sent. */
function useSlide(kind: AttendanceKind, screen: AttendanceScreen, transId: string) {
  const isExisting = transId !== '';
  const record: AttendanceRecord = reactive({
    ...screen.dates.value,
    TransID: transId,
    EmployeeID: '',
    EmployeeName: '',
    LVStatus: '',
    LVIsEditor: '',
    LVAllowApply: '',
    LVCCList: '',
  });
  if (!isExisting) watch(screen.dates, now => Object.assign(record, now), { flush: 'sync' });

  const openedFor = screen.dates.value.DateFrom || today();
  const loaded = useFollowUp(
    () =>
      screen.isConfigured.value && screen.areDaysKnown.value && screen.empID.value
        ? {
            EmployeeID: screen.empID.value,
            TransID: transId,
            SelectedDate: isExisting ? openedFor : screen.dates.value.DateFrom || today(),
          }
        : null,
    async (fields, signal) => {
      const common = { Date: screen.openedAt, saction: 'get', tk: screen.configuration.value.token, ...screen.creator };
      const [found] =
        (await post<Record<string, unknown>[] | null>(screen.paths.request, { ...fields, ...common }, { signal })) ??
        [];
      if (isExisting && !found) throw new Error('The request is not there any more');
      return found ?? {};
    },
  );
  watch(
    loaded.data,
    (found, before) => {
      if (!found) return;
      const { LVRemark, LVAttachmentID } = record;
      bindRecord(kind, record, found);
      // Loaded again after a lost answer: what the user has added stays.
      if (before) Object.assign(record, { LVRemark, LVAttachmentID });
    },
    { flush: 'sync' },
  );

  let offeredCopies = '';
  watch(
    screen.context,
    ({ defaultCCMail }) => {
      if (isExisting || record.LVCCList !== offeredCopies) return;
      record.LVCCList = offeredCopies = defaultCCMail;
    },
    { immediate: true, flush: 'sync' },
  );

  const standing = computed((): Standing => ({
    isExisting,
    status: record.LVStatus,
    isEditor: flagOf(record.LVIsEditor),
    allowApply: flagOf(record.LVAllowApply),
    right: screen.configuration.value.accessRight[kind.rights] ?? {},
    processingStatus: screen.context.value.processingStatus,
    cantRequest: screen.context.value.cantRequest,
    isApproval: screen.isESSApproval,
  }));

  return {
    transId,
    isExisting,
    record,
    loaded,
    standing,
    disableControl: computed(() => isControlLocked(standing.value)),
    disableSave: computed(() => isSaveLocked(kind, standing.value)),
    posted: () =>
      postedRecord(kind, {
        ...record,
        EmployeeID: screen.empID.value,
        CM01_CompanyCode: AppRoot.CompanyCode,
        LVCantRequestLeave: screen.context.value.cantRequest,
      }),
  };
}

/**
 * The road of a request for leave or off-site work: a slide for each one that the day has already and for the new one,
 * and the commands. `createForm` adds what the kind has beyond that, once for each slide.
 */
export function useAttendanceRequest<Form extends KindForm>(
  kind: AttendanceKind,
  params: StateParams,
  createForm: (slide: AttendanceSlide, screen: AttendanceScreen) => Form,
) {
  const screen = useAttendanceScreen(kind, params);
  const { isModeGet, transId, newLeave, context, disableContent } = screen;
  disableContent.value = screen.disabled;

  const slides = useKeyedStates(
    () => [...(isModeGet || newLeave ? [] : context.value.transIds), transId],
    id => {
      const slide = useSlide(kind, screen, id);
      return Object.assign(slide, createForm(slide, screen));
    },
  );

  /** The request in view; null until somebody chose one, and the first one shows. */
  const chosenId = ref<string | null>(null);
  const activeSlide = computed({
    get: () =>
      Math.max(
        0,
        slides.value.findIndex(slide => slide.transId === chosenId.value),
      ),
    set: index => (chosenId.value = slides.value[index]?.transId ?? null),
  });
  // Only the request that the screen was opened for can be given other days or to somebody else: it stays in view.
  watch([screen.dates, screen.empID], () => (chosenId.value = transId), { flush: 'sync' });
  const slide = computed(() => slides.value[activeSlide.value]!);

  const buttons = computed(() => {
    const { isExisting, loaded, standing, hasUnit } = slide.value;
    if (disableContent.value || (isExisting && loaded.state.value !== 'ready')) return [];
    // Whether the picked days can be asked for at all is part of the answer.
    return requestButtons(kind, standing.value, hasUnit.value && screen.areDaysKnown.value);
  });

  const isRefused = ref(false);
  /** What is wrong with the field of that name. Nothing is, until a command was refused for what is missing. */
  const errorOf = (label: string) =>
    isRefused.value && slide.value.requiredItems().some(item => item.label === label && isMissing(item))
      ? missingText(label)
      : undefined;

  async function btnCommand(command: string): Promise<void> {
    const reload = slide.value.isExisting ? slide.value.loaded.reload : undefined;
    if (isDecision(command))
      return screen.decide(command, (params.params as Partial<ESSRequestParams> | undefined)?.$callback, { reload });
    isRefused.value = refuseMissing(slide.value.requiredItems());
    if (isRefused.value) return;
    const { token, CheckSpecialChar } = screen.configuration.value;
    const data = dataText(slide.value.posted(), CheckSpecialChar);
    await screen.run(
      isConfirmed =>
        post(screen.paths.request, { saction: command, data, confirm: isConfirmed ? '1' : '0', tk: token }),
      { reload },
    );
  }

  return {
    ...screen,
    slides,
    activeSlide,
    slide,
    buttons,
    errorOf,
    btnCommand,
  };
}
