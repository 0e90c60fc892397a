import { computed, onScopeDispose, ref, shallowReactive, watch } from 'vue';
import type { Load } from '@/core/office/loads';
import { isAnswerLost } from '@/core/screens/commandFailure';
import { connectionType, onConnectionChange } from '@/device/network';
import { wording } from '@/texts/wording';

const isLost = ({ failure }: Load<unknown>) => isAnswerLost(failure.value);

/** So long the second try is waited for: where the office never answers, its time would be up only after a minute. */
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
 * A new request waits for the `needed` answers that got lost: without them it would say something else than its user
 * means. It does not wait for what was refused, nor for what is lost again at his own second try, since some offices
 * never answer a question. The `others` are only asked again with them.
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
    // Nobody waits for the others here.
    const answers = Promise.all(asked.map(({ load, end }) => needed.includes(load) && end));
    await Promise.race([answers, new Promise(go => setTimeout(go, patience))]);
    const lostAgain = missing.value.filter(load => failed.includes(load));
    // Many a company's network leads to its back office and to no public site.
    if (lostAgain.length && (await connectionType()) !== 'none') for (const load of lostAgain) givenUp.add(load);
    isTrying.value = false;
  }

  return {
    missing,
    /** The request goes without some of them, so its user has to look for himself. */
    isUnchecked: computed(() => needed.some(load => isLost(load) && givenUp.has(load))),
    isAsking: computed(() => isTrying.value || missing.value.some(({ state }) => state.value === 'loading')),
    tryAgain,
  };
}
