import { computed, watch } from 'vue';
import { AppRoot, onUserReset } from '@/AppRoot';
import { post } from '@/core/office/backOffice';
import { fetchAhead } from '@/core/screens/missingCode';
import { current, goto, isAt } from '@/core/screens/navigation';
import { isWidgetShown } from '@/core/session/roleWidgets';
import { refreshSessionSettings } from '@/core/session/sessionSettings';
import type { StateParams } from '@/core/screens/states';
import { localText } from '@/texts';

const reminderDelay = 5000;
let reminder: ReturnType<typeof setTimeout> | undefined;
onUserReset(() => clearTimeout(reminder));

/** Soon after the user came home he is told of the clocks that wait on his phone, wherever he is by then. */
async function remind(): Promise<void> {
  const sending = import('@/pages/Attendance/Time/ClockINOUT/offline/sending');
  if (await fetchAhead(sending)) await (await sending).showAlertHasTimeClockOffline();
}

/** The question of this sign-in, until its answer is settled. Home may be left before, as most people do on a slow line. */
let asking: AbortController | null = null;
onUserReset(() => {
  asking?.abort();
  asking = null;
});

const nextScreen = () =>
  new Promise<void>(resolve => {
    const stop = watch(current, visit => {
      if (!visit?.state.inFrame && AppRoot.IsAuthen) return;
      stop();
      resolve();
    });
  });

async function checkConsents(): Promise<void> {
  if (asking) return;
  const { signal } = (asking = new AbortController());
  const path = `K5/SysView/ConsentHandler.ashx?Date=${Date.now()}`;
  const options = { signal, aside: true, session: 'keeps' } as const;
  const lstConsentPolicy = await post<unknown>(path, { Mode: 'GetConsent' }, options).catch(() => null);
  if (Array.isArray(lstConsentPolicy) && lstConsentPolicy.length) {
    // Elsewhere something may have been entered: they wait until the user goes on by himself.
    if (!isAt('goTabMenu.goHome')) await nextScreen();
    if (!signal.aborted) await goto('goConsentPolicy', { params: { lstConsentPolicy } });
  } else if (!signal.aborted) {
    AppRoot.isCheckConsented = true;
  }
  if (!signal.aborted) asking = null;
}

export function CtrlHome({ params }: StateParams = {}) {
  // Whoever has come this far may be signed in by the company's sign-on page again.
  AppRoot.isMobileLogout = false;
  if (params?.isCheckConsented) AppRoot.isCheckConsented = true;

  /** Behind the consents: the widgets may load. */
  const isStarted = computed(() => AppRoot.isCheckConsented);

  if (!isStarted.value) void checkConsents();
  // Other screens need them, also while the consents are asked for.
  refreshSessionSettings();
  watch(
    isStarted,
    () => {
      if (!isStarted.value) return;
      clearTimeout(reminder);
      reminder = setTimeout(() => void remind().catch(() => undefined), reminderDelay);
    },
    { immediate: true },
  );

  return {
    isStarted,
    empName: computed(() => localText(AppRoot.SecurityDetail, 'EmployeeName') || AppRoot.UserID),
    isShowAnnouncement: computed(() => isWidgetShown('Announce')),
    isShowMyTeam: computed(() => isWidgetShown('MyTeam')),
    isShowManpower: computed(() => isWidgetShown('ManPower')),
    isShowOpenSpace: computed(() => isWidgetShown('OpenSpace')),
  };
}
