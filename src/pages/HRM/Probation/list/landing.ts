/*
 * Turns the replies for the probation list into tabs, blocks and groups that the screen can fold
 * and page, and flattens them into rows. The shapes read what was sent; `readBlocks` and
 * `readOptionSets` build the state of a tab from it. In the other direction, `criteriaOf` reduces
 * a tab to the codes with which its list is requested, and `withChoices` carries earlier choices
 * over to newly sent option sets. Tabs and groups are shallowly reactive, so their arrays have to
 * be replaced, not changed in place.
 */
import { shallowReactive } from 'vue';
import type { OptionGroup } from '@/controls/choices/optionGroups';
import { flagOf, list, optional, shape, textOf, type Read } from '@/core/values/replies';
import { replyTextList } from '@/core/values/replyTexts';
import { evaluationKey, type Caption } from '../shared/handler';
import { pageMembers, type Paging } from '../shared/paging';
import { listedPerson } from '../shared/person';

const sentItem = shape({
  ...listedPerson,
  ...evaluationKey,
  ServiceYearDateDesc: textOf,
  StatusFontColor: textOf,
  StatusBackgroundColor: textOf,
  ProbationResult: textOf,
  ProbationResultColor: textOf,
  /** The user has done his part. */
  IsEvaluated: flagOf,
  EvaluateType: textOf,
});

/**
 * Serves as a reader like the shapes and can be handed to `list` and `optional`. The numbered
 * flags are folded into one array: with `ShowEmpInfo2` and `ShowEmpInfo5` set, `shownInfo` is [2,
 * 5]. A null entry is read as an empty record and shows no lines.
 */
export function listItem(sent: unknown) {
  const record = (sent ?? {}) as Record<string, unknown>;
  /** The numbers of the lines that are shown. */
  const shownInfo = [1, 2, 3, 4, 5, 6, 7].filter(number => flagOf(record[`ShowEmpInfo${number}`]));
  return { ...sentItem(sent), shownInfo };
}
export type ProbationListItem = Read<typeof listItem>;

export const sentGroup = shape({ Title: textOf, Details: list(listItem), ...pageMembers });
type SentGroup = Read<typeof sentGroup>;

const blocks = list(shape({ GroupTitle: textOf, GroupDisplay: textOf, GroupDetails: list(sentGroup), hide: flagOf }));

const options = list(shape({ Code: textOf, Name: textOf, IsActive: flagOf }));
const sentTab = shape({
  TabCode: textOf,
  TabName: textOf,
  Groups: options,
  Sorts: options,
  Orders: options,
  Lists: blocks,
});

const changeEvaluatorConfig = shape({
  /** The role to change. */
  Type: textOf,
  Title: textOf,
  Actions: list(shape({ Value: textOf, IsDefault: flagOf })),
});
export type ChangeEvaluatorConfig = Read<typeof changeEvaluatorConfig>;

export const probationLanding = shape({
  Tabs: list(sentTab),
  /** The tab that comes with its list. */
  TabCode: textOf,
  Self: optional(listItem),
  Resources: replyTextList,
  MassiveConfigs: list(shape({ Code: textOf, Title: textOf })),
  ChangeEvaluatorConfigs: list(changeEvaluatorConfig),
});

/**
 * The selection comes back as bare ids; the entries to show for them must be supplied by whoever
 * holds the selection.
 */
export const fetchedTab = shape({
  /** Those of the selection that are to stay in view. */
  FilterLists: list(shape({ EmployeeID: textOf })),
  Lists: blocks,
});

export type ProbationGroup = SentGroup & { IsCollapse: boolean; paging: Paging };

interface ProbationListBlock {
  title: string;
  hasHeader: boolean;
  /**
   * Set by `selectionBlock` alone. Further pages are not added to such a block, and the list looks
   * for it in first place.
   */
  isSelection?: boolean;
  IsCollapse: boolean;
  groups: ProbationGroup[];
}

export interface ProbationTab {
  code: string;
  name: string;
  optionSets: readonly OptionGroup[];
  /** None while the tab is not loaded. */
  blocks: ProbationListBlock[];
}

/**
 * A group that arrives without entries starts folded, and unfolding it is what requests its first
 * page.
 */
const foldable = (group: SentGroup): ProbationGroup =>
  shallowReactive({ ...group, IsCollapse: !group.Details.length, paging: 'idle' });

export const readBlocks = (lists: Read<typeof blocks>, { withHidden }: { withHidden: boolean }): ProbationListBlock[] =>
  lists
    .filter(block => withHidden || !block.hide)
    .map(block =>
      shallowReactive({
        title: block.GroupTitle,
        hasHeader: block.GroupDisplay === 'ADVANCESEARCH',
        IsCollapse: false,
        groups: block.GroupDetails.map(foldable),
      }),
    );

