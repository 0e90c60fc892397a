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

/**
 * The request for the consents that the user has yet to give. It belongs to the sign-in and not to the home screen,
 * which most people on a slow line leave before the answer comes.
 */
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
    // On another screen the user may have entered something: the consents wait until he leaves it.
    if (!isAt('goTabMenu.goHome')) await nextScreen();
    if (!signal.aborted) await goto('goConsentPolicy', { params: { lstConsentPolicy } });
  } else if (!signal.aborted) {
    AppRoot.isCheckConsented = true;
  }
  if (!signal.aborted) asking = null;
}

export function CtrlHome({ params }: StateParams = {}) {
  // The user has signed in since he signed out: from now on the company's sign-on page may sign him in by itself again.
  AppRoot.isMobileLogout = false;
  if (params?.isCheckConsented) AppRoot.isCheckConsented = true;

  /** The user has no more consents to give, so the widgets may load. */
  const isStarted = computed(() => AppRoot.isCheckConsented);

  if (!isStarted.value) void checkConsents();
  // Other screens need these settings, also while the consents are asked for.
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
