/*
 * Loads the policy text at once and holds the state that decides whether it can be accepted.
 * Accepting sends the current tick and then either moves on through the session code or explains
 * the failure; declining only changes the screen. The text and the tick share one reactive model,
 * while the load state is kept apart.
 */
import { computed, reactive } from 'vue';
import type { CheckedValue } from '@/controls/inputs/ChkBox.vue';
import { post } from '@/core/office/backOffice';
import { showCommandFailure } from '@/core/screens/commandFailure';
import { showConnectionFailure } from '@/core/screens/connection';
import { goto } from '@/core/screens/navigation';
import { whileLoading } from '@/core/screens/overlays';
import { checkExpired, getSecurityDetailPath } from '@/core/session/session';
import { flagOf, listOf, type Present, type Sent } from '@/core/values/replies';

interface AcceptablePolicyRecord {
  SC01_AcceptablePolicyMessage: string;
  /** The user's wish not to be asked again. */
  SC02_isAcceptabled: CheckedValue;
  /** Nobody gets in without the tick. */
  ForceCheckbox: CheckedValue;
}

/**
 * Already has a query, so further parameters are joined with an ampersand.
 */
const page = 'PSECUR/AcceptablePolicy.aspx?Mode=MB';

export function CtrlAcceptablePolicy() {
  const model = reactive<Present<AcceptablePolicyRecord>>({});
  const rootModel = reactive({ state: 'loading' as 'loading' | 'failed' | 'ready' });
  const isTicked = computed(() => flagOf(model.SC02_isAcceptabled));
  /** Nobody can agree to a text that has not been shown. */
  const canAccept = computed(() => rootModel.state === 'ready' && (isTicked.value || !flagOf(model.ForceCheckbox)));

  async function getPolicy(): Promise<void> {
    rootModel.state = 'loading';
    try {
      const list = await post<Sent<AcceptablePolicyRecord[]>>(page);
      // An empty list yields undefined, which Object.assign ignores. The model then has no
      // ForceCheckbox, and acceptance is open once the state is ready.
      Object.assign(model, listOf(list)[0]);
      rootModel.state = 'ready';
    } catch (failure) {
      rootModel.state = 'failed';
      // Passed on so that each caller decides: the first load drops it, a retry shows it.
      throw failure;
    }
  }
  void getPolicy().catch(() => undefined);

  const tryAgain = () => getPolicy().catch(failure => void showConnectionFailure(failure));

  function btnAccept_Click(): Promise<void> {
    return whileLoading(async () => {
      let reply: Sent<{ isSuccess: boolean }>;
      try {
        reply = await post(`${page}&setAcceptPolicy=${isTicked.value}`);
      } catch (failure) {
        await showCommandFailure(failure);
        return;
      }
      // If the expiry check itself fails, it counts as true, so the general failure is shown and
      // the press does not end in silence.
      if (flagOf(reply?.isSuccess)) await getSecurityDetailPath(true);
      // The refusal gives no reason. Who read for too long is told to sign in again.
      else if (await checkExpired('MFA').catch(() => true)) await showCommandFailure();
    });
  }

  const btnDecline_Click = () => goto('goLogin');

  return { model, rootModel, isTicked, canAccept, tryAgain, btnAccept_Click, btnDecline_Click };
}
