import { onUserReset } from '@/AppRoot';
import type { OptionGroup } from '@/controls/choices/optionGroups';
import { current } from '@/core/screens/navigation';

export interface ProbationListCriteria {
  tabCode: string;
  optionSets: readonly OptionGroup[];
  txtSearch: string;
}

/** How a list was left for an evaluation. */
interface ListVisit {
  criteria?: ProbationListCriteria;
  fNotification: boolean;
  scrollTop: number;
  /** Of its rows, by key. */
  heights: Map<string | number, number>;
}

/** By the menu of the list. */
const left = new Map<string, ListVisit>();
onUserReset(() => left.clear());

export const keepVisit = (menu: string, visit: ListVisit) => left.set(menu, visit);

/** On the way back from an evaluation the visit goes on; any other way begins a new one. */
export function takeVisit(menu: string, fNotification: boolean): ListVisit {
  const kept = current.value?.comeBackFrom?.name === 'goTabMenu.probationEvaluation' && left.get(menu);
  left.delete(menu);
  return kept || { fNotification, scrollTop: 0, heights: new Map() };
}
