/*
 * Keeps the state behind a screen on which the non-employee rows of one position are loaded,
 * edited and sent back together. The chosen position in `model` is what the load goes by, and its
 * rows are pushed into `model.Manpower`. Each row's `SDataState` says what the back office still
 * has to learn about it, and deleted rows wait in `model.deleted` for the next send. After a
 * successful send the rows count as existing. When a list is loaded again over an earlier one, the
 * answer is matched with the screen by category and day, so that typed input survives.
 */
import { computed, reactive } from 'vue';
import { AppRoot } from '@/AppRoot';
import { readDay } from '@/controls/dates/days';
import { post } from '@/core/office/backOffice';
import { useLoad } from '@/core/office/loads';
import { acGetCode } from '@/core/values/lookupValues';
import type { TableReply } from '@/core/values/outcome';
import { listOf, numberOf, textOf, type Present } from '@/core/values/replies';
import type { RequestButton } from '@/requests/buttons';
import { useCommands } from '@/requests/commands';
import { menuRights, menuTitle } from '@/requests/menuRights';
import { fieldOf, useRequiredCheck, type RequiredItem } from '@/requests/requiredItems';
import { resourceText } from '@/texts';
import {
  additionalResourceMenu,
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

/** People of one category who work in a position without being employees. */
interface AdditionalResourceRow extends RequestUnit, NumberedRow {
  CM01_CompanyCode: string;
  /** New, existing, or existing and to be deleted. */
  SDataState: 'A' | 'E' | 'D';
  MP06_ExpectedDate: string;
  MP06_Budget: number;
  MP06_Actual: number;
  /**
   * Not worked out here: it starts at 0 or takes the stored number.
   */
  MP06_Variance: number;
  /** Category and date are fixed once the back office has the row. */
  disableContent: boolean;
  isDelete?: true;
}

/**
 * The two go together: as soon as a row is known to the back office, its category and date lock,
 * since they are its key.
 */
const existing = { SDataState: 'E', disableContent: true } as const;

/** What tells the rows of one position apart. */
const keyOf = (row: Present<AdditionalResourceRow>) =>
  `${acGetCode(row.OU05_CategoryCode)} ${readDay(row.MP06_ExpectedDate)}`;

/**
 * One entry for budget and actual: either figure is enough. Budget 0 with actual 3 gives 3 and
 * passes, while 0 and 0 gives the empty text and counts as missing.
 */
const itemsOf = (row: AdditionalResourceRow): RequiredItem[] => [
  {
    name: fieldOf(row, 'OU05_CategoryCode'),
    label: resourceText('Category'),
    value: acGetCode(row.OU05_CategoryCode),
    isReadonly: row.disableContent,
  },
  {
    name: fieldOf(row, 'MP06_ExpectedDate'),
    label: resourceText('MPExpectedDate'),
    value: readDay(row.MP06_ExpectedDate),
    isReadonly: row.disableContent,
  },
  {
    name: fieldOf(row, 'MP06_Budget'),
    label: resourceText('ManpowerBudget'),
    value: row.MP06_Budget || row.MP06_Actual || '',
    text: sentence('Valuein', 'ManpowerBudget', 'And', 'ManpowerActual', 'NotEqualinzero'),
  },
];

export function ctrlAdditionalResource(params: Partial<RequestUnit> = {}) {
  const unit = unitOf(params);
  const IsNoData = !isWhole(unit);
  const model = reactive({
    MP02_ObjectCode: '',
    Manpower: [] as AdditionalResourceRow[],
    /** Gone from the screen, and still to be told to the back office. */
    deleted: [] as AdditionalResourceRow[],
  });

  // The key is the bare position code, or null when the unit is not whole and there is nothing to
  // ask for.
  const loaded = useLoad(
    () => (IsNoData ? null : acGetCode(model.MP02_ObjectCode)),
    async (MP02_ObjectCode, signal) => {
      const path = `Handler/WM/ManPower/GetManpowerNonEmployee.ashx?MP02_ObjectCode=${encodeURIComponent(MP02_ObjectCode)}`;
      const rows = listOf(await get<AdditionalResourceRow[]>(path, { ...unit, MP02_ObjectCode }, signal));
      // The menu texts are a side matter when there are rows to show. Without rows their failure
      // fails the whole load.
      await askMenuTexts(signal).catch(failure => {
        if (!rows.length) throw failure;
      });
      return rows;
    },
    (rows, former) => {
      // With an earlier result at hand, the list on the screen is reconciled and not replaced.
      // Otherwise it is built afresh below, and pending deletions are dropped with it.
      if (rows && former) return settle(rows);
      Object.assign(model, { Manpower: [], deleted: [] });
      rows?.forEach(pushMetaEdit);
      // An empty position opens with one blank row to fill in. `isReadonly` is set further down,
      // so reading it before the setup has got there would throw; the tests of `rows` come first.
      if (rows && !rows.length && !isReadonly) pushMeta();
    },
  );
  const commands = useCommands<TableReply>({ read: readTable, isTaken: () => false, reload: loaded.reload });

  // `stored` is spread last, so it wins over the defaults and over the screen's unit. Places count
  // from 1: with two rows in the list the new one gets 3.
  function pushMeta(stored: Partial<AdditionalResourceRow> = {}): void {
    const place = model.Manpower.length + 1;
    model.Manpower.push({
      CM01_CompanyCode: AppRoot.CompanyCode,
      ...unit,
      MP02_ObjectCode: acGetCode(model.MP02_ObjectCode),
      OU05_CategoryCode: '',
      SDataState: 'A',
      SUID: place,
      Number: place,
      MP06_ExpectedDate: '',
      MP06_Budget: 0,
      MP06_Actual: 0,
      MP06_Variance: 0,
      disableContent: false,
      ...stored,
    });
  }

  // The unit comes from the stored row here, with its display type blanked, and replaces that of
  // the screen.
  const pushMetaEdit = (stored: Present<AdditionalResourceRow>) =>
    pushMeta({
      ...unitOf({ ...stored, MP02_DisplayType: '' }),
      ...existing,
      MP02_ObjectCode: textOf(stored.MP02_ObjectCode),
      OU05_CategoryCode: textOf(stored.OU05_CategoryCode),
      MP06_ExpectedDate: textOf(stored.MP06_ExpectedDate),
      MP06_Budget: numberOf(stored.MP06_Budget),
      MP06_Actual: numberOf(stored.MP06_Actual),
      MP06_Variance: numberOf(stored.MP06_Variance),
    });

  /** After a lost answer all input stays, but what has arrived is not added or deleted a second time. */
  function settle(stored: Present<AdditionalResourceRow>[]): void {
    // A new row whose key is in the answer, and was not there before, must have arrived and
    // becomes existing. If its key belonged to an existing or deleted row already, the answer
    // proves nothing and it stays 'A'. A deletion is kept only while the answer still lists its
    // row; once the key is gone, the deletion has been done.
    const now = new Set(stored.map(keyOf));
    const before = new Set([...model.Manpower, ...model.deleted].filter(row => row.SDataState !== 'A').map(keyOf));
    for (const row of model.Manpower) if (now.has(keyOf(row)) && !before.has(keyOf(row))) Object.assign(row, existing);
    model.deleted = model.deleted.filter(row => now.has(keyOf(row)));
  }

  // Its own menu gives the screen only its title.
  const rights = menuRights(manpowerMenu);
  const isReadonly = !rights.SUB;

  const buttons = computed((): RequestButton[] => {
    // Deletions count as something to send: with no row left and one deleted, the button stays
    // enabled.
    const disabled = loaded.state.value !== 'ready' || (!model.Manpower.length && !model.deleted.length);
    return IsNoData || isReadonly ? [] : [{ command: 'SUB', text: rights.SUBDesc!, look: 'main', disabled }];
  });

  const { refuse, errorOf } = useRequiredCheck();
  /** The position is chosen once for all rows. */
  const requiredItems = (): RequiredItem[] => [
    {
      name: 'MP02_ObjectCode',
      label: resourceText('Position'),
      value: model.Manpower.every(row => acGetCode(row.MP02_ObjectCode)) ? 'given' : '',
    },
    ...model.Manpower.flatMap(itemsOf),
  ];

  return {
    title: menuTitle(additionalResourceMenu),
    unit,
    model,
    loaded,
    IsNoData,
    isReadonly,
    buttons,
    errorOf,
    errorData: commands.errorData,
    // Takes no argument, so that nothing a caller passes along, such as a click event, is spread
    // into the new row.
    pushMeta: () => pushMeta(),

    deleteTransaction(index: number): void {
      const [row] = model.Manpower.splice(index, 1);
      // Only an existing row has to be reported as deleted. A new one just vanishes, as does an
      // index beyond the end.
      if (row?.SDataState === 'E') model.deleted.push({ ...row, SDataState: 'D', isDelete: true });
      renumber(model.Manpower);
    },

    async btnCommand(Action: string): Promise<void> {
      // When only deletions are left, `every` holds for the empty list and the position counts as
      // given, so they can be sent without any row.
      if (refuse(requiredItems)) return;
      const fields = { Action, data: JSON.stringify([...model.Manpower, ...model.deleted].map(sentRow)), tk: '' };
      const outcome = await commands.run(() => post('Handler/WM/ManPower/AddOrUpdateManpowerNonEmployee.ashx', fields));
      // On any other outcome the states and the deletions stay as they are, so the next send
      // carries them again.
      if (outcome?.level !== 'S') return;
      for (const row of model.Manpower) Object.assign(row, existing);
      model.deleted = [];
    },
  };
}
