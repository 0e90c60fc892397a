import { computed, onScopeDispose, ref, shallowReactive, watch } from 'vue';
import type { Load } from '@/core/office/loads';
import { isAnswerLost } from '@/core/screens/commandFailure';
import { connectionType, onConnectionChange } from '@/device/network';
import { wording } from '@/texts/wording';

const isLost = ({ failure }: Load<unknown>) => isAnswerLost(failure.value);

/** How long the user waits at "Try again". Where an office never answers, the request itself would take a minute to fail. */
const patience = 10_000;

/** For a request that is `isUnchecked`. */
export const uncheckedText = () =>
  wording({
    en: 'This could not be checked. Please look at it before you submit.',
    th: 'ไม่สามารถตรวจสอบได้ กรุณาตรวจดูก่อนส่ง',
    ms: 'Ini tidak dapat disemak. Sila lihat dahulu sebelum menghantar.',
    my: 'ဤအချက်ကို စစ်ဆေး၍ မရပါ။ မပို့မီ ကြည့်ရှုပါ။',
  });

interface Questions {
  needed: readonly Load<unknown>[];
  others(): readonly Load<unknown>[];
  /** The request has been taken: nothing on the screen shall change any more. */
  isOver(): boolean;
}

/**
 * Holds back a new request while one of the `needed` answers is lost: without the facts of its days, for instance,
 * it would ask for something else than its user means. A refused question holds nothing back, nor does one that gets lost
 * again when he taps "Try again", since some offices never answer it. The `others` are only asked again with them.
 */
export function useLostAnswers({ needed, others, isOver }: Questions) {
  /** Lost again while the phone was online, and not answered since. */
  const givenUp = shallowReactive(new Set<Load<unknown>>());
  for (const load of needed) watch(load.state, now => now === 'ready' && givenUp.delete(load));
  const missing = computed(() => needed.filter(load => isLost(load) && !givenUp.has(load) && !isOver()));

  onScopeDispose(
    onConnectionChange(isConnected => {
      if (isConnected && !isOver()) for (const load of [...needed, ...others()].filter(isLost)) void load.reload();
    }),
  );

  const isTrying = ref(false);
  async function tryAgain(): Promise<void> {
    isTrying.value = true;
    const failed = [...needed, ...others()].filter(({ state }) => state.value === 'failed');
    for (const load of failed) givenUp.delete(load);
    const asked = failed.map(load => ({ load, end: load.reload() }));
    // The request can go without the others, so the user does not wait for them.
    const answers = Promise.all(asked.map(({ load, end }) => needed.includes(load) && end));
    await Promise.race([answers, new Promise(go => setTimeout(go, patience))]);
    const lostAgain = missing.value.filter(load => failed.includes(load));
    // Without a connection it goes on waiting. Whether the internet answers is not asked: some company networks reach none.
    if (lostAgain.length && (await connectionType()) !== 'none') for (const load of lostAgain) givenUp.add(load);
    isTrying.value = false;
  }

  return {
    missing,
    /** The request can go without some needed answers, so its user is asked to look at it himself. */
    isUnchecked: computed(() => needed.some(load => isLost(load) && givenUp.has(load))),
    isAsking: computed(() => isTrying.value || missing.value.some(({ state }) => state.value === 'loading')),
    tryAgain,
  };
}
