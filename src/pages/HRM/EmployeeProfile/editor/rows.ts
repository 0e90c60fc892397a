import { reactive, shallowReactive } from 'vue';
import { copy } from '@/core/values/copy';
import { flagOf } from '@/core/values/replies';
import type { OpenRecord } from '@/requests/fields/descriptor';
import { fieldsIn, type EditorField, type FieldGroup, type Gap } from './fields';
import { asLoaded, differs, isNew } from './values';

export interface RowListOptions {
  loaded: OpenRecord[];
  isPending: boolean;
  groups: FieldGroup[];
  blank: (rows: OpenRecord[]) => OpenRecord;
  /** The heading of a row's card: a text, or a lookup that names the row. */
  titleOf: (row: OpenRecord) => string | EditorField;
  /** The first thing that a row still lacks. */
  gapOf: (row: OpenRecord, fields: EditorField[]) => Gap | undefined;
  /** Brings a row into the form that its controls take. That is no change. */
  read?: (row: OpenRecord) => void;
  /** Fills what follows from other fields, once the row is in edit. In a stored row that is a change. */
  derive?: (row: OpenRecord) => void;
  /** New rows among the loaded ones are blanks that the back office offers. */
  loadsBlanks?: boolean;
  /** A new row counts, and is checked, even while nothing is entered. */
  sendsBlanks?: boolean;
  canAdd?: (rows: OpenRecord[]) => boolean;
  canDelete?: (row: OpenRecord) => boolean;
}

const rowChanges = ['A', 'E', 'D'] as const;

interface Entry {
  key: number;
  row: OpenRecord;
  /** What the row is compared with. */
  before: OpenRecord;
  loaded: OpenRecord;
}

/** A list in edit. The states of its rows are never stored: each command derives them anew. */
export function rowList(options: RowListOptions) {
  const { groups, isPending, read, derive } = options;
  const fields = fieldsIn(groups);
  let lastKey = 0;

  function entryOf(loaded: OpenRecord): Entry {
    const row = reactive(copy(loaded));
    read?.(row);
    const stored = copy(row);
    derive?.(row);
    return { key: ++lastKey, row, loaded, before: isNew(row) ? copy(row) : stored };
  }

  const blank = (rows: OpenRecord[]) => ({ ...options.blank(rows), SDataState: 'A' });
  const entries = shallowReactive(options.loaded.map(entryOf));
  if (!options.loadsBlanks) for (const entry of entries) if (isNew(entry.row)) entry.before = blank([]);
  const rows = () => entries.map(({ row }) => row);

  const isChanged = ({ row, before }: Entry) => (isNew(row) && !!options.sendsBlanks) || differs(row, before, fields);
  const sent = () => entries.filter(entry => !isNew(entry.row) || isChanged(entry));
  const staying = () => sent().flatMap(({ row }) => (flagOf(row.isDeleted) ? [] : [row]));

  function stated(entry: Entry): OpenRecord {
    const [isDeleted, changed] = [flagOf(entry.row.isDeleted), isChanged(entry)];
    const SDataState = isNew(entry.row) ? 'A' : isDeleted ? 'D' : changed ? 'E' : 'U';
    return { ...copy(entry.row), SDataState, isDeleted, changed };
  }

  return {
    groups,
    entries,
    rows,
    /** The rows that the employee will have once the request is approved. */
    staying,
    titleOf: options.titleOf,
    /** What the waiting request does with a row: adds, changes or deletes it. */
    changeOf: (row: OpenRecord) => (isPending ? rowChanges.find(change => change === row.SDataState) : undefined),
    canAdd: () => options.canAdd?.(rows()) ?? true,
    canDelete: (row: OpenRecord) => options.canDelete?.(row) ?? true,

    addItem(): OpenRecord {
      const entry = entryOf(blank(rows()));
      entries.push(entry);
      return entry.row;
    },

    /** A stored row stays in sight, to be brought back. */
    deleteItem(row: OpenRecord): void {
      if (isNew(row)) entries.splice(rows().indexOf(row), 1);
      else row.isDeleted = true;
    },

    undo: (row: OpenRecord) => void (row.isDeleted = false),

    isChanged: () => sent().some(entry => flagOf(entry.row.isDeleted) || isChanged(entry)),

    findGap: () =>
      staying()
        .map(row => options.gapOf(row, fields))
        .find(Boolean),

    toSend: () => (isPending ? entries.map(({ loaded, row }) => asLoaded(loaded, row)) : sent().map(stated)),
  };
}

export type RowList = ReturnType<typeof rowList>;
