import { computed, reactive, shallowReactive, shallowRef } from 'vue';
import { AppRoot } from '@/AppRoot';
import { postJson } from '@/core/office/backOffice';
import { useLoad } from '@/core/office/loads';
import { showOutcome } from '@/core/screens/dialogs';
import { loadData } from '@/core/screens/loadData';
import { whileLoading } from '@/core/screens/overlays';
import type { StateParams } from '@/core/screens/states';
import { acGetCode, codeOf } from '@/core/values/lookupValues';
import { flatDetails, outcomeOf, type Outcome, type OutcomeDetail, type ResultEnvelope } from '@/core/values/outcome';
import { asItCame, flagOf, listOf, textOf, type Present } from '@/core/values/replies';
import { approvalButtons, isDecision, type RequestButton } from '@/requests/buttons';
import { useCommands } from '@/requests/commands';
import type { ESSRequestParams } from '@/requests/handOver';
import { menuRights, menuTitle, showsEmployee } from '@/requests/menuRights';
import { showFirstFault } from '@/requests/requiredItems';
import { resourceText } from '@/texts';
import { wording } from '@/texts/wording';
import { claimButtons, confirmRemoval, confirmSums, showNotWorkedOut, totalsOf } from '../claimLook/commands';
import { claimMenu, totalBenefitHandler } from '../totalBenefit';
import { readConfiguration, type ClaimConfiguration, type ConfigurationReply } from './configuration';
import { usePendingCalls } from './pendingCalls';
import {
  ClassModelMaster,
  DeserializeObjectDetail,
  DeserializeObjectMaster,
  newRefID,
  type ClaimRecord,
} from './records';
import { createTransaction, type ClaimTransaction } from './transaction';

type ClaimParams = Partial<ESSRequestParams & { ReimbursementType: string; ReimbursementGroup: string }>;

function storedClaim(sent: unknown) {
  const { Main, Details } = sent as { Main?: ClaimRecord | null; Details?: ClaimRecord[] | null };
  return Main && { Main, Details: listOf(Details) };
}

