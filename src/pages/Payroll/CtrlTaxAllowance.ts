import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue';
import { AppRoot } from '@/AppRoot';
import { fnDownloadFileURL } from '@/core/files/files';
import { environmentUrl } from '@/core/known/company';
import { post } from '@/core/office/backOffice';
import { millisecondsNow } from '@/core/office/commonFields';
import { encodeOnce } from '@/core/office/images';
import { useLoad } from '@/core/office/loads';
import { confirmDiscard } from '@/core/screens/dialogs';
import { gotoPreviousScreen, offerBack } from '@/core/screens/navigation';
import { convertYear, eraOffset } from '@/core/values/dates';
import { codeOf } from '@/core/values/lookupValues';
import type { MessageList } from '@/core/values/outcome';
import { flagOf, numberOf, textOf } from '@/core/values/replies';
import { approvalButtons, isDecision, type RequestButton } from '@/requests/buttons';
import { byStatedLevel, useCommands } from '@/requests/commands';
import type { ESSRequestParams } from '@/requests/handOver';
import { menuRights, menuTitle } from '@/requests/menuRights';
import { useShownEmployee } from '@/requests/shownEmployee';
import { ConfirmAction, forgetSetup, loadSetup, taxPath } from './tax/wire';
import { useDeclaration } from './tax/useDeclaration';

const screenCode = 'TX00000023';

export type TaxAllowanceParams = Partial<ESSRequestParams & { TX25_Year: string | number }>;

const gregorian = (year: number) => (year > 2400 ? year - eraOffset : year);

