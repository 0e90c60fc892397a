import { computed, ref, shallowRef, watch, watchEffect, type Ref } from 'vue';
import { AppRoot } from '@/AppRoot';
import '@/core/known/user';
import { XCall, XClear } from '@/core/values/debounce';
import { useLoad } from '@/core/office/loads';
import { isEmpty } from '@/core/values/values';
import { localText } from '@/texts';
import { resolveCodes, searchKey, searchRecords, type HelpSearch } from './helpSearch';
import {
  chosenFirst,
  recordCode,
  hasCodeOf,
  nameOf,
  plainCodes,
  recordsOf,
  withUnknown,
  type LookupRecord,
} from './records';

interface Options extends HelpSearch {
  multiple?: boolean;
  forceDefault?: boolean;
  keepUnknown?: boolean;
}

/** One search for each pause in typing is what the back office is built for. */
const typingPause = 550;
const searchGroup = 'lookupSearch';

/** The user's own name and photo are known, also when the back office could not be asked for them. */
function withOwnName(record: LookupRecord): LookupRecord {
  const user = AppRoot.SecurityDetail;
  if (!user || recordCode(record) !== user.EmployeeID) return record;
  return { ...record, Desc: localText(user, 'EmployeeName') || record.Desc, EmployeeImageCode: user.EmployeeImageCode };
}

/**
 * A control gets the properties of one update one after the other. This follows `read` only once all are in place, so
 * that no request joins a new value with the former parameters.
 */
function afterUpdate<T>(read: () => T): Readonly<Ref<T>> {
  const settled = shallowRef(read());
  watch(read, now => (settled.value = now));
  return settled;
}

/** A lookup's value and the search in its sheet. `value` is the field: JSON text of the chosen records, or plain codes. */
export function useLookup(
  options: Options,
  value: Ref<string | null | undefined>,
  onPick?: (now: string, former: string) => void,
) {
  /** The choice in the sheet. Of several records it becomes the value with the commit, of one at once. */
  const chosen = shallowRef<LookupRecord[]>([]);
  let isChanged = false;

  /** Resolving one code may bring several records, of which the first counts. */
  const held = () => recordsOf(value.value).slice(0, options.multiple ? undefined : 1);

  function takeValue(): void {
    chosen.value = held();
    isChanged = false;
  }
  watch(value, takeValue, { immediate: true });

  function write(records: LookupRecord[], text = records.length ? JSON.stringify(records) : ''): string {
    chosen.value = records;
    value.value = text;
    return text;
  }

  function pick(records: LookupRecord[], text?: string): void {
    const former = value.value ?? '';
    const isNews = records.length > 0 || held().length > 0;
    const now = write(records, text);
    if (isNews) onPick?.(now, former);
  }

  const openings = ref(0);
  const unnamed = computed(() => {
    const codes = plainCodes(value.value);
    return codes ? { codes, search: searchKey(options), opening: openings.value } : null;
  });
  const toResolve = afterUpdate(() => unnamed.value);
  const resolved = useLoad(
    () => toResolve.value,
    ({ codes }, signal) => resolveCodes(options, codes, signal),
    records => {
      if (!records) return;
      if (!options.keepUnknown) write(records);
      else if (records.length) write(options.multiple ? withUnknown(records, plainCodes(value.value)) : records);
    },
  );
  const isResolving = computed(
    () => !!unnamed.value && (unnamed.value !== toResolve.value || resolved.state.value === 'loading'),
  );

  const toDefault = afterUpdate(() => (options.forceDefault && isEmpty(value.value) ? searchKey(options) : null));
  const first = useLoad(
    () => toDefault.value,
    (_, signal) => searchRecords(options, '', signal),
  );
  watch(first.data, records => {
    const record = records?.find(recordCode);
    if (record && isEmpty(value.value)) write([record]);
  });

  const typed = ref('');
  /** The text last searched for; nothing while the sheet is closed. */
  const asked = ref<string | null>(null);
  const found = useLoad(
    () => (asked.value === null ? null : { text: asked.value }),
    ({ text }, signal) => searchRecords(options, text, signal),
    // A list that holds every one of the plain codes names them as well.
    records => {
      const codes = plainCodes(value.value);
      if (!records || !codes) return;
      const named = recordsOf(codes).map(record => records.find(hasCodeOf(record)));
      if (named.every(record => record !== undefined)) write(named);
    },
  );
  const isSearching = computed(
    () => asked.value !== null && (typed.value !== asked.value || found.state.value === 'loading' || isResolving.value),
  );
  watch(typed, () => {
    if (asked.value !== null) XCall(searchGroup, 1, () => (asked.value = typed.value), typingPause);
  });

  /** Arranged once for each answer, so that no row moves under the finger that chooses it. */
  const records = shallowRef<LookupRecord[]>([]);
  watch(
    isSearching,
    searching =>
      (records.value =
        searching || !found.data.value ? [] : chosenFirst(found.data.value, chosen.value, asked.value !== '')),
    { flush: 'sync' },
  );

  const areEmployees = () => options.controlType === 'Employee';
  /** What the form shows. The former choice stays until the new code has its name. */
  const shown = shallowRef<LookupRecord[]>([]);
  watchEffect(() => {
    if (isResolving.value) return;
    const isUnnamed = areEmployees() && plainCodes(value.value) !== '';
    shown.value = isUnnamed ? held().map(withOwnName) : held();
  });

  return {
    chosen,
    shown,
    text: computed(() => shown.value.map(record => nameOf(record, areEmployees())).join('\n')),
    typed,
    records,
    isResolving,
    isSearching,
    hasFailed: computed(() => found.state.value === 'failed'),

    open(): void {
      takeValue();
      openings.value++;
      asked.value = '';
    },

    close(): void {
      XClear(searchGroup);
      asked.value = null;
      typed.value = '';
    },

    retry(): void {
      openings.value++;
      void found.reload();
    },

    choose(record: LookupRecord): void {
      if (!options.multiple) return pick([record]);
      const others = chosen.value.filter(other => recordCode(other) !== recordCode(record));
      const choice = others.length < chosen.value.length ? others : [...others, record];
      chosen.value = choice.sort((a, b) => nameOf(a, false).localeCompare(nameOf(b, false)));
      isChanged = true;
    },

    /** One choice goes at once, as it comes. Several wait for the commit, as each tap does. */
    clear(): void {
      if (!options.multiple) return pick([]);
      isChanged ||= chosen.value.length > 0;
      chosen.value = [];
    },

    commit(): void {
      // An emptied list stays a list: stored requests hold it so.
      if (isChanged) pick(chosen.value, JSON.stringify(chosen.value));
    },
  };
}