/** Keeps those in view who were selected before a search or another grouping. */
export const selectionBlock = (title: string, entries: ProbationListItem[]): ProbationListBlock => ({
  title,
  hasHeader: false,
  isSelection: true,
  IsCollapse: false,
  groups: [foldable({ ...sentGroup(null), Title: title, Details: entries })],
});

/**
 * Ties the code of an option set to the field of the tab that holds its options and to the caption
 * it is shown under. The order here is the order of the sets. `as const` keeps `list` a literal,
 * which `tab[list]` needs for its type.
 */
const optionKinds = [
  { Code: 'Group', list: 'Groups', caption: 'Grouping' },
  { Code: 'Sort', list: 'Sorts', caption: 'Sorting' },
  { Code: 'Order', list: 'Orders', caption: 'OrderBy' },
] as const;

/**
 * A kind without options yields no set: a tab with groups and orders but no sorts gets two. Where
 * no option is active, `Selected` is empty.
 */
export function readOptionSets(tab: Read<typeof sentTab>, text: Caption): OptionGroup[] {
  return optionKinds.flatMap(({ Code, list, caption }) => {
    const Model = tab[list];
    const Selected = Model.find(option => option.IsActive)?.Code ?? '';
    return Model.length ? [{ Code, Name: text(caption), Model, Selected }] : [];
  });
}

/** A choice that the grouping has taken over leaves `Selected` empty, while another one is shown in its place. */
function chosenIn(sets: readonly OptionGroup[], code: string): string {
  // Gives an empty string when there is no set of that code, or when it has neither a selected nor
  // an active option. `criteriaOf` thus fills all its fields whatever sets a tab has.
  const set = sets.find(other => other.Code === code);
  return set?.Selected || (set?.Model.find(option => option.IsActive)?.Code ?? '');
}

/** How a tab is asked for. */
export const criteriaOf = ({ code, optionSets }: ProbationTab) => ({
  TabCode: code,
  GroupBy: chosenIn(optionSets, 'Group'),
  SortBy: chosenIn(optionSets, 'Sort'),
  OrderBy: chosenIn(optionSets, 'Order'),
});

/** Today's sets with what was chosen in earlier ones. */
export const withChoices = (sets: readonly OptionGroup[], earlier: readonly OptionGroup[]): OptionGroup[] =>
  sets.map(set => {
    // `Selected` and the `IsActive` flags are rewritten together, since `chosenIn` falls back on
    // the flags. If A is active today and B was chosen earlier, B becomes selected and A loses its
    // flag. The sets passed in stay unchanged.
    const Selected = chosenIn(earlier, set.Code);
    return { ...set, Selected, Model: set.Model.map(option => ({ ...option, IsActive: option.Code === Selected })) };
  });

type ListRow = { key: string; block: ProbationListBlock } & (
  { kind: 'block' } | { kind: 'group' | 'more'; group: ProbationGroup } | { kind: 'entry'; entry: ProbationListItem }
);

/**
 * The heading stays when the group is folded, as it is the row that stands for the group. Keys
 * nest by position: the second group of the first block is "0/1", its first entry "0/1/0".
 */
function groupRows(group: ProbationGroup, block: ProbationListBlock, key: string): ListRow[] {
  const heading: ListRow = { kind: 'group', key, block, group };
  if (group.IsCollapse) return [heading];
  const entries = group.Details.map((entry, index): ListRow => ({
    kind: 'entry',
    key: `${key}/${index}`,
    block,
    entry,
  }));
  // With entries, the last row depends on whether another page exists. Without any, it appears
  // while paging is not idle, so that an empty group just unfolded has a row for its loading
  // state. An open group of 20 entries with a next page makes 22 rows.
  const hasMore = entries.length ? flagOf(group.IsNextPageEnable) : group.paging !== 'idle';
  return [heading, ...entries, ...(hasMore ? [{ kind: 'more', key: `${key}/more`, block, group } as const] : [])];
}

/** Headings and entries as one row after the other, without what is folded away. */
export const rowsOf = (blocks: ProbationListBlock[]): ListRow[] =>
  blocks.flatMap((block, place): ListRow[] => [
    ...(block.hasHeader ? [{ kind: 'block', key: `${place}`, block } as const] : []),
    ...(block.IsCollapse ? [] : block.groups.flatMap((group, index) => groupRows(group, block, `${place}/${index}`))),
  ]);
