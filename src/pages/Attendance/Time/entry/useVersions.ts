import { computed, ref, shallowRef, watch } from 'vue';
import { copy } from '@/core/values/copy';
import { numberOf } from '@/core/values/replies';
import { useFollowUp } from '@/requests/followUp';
import { countHours } from './lookups';
import {
  breakFields,
  emptied,
  enterTime,
  netFields,
  unitFields,
  workingHourFields,
  type TimeEntry,
} from './rules/record';
import { countedSpans, type RowList } from './rules/rows';

/** A time entry, with what is known of the hours that its rows come to. */
interface Version {
  entry: TimeEntry;
  /** The user has changed the times of these rows, and their hours have not come yet. */
  isUncounted: Record<RowList, boolean>;
  /** The overtime unit may be lowered, but not raised above this; 0 sets no limit. */
  otUnitMax: number;
}

const sums = {
  TEAWTime: { helpCode: 'TMSHC00008', fields: workingHourFields, voids: workingHourFields },
  TEOTTime: { helpCode: 'TMSHC00009', fields: unitFields, voids: [...unitFields, ...netFields, ...breakFields] },
};

/** The entry as it was loaded, as the user has confirmed it, and its draft while a tab is open. */
export function useVersions() {
  const loaded = shallowRef<TimeEntry>();
  const confirmed = ref<Version>();
  const draft = ref<Version>();
  const inView = computed(() => draft.value ?? confirmed.value);

  /** The answer goes to the version in view. Should that be dropped, the other one's own rows are asked about. */
  function useSum(list: RowList, isAsked: (version: Version) => boolean) {
    const { helpCode, fields } = sums[list];
    const sum = useFollowUp(
      () => {
        if (!inView.value || !isAsked(inView.value)) return null;
        const { entry } = inView.value;
        return { employeeId: entry.EmployeeID, spans: countedSpans(entry, list) };
      },
      ({ employeeId, spans }, signal) => countHours(helpCode, employeeId, spans, signal),
    );
    function take(): void {
      const [figures, version] = [sum.data.value, inView.value];
      if (!figures || !version || !isAsked(version)) return;
      fields.forEach((name, index) => (version.entry[name] = figures[index]!));
      if (list === 'TEOTTime') version.otUnitMax = numberOf(figures[0]);
      version.isUncounted[list] = false;
    }
    const isPending = computed(() => !!inView.value?.isUncounted[list]);
    watch([sum.data, inView, isPending], take);
    return {
      isPending,
      hasFailed: computed(() => isPending.value && sum.state.value === 'failed'),
      retry: sum.reload,
    };
  }

  return {
    loaded,
    /** What the summary shows and the commands post. */
    tempModel: computed(() => confirmed.value?.entry),
    /** What the user works on. */
    model: computed(() => inView.value?.entry),

    // Working hours follow the rows whoever wrote them; a filed unit is the user's own figure until he changes a time.
    sums: {
      TEAWTime: useSum('TEAWTime', ({ entry }) => entry.TEAWTime.length > 0),
      TEOTTime: useSum('TEOTTime', ({ isUncounted }) => isUncounted.TEOTTime),
    },

    start(entry?: TimeEntry): void {
      loaded.value = entry;
      draft.value = undefined;
      confirmed.value = entry && {
        entry: copy(entry),
        isUncounted: { TEAWTime: false, TEOTTime: false },
        otUnitMax: numberOf(entry.OTUnit),
      };
    },

    /** Writes what is not the user's change into every version. */
    amend(change: (entry: TimeEntry) => void): void {
      if (!loaded.value) return;
      const amended = copy(loaded.value);
      for (const entry of [amended, confirmed.value?.entry, draft.value?.entry]) if (entry) change(entry);
      loaded.value = amended;
    },

    openDraft: () => void (draft.value = copy(confirmed.value)),

    closeDraft(isConfirmed: boolean): void {
      if (isConfirmed) confirmed.value = draft.value;
      draft.value = undefined;
    },

    /** Runs the user's change of a list's rows. Where it changes their times, the former figures go at once. */
    changeRows(list: RowList, change: (entry: TimeEntry, loaded: TimeEntry) => void): void {
      const version = inView.value!;
      const spans = () => JSON.stringify(countedSpans(version.entry, list));
      const before = spans();
      change(version.entry, loaded.value!);
      if (spans() === before) return;
      Object.assign(version.entry, emptied(sums[list].voids));
      version.isUncounted[list] = true;
    },

    /**
     * Holds decimal hours to their limit; hours and minutes have none. The net hours are the back office's, and void once
     * unit or break differ.
     */
    settleUnits(isUnit60: boolean): void {
      if (!draft.value) return;
      const { entry, otUnitMax } = draft.value;
      if (!isUnit60 && otUnitMax && numberOf(entry.OTUnit) > otUnitMax)
        enterTime(entry, unitFields, 'OTUnit', otUnitMax.toFixed(2));
      const differs = (name: string) => numberOf(entry[name]) !== numberOf(confirmed.value!.entry[name]);
      if ([...unitFields, ...breakFields].some(differs)) Object.assign(entry, emptied(netFields));
    },
  };
}
