/*
 * Holds the state of one claim screen and carries out its commands. A load fills the model, either
 * with one fresh transaction from the templates of the chosen type or with the stored claim named
 * in the params; each transaction then keeps its own amounts up to date and registers its
 * questions in one shared set of pending calls. A command waits for those calls, checks the
 * transactions not yet stored, posts them together and gives each its own result by position. What
 * the user may edit or press is derived from the status of the first transaction, from what is
 * stored and from whether the screen is disabled.
 */
import { computed, reactive, ref, shallowReactive, shallowRef } from 'vue';
import { AppRoot } from '@/AppRoot';
import { useLoad } from '@/core/office/loads';
import { showOutcome, showSystemMessage } from '@/core/screens/dialogs';
import { gotoPreviousScreen } from '@/core/screens/navigation';
import { whileLoading } from '@/core/screens/overlays';
import type { StateParams } from '@/core/screens/states';
import { acGetCode, acGetDesc, codeOf } from '@/core/values/lookupValues';
import type { Outcome } from '@/core/values/outcome';
import { flagOf, listOf, textOf, type Sent } from '@/core/values/replies';
import { approvalButtons, isDecision, type RequestButton } from '@/requests/buttons';
import { isApproved, stageOf } from '@/requests/codes';
import { useCommands } from '@/requests/commands';
import type { FieldDescriptor } from '@/requests/fields/descriptor';
import type { ESSRequestParams } from '@/requests/handOver';
import { menuTitle } from '@/requests/menuRights';
import { missingText, showFirstFault } from '@/requests/requiredItems';
import { resourceText, type TextKey } from '@/texts';
import { usePendingCalls } from '../claim/pendingCalls';
import { claimButtons, confirmRemoval, showNotWorkedOut, totalsOf } from '../claimLook/commands';
import { claimMenu } from '../totalBenefit';
import { isAfterthought } from './fields';
import { createExpense, type Expense } from './transaction';
import { loadGroups, loadStored, loadTemplates, postCommand, type TransactionResult } from './wire';

type EntryParams = Partial<ESSRequestParams & { Type: string; Group: string }>;

/** The errors in the result of one transaction. Without a result it counts as refused. */
function errorsIn(result: Sent<TransactionResult>): string[] {
  // A missing result skips this return and ends in the general text below. A refusal thus has at
  // least one line, which matters because send takes an empty list to mean stored.
  if (result && !flagOf(result.HasError)) return [];
  // Entries of ErrorList count only with a MessageCode, those of Items regardless. Blank
  // descriptions are dropped afterwards.
  const entries = [...listOf(result?.ErrorList).filter(entry => entry.MessageCode), ...listOf(result?.Items)];
  const lines = entries.map(entry => textOf(entry.Description)).filter(Boolean);
  return lines.length ? lines : [resourceText('SomethingWrong')];
}

