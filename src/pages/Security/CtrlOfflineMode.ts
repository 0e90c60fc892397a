import { computed, onScopeDispose, ref, watch } from 'vue';
import { AppRoot } from '@/AppRoot';
import { fnSQLExecute } from '@/core/known/settings';
import { goto, offerBack } from '@/core/screens/navigation';
import { goToSignIn } from '@/core/session/signInRoad';
import { flagOf, textOf } from '@/core/values/replies';
import type { AttendanceLogEntry } from '../Attendance/Time/ClockINOUT/offline/attendanceLog';
import { useOfflineHistory } from '../Attendance/Time/ClockINOUT/offline/history';
import { recordOfflineClock } from '../Attendance/Time/ClockINOUT/offline/recording';

const askAgainAfter = 2000;

export function CtrlOfflineMode() {
  const userID = ref('');
  /** Who signed in last. On a shared phone that may be somebody else, so he is asked. */
  const likelyID = ref('');
  const isUserAsked = ref(false);
  const isActionAsked = ref(false);
  const history = useOfflineHistory(() => userID.value);
  const isMaintenance = computed(() => flagOf(AppRoot.MaintenanceData?.Maintenance));

  async function getUserId(): Promise<void> {
    userID.value = AppRoot.UserID || textOf(await fnSQLExecute.get('MainUser').catch(() => null));
    if (!userID.value) likelyID.value = textOf((await fnSQLExecute.get('AutoLogin').catch(() => null))?.UserID);
    isUserAsked.value = !userID.value;
  }
  void getUserId();

  // A clock needs somebody to belong to. The pause leaves the way back open.
  watch([isUserAsked, isMaintenance], ([isAsked, isDown], _, onCleanup) => {
    if (isAsked || userID.value || !isDown) return;
    const timer = setTimeout(() => (isUserAsked.value = true), askAgainAfter);
    onCleanup(() => clearTimeout(timer));
  });

  // The usual way back would lead a signed-in user home, to a back office that is down.
  onScopeDispose(offerBack(() => goto('goMaintenance')));

  let isRecording = false;

  return {
    userID,
    likelyID,
    isUserAsked,
    isActionAsked,
    isMaintenance,
    history,

    chooseUser(typed: string): void {
      userID.value = typed.trim();
      isUserAsked.value = false;
    },

    onClickAction: () => ((userID.value ? isActionAsked : isUserAsked).value = true),

    async recordTime(method: AttendanceLogEntry['method']): Promise<void> {
      isActionAsked.value = false;
      if (isRecording) return;
      isRecording = true;
      await recordOfflineClock({ method, userId: userID.value }).finally(() => (isRecording = false));
    },

    onClickHistory(): void {
      isActionAsked.value = false;
      history.fnShow();
    },

    onClickBackToLogin: () => (AppRoot.IsRegist ? goToSignIn() : goto('goRegister')),
  };
}
