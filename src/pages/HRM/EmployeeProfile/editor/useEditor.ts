import { computed, onScopeDispose, ref, shallowRef } from 'vue';
import { AppRoot } from '@/AppRoot';
import { useLoad } from '@/core/office/loads';
import { alert, showSystemMessage } from '@/core/screens/dialogs';
import { current, gotoPreviousScreen } from '@/core/screens/navigation';
import type { Outcome } from '@/core/values/outcome';
import { codeOf } from '@/core/values/lookupValues';
import { flagOf, textOf } from '@/core/values/replies';
import { approvalButtons, isDecision, type RequestButton } from '@/requests/buttons';
import { byStatedLevel, useCommands, type CommandOptions } from '@/requests/commands';
import { fieldState, type FieldDescriptor, type OpenRecord } from '@/requests/fields/descriptor';
import { hasMenu, menuRights, menuTitle } from '@/requests/menuRights';
import { missingText, showFirstFault } from '@/requests/requiredItems';
import { builtInText, resourceText } from '@/texts';
import { fieldsIn, type EditorField, type FieldGroup, type Gap } from './fields';
import { editorMenus, type EditorType, type HandOver } from './handOver';
import type { RowList } from './rows';

interface RecordPart {
  record: OpenRecord;
  groups: FieldGroup[];
  /** The value that a field is to replace, if it is another one. */
  formerOf?: (field: FieldDescriptor) => string | undefined;
}

/** Shows a part of a record, a list, or what the editor's page puts in the slot of its key. */
export interface Tab {
  key: string;
  title: string;
  part?: RecordPart;
  list?: RowList;
  /** Whether the waiting request changes what the page puts there. */
  isChanged?: () => boolean;
}

/** Where the employee's change request stands, if there is one. */
export interface RequestState {
  id: string;
  /** As it came; empty where none did. */
  status: string;
  isPending: boolean;
  canCancel: boolean;
  canSubmit: boolean;
}

/** The tick without which nothing is submitted. */
export interface Acknowledgement {
  record: OpenRecord;
  name: string;
  text: string;
  isMarkup?: boolean;
  readonly?: boolean;
}

/** What an editor makes of its load reply. */
export interface EditorForm {
  request: RequestState;
  text(key: string): string;
  /** Stands above the tabs. */
  lead?: RecordPart;
  tabs: Tab[];
  acknowledgement?: Acknowledgement;
  /** What an approver has to know before he decides. */
  caution?: string;
  findGap(): Gap | undefined;
  isChanged(): boolean;
  body(): OpenRecord;
}

export interface EditorContext {
  EmpID: string;
  screenCode: string;
  /** Ends with the screen. */
  signal: AbortSignal;
}

interface EditorKind<Reply, Form> {
  type: EditorType;
  /** Null when the back office has nothing to edit. */
  load(context: EditorContext, signal: AbortSignal): Promise<Reply | null>;
  open(reply: Reply, context: EditorContext): Form;
  send(command: string, body: OpenRecord, context: EditorContext): Promise<unknown>;
  read?: CommandOptions['read'];
}

/** Whether the waiting request changes something in a tab, as far as that can be told. */
export function isTabChanged({ part, list, isChanged }: Tab): boolean {
  const isReplaced = (field: EditorField) =>
    part?.formerOf?.(field) !== undefined && fieldState(field, part.record).visible;
  return !!isChanged?.() || !!list?.rows().some(list.changeOf) || fieldsIn(part?.groups ?? []).some(isReplaced);
}

/** The first gap of the lists, in their order. */
export function gapInLists(tabs: readonly Tab[]): Gap | undefined {
  for (const { key, list } of tabs) {
    const gap = list?.findGap();
    if (gap) return { ...gap, tab: key };
  }
  return undefined;
}

async function turnAway(): Promise<void> {
  const visit = current.value;
  await alert(resourceText('HaveNoAccess'), { title: resourceText('Error'), buttons: [builtInText('OK')] });
  if (current.value === visit) await gotoPreviousScreen();
}

/** What cannot be submitted is not open to changes either. */
const isOpen = ({ isPending, canSubmit }: RequestState) => canSubmit && !isPending;

const isTaken = ({ level }: Outcome) => level === 'S' || level === 'W';