/** A claim of one type: new, in several transactions that are sent together, or stored, to be saved, cancelled or decided. */
export function CtrlClaimRequest({ params }: StateParams) {
  const entry = (params ?? {}) as ClaimParams;
  const rootModel = reactive({
    screenCode: claimMenu,
    ReimbursementType: textOf(entry.ReimbursementType),
    ReimbursementGroup: textOf(entry.ReimbursementGroup),
    TransactionID: textOf(entry.transactionID),
    EmpID: textOf(entry.HR01_EmployeeID),
    accEmpID: textOf(entry.HR01_EmployeeID) as string | null,
    EmpCode: textOf(entry.HR01_EmployeeCode),
    EmpName: textOf(entry.HR01_EmployeeName),
    employeeImageCode: textOf(entry.EmployeeImageCode),
    isModeGet: !!entry.modeGet,
    IsESSApproval: !!entry.isEssApproval,
    IsDetailMode: false,
    isCalVAT: false,
    VATPercent: 0,
    /** The master panels of all transactions are unfolded. */
    showInfo: true,
    SelectedIndex: 0,
  });
  const { ReimbursementType, ReimbursementGroup, TransactionID } = rootModel;
  const isExisting = !!TransactionID;
  const model = shallowReactive<ClaimTransaction[]>([]);
  const current = computed(() => model[rootModel.SelectedIndex]);
  const configuration = shallowRef<ClaimConfiguration>();
  const calls = usePendingCalls();

  async function getConfig(signal: AbortSignal): Promise<ClaimConfiguration> {
    const path = `${totalBenefitHandler}?mode=GetClaimRequest${isExisting ? '' : `&menucode=${claimMenu}`}`;
    const fields = { ReimbursementType, ReimbursementGroup, EmployeeID: acGetCode(rootModel.accEmpID) };
    const read = readConfiguration(await loadData(path, fields, asItCame<Present<ConfigurationReply>>, signal));
    Object.assign(rootModel, { IsDetailMode: read.IsDetailMode, isCalVAT: read.isCalVAT, VATPercent: read.VATPercent });
    return read;
  }

  function add(master: ClaimRecord, items: ClaimRecord[] = []): void {
    const scope = { rootModel, $data: configuration.value!.policy };
    model.push(createTransaction({ configuration: configuration.value!, scope, calls, isExisting }, master, items));
    rootModel.SelectedIndex = model.length - 1;
  }

  const addTranscation = () =>
    add({
      ...ClassModelMaster(),
      TB02_ReimbursementType: ReimbursementType,
      TB02_ReimbursementGroup: ReimbursementGroup,
      ...configuration.value!.policy,
      // The employee whom the claim is for: rules, lookups and formulas ask about him, not about its filer.
      HR01_EmployeeID: codeOf(rootModel.accEmpID) || AppRoot.EmployeeID,
      RefID: newRefID(),
    });

  /**
   * Gives the claim as text, which tells after the next load whether it has changed. Its records would not, since the
   * form writes into them.
   */
  async function getData(signal: AbortSignal): Promise<string> {
    const fields = { TransactionID, EmployeeID: acGetCode(rootModel.accEmpID) };
    const path = `${totalBenefitHandler}?mode=GetClaimRequestDetail`;
    const stored = await loadData(path, fields, storedClaim, signal);
    const sent = JSON.stringify(stored);
    if (sent === loaded.data.value) return sent;
    const master: ClaimRecord = { ...stored.Main };
    if (model[0] && !rootModel.IsESSApproval) {
      // Loaded again after a lost answer: only the status is taken over, and what the user has typed stays.
      for (const name of ['Status', 'PaymentStatus', 'isRevise']) model[0].$TBM[name] = master[name];
      return sent;
    }
    master.RefID ||= newRefID();
    master.TB02_ReimbursementType ??= ReimbursementType;
    for (const name of ['TB02_ReimbursementTypeDesc', 'ItemDesc']) master[name] ||= configuration.value!.policy[name];
    rootModel.accEmpID = textOf(master.HR01_EmployeeID) || rootModel.accEmpID;
    model.length = 0;
    add(master, stored.Details);
    return sent;
  }

  const loaded = useLoad(
    () => TransactionID,
    async (_, signal) => {
      configuration.value ??= await getConfig(signal);
      if (isExisting) return getData(signal);
      addTranscation();
    },
  );

  /** What the last check found and is still missing, and why the back office has refused it. */
  const errorsOf = ({ missing, refusal, DisableContent }: ClaimTransaction) => [
    ...(DisableContent.value ? [] : missing()),
    ...refusal.value,
  ];
  const showErrors = (transaction: ClaimTransaction) =>
    showOutcome({ level: 'E', lines: errorsOf(transaction), id: '', details: [] });
  const faulty = computed(() => model.flatMap((transaction, index) => (errorsOf(transaction).length ? [index] : [])));
  const unsent = () => model.filter(transaction => !transaction.DisableContent.value);

  function forgetRefusals(): void {
    for (const { refusal } of model) refusal.value = [];
  }

  /** Leads to what is wrong in the transaction in view, or else in the first one that has something wrong. */
  function showFault(): void {
    if (!faulty.value.length) return;
    if (!faulty.value.includes(rootModel.SelectedIndex)) rootModel.SelectedIndex = faulty.value[0]!;
    void showFirstFault();
  }

  function VerifyMandatory(): boolean {
    forgetRefusals();
    for (const transaction of unsent()) transaction.check();
    const [first] = faulty.value;
    if (first === undefined) return true;
    void showErrors(errorsOf(current.value!).length ? current.value! : model[first]!).then(showFault);
    return false;
  }

  function fnPrepareModel() {
    const { policy, itemPolicy, isCalVAT } = configuration.value!;
    // A new claim goes out in its filer's name, and says beside it whom it is for.
    const { HR01_EmployeeID = AppRoot.EmployeeID } = policy;
    const filer = isExisting ? {} : { HR01_EmployeeID };
    return unsent().map(transaction => ({
      Master: DeserializeObjectMaster({ ...transaction.masterToSend(), ...filer }, policy),
      Details: transaction.itemsToSend().map(item => DeserializeObjectDetail(item, itemPolicy, isCalVAT)),
    }));
  }

  /** How many transactions were sent: a reply that refuses some does not mention the others. */
  function sentLines(): string[] {
    const [sent, all] = [model.length - unsent().length, model.length];
    if (!sent) return [];
    return [
      wording({
        en: `Sent: ${sent} of ${all}`,
        th: `ส่งแล้ว ${sent} จาก ${all} รายการ`,
        ms: `Dihantar: ${sent} daripada ${all}`,
        my: `${all} ခုအနက် ${sent} ခု ပို့ပြီးပါပြီ`,
      }),
    ];
  }

  /** What the reply says of a single transaction is shown there; the dialog shows the rest. */
  function read(reply: ResultEnvelope): Outcome {
    const outcome = outcomeOf(reply);
    const { level, lines, details } = outcome;
    const isOfNone = ({ ref }: OutcomeDetail) => !model.some(({ id }) => id === ref);
    const isRefused = !flagOf(reply.Success);
    return {
      ...outcome,
      level: level === 'S' && isRefused ? 'E' : level,
      lines: isRefused && lines.length ? [...lines, ...sentLines()] : lines,
      details: lines.length ? details.filter(isOfNone) : details,
    };
  }

  const commands = useCommands<ResultEnvelope>({
    read,
    isTaken: (_, reply) => flagOf(reply.Success),
    reload: isExisting ? loaded.reload : undefined,
    standing: () => model[0]?.$TBM.Status,
  });
  if (rootModel.IsESSApproval) commands.review(loaded);
  const { disableContent: DisableContent } = commands;

  /** Keeps what was stored, and says of each other transaction why it was not. */
  function settle(details: OutcomeDetail[]): void {
    for (const { id, refusal, DisableContent: isStored, $TBM } of model) {
      const own = details.filter(({ ref }) => ref === id);
      refusal.value = own.filter(({ type }) => type === 'E').map(({ text }) => text || resourceText('SomethingWrong'));
      if (!own.some(({ type }) => type === 'S')) continue;
      isStored.value = true;
      if (!isExisting) $TBM.Status = 'WA';
    }
  }

  async function send(query: string, fields: Record<string, unknown>, danger = false): Promise<void> {
    forgetRefusals();
    await commands.run(
      async () => {
        const reply = await postJson(`${totalBenefitHandler}?${query}`, fields);
        settle(flatDetails(listOf(reply?.MessageDetails)));
        return reply;
      },
      { danger, onRead: showFault },
    );
  }

  async function save(command: string): Promise<void> {
    const unread = unsent().filter(transaction => !transaction.isWorkedOut());
    const failure = await whileLoading(calls.finish);
    // What is missing comes first: without it some amounts cannot be worked out.
    if (!VerifyMandatory()) return;
    if (failure) return showNotWorkedOut(failure);
    if (unread.some(transaction => transaction.isCut()) && !(await confirmSums(unsent().map(({ $TBM }) => $TBM))))
      return;
    const fields = { ClaimRequests: fnPrepareModel(), EmployeeID: rootModel.EmpID };
    await send(`mode=SubmitClaimsRequest&menucode=${claimMenu}&Action=${command}`, fields);
  }

  let isRunning = false;

  async function btnCommand(command: string): Promise<void> {
    if (isRunning || DisableContent.value) return;
    if (isDecision(command)) return commands.decide(command, entry.$callback);
    isRunning = true;
    try {
      if (command === 'SUB' || command === 'EDT') await save(command);
      // The back office tells by the claim's status which kind of cancelling is meant.
      else if (isExisting) await send('mode=CancelClaimRequest', { TransactionID }, true);
    } finally {
      isRunning = false;
    }
  }

  function buttonsOf({ $TBM, DisableContent: isStored }: ClaimTransaction): RequestButton[] {
    if (DisableContent.value) return [];
    if (rootModel.IsESSApproval) return approvalButtons();
    if (isStored.value) return [];
    const { Status, PaymentStatus, isRevise } = $TBM;
    const mayRequestCancel = Status === 'A' && PaymentStatus !== 'P';
    return claimButtons({ Status, isRevise, mayRequestCancel, hasGroup: !!ReimbursementGroup });
  }
  const buttons = computed(() => (loaded.state.value === 'ready' && current.value ? buttonsOf(current.value) : []));

  /** No button would send what is entered. */
  const isLocked = (transaction: ClaimTransaction) =>
    !buttonsOf(transaction).some(({ command }) => command === 'SUB' || command === 'EDT');

  async function deleteTransaction(transaction: ClaimTransaction): Promise<void> {
    if (!(await confirmRemoval()) || !model.includes(transaction)) return;
    transaction.end();
    model.splice(model.indexOf(transaction), 1);
    rootModel.SelectedIndex = Math.min(rootModel.SelectedIndex, model.length - 1);
  }

  return {
    model,
    rootModel,
    title: computed(() => menuTitle(claimMenu)),
    /** The employee is named wherever the claim can be somebody else's. */
    displayEmployeeID: computed(
      () =>
        showsEmployee(claimMenu) ||
        rootModel.isModeGet ||
        (codeOf(rootModel.accEmpID) || AppRoot.EmployeeID) !== AppRoot.EmployeeID,
    ),
    configuration,
    loaded,
    DisableContent,
    totals: computed(() =>
      totalsOf(
        model.map(transaction => transaction.$TBM),
        model.every(transaction => transaction.isWorkedOut()),
      ),
    ),
    faulty,
    errorsOf,
    showErrors,
    isLocked,
    /** Items and transactions come and go only in a new claim. */
    isOpenToChange: (transaction: ClaimTransaction) => !isExisting && !isLocked(transaction),
    canAdd: computed(() => !isExisting && model.length > 0 && !DisableContent.value && !!menuRights(claimMenu).SUB),
    buttons,
    btnCommand,
    addTranscation,
    deleteTransaction,
  };
}

export type ClaimScreen = ReturnType<typeof CtrlClaimRequest>;
