import { computed, onScopeDispose, ref } from 'vue';
import { AppRoot, onUserReset } from '@/AppRoot';
import { post } from '@/core/office/backOffice';
import { goto } from '@/core/screens/navigation';
import { isWidgetShown } from '@/core/session/roleWidgets';
import { refreshSessionSettings } from '@/core/session/sessionSettings';
import type { StateParams } from '@/core/screens/states';
import { localText } from '@/texts';

const reminderDelay = 5000;
let reminder: ReturnType<typeof setTimeout> | undefined;
onUserReset(() => clearTimeout(reminder));

/** Soon after the user came home he is told of the clocks that wait on his phone, wherever he is by then. */
async function remind(): Promise<void> {
  const { showAlertHasTimeClockOffline } = await import('@/pages/Attendance/Time/ClockINOUT/offline/sending');
  await showAlertHasTimeClockOffline();
}

export function CtrlHome({ params }: StateParams = {}) {
  // Whoever has come this far may be signed in by the company's sign-on page again.
  AppRoot.isMobileLogout = false;
  if (params?.isCheckConsented) AppRoot.isCheckConsented = true;

  const leaving = new AbortController();
  onScopeDispose(() => leaving.abort());

  /** Behind the consents: the widgets may load. */
  const isStarted = ref(false);

  function startHomeWidgets(): void {
    isStarted.value = true;
    refreshSessionSettings();
    clearTimeout(reminder);
    reminder = setTimeout(() => void remind().catch(() => undefined), reminderDelay);
  }

  async function checkConsents(): Promise<void> {
    const { signal } = leaving;
    const asked = post<unknown>(
      `K5/SysView/ConsentHandler.ashx?Date=${Date.now()}`,
      { Mode: 'GetConsent' },
      { signal },
    );
    const lstConsentPolicy = await asked.catch(() => null);
    // Left before the answer, home has checked nothing. The screens that the user went to need the settings all the same.
    if (signal.aborted) {
      if (AppRoot.IsAuthen) refreshSessionSettings();
      return;
    }
    if (Array.isArray(lstConsentPolicy) && lstConsentPolicy.length) {
      await goto('goConsentPolicy', { params: { lstConsentPolicy } });
      return;
    }
    AppRoot.isCheckConsented = true;
    startHomeWidgets();
  }

  if (AppRoot.isCheckConsented) startHomeWidgets();
  else void checkConsents();

  return {
    isStarted,
    empName: computed(() => localText(AppRoot.SecurityDetail, 'EmployeeName') || AppRoot.UserID),
    isShowAnnouncement: computed(() => isWidgetShown('Announce')),
    isShowMyTeam: computed(() => isWidgetShown('MyTeam')),
    isShowManpower: computed(() => isWidgetShown('ManPower')),
    isShowOpenSpace: computed(() => isWidgetShown('OpenSpace')),
  };
}
