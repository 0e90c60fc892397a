import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue';
import { dayText } from '@/controls/dates/days';
import { reportFault } from '@/core/office/loads';
import { goto } from '@/core/screens/navigation';
import { checkPermission, isLocationAllowed, nativePermissions } from '@/core/screens/permissions';
import { showUntrustedPosition } from '@/core/screens/untrustedPosition';
import { checkExpired } from '@/core/session/sessionChecks';
import { formatDate, K5ctrl } from '@/core/values/dates';
import { _MONTH_SHORT_NAMES } from '@/core/values/monthNames';
import { onResume } from '@/device/appLife';
import { mobileServices } from '@/device/platform';
import type { Position } from '@/device/position';
import { hasMenu } from '@/requests/menuRights';
import { catchUp } from '@/requests/shown';
import {
  getDate,
  historyMenu,
  noClockData,
  offlineSendings,
  recordChanges,
  showRefusal,
  withReply,
} from './clock/wire';
import { byDay, dayTitle, firstInLastOut, pairsOf, type SwipePair } from './clock/swipes';
import { useClockCommands, type ClockType } from './clock/useClockCommands';
import { useWhereabouts } from './clock/useWhereabouts';
import { pause } from './position';

/** The first three are also the keys of the texts that the page shows meanwhile. */
type Stage = 'ValidatingSession' | 'FindingGPS' | 'LoadingData' | 'ready' | 'refused' | 'untrusted' | 'failed';

const second = 1000;

