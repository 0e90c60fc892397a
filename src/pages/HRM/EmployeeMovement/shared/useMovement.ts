import { computed, ref, watch } from 'vue';
import type { ModeAccessFlags } from '@/core/known/accessRights';
import { useLoad } from '@/core/office/loads';
import { gotoPreviousScreen } from '@/core/screens/navigation';
import { showSystemMessage } from '@/core/screens/dialogs';
import { whileLoading } from '@/core/screens/overlays';
import { copy } from '@/core/values/copy';
import { acGetDesc, codeOf, withCodes } from '@/core/values/lookupValues';
import { textOf } from '@/core/values/replies';
import { approvalButtons, isDecision, type RequestButton } from '@/requests/buttons';
import { byStatedLevel, type CommandOptions } from '@/requests/commands';
import { canFill } from '@/requests/fields/descriptor';
import { menuRights, menuTitle } from '@/requests/menuRights';
import { exactMeaningOf } from '@/requests/fields/meaning';
import { isMissing, useRequiredCheck, type RequiredItem } from '@/requests/requiredItems';
import { resourceText, type TextKey } from '@/texts';
import type { FieldConfiguration } from './configuration';
import { describe, isDemanded, labelOf, type MovementField } from './fields';
import type { MovementForm } from './form';
import type { MovementRecord } from './record';
import type { SummaryRow, SummarySection } from './summary';
import { words } from './words';

type MovementCommand = 'SUB' | 'RQC';

interface MovementStep {
  name: string;
  title: () => string;
  /** True when left out. */
  exists?: () => boolean;
  fields: MovementField[];
  /** The columns that Next checks, where they are not those of its fields in their order. */
  checks?: string[];
}

/** A step that exists while its title row is visible, and is headed by it. */
export const section = (form: MovementForm, name: string, titleRow: string, fields: MovementField[]): MovementStep => ({
  name,
  title: () => form.labelOf(titleRow),
  exists: () => form.isVisible(titleRow),
  fields,
});

export interface LoadedMovement {
  record: MovementRecord;
  old: MovementRecord;
  showsAll?: boolean;
  /** A saved request, which opens on its summary also outside view mode. */
  opensSummary?: boolean;
}

/** What one kind of movement brings to the screen that all share. */
interface MovementKind<Loaded extends LoadedMovement> {
  /** The first field of the first step is the employee. */
  steps: MovementStep[];
  /** The record as long as no employee's is loaded. `former` is the record that it replaces. */
  blank(former: MovementRecord): MovementRecord;
  loadSetup(signal: AbortSignal): Promise<FieldConfiguration>;
  loadEmployee(employeeId: string, signal: AbortSignal): Promise<Loaded>;
  /** The request that a list has opened, with its old values. */
  loadSaved(signal: AbortSignal): Promise<Loaded>;
  /** Nothing is asked about a saved request before the configuration is there. */
  waitsForSetup?: boolean;
  /** Keeps what came beside the record; without an argument, drops it. */
  take?(loaded?: Loaded): void;

  title?(isSummary: boolean): string | undefined;
  subTitle?(): string;
  /** The rows beneath the employee, and the sections after them. */
  summary(): { rows: SummaryRow[]; sections: SummarySection[] };
  employee?(): { name?: string; imageCode?: string };

  /** The check follows the record's order of fields instead of the step's. */
  checksInRecordOrder?: boolean;
  /** The commands before which all steps are checked again. */
  checksBefore?: MovementCommand[];
  /** The columns checked then, where they are not all. */
  commandChecks?: string[];
  /** What a step, or a command ("summary"), requires besides its fields. It is named before them. */
  demands?(step: string): RequiredItem[];
  /** Finds out whether what is missing can be entered at all. */
  beforeRefusal?(missing: RequiredItem[]): Promise<void>;
  /** The key of the title under which it is said what is missing. */
  checkTitle?: TextKey;

  /** Asked where the menu lets the user submit. By default only a record without a status can be submitted. */
  canSubmit?(): boolean;
  canCancel(): boolean;
  send(command: MovementCommand, isConfirmed: boolean): Promise<unknown>;
  commandOptions?: CommandOptions;
  /** An approver keeps his buttons when the reply to his decision states no level. */
  needsStatedDecision?: boolean;
}

const summaryStep: MovementStep = { name: 'summary', title: () => '', fields: [] };

/** The sub-title of most kinds: the name of their own menu. */
export const kindTitle = ({ menuCode, params }: MovementForm) =>
  menuTitle(menuCode) || params.ESSSubMenuName || params.SubMenuDescription || '';

