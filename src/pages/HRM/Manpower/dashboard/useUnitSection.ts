/*
 * Keeps the state behind one business unit on the dashboard and derives its table lines from it.
 * Setting `shown` asks for a unit; the answer, the search text, the chosen options and the
 * settings feed computed values, so the lines follow a new grouping or search without another
 * call. `getSubData` and `backToPrevious` move between units by setting `shown` again. The outcome
 * of a load resets the layer view and the sorting, and reports a failure.
 */
import { computed, ref, shallowRef, type Ref } from 'vue';
import type { OptionGroup } from '@/controls/choices/optionGroups';
import type { BusinessUnitLine } from '@/controls/manpower/BusinessUnitTable.vue';
import { hasText } from '@/controls/manpower/employees';
import { useLoad } from '@/core/office/loads';
import { isExplained } from '@/core/screens/connection';
import { showSystemMessage } from '@/core/screens/dialogs';
import { resourceText } from '@/texts';
import { byObject, type DashboardSettings, type SortingSetting } from './settings';
import { activeOption, buildManpowerTable, getItemDetail, type ManpowerNode } from './table';
import {
  loadBusinessUnitData,
  makeManpowerParams,
  type BusinessUnit,
  type Headcount,
  type ManpowerRequestParams,
} from './wire';

/** Says that a load has failed, unless an expired session explains it. */
export async function sayLoadFailed(failure: unknown): Promise<void> {
  if (!(await isExplained(failure)))
    void showSystemMessage('E', resourceText('SomethingWrong'), resourceText('Result'));
}

/** How much of a category the screen shows; the popup has it all. */
const preview = { groups: 2, leaves: 5, employees: 5 };