export function CtrlClockInOut() {
  const stage = ref<Stage>('ValidatingSession');
  const data = shallowRef(noClockData);
  const leaving = new AbortController();
  /** Ends what the last load has begun: when the user leaves the screen, and also when he reloads it. */
  let run = new AbortController();
  let hasReloadedForAnywhere = false;

  const whereabouts = useWhereabouts(data, leaving.signal);
  const { position, current, chosen, nearest, tolerance } = whereabouts;

  const deviceTime = ref(Date.now());
  const ticks = setInterval(() => (deviceTime.value = Date.now()), second);
  const now = computed(() => new Date(deviceTime.value + (current.value?.location.timeZoneDiff ?? 0)));
  const runTime = computed(() => formatDate(now.value, K5ctrl.timeformat));
  /** The day at the place where the user clocks: his phone may be a day ahead. */
  const today = computed(() => dayText(now.value));

  onScopeDispose(() => {
    leaving.abort();
    run.abort();
    clearInterval(ticks);
    stopLooking();
  });

  function onPermissionRefused(): void {
    run.abort();
    stage.value = 'refused';
  }

  const days = computed(() => byDay(data.value.swipes));
  const lastPairOn = (day: string): SwipePair =>
    pairsOf(days.value.findLast(one => one.day === day)?.swipes ?? []).at(-1) ?? {};
  const lastPair = computed(() => lastPairOn(today.value));

  function offeredOn(day: string): ClockType[] {
    const { I, O } = lastPairOn(day);
    const offered = data.value.ClockType || (I && !O ? 'O' : 'I');
    return (['I', 'O'] as const).filter(type => offered === type || offered === 'B');
  }

  const commands = useClockCommands({
    data,
    whereabouts,
    runTime,
    today,
    offeredOn,
    leaving: leaving.signal,
    onPermissionRefused,
  });

  watch(offlineSendings, () => stage.value === 'ready' && catchUp(commands.records));

  // Looks whether location is allowed, and never asks for it: on Android the phone's question pauses and resumes the
  // app, which would then ask for ever.
  const stopLooking = onResume(async () => {
    const isRefused = () => stage.value === 'refused';
    if (isRefused() && (await isLocationAllowed()) && isRefused()) void fnRefreshPage();
  });

  /** The phone's next position; nothing when it has failed, or no longer matters. */
  async function nextFix(signal: AbortSignal): Promise<Position | undefined> {
    const fix = signal.aborted ? 'failed' : await whereabouts.fix();
    if (signal.aborted) return undefined;
    if (fix === 'refused') onPermissionRefused();
    return typeof fix === 'object' ? fix : undefined;
  }

  async function followPosition(signal: AbortSignal): Promise<void> {
    const isResting = () => commands.isBusy.value || nativePermissions.hasPopupConfirm;
    while (!signal.aborted) {
      await pause(second, signal);
      const fix = isResting() ? undefined : await nextFix(signal);
      if (!fix || isResting()) continue;
      position.value = fix;
      // The back office offers "Anywhere" only to a position outside all locations. It was asked from within one, so it
      // is asked again once the user has left that.
      if (!current.value && data.value.isTimeClockAnywhere && !hasReloadedForAnywhere) {
        hasReloadedForAnywhere = true;
        void fnRefreshPage();
      }
    }
  }

  async function start(signal: AbortSignal): Promise<void> {
    if (!(await checkExpired()) || signal.aborted) return;
    stage.value = 'FindingGPS';
    const isPermitted = await checkPermission('location');
    if (signal.aborted) return;
    if (!isPermitted) return onPermissionRefused();
    let fix = await nextFix(signal);
    while (!fix) {
      await pause(second, signal);
      if (signal.aborted) return;
      fix = await nextFix(signal);
    }
    if (fix.isMocked) {
      stage.value = 'untrusted';
      return void showUntrustedPosition(() => !signal.aborted && fnRefreshPage());
    }
    stage.value = 'LoadingData';
    const changes = recordChanges();
    const reply = await getDate(fix, signal, showRefusal);
    position.value = fix;
    data.value = withReply(noClockData, reply, 'GetDate');
    stage.value = 'ready';
    // Clocks that waited on the phone may have been sent meanwhile.
    if (recordChanges() !== changes) void catchUp(commands.records);
    void followPosition(signal);
  }

  async function fnRefreshPage(): Promise<void> {
    run.abort();
    run = new AbortController();
    const { signal } = run;
    stage.value = 'ValidatingSession';
    data.value = noClockData;
    await start(signal).catch(failure => {
      reportFault(failure, signal);
      if (!signal.aborted) stage.value = 'failed';
    });
  }
  void fnRefreshPage();

  const isNewTimeLog = hasMenu(historyMenu);

  /** The side of the summary whose detail is open. */
  const detail = ref<'I' | 'O'>();
  watch(lastPair, () => (detail.value = undefined), { flush: 'sync' });

  return {
    ...commands,
    whereabouts,
    stage,
    now,
    runTime,
    runDateTime: computed(() => dayTitle(dayText(now.value), _MONTH_SHORT_NAMES())),
    isNewTimeLog,
    detail,
    fnRefreshPage,

    summary: computed(() => {
      const { I, O } = lastPair.value;
      if (!I && !O) return undefined;
      return isNewTimeLog ? firstInLastOut(data.value.swipes.filter(({ madeOn }) => madeOn === today.value)) : { I, O };
    }),

    buttons: computed(() => (commands.records.doubt ? [] : offeredOn(today.value))),

    /** Of the simple time log: days to come only where the company prescribes the buttons. */
    loggedDays: computed(() => days.value.filter(({ day }) => data.value.ClockType || (day && day <= today.value))),

    hasMap: computed(() => data.value.parameters.CLKDISMAP === 'Y'),

    toggleDetailValue(side: 'I' | 'O'): void {
      if (!isNewTimeLog) detail.value = detail.value === side ? undefined : side;
    },

    async gotoMap(): Promise<void> {
      const location = (chosen.value ?? nearest.value)?.location;
      const params = {
        ...location?.row,
        Dislocation: tolerance.value,
        LocationMasterDescription: (current.value ?? nearest.value)?.location.name ?? '',
      };
      const { isHmsAvailable } = await mobileServices();
      await goto(isHmsAvailable ? 'goTabMenu.hmsMapsViewer' : 'goTabMenu.mapsViewer', { params });
    },
  };
}