/** The earlier claim screen: a group, one of seven expense types, and transactions of that type with fixed fields. */
export function CtrlBenefitRequest({ params }: StateParams) {
  const entry = (params ?? {}) as EntryParams;
  // Empty for a new claim. This decides what is loaded, whether commands can reload, and whether
  // Type and Group of the params are used.
  const TransactionID = textOf(entry.transactionID);
  const IsESSApproval = !!entry.isEssApproval;
  const rootModel = reactive({
    SelectedIndex: 0,
    ReimbursementGroup: TransactionID && textOf(entry.Group),
    /** A lookup's value. */
    ReimbursementType: (TransactionID && textOf(entry.Type)) as string | null,
    EmployeeID: AppRoot.EmployeeID,
    IsESSApproval,
    CreateByUserID: IsESSApproval ? textOf(entry.CreateByUserID) : '',
    CreateByRoleID: IsESSApproval ? textOf(entry.CreateByRoleID) : '',
    showInfo: true,
  });
  // An approver works on the claim of the employee named in the params; otherwise it is the
  // signed-in one.
  const employee = (IsESSApproval && textOf(entry.HR01_EmployeeID)) || rootModel.EmployeeID;
  // Built anew at each call because type and group change. A transaction keeps the subject it was
  // created with.
  const subject = () => ({
    HR01_EmployeeID: employee,
    TB02_ReimbursementType: acGetCode(rootModel.ReimbursementType),
    TB02_ReimbursementGroup: rootModel.ReimbursementGroup,
  });
  // Shallow on purpose: a deep reactive would unwrap the refs inside each transaction, and
  // isStored.value or refusal.value would no longer work.
  const model = shallowReactive<Expense[]>([]);
  const templates = shallowRef<Awaited<ReturnType<typeof loadTemplates>>>();
  // Shared by all transactions, so that finish covers the open questions of each of them.
  const calls = usePendingCalls();
  // Renewed by every load of templates or of a stored claim, and sent back with each post.
  let ssid = '';

  const status = computed(() => textOf(model[0]?.master.Status));
  // Never reset: after the first command that gets this far, even one stopped by missing fields,
  // no transaction can be added.
  const isSubmitted = ref(false);

  // Needs loaded templates. Types other than OTHER start without items, which addItem supplies
  // later.
  function addTransaction(): Expense {
    const { transaction } = templates.value!;
    const items = subject().TB02_ReimbursementType === 'OTHER' ? transaction.items : [];
    const expense = createExpense({ ...transaction, items }, subject(), calls);
    expense.begin();
    // push gives the new length, so one less is the index of the transaction just added, which
    // becomes the selected one.
    rootModel.SelectedIndex = model.push(expense) - 1;
    return expense;
  }

  async function getTemplates(signal: AbortSignal): Promise<void> {
    const loaded = await loadTemplates(subject(), signal);
    // A load that has been superseded must stop here, or it would replace the templates and ssid
    // of the newer type.
    signal.throwIfAborted();
    templates.value = loaded;
    ssid = loaded.ssid;
  }

  /**
   * Gives the claims as text, which tells after the next load whether they have changed. Their records would not, since
   * the form writes into them.
   */
  async function getStored(signal: AbortSignal): Promise<string> {
    const { CreateByUserID: UserID, CreateByRoleID: RoleID } = rootModel;
    const stored = await loadStored(
      subject(),
      { TransactionID, ...(UserID && { UserID }), ...(RoleID && { RoleID }) },
      signal,
    );
    const { master } = stored.claims[0]!;
    const sent = JSON.stringify(stored.claims);
    ssid = stored.ssid;
    // Nothing has changed since the last load, so the transactions stay as they are, typed values
    // included. Only ssid has been renewed.
    if (sent === loaded.data.value) return sent;
    if (model[0] && !IsESSApproval) {
      // Loaded again after a lost answer: only the status is taken over, and what the user has typed stays.
      for (const name of ['Status', 'PaymentStatus', 'isRevise']) model[0].master[name] = master[name];
      return sent;
    }
    // Must come before createExpense, which reads type and group through subject. A blank stored
    // value leaves the one from the params.
    rootModel.ReimbursementType = textOf(master.TB02_ReimbursementType) || rootModel.ReimbursementType;
    rootModel.ReimbursementGroup = codeOf(master.TB02_ReimbursementGroup) || rootModel.ReimbursementGroup;
    // Only in this status are templates loaded for a stored claim; in any other, canAdd stays
    // false.
    if (master.Status === 'QA') await getTemplates(signal);
    const claims = stored.claims.map(tables => createExpense(tables, subject(), calls));
    // Swaps all transactions in one step, then drops the questions still open for the former ones.
    // begin is not called on the new ones, so they keep their stored amounts.
    for (const former of model.splice(0, model.length, ...claims)) former.end();
    return sent;
  }

  const groups = useLoad(
    () => (TransactionID ? null : true),
    (_, signal) => loadGroups(signal),
  );
  // A new claim loads again whenever the code of its type changes. For a stored one the key is its
  // TransactionID, so the type that getStored fills in starts no second load.
  const loaded = useLoad(
    () => TransactionID || acGetCode(rootModel.ReimbursementType) || null,
    async (_, signal) => {
      if (TransactionID) return getStored(signal);
      // The transactions of the former type go before the new templates are asked for, as their
      // fields do not fit the new type.
      for (const expense of model.splice(0)) expense.end();
      await getTemplates(signal);
      addTransaction();
    },
  );

  const commands = useCommands<Sent<TransactionResult[]>>({
    reload: TransactionID ? loaded.reload : undefined,
    standing: () => status.value,
  });
  if (IsESSApproval) commands.review(loaded);
  const isTaken = (expense: Expense) => commands.disableContent.value || expense.isStored.value;
  // The stages that allow editing are the empty one and cancelled. The status is that of the whole
  // claim, while isTaken looks at the single transaction.
  const isEditable = (expense: Expense) => !isTaken(expense) && ['', 'cancelled'].includes(stageOf(status.value));
  const unsent = () => model.filter(expense => !expense.isStored.value);
  // A locked transaction reports nothing as missing, since the user could not fill it in; a
  // waiting claim can therefore be withdrawn whatever it lacks.
  const missingIn = (expense: Expense) => (isEditable(expense) ? expense.missing().map(missingText) : []);
  const errorsOf = (expense: Expense) => [...missingIn(expense), ...expense.refusal.value];

  /** What has become of the transactions that a command was about. */
  function outcomeAfter(tried: Expense[]): Outcome {
    // With three tried and two failed, the lines are success, a total of 3 and an error count of
    // 2. The total covers the whole model, also those stored by an earlier command.
    const failed = tried.filter(expense => errorsOf(expense).length).length;
    const counted = (key: TextKey, count: number) => resourceText(key).replace('#1', String(count));
    const lines = [
      ...(failed < tried.length ? [resourceText('success')] : []),
      counted('totalRequest', model.length),
      ...(failed ? [counted('MsgError', failed)] : []),
    ];
    return { level: failed ? 'E' : 'S', lines, id: '', details: [] };
  }

  async function send(Action: string): Promise<void> {
    if (!model.length) return showSystemMessage('E', missingText(resourceText('ExpenseType')));
    // The failure is kept, not shown yet: missing fields are reported first, because the user can
    // do something about them.
    const failure = await whileLoading(calls.finish);
    const tried = unsent();
    // missing looks only at records that check has marked, so this has to precede every use of
    // missingIn below.
    for (const expense of tried) expense.check();
    // Once one transaction is complete, all are sent: the back office answers for each of them.
    const isIncomplete = tried.every(expense => missingIn(expense).length);
    if (failure && !isIncomplete) return showNotWorkedOut(failure);
    isSubmitted.value = true;
    // Old refusals would otherwise still count as errors in the outcome of this attempt.
    for (const expense of tried) expense.refusal.value = [];
    // Nothing is posted. The first faulty field is shown once the dialog has been closed, and the
    // command does not wait for that.
    if (isIncomplete) return void showOutcome(outcomeAfter(tried)).then(showFirstFault);
    const query = {
      ...subject(),
      P_ItemDesc: acGetDesc(rootModel.ReimbursementType),
      TransactionID: textOf(model[0]!.master.TransactionID),
    };
    // Same order as tried, which read relies on when it matches results by index. An index into
    // model would be wrong as soon as one transaction is stored.
    const tables = tried.map(expense => expense.tables());
    await commands.run(() => postCommand(query, { Action, SSID: ssid }, tables), {
      danger: Action === 'DEL' || Action === 'RQC',
      read(results) {
        tried.forEach((expense, index) => {
          // An answer that is no list gives null for each transaction, so all of them stay unsent
          // and can be posted again.
          const errors = errorsIn(Array.isArray(results) ? results[index] : null);
          expense.isStored.value = !errors.length;
          // Where fields are missing, they alone are named: the refusal only follows from them.
          if (!missingIn(expense).length) expense.refusal.value = errors;
        });
        return outcomeAfter(tried);
      },
    });
  }

  // Ignores a second press while a command is being sent, which could otherwise post the same
  // transactions twice. It is released in finally, so a failure does not lock the buttons.
  let isRunning = false;

  async function btnCommand(command: string): Promise<void> {
    if (isRunning) return;
    // A decision goes through the callback handed over in the params, not through send, so no
    // field is checked for it.
    if (isDecision(command)) {
      return commands.decide(command, entry.$callback, { isTaken: ({ level }) => level === 'S' });
    }
    isRunning = true;
    await send(command).finally(() => (isRunning = false));
  }

  const buttons = computed((): RequestButton[] => {
    if (loaded.state.value === 'loading' || loaded.state.value === 'failed') return [];
    if (IsESSApproval)
      return commands.disableContent.value || !model.length ? [] : approvalButtons({ canRevise: true });
    // Once every transaction is stored there is nothing left to send, so no button remains.
    if (model.length && !unsent().length) return [];
    const { isRevise, PaymentStatus } = model[0]?.master ?? {};
    // Asking for cancellation is open to an approved claim, and to one with payment status P
    // whatever its own status is.
    const mayRequestCancel = isApproved(status.value) || PaymentStatus === 'P';
    return claimButtons({ Status: status.value, isRevise, mayRequestCancel, hasGroup: !!rootModel.ReimbursementGroup });
  });

  async function deleteTransaction(expense: Expense): Promise<void> {
    // The model may have been replaced while the question was open, so the transaction is looked
    // up again after the answer.
    if (!(await confirmRemoval()) || !model.includes(expense)) return;
    const index = model.indexOf(expense);
    // Drops its open questions; a late answer would go to a record no longer shown, and finish
    // would still wait for it.
    expense.end();
    model.splice(index, 1);
    // Selects the one before: removing index 2 selects 1, and removing index 0 stays at 0.
    rootModel.SelectedIndex = Math.max(0, index - 1);
    if (!model.length) await gotoPreviousScreen();
  }

  return {
    model,
    rootModel,
    title: computed(() => menuTitle(claimMenu)),
    employee,
    TransactionID,
    groups,
    loaded,
    templates,
    disableContent: commands.disableContent,
    isEditable,
    // In status WA the afterthought fields stay open until the transaction is stored or the screen
    // disabled. All other fields follow isEditable, which is false in that status.
    isReadonly: (expense: Expense, field: FieldDescriptor) =>
      status.value === 'WA' && isAfterthought(field) ? isTaken(expense) : !isEditable(expense),
    totals: computed(() =>
      totalsOf(
        model.map(expense => expense.master),
        model.every(expense => expense.isWorkedOut()),
      ),
    ),
    faulty: computed(() => model.flatMap((expense, index) => (errorsOf(expense).length ? [index] : []))),
    errorsOf,
    showErrors: (expense: Expense) =>
      showOutcome({ level: 'E', lines: errorsOf(expense), id: '', details: [] }, { title: resourceText('Result') }),
    canAdd: computed(() => !!templates.value && !isSubmitted.value && model.some(isEditable)),
    buttons,
    btnCommand,
    addTransaction,
    deleteTransaction,
  };
}

export type ExpenseScreen = ReturnType<typeof CtrlBenefitRequest>;
