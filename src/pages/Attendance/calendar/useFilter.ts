import { computed, shallowRef, watch, type Ref } from 'vue';
import { showSystemMessage } from '@/core/screens/dialogs';
import { useLoad } from '@/core/office/loads';
import { flagOf } from '@/core/values/replies';
import type { RequestConfig } from '@/requests/attendance/configuration';
import { sendCommand } from '@/requests/commands';
import { resourceText } from '@/texts';
import { everything, isSameFilter, loadFilter, saveFilter, type CalendarFilter } from './filter';

/** The user's filter. Until it has come, and where none was saved, the company decides about suggested overtime. */
export function useFilter(configuration: Readonly<Ref<RequestConfig | undefined>>, month: Readonly<Ref<string>>) {
  const saved = useLoad(
    () => ({}),
    (_, signal) => loadFilter(signal),
  );
  watch(month, () => saved.state.value === 'failed' && void saved.reload());

  const chosen = shallowRef<CalendarFilter>();
  const filter = computed((): CalendarFilter => {
    const VisibleOTP = flagOf(configuration.value?.SetDisplayOT?.DISPLAYPOT ?? true);
    return chosen.value ?? saved.data.value ?? { ...everything(), VisibleOTP };
  });

  /** The same choice is then worth sending again. */
  let isUnsaved = false;

  /** Filters at once; a choice that the back office does not take lasts until the screen is left. */
  async function changeFilter(wanted: CalendarFilter): Promise<void> {
    if (!isUnsaved && isSameFilter(wanted, filter.value)) return;
    chosen.value = wanted;
    isUnsaved = !(await sendCommand(() => saveFilter(wanted).then(() => true)));
    if (!isUnsaved) await showSystemMessage('S', resourceText('success'));
  }

  return { filter, changeFilter };
}
