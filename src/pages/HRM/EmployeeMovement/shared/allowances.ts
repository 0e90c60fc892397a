import { computed, ref, shallowRef } from 'vue';
import { post, type Fields } from '@/core/office/backOffice';
import { copy } from '@/core/values/copy';
import { codeOf } from '@/core/values/lookupValues';
import type { ResultEnvelope } from '@/core/values/outcome';
import { flagOf, listOf, textOf } from '@/core/values/replies';
import { exactMeaningOf, meaningOf } from '@/requests/fields/meaning';
import { commonHandler } from './wire';
import type { MovementForm } from './form';
import type { MovementRecord } from './record';
import type { LoadedMovement } from './useMovement';

/** Its `SDataState` is "A" added, "U" unchanged, "E" edited or "D" deleted; `isNew` marks one added on the phone. */
export type AllowanceRow = MovementRecord;

export interface AllowanceLists {
  PackageAllowances?: AllowanceRow[] | null;
  AdditionalAllowances?: AllowanceRow[] | null;
}

export interface LoadedWithAllowances extends LoadedMovement {
  lists: AllowanceLists;
}

/**
 * The record's member for the allowances that the company fixes, which are sent with the package. In the record, Submit
 * notices when a late reply has changed them, and lets the user read them first.
 */
export const fixedAllowances = 'FixAllowances';

export const isRemoved = (row: AllowanceRow) => row.SDataState === 'D';

/** Whether the summary marks a row as changed. In a saved request its state may not say so: then its amounts do. */
export function isChanged({ SDataState, HR41_Amount, HR41_CurrentAmount }: AllowanceRow, isSaved: boolean): boolean {
  if (SDataState === 'D' || SDataState === 'E') return true;
  // Where no former amount came, nothing is known to have changed.
  if (isSaved ? SDataState !== 'A' && !textOf(HR41_CurrentAmount) : SDataState === 'U') return false;
  return meaningOf('amount', HR41_Amount) !== meaningOf('amount', HR41_CurrentAmount);
}

const isEdited = (row: AllowanceRow, loaded: AllowanceRow) =>
  Object.entries({ HR41_Amount: 'amount', PY09_CompensationCode: 'lookup', CM25_CurrencyCode: 'lookup' } as const).some(
    ([name, kind]) => exactMeaningOf(kind, row[name]) !== exactMeaningOf(kind, loaded[name]),
  );

/** An employee's allowances: the package that the company fixes, and the additional ones. */
export function useAllowances(form: MovementForm) {
  /** The blank row of the back office, whose unknown fields travel with every row. */
  let model: AllowanceRow = {};
  const loaded = shallowRef<AllowanceLists>({});
  /** The loaded rows in their places, then the added ones. Removed rows stay, marked. */
  const additional = ref<AllowanceRow[]>([]);
  const packaged = computed(() => [
    ...listOf(loaded.value.PackageAllowances),
    ...listOf(form.record.value[fixedAllowances] as AllowanceRow[] | undefined),
  ]);

  function withState(row: AllowanceRow, index: number): AllowanceRow {
    const before = listOf(loaded.value.AdditionalAllowances)[index];
    return before && row.SDataState === 'U' && isEdited(row, before) ? { ...row, SDataState: 'E' } : row;
  }

  return {
    packaged,
    additional,
    /** The additional ones for the summary, where a removed one goes from its amount down to 0. */
    shownAdditional: computed(() =>
      additional.value
        .map(withState)
        .filter(row => !(row.isNew && isRemoved(row)))
        .map(row =>
          isRemoved(row)
            ? { ...row, HR41_CurrentAmount: textOf(row.HR41_CurrentAmount) || row.HR41_Amount, HR41_Amount: 0 }
            : row,
        ),
    ),

    /** Rows can be sent without it, so its failure stops nothing. */
    async getAllowanceDataModel(signal: AbortSignal): Promise<void> {
      const path = `${commonHandler}?mode=GetAllowanceDataModel`;
      const reply = await post<ResultEnvelope<AllowanceRow[]> | null>(path, {}, { signal }).catch(() => null);
      model = (flagOf(reply?.Success) && listOf(reply?.Data)[0]) || {};
    },

    take(lists: AllowanceLists = {}): void {
      loaded.value = lists;
      additional.value = copy(listOf(lists.AdditionalAllowances));
      form.record.value[fixedAllowances] = [];
    },

    add: () => void additional.value.push({ ...copy(model), HR41_Mode: 'A', SDataState: 'A', isNew: true }),

    remove: (row: AllowanceRow) => void (row.SDataState = 'D'),

    getFixAllowances(fields: (record: MovementRecord) => Fields): void {
      if (!codeOf(form.record.value.HR01_EmployeeID) || !form.isVisible('Allowance')) return;
      const take = ({ FixAllowances }: MovementRecord) => {
        const rows = listOf(FixAllowances as MovementRecord[] | null).map(row => ({
          PY09_CompensationCode: row.CompensationCode,
          CM25_CurrencyCode: row.CurrencyCode,
          HR41_CurrentAmount: row.PreviousAmount,
          HR41_Amount: row.NewAmount,
          HR41_Mode: 'P',
          SDataState: 'A',
        }));
        form.record.value[fixedAllowances] = rows;
      };
      form.defaults.ask('FIXALLOWANCE', take, fields);
    },

    /** Both lists as a command sends them. `amount` writes an amount as the handler wants it. */
    sent(amount: (value: unknown) => unknown = value => value): Required<AllowanceLists> {
      const sentRows = (rows: AllowanceRow[]) =>
        rows
          .filter(row => !(row.isNew && isRemoved(row)))
          .map(row => ({
            ...copy(model),
            HR41_Mode: row.HR41_Mode || 'A',
            CM01_CompanyCode: codeOf(row.CM01_CompanyCode),
            PY09_CompensationCode: codeOf(row.PY09_CompensationCode),
            CM25_CurrencyCode: codeOf(row.CM25_CurrencyCode),
            HR41_CurrentAmount: amount(row.HR41_CurrentAmount),
            HR41_Amount: amount(row.HR41_Amount),
            SDataState: row.SDataState,
          }));
      return {
        PackageAllowances: sentRows(packaged.value),
        AdditionalAllowances: sentRows(additional.value.map(withState)),
      };
    },
  };
}

export type Allowances = ReturnType<typeof useAllowances>;
