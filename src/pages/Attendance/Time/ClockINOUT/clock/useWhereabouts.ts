import { computed, ref, shallowRef, watch, type Ref } from 'vue';
import type { DropdownChoice } from '@/core/values/lookupValues';
import { keptForBack } from '@/core/screens/navigation';
import { checkPermission, permissionText } from '@/core/screens/permissions';
import { numberOf } from '@/core/values/replies';
import type { Position } from '@/device/position';
import { fetchLocation, outOfRangeText } from '../position';
import { isAnywhere, type ClockData } from './wire';
import { isInRange, isRough, measure, type Measured } from './range';

/** A browser tells of the user's refusal only by a position that fails with this code. */
const permissionDenied = 1;

/** Where the phone stands among the allowed locations, and which of them a clock would be made at. */
export function useWhereabouts(data: Readonly<Ref<ClockData>>, leaving: AbortSignal) {
  const position = shallowRef<Position>();
  /** The user lets the app know only about where he is. */
  const isRoughlyKnown = computed(() => isRough(position.value?.accuracy));
  const tolerance = computed(() => numberOf(data.value.parameters.CLKDISLOC));
  const measured = computed(() => (position.value ? measure(data.value.locations, position.value) : []));
  const inside = computed(() =>
    measured.value.filter(one => isInRange(one, tolerance.value, position.value?.accuracy)),
  );

  /** The location that the user has picked himself. It outlasts a look at the map, which is a screen of its own. */
  const pickedCode = keptForBack('location', () => ref<string>());
  /** The location that the way is shown to stays the same, so that its distance can be watched shrinking. */
  const nearestCode = ref<string>();
  const find = (among: Measured[], code?: string) => among.find(({ location }) => location.code === code) ?? among[0];
  const chosen = computed(() => find(inside.value, pickedCode.value));
  const nearest = computed(() => find(measured.value, nearestCode.value));
  watch(nearest, now => (nearestCode.value = now?.location.code), { flush: 'sync' });

  /** While the same locations contain the phone, no row moves under the finger. */
  const choices = computed<Pick<DropdownChoice, 'value' | 'text'>[]>(former => {
    const now = inside.value.map(({ location }) => ({ value: location.code, text: location.name }));
    const known = new Set(former?.map(({ value }) => value));
    return former?.length === now.length && now.every(({ value }) => known.has(value)) ? former : now;
  });

  let running: Promise<Position | 'failed' | 'refused'> | undefined;

  async function askPhone() {
    try {
      return await fetchLocation();
    } catch (failure) {
      if ((failure as { code?: unknown } | null)?.code === permissionDenied) return 'refused';
      return leaving.aborted || (await checkPermission('location')) ? 'failed' : 'refused';
    }
  }

  return {
    position,
    isRoughlyKnown,
    tolerance,
    chosen,
    /** Written by the user alone: whatever the app chooses follows the phone. */
    chosenCode: computed({
      get: () => chosen.value?.location.code ?? '',
      set: code => (pickedCode.value = code),
    }),
    nearest,
    choices,
    /** The nearest of those that contain the phone. */
    current: computed(() => inside.value[0]),
    /** Nothing speaks for either of the two nearest. */
    isTie: computed(() => {
      const [one, other] = inside.value;
      const isPicked = chosen.value?.location.code === pickedCode.value;
      return !isPicked && !!other && one!.metres === other.metres && !isAnywhere(other.location.code);
    }),
    locationLine: computed(() => {
      const location = (chosen.value ?? nearest.value)?.location;
      return !location || isAnywhere(location.code) ? '' : location.name;
    }),
    outOfRangeLine: computed(() =>
      isRoughlyKnown.value
        ? permissionText('location')
        : outOfRangeText(nearest.value?.metres ?? 0, nearest.value?.location.name ?? ''),
    ),

    /** One at a time: who asks meanwhile gets the one that is under way. */
    fix: () => (running ??= askPhone().finally(() => (running = undefined))),
  };
}

export type Whereabouts = ReturnType<typeof useWhereabouts>;