export function CtrlTaxAllowance(params: TaxAllowanceParams = {}) {
  /** Goes when changes are discarded. */
  const handOver = shallowRef(params);
  const ofRequest = params.transactionID || params.isEssApproval ? params.HR01_EmployeeID : '';
  const { accEmpID, employeeId, isOwn, displayEmployeeID } = useShownEmployee(screenCode, ofRequest);
  const ofVisit = { ScreenCode: screenCode, Date: millisecondsNow() };

  const latestYear = new Date().getFullYear();
  const chosenYear = ref(latestYear);
  const isStartingOver = ref(false);

  const asked = computed(() => {
    const { transactionID, isEssApproval, HR01_EmployeeID, TX25_Year } = handOver.value;
    return {
      TransactionID: transactionID ?? '',
      // Where a list does not say whose declaration it is, an approver must not decide on his own.
      EmployeeID: isEssApproval && !HR01_EmployeeID ? '' : employeeId.value,
      Year: transactionID ? gregorian(numberOf(TX25_Year)) || '' : chosenYear.value,
    };
  });
  const setup = useLoad(
    () => (asked.value.EmployeeID && !isStartingOver.value ? asked.value : null),
    (fields, signal) => {
      const mayKeep = fields.Year === latestYear && !fields.TransactionID && !params.isEssApproval;
      return loadSetup({ ...fields, ...ofVisit }, mayKeep, signal);
    },
  );
  // A decision sends nothing of the declaration, and who may only look sends nothing at all.
  const declaration = useDeclaration(setup.data, !!params.isEssApproval || !menuRights(screenCode).SUB);
  const { model, isModify, hasChanges, validateData, commandFields, lock } = declaration;

  const commands = useCommands<MessageList>({
    read: ConfirmAction,
    isTaken: ({ level }) => level === 'W' || level === 'S',
    standing: () => status.value,
  });
  const { disableContent: DisableContent } = commands;
  if (params.isEssApproval) commands.review(setup);

  const YearValue = computed(() => String(asked.value.Year));
  const isSummaryOpen = ref(false);
  /** The summary was opened in order to submit. */
  const confrimSubmit = ref(false);

  watch(
    [DisableContent, model],
    ([isDone]) => {
      if (!isDone) return;
      lock();
      isSummaryOpen.value = false;
    },
    { flush: 'sync' },
  );

  const status = computed(() => textOf(model.value?.transaction.TX25_Status));
  const isModeGet = computed(() => !!handOver.value.modeGet);
  const isOpenToCommands = computed(() => setup.state.value === 'ready' && !DisableContent.value);

  const submitButton = computed((): RequestButton | undefined => {
    const { SUB, SUBDesc = '' } = menuRights(screenCode);
    const maySubmit = isOpenToCommands.value && !params.isEssApproval && SUB && isModify.value;
    return maySubmit ? { command: 'SUB', text: SUBDesc, look: 'main' } : undefined;
  });

  const buttons = computed((): RequestButton[] => {
    if (!isOpenToCommands.value) return [];
    if (params.isEssApproval) return model.value?.sections.length ? approvalButtons() : [];
    const { DEL, DELDesc = '' } = menuRights(screenCode);
    const remove: RequestButton[] =
      DEL && status.value === 'P' ? [{ command: 'DEL', text: DELDesc, look: 'danger' }] : [];
    return submitButton.value ? [...remove, submitButton.value] : remove;
  });

  async function send(command: string): Promise<void> {
    if (!isOpenToCommands.value || (command !== 'DEL' && validateData())) return;
    const fields = { MBACT: command, ...ofVisit, EmployeeID: asked.value.EmployeeID, ...commandFields() };
    // Also a command without an answer may have arrived.
    forgetSetup();
    const danger = command === 'DEL';
    await commands.run(() => post(taxPath, fields), { danger, reload: danger ? setup.reload : undefined });
  }

  function showFormPopup(command?: 'SUB'): void {
    confrimSubmit.value = command === 'SUB';
    isSummaryOpen.value = true;
  }

  async function btnCommand(command: string): Promise<void> {
    if (isDecision(command)) commands.decide(command, params.$callback, byStatedLevel);
    else if (command === 'SUB' && model.value?.isWeb) showFormPopup('SUB');
    else await send(command);
  }

  /** Loads afresh, and once, whatever `change` changes. */
  function startOver(change?: () => void): void {
    isStartingOver.value = true;
    change?.();
    isStartingOver.value = false;
  }

  function hasEntries(): boolean {
    if (!DisableContent.value) isModify.value = hasChanges();
    return isModify.value && !params.isEssApproval;
  }

  async function chooseYear(year: string): Promise<void> {
    const isOfRequest = !!handOver.value.transactionID;
    if (!isOfRequest && year === YearValue.value) return;
    if (hasEntries() && !(await confirmDiscard())) return;
    if (isOfRequest) startOver();
    else chosenYear.value = Number(year);
  }

  async function chooseEmployee(employee: string | null | undefined): Promise<void> {
    // The lookup writes as well: it names whom it has been given.
    const isShown = codeOf(employee || AppRoot.EmployeeID) === employeeId.value;
    if (isShown || !hasEntries() || (await confirmDiscard())) accEmpID.value = employee ?? '';
  }

  function discard(): void {
    handOver.value = {};
    accEmpID.value = '';
    chosenYear.value = latestYear;
  }

  async function confirmClosePage(): Promise<void> {
    if (!hasEntries()) await gotoPreviousScreen();
    else if (await confirmDiscard()) startOver(discard);
  }
  onScopeDispose(offerBack(confirmClosePage));

  function DownloadZipFile(): Promise<boolean> {
    const key = encodeOnce(textOf(setup.data.value?.DownloadFile?.SSIDTax));
    const address = `${environmentUrl()}K5/SysHandler/MobileUtility.ashx?mode=ExportToZipFile&SSIDTax=${key}`;
    return fnDownloadFileURL(address, { FileName: 'TaxAllowance.zip' });
  }

  return {
    MenuDescription: computed(() => menuTitle(screenCode)),
    handOver,
    isModeGet,
    accEmpID,
    displayEmployeeID,
    /** Who cannot choose an employee still reads whose declaration it is. */
    namesEmployee: computed(() => displayEmployeeID || isModeGet.value || !isOwn.value),
    /** A stored declaration may be of an earlier year. */
    YearSource: computed(() => {
      const years = new Set([numberOf(asked.value.Year, latestYear), latestYear - 1, latestYear]);
      return [...years].sort().map(year => ({ value: String(year), text: String(convertYear(year)) }));
    }),
    YearValue,
    setup,
    model,
    sections: computed(() =>
      (model.value?.sections ?? []).filter(({ groups }) => groups.length).sort((a, b) => a.lineNo - b.lineNo),
    ),
    /** The request behind the status strip. */
    transactionId: computed(() =>
      status.value && !DisableContent.value ? textOf(model.value?.transaction.TX25_TransactionID) : '',
    ),
    hasFooter: computed(
      () => isModeGet.value || isModify.value || ['P', 'F'].includes(status.value) || !!model.value?.isLocked,
    ),
    isVisibleDownload: computed(() => flagOf(setup.data.value?.DownloadFile?.isVisibleDownload)),
    isSummaryOpen,
    summarySubmit: computed(() => (confrimSubmit.value ? submitButton.value : undefined)),
    ErrorData: commands.errorData,
    buttons,
    btnCommand,
    send,
    showFormPopup,
    chooseYear,
    chooseEmployee,
    confirmClosePage,
    DownloadZipFile,
  };
}