/** The frame of all profile editors: access, load, locks, tabs and the commands of the footer. */
export function useEditor<Reply, Form extends EditorForm>(handOver: HandOver, kind: EditorKind<Reply, Form>) {
  const ownMenu = editorMenus[kind.type];
  const isApproval = !!handOver.isEssApproval;
  const screenCode = (!handOver.modeGet && (handOver.screencode || handOver.screenCode)) || ownMenu;
  const visit = new AbortController();
  onScopeDispose(() => visit.abort());
  const context = { EmpID: handOver.HR01_EmployeeID ?? AppRoot.EmployeeID, screenCode, signal: visit.signal };

  const hasAccess = isApproval || hasMenu(screenCode);
  if (!hasAccess) void turnAway();
  const form = shallowRef<Form>();
  const activeTab = ref(0);
  const load = useLoad(
    () => (hasAccess ? context.EmpID : null),
    (_, signal) => kind.load(context, signal),
    (reply, before) => {
      form.value = reply ? kind.open(reply, context) : undefined;
      if (reply && before) return;
      // The mark of a tab further on can lie outside the window.
      const { tabs = [] } = form.value ?? {};
      activeTab.value = isApproval ? Math.max(0, tabs.findIndex(isTabChanged)) : 0;
    },
  );

  /** Waits to be brought into view. */
  const wantedRow = shallowRef<OpenRecord>();
  const refusedFor = shallowRef<Gap>();

  const commands = useCommands({ isTaken, read: kind.read });
  if (isApproval) commands.review(load, () => form.value?.request.status);
  const { disableContent } = commands;

  const buttons = computed((): RequestButton[] => {
    if (!form.value || load.state.value !== 'ready' || disableContent.value) return [];
    if (isApproval) return approvalButtons();
    const { request, acknowledgement: tick } = form.value;
    const { SUB, SUBDesc = '', RQC, RQCDesc = '' } = menuRights(screenCode);
    if (request.canCancel) return RQC ? [{ command: 'RQC', text: RQCDesc, look: 'danger' }] : [];
    if (!SUB || !isOpen(request) || handOver.modeGet) return [];
    const disabled = !!tick && !tick.readonly && !flagOf(tick.record[tick.name]);
    return [{ command: 'SUB', text: SUBDesc, look: 'main', disabled }];
  });

  /** Says why there is nothing to submit, and brings a missing field into view, with its tab and its row. */
  function isRefused(edit: Form): boolean {
    const gap = edit.findGap();
    if (!gap && edit.isChanged()) return false;
    const place = edit.tabs.findIndex(({ key }) => key === gap?.tab);
    if (place >= 0) activeTab.value = place;
    wantedRow.value = gap?.row;
    refusedFor.value = gap;
    const text = gap ? missingText(gap.label) : builtInText('DataNotChange');
    void showSystemMessage(gap ? 'E' : 'I', text, resourceText('Result')).then(showFirstFault);
    return true;
  }

  return {
    title: menuTitle(screenCode) || menuTitle(ownMenu),
    /** Whose record it is, unless it is the user's own. */
    employee: codeOf(context.EmpID) !== codeOf(AppRoot.EmployeeID) && {
      modelValue: textOf(context.EmpID),
      name: handOver.HR01_EmployeeName,
      imageCode: handOver.EmployeeImageCode,
    },
    screenCode,
    load,
    form,
    activeTab,
    wantedRow,
    refusedFor,
    buttons,
    errorData: commands.errorData,
    disableContent,
    /** An approver decides, and changes nothing, whatever the status is. */
    isLocked: computed(() => isApproval || disableContent.value || (!!form.value && !isOpen(form.value.request))),
    shownRequest: computed(() => (disableContent.value && !handOver.modeGet ? '' : (form.value?.request.id ?? ''))),

    async btnCommand(command: string): Promise<void> {
      const edit = form.value;
      if (!edit) return;
      if (isDecision(command)) return commands.decide(command, handOver.$callback, byStatedLevel);
      // After a lost answer a pending request is loaded again; an edit is not, since that would cost the input.
      const reload = edit.request.isPending ? load.reload : undefined;
      if (command === 'SUB' && isRefused(edit)) return;
      await commands.run(() => kind.send(command, edit.body(), context), {
        reload,
        standing: () => JSON.stringify(form.value?.request),
        danger: command === 'RQC',
      });
    },
  };
}

export type Editor<Form extends EditorForm = EditorForm> = ReturnType<typeof useEditor<unknown, Form>>;
