/*
 * Runs the budget request screen in its two forms: a new request with editable rows, and a stored
 * one that is read, cancelled or decided on. The load fetches the stored row, if there is one, and
 * then the company's settings; its callback rebuilds `model.Manpower`. Each row's budget, actual
 * and pending figures are asked for separately, by position and category, and only the latest
 * question of a row may fill it in. For an approver the decision buttons wait for that answer, but
 * not without limit. Submitting and cancelling send all rows, whereas a decision goes through
 * `commands.decide`.
 */
import { computed, reactive, ref } from 'vue';
import { AppRoot } from '@/AppRoot';
import { readDay } from '@/controls/dates/days';
import type { ManpowerMetadata } from '@/controls/manpower/figures';
import { post } from '@/core/office/backOffice';
import { missingIn } from '@/core/office/missing';
import { useLoad } from '@/core/office/loads';
import { codeOf } from '@/core/values/lookupValues';
import type { TableReply } from '@/core/values/outcome';
import { flagOf, listOf, numberOf, textOf, type Present } from '@/core/values/replies';
import { approvalButtons, isDecision, type RequestButton } from '@/requests/buttons';
import { byStatedLevel, useCommands } from '@/requests/commands';
import type { ESSRequestParams } from '@/requests/handOver';
import { menuRights } from '@/requests/menuRights';
import { fieldOf, useRequiredCheck, type RequiredItem } from '@/requests/requiredItems';
import { resourceText } from '@/texts';
import {
  askMenuTexts,
  get,
  isWhole,
  manpowerMenu,
  readTable,
  renumber,
  sentence,
  unitOf,
  sentRow,
  type NumberedRow,
  type RequestUnit,
} from './rows/unit';

type BudgetRequestParams = Partial<
  RequestUnit & ESSRequestParams & { BusinessUnitDesc: string; disableContent: boolean; disableControl: boolean }
>;

/** How a position stands: its budget, its staff, and the vacancies that wait for a decision. */
type Summary = Record<'Budget' | 'Actual' | 'Pending', number>;

interface BudgetRequestRow extends RequestUnit, NumberedRow, Summary {
  CM01_CompanyCode: string;
  /**
   * Stays empty in the row. Only the question for the figures fills it, with the category code.
   */
  MP02_ViewCode: '';
  MP05_EffectiveDateFrom: string;
  /** Vacancies to add to the budget, or below 0 to take off it. */
  MP05_Amount: number;
  MP05_Status: string;
  MP05_Remark: string;
  /**
   * Set only on a row that was loaded from a stored request.
   */
  MP05_TransactionID?: string;
  SDataState: 'A' | 'E';
}

/**
 * Copied into rows by spreading or assigning, so the rows never share it.
 */
const noFigures: Summary = { Budget: 0, Actual: 0, Pending: 0 };

/** So long an approver's buttons wait for the figures at the most. */
const patience = 10_000;