/** Loads, steps, checks and commands of a movement screen. */
export function useMovement<Loaded extends LoadedMovement>(form: MovementForm, kind: MovementKind<Loaded>) {
  const { params, isView, isApproval, record, old, choice, configuration, rules, defaults, commands } = form;
  const isLocked = commands.disableContent;
  const employeeSource = kind.steps[0]!.fields[0]!;
  const employeeId = computed(() => codeOf(choice.value.HR01_EmployeeID));

  const allSteps = [...kind.steps, summaryStep].map(step => ({
    ...step,
    descriptors: step.fields.map(field => describe(form, field)),
  }));
  const steps = computed(() => allSteps.filter(step => step.exists?.() ?? true));
  const stepName = ref(isView ? summaryStep.name : allSteps[0]!.name);
  const position = computed(() => steps.value.findIndex(({ name }) => name === stepName.value));
  const step = computed(() => steps.value[position.value]!);
  const isSummary = computed(() => stepName.value === summaryStep.name);

  /** Nothing of one employee may go out for another. */
  function drop(): void {
    defaults.forgetAll();
    record.value = { ...kind.blank(record.value), ...choice.value };
    old.value = {};
    kind.take?.();
  }

  function take(loaded: Loaded): void {
    record.value = copy(loaded.record);
    record.value.HR01_EmployeeID ||= employeeId.value || params.HR01_EmployeeID;
    old.value = loaded.old;
    kind.take?.(loaded);
    form.showAllDetail.value = !!loaded.showsAll;
    if (loaded.opensSummary) stepName.value = summaryStep.name;
    if (!form.isReadonly.value) rules.load();
  }

  watch(employeeId, drop, { immediate: true, flush: 'sync' });

  const setup = useLoad(
    () => true,
    async (_, signal) => (configuration.value = await kind.loadSetup(signal)),
  );
  const mayLoadSaved = () => !kind.waitsForSetup || setup.state.value === 'ready';
  const subject = useLoad(
    () => (isView ? mayLoadSaved() || null : employeeId.value || null),
    (_, signal) => (isView ? kind.loadSaved(signal) : kind.loadEmployee(employeeId.value, signal)),
    loaded => loaded && take(loaded),
  );

  const standing = () => record.value.HR60_Status;
  if (isApproval) commands.review(subject, standing);

  /** Of the screen as a whole. The employee of a new request is loaded within its first step. */
  const state = computed(() => {
    const states = [
      setup.state.value,
      ...(isSummary.value && (isView || employeeId.value) ? [subject.state.value] : []),
    ];
    if (states.includes('failed')) return 'failed';
    return states.every(each => each === 'ready') ? 'ready' : 'loading';
  });
  const isWithoutRecord = computed(() => subject.state.value === 'loading' || subject.state.value === 'failed');
  /** A new record can bear the id of an earlier request, but no status. Back must not throw away what was entered. */
  const isSaved = computed(() => isView || !!(record.value.HR61_TransactionID && record.value.HR60_Status));

  function demandedAmong(columns: string[]): RequiredItem[] {
    const keys = Object.keys(record.value);
    const order = kind.checksInRecordOrder ? [...keys.filter(key => columns.includes(key)), ...columns] : columns;
    const offered = steps.value.flatMap(({ descriptors }) => descriptors);
    const rows = configuration.value.configByColumnNames;
    return order.flatMap(name => {
      const field = offered.find(descriptor => descriptor.name === name);
      if (!field || !isDemanded(rows[name]) || !canFill(field, record.value) || field.spared?.(record.value)) return [];
      return { name, label: rows[name]!.Description, value: exactMeaningOf(field.kind, record.value[name]) || '' };
    });
  }

  const namesIn = ({ fields }: MovementStep) => fields.map(({ name }) => name);

  const { refuse, errorOf } = useRequiredCheck();

  const demandedEmployee = (): RequiredItem => ({
    name: employeeSource.name,
    label: labelOf(form, employeeSource),
    value: codeOf(record.value[employeeSource.name]),
    isReadonly: isView,
  });

  async function passesCheck(): Promise<boolean> {
    const checked = stepName.value;
    const columns = isSummary.value
      ? (kind.commandChecks ?? kind.steps.flatMap(namesIn))
      : (step.value.checks ?? namesIn(step.value));
    const items = () => [demandedEmployee(), ...(kind.demands?.(checked) ?? []), ...demandedAmong(columns)];
    await kind.beforeRefusal?.(items().filter(isMissing));
    return checked === stepName.value && !refuse(items, kind.checkTitle && resourceText(kind.checkTitle));
  }

  /** Runs once the defaults are in, unless the user has moved on meanwhile. */
  async function afterDefaults(action: () => unknown): Promise<void> {
    const from = stepName.value;
    if (defaults.isRunning()) await whileLoading(defaults.settled);
    if (from === stepName.value && state.value === 'ready' && !isWithoutRecord.value) await action();
  }

  const slideNext = () =>
    afterDefaults(async () => {
      // Found before the check: a second tap that waited for the same defaults would otherwise skip a step.
      const next = steps.value[position.value + 1];
      if (next && (await passesCheck())) stepName.value = next.name;
    });

  function slidePrev(): unknown {
    if (position.value === 0 || isLocked.value || (isSummary.value && isSaved.value)) return gotoPreviousScreen();
    return (stepName.value = steps.value[position.value - 1]!.name);
  }

  function submit(command: MovementCommand): Promise<void> {
    // A reply may write 30000 for "30000.00", or null for nothing. The user reads the same, so Submit goes on.
    const asRead = (_: string, value: unknown) =>
      value && typeof value === 'object' ? value : exactMeaningOf('amount', value);
    const content = () => JSON.stringify(withCodes(record.value), asRead);
    const seen = content();
    return afterDefaults(async () => {
      if (content() !== seen) return void showSystemMessage('W', words.newDefaults());
      if (kind.checksBefore?.includes(command) && !(await passesCheck())) return;
      await commands.run(isConfirmed => kind.send(command, isConfirmed), {
        ...kind.commandOptions,
        // After a lost answer only a cancellation loads the request again, since a second one could undo the first. A
        // submission would lose what was typed.
        reload: command === 'RQC' ? subject.reload : undefined,
        standing,
        danger: command === 'RQC',
      });
    });
  }

  function btnCommand(command: string): unknown {
    if (!isDecision(command)) return command === 'NEXT' ? slideNext() : submit(command as MovementCommand);
    const isTaken = kind.needsStatedDecision ? byStatedLevel.isTaken : undefined;
    return commands.decide(command, params.$callback, { isTaken });
  }

  const buttons = computed((): RequestButton[] => {
    if (state.value !== 'ready' || isLocked.value) return [];
    if (!isSummary.value)
      return [{ command: 'NEXT', text: resourceText('Next'), look: 'main', disabled: isWithoutRecord.value }];
    if (isApproval) return approvalButtons();
    const rights: ModeAccessFlags = menuRights(form.menuCode);
    const canSubmit = !form.isReadonly.value && (kind.canSubmit?.() ?? !record.value.HR60_Status);
    return [
      ...(rights.RQC && kind.canCancel() ? [{ command: 'RQC', text: rights.RQCDesc!, look: 'danger' } as const] : []),
      ...(rights.SUB && canSubmit ? [{ command: 'SUB', text: rights.SUBDesc!, look: 'main' } as const] : []),
    ];
  });

  const summary = computed(() => {
    const { rows, sections } = kind.summary();
    const shown = (all: SummaryRow[]) => all.filter(row => form.showAllDetail.value || row.isChanged || row.isKept);
    return { rows: shown(rows), sections: sections.map(each => ({ ...each, rows: shown(each.rows) })) };
  });

  const employee = computed(() => {
    const own = kind.employee?.();
    const names = [own?.name, record.value.HR01_EmployeeName, choice.value.HR01_EmployeeID, params.HR01_EmployeeName];
    return {
      label: labelOf(form, employeeSource),
      name: textOf(names.map(name => acGetDesc(name)).find(name => name)),
      imageCode: own?.imageCode ?? textOf(record.value.EmployeeImageCode),
    };
  });

  const usualTitle = () =>
    isSummary.value && !isView ? resourceText('Summary') : params.MenuDescription || params.ESSMenuName;

  return {
    model: record,
    choice,
    state,
    employeeState: subject.state,
    steps,
    step,
    position,
    isSummary,
    isLocked,
    isView,
    isReadonly: form.isReadonly,
    isLookOnly: form.isLookOnly,
    showAllDetail: form.showAllDetail,
    errorData: commands.errorData,
    title: computed(() => kind.title?.(isSummary.value) || usualTitle() || resourceText('EmployeeMovement')),
    subTitle: computed(() => kind.subTitle?.() ?? kindTitle(form)),
    counter: computed(() =>
      isSummary.value || state.value !== 'ready' ? '' : `${position.value + 1}/${steps.value.length - 1}`,
    ),
    /** Of the request whose status is shown. After a command that status is out of date. */
    transactionId: computed(() => (isLocked.value ? '' : textOf(record.value.HR61_TransactionID || ''))),
    employee,
    summary,
    buttons,
    errorOf,
    btnCommand,
    slideNext,
    slidePrev,
    settled: defaults.settled,
    /** Some default values could not be loaded. The record can be sent without them, so the user is told. */
    lacksDefaults: defaults.hasFailed,
    retryDefaults: defaults.retry,
    editStep: (name: string) => void (stepName.value = name),

    /** The user's own change, once it is in the record. */
    changed: (name: string, former: unknown) => void (rules.enter(name, former) && defaults.renew()),

    retry: () => Promise.all([setup, subject].map(load => load.state.value === 'failed' && load.reload())),
  };
}

export type MovementScreen = ReturnType<typeof useMovement>;
