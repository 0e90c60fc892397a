import { computed, reactive, ref, watch, type Ref } from 'vue';
import { AppRoot } from '@/AppRoot';
import { today } from '@/controls/dates/days';
import { post } from '@/core/office/backOffice';
import { missingIn } from '@/core/office/missing';
import { showSystemMessage } from '@/core/screens/dialogs';
import type { StateParams } from '@/core/screens/states';
import { flagOf, listOf } from '@/core/values/replies';
import { resourceText } from '@/texts';
import { isDecision } from '../buttons';
import { useFollowUp } from '../followUp';
import { useRequiredCheck, type RequiredItem } from '../requiredItems';
import { useKeyedStates } from './keyedStates';
import type { AbsenceKind } from './kind';
import { bindRecord, dataText, postedRecord, type AttendanceRecord } from './record';
import { isControlLocked, requestButtons, type Standing } from './standing';
import { useAttendanceScreen, type AttendanceScreen } from './useAttendanceScreen';

/** What a kind of request adds to each of its slides. */
interface KindForm {
  /** There is something to submit: the back office has counted it. */
  hasUnit: Readonly<Ref<boolean>>;
  /** In the order in which they are asked for. */
  requiredItems(command?: string): RequiredItem[];
}

export type AttendanceSlide = ReturnType<typeof useSlide>;

/** One request: the new one, or one that has been sent. */
function useSlide(kind: AbsenceKind, screen: AttendanceScreen, transId: string) {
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
      const reply = await post<Record<string, unknown>[] | null>(
        screen.paths.request,
        { ...fields, ...common },
        { signal },
      );
      const [found] = listOf(reply);
      if (isExisting && !found) throw missingIn(reply);
      return found ?? {};
    },
    (found, before) => {
      if (!found) return;
      const { LVRemark, LVAttachmentID } = record;
      bindRecord(kind, record, found);
      // Loaded again after a lost answer: what the user has added stays.
      if (before && !screen.isESSApproval) Object.assign(record, { LVRemark, LVAttachmentID });
    },
  );

  screen.review(loaded, () => record.LVStatus);

  /** The company's default is that of one employee and day, and gives way to the next until the user has picked. */
  let hasOwnCopies = isExisting;
  watch(screen.context, ({ defaultCCMail }) => hasOwnCopies || (record.LVCCList = defaultCCMail), {
    immediate: true,
    flush: 'sync',
  });
  /** What was said and shown about one employee is not for the request of another. */
  function forgetNotes(): void {
    hasOwnCopies = false;
    Object.assign(record, { LVRemark: '', LVAttachmentID: '', LVCCList: '' });
  }
  if (!isExisting) watch(screen.empID, forgetNotes, { flush: 'sync' });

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
    kind,
    transId,
    isExisting,
    record,
    loaded,
    standing,
    disableControl: computed(() => isControlLocked(standing.value)),
    chooseCopies(people: string): void {
      hasOwnCopies = true;
      record.LVCCList = people;
    },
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
  kind: AbsenceKind,
  params: StateParams,
  createForm: (slide: AttendanceSlide, screen: AttendanceScreen) => Form,
) {
  const screen = useAttendanceScreen(kind, params);
  const { isModeGet, transId, newLeave, context, disableContent } = screen;
  watch(
    () => context.value.cantRequest,
    cannot => cannot && !screen.isESSApproval && void showSystemMessage('E', resourceText('CantRequestLeave')),
  );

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
  watch([() => screen.dates.value.MultiDates, screen.empID], () => (chosenId.value = transId), { flush: 'sync' });
  const slide = computed(() => slides.value[activeSlide.value]!);
  // And so does what the user has begun when the day's requests come only at the second try.
  watch(
    screen.days.state,
    now => {
      if (now === 'loading' && slide.value.record.LVType) chosenId.value = slide.value.transId;
    },
    { flush: 'sync' },
  );

  /** Until the day's requests are known for the first time, nobody knows which one the screen opens on. */
  const isOpening = ref(!isModeGet && !newLeave && !screen.areDaysKnown.value);
  watch(screen.areDaysKnown, () => (isOpening.value = false), { once: true });

  const buttons = computed(() => {
    const { isExisting, loaded, standing, hasUnit } = slide.value;
    const isUnknown = isExisting ? loaded.state.value !== 'ready' : loaded.state.value === 'failed';
    if (disableContent.value || isOpening.value || isUnknown) return [];
    // Whether the picked days can be asked for at all is part of the answer.
    return requestButtons(kind, standing.value, hasUnit.value && screen.areDaysKnown.value);
  });

  const { refuse, errorOf } = useRequiredCheck();

  async function btnCommand(command: string): Promise<void> {
    if (isDecision(command)) return screen.decide(command);
    const { isExisting, loaded, record, requiredItems, posted } = slide.value;
    const shown = { reload: isExisting ? loaded.reload : undefined, standing: () => record.LVStatus };
    if (refuse(() => requiredItems(command))) return;
    await screen.send(command, dataText(posted(), screen.configuration.value.CheckSpecialChar), shown);
  }

  return {
    ...screen,
    isOpening,
    slides,
    activeSlide,
    slide,
    buttons,
    errorOf,
    btnCommand,
  };
}