/** The lower part of the dashboard: one business unit, and the way down and up from it. */
export function useUnitSection(settings: Readonly<Ref<DashboardSettings>>) {
  const shown = shallowRef<ManpowerRequestParams | null>(null);
  const loaded = useLoad(
    () => shown.value,
    loadBusinessUnitData,
    now => {
      // These refs are declared further down, so this must not run before the function has got
      // past them. What was opened or sorted for the unit before is dropped here.
      isAtNextLayer.value = false;
      sortingValue.value = ['+HR01_EmployeeID'];
      sortingSetting.value = { sortingProperties: settings.value.sorting, sortingTemporaries: [] };
      if (now?.failure) void sayLoadFailed(now.failure);
    },
  );
  const unit = loaded.data;
  const textSearch = ref('');
  const isAtNextLayer = ref(false);

  const sortingValue = shallowRef<string[]>([]);
  const sortingSetting = shallowRef<SortingSetting>({ sortingProperties: [], sortingTemporaries: [] });

  const chosenOptions = shallowRef<readonly OptionGroup[]>();
  const popPopOptions = computed<readonly OptionGroup[]>({
    get() {
      // The option for the object is shown under the name of the current display type. Groups and
      // options are copied for that, so the settings keep their own names. Once options are
      // chosen, those of the settings no longer count.
      const objectName = settings.value.displayTypes.get(shown.value?.DisplayType ?? '');
      return (chosenOptions.value ?? settings.value.popPopOptions).map(group => ({
        ...group,
        Model: group.Model.map(option =>
          option.Code === byObject && objectName ? { ...option, Name: objectName } : option,
        ),
      }));
    },
    set: groups => (chosenOptions.value = groups),
  });
  const dataTable = computed(() => buildManpowerTable(unit.value?.DataTable ?? [], popPopOptions.value));

  const matching = <Entry>(entries: readonly Entry[] = []) =>
    textSearch.value ? entries.filter(entry => hasText(entry, textSearch.value)) : entries;

  // `level` and `isTotal` are separate because the units below are lines of level "unit" that
  // still show both actual figures, as a total does.
  const lineOf = (
    node: Headcount,
    level: BusinessUnitLine['level'],
    isTotal = level === 'total',
    hidesZeros = false,
  ) => ({
    name: node.Description,
    level,
    detail: getItemDetail(node, settings.value, { isTotal, hidesZeros }),
  });

  const linesOf = (
    category: ManpowerNode,
    groups: readonly ManpowerNode[],
    leavesOf: (group: ManpowerNode) => readonly ManpowerNode[],
  ) => [
    lineOf(category, 'total'),
    ...groups.flatMap(group => [lineOf(group, 'unit'), ...leavesOf(group).map(leaf => lineOf(leaf, 'part'))]),
  ];

  const nextUnits = computed(() => matching(unit.value?.NextBusinessUnit.List));
  const employees = computed(() => matching(unit.value?.Employees));

  function getSubData({ Code, Level, OU01_OUCode, HierarchyCode }: BusinessUnit): void {
    // `DisplayType` and `ParentLayerCode` are not given, so they carry over from the unit shown
    // before.
    const given = { LayerCode: Code, LayerLevel: Level, OUCode: OU01_OUCode, HierarchyCode };
    isAtNextLayer.value = false;
    shown.value = makeManpowerParams(given, shown.value ?? {});
  }

  return {
    shown,
    loaded,
    unit,
    textSearch,
    isAtNextLayer,
    popPopOptions,
    sortingValue,
    sortingSetting,
    nextUnits,
    employees,
    getSubData,
    firstEmployees: computed(() => employees.value.slice(0, preview.employees)),
    displayTypeDescription: computed(() => activeOption(popPopOptions.value[0])?.Name ?? ''),
    canGoBack: computed(() => isAtNextLayer.value || !!unit.value?.PreviousBusinessUnit),
    hasNotSubData: computed(() => {
      // Before a unit has loaded the lists are undefined and count as empty, so this is true then
      // as well.
      const { CurrentBusinessUnit, NextBusinessUnit, DataTable, Employees } = unit.value ?? {};
      return [CurrentBusinessUnit?.List, NextBusinessUnit?.List, DataTable, Employees].every(list => !list?.length);
    }),
    headings: computed((): [string, string] => {
      // The order must match `columnValue1` and `columnValue2` of `getItemDetail`, which go by the
      // same setting.
      const budget = resourceText('ManpowerBudget');
      const actual = `${resourceText('ManpowerActual')}/${resourceText('MPACTUNPLAN')}`;
      return settings.value.isBudgetFirst ? [budget, actual] : [actual, budget];
    }),
    currentLines: computed(() => unit.value?.CurrentBusinessUnit.List.map(own => lineOf(own, 'total')) ?? []),
    nextLines: computed(() => nextUnits.value.map(next => lineOf(next, 'unit', true, true))),
    categories: computed(() =>
      dataTable.value.map(category => {
        // The count is taken before the cut: with 4 matching groups it is 4, while the lines hold
        // the total and 2 groups with up to 5 leaves, at most 13 lines. The search narrows the
        // leaves here, whereas `allLines` keeps all leaves of a matching group.
        const groups = matching(category.Data);
        const firstLeaves = (group: ManpowerNode) => matching(group.Data).slice(0, preview.leaves);
        return {
          code: category.Code,
          count: groups.length,
          lines: linesOf(category, groups.slice(0, preview.groups), firstLeaves),
        };
      }),
    ),
    allLines: computed(() =>
      dataTable.value.flatMap(category => linesOf(category, matching(category.Data), group => group.Data)),
    ),

    backToPrevious(): void {
      // The first step back closes the next layer and stays on the unit; the one after it loads
      // the previous unit. With neither, nothing happens, and `canGoBack` is false.
      if (isAtNextLayer.value) isAtNextLayer.value = false;
      else if (unit.value?.PreviousBusinessUnit) getSubData(unit.value.PreviousBusinessUnit);
    },

    saveSorting(setting: SortingSetting): void {
      sortingSetting.value = setting;
      // HR01_EmployeeID sorted in reverse becomes -HR01_EmployeeID, the same form as the default
      // set after a load.
      sortingValue.value = setting.sortingProperties.map(({ value, isReverse }) => `${isReverse ? '-' : '+'}${value}`);
    },
  };
}

export type UnitSection = ReturnType<typeof useUnitSection>;
