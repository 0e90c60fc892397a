import { shallowReactive } from 'vue';
import type { OptionGroup } from '@/controls/choices/optionGroups';
import { flagOf, listOf, textOf, type Present, type Sent } from '@/core/values/replies';
import type { ReplyText } from '@/core/values/replyTexts';
import type { Caption, ProbationEmployeeKey } from '../shared/handler';
import type { Paging } from '../shared/paging';
import type { ListedPerson } from '../shared/person';

interface SentItem extends ListedPerson, ProbationEmployeeKey, Record<`ShowEmpInfo${number}`, boolean> {
  ServiceYearDateDesc: string;
  StatusFontColor: string;
  StatusBackgroundColor: string;
  ProbationResult: string;
  ProbationResultColor: string;
  /** The user has done his part. */
  IsEvaluated: boolean;
  EvaluateType: string;
}

export interface SentGroup {
  Title: string;
  GroupCode: string;
  Details: SentItem[];
  PageIndex: number;
  PageSize: number;
  LastEmployeeID: string;
  IsNextPageEnable: boolean;
}

interface SentBlock {
  GroupTitle: string;
  GroupDisplay: string;
  GroupDetails: SentGroup[];
  hide: boolean;
}

interface SentOption {
  Code: string;
  Name: string;
  IsActive: boolean;
}

interface SentTab {
  TabCode: string;
  TabName: string;
  Groups: SentOption[];
  Sorts: SentOption[];
  Orders: SentOption[];
  Lists: SentBlock[];
}

export interface ChangeEvaluatorConfig {
  /** The role to change. */
  Type: string;
  Title: string;
  Actions: { Value: string; IsDefault: boolean }[];
}

export interface ProbationLanding {
  Tabs: SentTab[];
  /** The tab that comes with its list. */
  TabCode: string;
  Self: SentItem;
  Resources: ReplyText[];
  MassiveConfigs: { Code: string; Title: string }[];
  ChangeEvaluatorConfigs: ChangeEvaluatorConfig[];
}

export interface FetchedTab {
  /** Those of the selection that are to stay in view. */
  FilterLists: { EmployeeID: string }[];
  Lists: SentBlock[];
}

export type ProbationListItem = Present<SentItem>;

export type ProbationGroup = Omit<Present<SentGroup>, 'Details'> & {
  Details: ProbationListItem[];
  IsCollapse: boolean;
  paging: Paging;
};

export interface ProbationListBlock {
  title: string;
  hasHeader: boolean;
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

export const idOf = (entry: { EmployeeID?: string | null }) => textOf(entry.EmployeeID);

function readGroup(group: Present<SentGroup>): ProbationGroup {
  const Details = listOf(group.Details);
  return shallowReactive({ ...group, Details, IsCollapse: !Details.length, paging: 'idle' });
}

export const readBlocks = (lists: Sent<SentBlock[]>, { withHidden }: { withHidden: boolean }): ProbationListBlock[] =>
  listOf(lists)
    .filter(block => withHidden || !flagOf(block.hide))
    .map(block =>
      shallowReactive({
        title: textOf(block.GroupTitle),
        hasHeader: block.GroupDisplay === 'ADVANCESEARCH',
        IsCollapse: false,
        groups: listOf(block.GroupDetails).map(readGroup),
      }),
    );

/** Keeps those in view who were selected before a search or another grouping. */
export const selectionBlock = (title: string, entries: ProbationListItem[]): ProbationListBlock => ({
  title,
  hasHeader: false,
  isSelection: true,
  IsCollapse: false,
  groups: [readGroup({ Title: title, Details: entries })],
});

const optionKinds = [
  { Code: 'Group', list: 'Groups', caption: 'Grouping' },
  { Code: 'Sort', list: 'Sorts', caption: 'Sorting' },
  { Code: 'Order', list: 'Orders', caption: 'OrderBy' },
] as const;

export function readOptionSets(tab: Present<SentTab>, text: Caption): OptionGroup[] {
  return optionKinds.flatMap(({ Code, list, caption }) => {
    const Model = listOf(tab[list]).map(option => ({
      Code: textOf(option.Code),
      Name: textOf(option.Name),
      IsActive: flagOf(option.IsActive),
    }));
    const Selected = Model.find(option => option.IsActive)?.Code ?? '';
    return Model.length ? [{ Code, Name: text(caption), Model, Selected }] : [];
  });
}

/** A choice that the grouping has taken over leaves `Selected` empty, while another one is shown in its place. */
function chosenIn(sets: readonly OptionGroup[], code: string): string {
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
    const Selected = chosenIn(earlier, set.Code);
    return { ...set, Selected, Model: set.Model.map(option => ({ ...option, IsActive: option.Code === Selected })) };
  });

type ListRow = { key: string; block: ProbationListBlock } & (
  { kind: 'block' } | { kind: 'group' | 'more'; group: ProbationGroup } | { kind: 'entry'; entry: ProbationListItem }
);

function groupRows(group: ProbationGroup, block: ProbationListBlock, key: string): ListRow[] {
  const heading: ListRow = { kind: 'group', key, block, group };
  if (group.IsCollapse) return [heading];
  const entries = group.Details.map((entry, index): ListRow => ({
    kind: 'entry',
    key: `${key}/${index}`,
    block,
    entry,
  }));
  const hasMore = entries.length ? flagOf(group.IsNextPageEnable) : group.paging !== 'idle';
  return [heading, ...entries, ...(hasMore ? [{ kind: 'more', key: `${key}/more`, block, group } as const] : [])];
}

/** Headings and entries as one row after the other, without what is folded away. */
export const rowsOf = (blocks: ProbationListBlock[]): ListRow[] =>
  blocks.flatMap((block, place): ListRow[] => [
    ...(block.hasHeader ? [{ kind: 'block', key: `${place}`, block } as const] : []),
    ...(block.IsCollapse ? [] : block.groups.flatMap((group, index) => groupRows(group, block, `${place}/${index}`))),
  ]);