export function ctrlBudgetRequest(params: BudgetRequestParams = {}) {
  const unit = unitOf(params);
  const isModeGet = !!params.modeGet;
  const isESSApproval = isModeGet && !!params.isEssApproval;
  const TransID = isModeGet ? textOf(params.transactionID) : '';
  const BusinessUnitDesc = textOf(params.BusinessUnitDesc);
  // A stored request needs nothing but its ID. A new one needs a whole unit and the right to
  // submit.
  const IsNoData = isModeGet ? !TransID : !isWhole(unit) || !menuRights(manpowerMenu).SUB;
  const model = reactive({ IsPlanCategory: true, Manpower: [] as BudgetRequestRow[] });

  async function askTransaction(signal: AbortSignal) {
    const path = `handler/wm/manpower/GetTransactionManpowerRequest.ashx?MP05_TransactionID=${encodeURIComponent(TransID)}`;
    const fields = { IsPlanCategory: model.IsPlanCategory, TransID, ...unit, BusinessUnitDesc };
    const reply = await get<BudgetRequestRow[]>(path, fields, signal);
    // Only the first row of the answer is used; an answer without one is turned into a failure.
    const [stored] = listOf(reply);
    if (!stored) throw missingIn(reply);
    return stored;
  }

  // Null when there is nothing to ask for. A new request has the empty `TransID` instead, as it
  // still needs the settings.
  const loaded = useLoad(
    () => (IsNoData ? null : TransID),
    async (_, signal) => {
      // Asked first and outside the `try`: without the stored row a stored request has nothing to
      // show, so this failure must end the load.
      const stored = TransID ? await askTransaction(signal) : undefined;
      try {
        const metadata = await get<ManpowerMetadata>('handler/wm/manpower/GetMetaDataManpower.ashx', {}, signal);
        model.IsPlanCategory = flagOf(metadata?.[5]?.[0]?.IsPlanCategory);
        await askMenuTexts(signal);
      } catch (failure) {
        // A filed request can be read and decided on without them.
        if (!stored) throw failure;
      }
      // Wrapped in an object, so that the callback can tell a new request, which has no stored
      // row, from having no result at all.
      return { stored };
    },
    now => {
      // Taken before the list is emptied, since its figures may be carried over to the reloaded
      // row.
      const [former] = model.Manpower;
      model.Manpower = [];
      if (now?.stored) pushMetaTrans(now.stored, former);
      else if (now) pushMeta();
    },
  );

  // A new request has nothing stored to read again, hence no `reload`.
  const commands = useCommands<TableReply>({
    read: readTable,
    reload: TransID ? loaded.reload : undefined,
    standing: () => loaded.data.value?.stored?.MP05_Status,
  });
  if (isESSApproval) commands.review(loaded);
  // The caller's wish is read from `disableContent` for a stored request and from `disabled` for a
  // new one.
  const disableContent = computed(
    () => commands.disableContent.value || !!(isModeGet ? params.disableContent : params.disabled),
  );
  // A stored request is read-only in either case. The buttons go by `disableContent` instead, or
  // it could never be cancelled or decided on.
  const isReadonly = computed(() => disableContent.value || isModeGet);

  function pushMeta(stored: Partial<BudgetRequestRow> = {}): void {
    const place = model.Manpower.length + 1;
    // `stored` comes after `noFigures`, so figures handed over from a former row replace the
    // zeros.
    model.Manpower.push({
      CM01_CompanyCode: AppRoot.CompanyCode,
      ...unit,
      MP02_ObjectCode: '',
      OU05_CategoryCode: '',
      MP02_ViewCode: '',
      MP05_EffectiveDateFrom: '',
      MP05_Amount: 0,
      MP05_Status: '',
      MP05_Remark: '',
      SDataState: 'A',
      SUID: place,
      Number: place,
      ...noFigures,
      ...stored,
    });
  }

  // The last question asked for each row, compared by identity. Being weak, the map does not hold
  // on to rows that have left the list.
  const latestSummary = new WeakMap<BudgetRequestRow, Promise<unknown>>();
  /** Whether a row's figures have come. The row cannot tell: it is sent along, with zeros for what is unknown. */
  const figures = reactive(new WeakMap<BudgetRequestRow, 'known' | 'failed'>());
  // False only while an approver is still waiting for the figures.
  const isReadable = ref(!isESSApproval);

  async function getManPower(row: BudgetRequestRow): Promise<void> {
    const fields = sentRow(row);
    const path = 'handler/wm/manpower/GetManpowerRequestSummaryData.ashx';
    const asked = get<Summary>(path, { ...fields, MP02_ViewCode: fields.OU05_CategoryCode });
    latestSummary.set(row, asked);
    // Tells two cases apart: an empty answer becomes an object without figures, a failure becomes
    // null.
    const reply = await asked.then(
      answer => answer ?? {},
      () => null,
    );
    // The row has been asked about again meanwhile. If position A is followed by B and the answer
    // for A comes last, it is dropped here and cannot overwrite B's figures.
    if (latestSummary.get(row) !== asked) return;
    if (!reply) return void figures.set(row, 'failed');
    // Not every company has budgets.
    if (![reply.Budget, reply.Actual, reply.Pending].some(textOf)) return;
    // An answer without any figure has returned above and leaves the row's state as it was.
    figures.set(row, 'known');
    Object.assign(row, {
      Budget: numberOf(reply.Budget),
      Actual: numberOf(reply.Actual),
      Pending: numberOf(reply.Pending),
    });
  }

  /**
   * Shows a stored request. When it is loaded again, the known figures stay until new ones come, unless it was
   * corrected to another position.
   */
  function pushMetaTrans(stored: Present<BudgetRequestRow>, before?: BudgetRequestRow): void {
    // Compared as bare codes, because the row on the screen may hold a whole lookup value.
    const isSame = (['MP02_ObjectCode', 'OU05_CategoryCode'] as const).every(
      name => codeOf(before?.[name]) === textOf(stored[name]),
    );
    const former = isSame ? before : undefined;
    // On a reload of the same position the buttons already shown stay; only other figures make the
    // approver wait anew.
    if (!former) isReadable.value = !isESSApproval;
    pushMeta({
      ...unitOf(stored),
      MP02_ObjectCode: textOf(stored.MP02_ObjectCode),
      OU05_CategoryCode: textOf(stored.OU05_CategoryCode),
      MP05_EffectiveDateFrom: textOf(stored.MP05_EffectiveDateFrom),
      MP05_Amount: numberOf(stored.MP05_Amount),
      MP05_Status: textOf(stored.MP05_Status),
      MP05_Remark: textOf(stored.MP05_Remark),
      MP05_TransactionID: TransID,
      SDataState: 'E',
      ...(former && { Budget: former.Budget, Actual: former.Actual, Pending: former.Pending }),
    });
    // Read back from the reactive list: changes made to the plain object that was pushed would not
    // reach the screen.
    const row = model.Manpower.at(-1)!;
    // The state hangs on the row object, and this is a new one. A 'failed' is not carried over, as
    // the question is being asked again.
    if (former && figures.get(former) === 'known') figures.set(row, 'known');
    const given = () => (isReadable.value = true);
    // An answer, a failure or the end of `patience` releases the buttons, whichever comes first.
    // After an answer in 2 seconds the timer merely sets true once more.
    void getManPower(row).finally(given);
    setTimeout(given, patience);
  }

  // An amount of 0 counts as missing, while -2 passes, since a request may also take vacancies
  // away.
  const itemsOf = (row: BudgetRequestRow): RequiredItem[] => [
    { name: fieldOf(row, 'MP02_ObjectCode'), label: resourceText('Position'), value: codeOf(row.MP02_ObjectCode) },
    {
      name: fieldOf(row, 'OU05_CategoryCode'),
      label: resourceText('Category'),
      value: codeOf(row.OU05_CategoryCode),
      isReadonly: !model.IsPlanCategory,
    },
    {
      name: fieldOf(row, 'MP05_EffectiveDateFrom'),
      label: resourceText('MPExpectedDate'),
      value: readDay(row.MP05_EffectiveDateFrom),
    },
    {
      name: fieldOf(row, 'MP05_Amount'),
      label: resourceText('NoOfVacant'),
      value: row.MP05_Amount || '',
      text: sentence('Valuein', 'NoOfVacant', 'NotEqualinzero'),
    },
  ];
  const { refuse, errorOf } = useRequiredCheck();

  const buttons = computed((): RequestButton[] => {
    if (loaded.state.value !== 'ready' || disableContent.value) return [];
    // The figures are worth waiting for only if there is a stored row they belong to.
    if (isESSApproval) return isReadable.value || !loaded.data.value?.stored ? approvalButtons() : [];
    const { SUBDesc = resourceText('BtnSubmit'), RQCDesc = resourceText('BtnReqCancel') } = menuRights(manpowerMenu);
    if (!isModeGet) return [{ command: 'SUB', text: SUBDesc, look: 'main' }];
    // Cancelling takes both the caller's `disableControl` and a request whose status is still
    // 'WA'.
    const canCancel = params.disableControl && loaded.data.value?.stored?.MP05_Status === 'WA';
    return canCancel ? [{ command: 'DEL', text: RQCDesc, look: 'danger' }] : [];
  });

  return {
    unit,
    model,
    loaded,
    IsNoData,
    isESSApproval,
    BusinessUnitDesc,
    isReadonly,
    buttons,
    errorOf,
    errorData: commands.errorData,
    /** The request whose steps are shown; after a command they are out of date. */
    statusOf: computed(() => (commands.disableContent.value ? '' : TransID)),
    pushMeta: () => pushMeta(),
    /** "known", "failed", or nothing until they have come. */
    figuresOf: (row: BudgetRequestRow) => figures.get(row),
    askAgain(row: BudgetRequestRow): void {
      // Clears a 'failed' at once, so that the row shows as waiting and not as failed until the
      // answer comes.
      figures.delete(row);
      void getManPower(row);
    },

    deleteTransaction(index: number): void {
      // The last row cannot be deleted, so there is always one to fill in.
      if (model.Manpower.length < 2) return;
      model.Manpower.splice(index, 1);
      renumber(model.Manpower);
    },

    /**
     * Another position or category has other figures. An amount below 0 becomes 0: it was to take vacancies off the
     * budget of the former one.
     */
    changed(row: BudgetRequestRow, field: keyof BudgetRequestRow, former: unknown): void {
      const isChoice = field === 'MP02_ObjectCode' || field === 'OU05_CategoryCode';
      // Codes are compared, so the same choice with another description does not wipe the figures.
      if (!isChoice || codeOf(row[field]) === codeOf(former)) return;
      if (field === 'MP02_ObjectCode') row.OU05_CategoryCode = '';
      // An amount of -3 becomes 0, while 2 stays 2. The zeros keep the former position's figures
      // from being sent with the new one.
      Object.assign(row, noFigures, { MP05_Amount: Math.max(0, row.MP05_Amount) });
      figures.delete(row);
      void getManPower(row);
    },

    async btnCommand(Action: string): Promise<void> {
      if (isDecision(Action)) return commands.decide(Action, params.$callback, byStatedLevel);
      commands.errorData.value = [];
      // Only submitting needs complete rows; cancelling goes ahead without the check.
      if (Action === 'SUB' && refuse(() => model.Manpower.flatMap(itemsOf))) return;
      const fields = { Action, OUCode: unit.OU01_OUCode, data: JSON.stringify(model.Manpower.map(sentRow)), tk: '' };
      await commands.run(() => post('Handler/WM/ManPower/AddOrUpdateTransactionManpowerRequest.ashx', fields), {
        danger: Action === 'DEL',
      });
    },
  };
}
