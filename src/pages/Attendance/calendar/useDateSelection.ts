import { computed, ref, watch } from 'vue';
import { monthOf, today } from '@/controls/dates/days';
import { useToday } from '@/controls/dates/today';
import { offerBack } from '@/core/screens/navigation';

const startOf = (month: string) => (month === monthOf(today()) ? [today()] : []);

/** The month in view and the days picked: one, whose details show, or any number across months. */
export function useDateSelection(
  firstMonth: string,
  isKnown: (day: string) => boolean,
  firstPicked: readonly string[] = startOf(firstMonth),
) {
  const month = ref(firstMonth);
  const isMultipleSelect = ref(false);
  const picked = ref(firstPicked);
  let withdrawBack = () => {};

  // Nobody has chosen yesterday who finds the calendar open the next morning.
  watch(useToday(), (_, yesterday) => {
    if (!isMultipleSelect.value && picked.value[0] === yesterday) picked.value = startOf(month.value);
  });

  function selectMultiple(isMultiple: boolean): void {
    isMultipleSelect.value = isMultiple;
    picked.value = isMultiple ? [] : startOf(month.value);
    withdrawBack();
    // Back gives up the picking before it leaves the screen.
    if (isMultiple) withdrawBack = offerBack(() => selectMultiple(false));
  }

  return {
    month,
    isMultipleSelect,
    /** The days as the month marks them. */
    picked,
    /** Those of them that a request can be made for: a day counts once its record has come. */
    listSelectedDate: computed(() => picked.value.filter(isKnown)),

    showMonth(shown: string): void {
      month.value = shown;
      if (!isMultipleSelect.value) picked.value = startOf(shown);
    },

    /** Takes the days that the user has tapped; a second tap on a single day drops it. */
    pick(days: readonly string[]): void {
      const taken = days.filter(isKnown);
      if (isMultipleSelect.value) picked.value = taken;
      else if (taken[0]) picked.value = taken[0] === picked.value[0] ? [] : taken;
    },

    selectMultiple,
  };
}
