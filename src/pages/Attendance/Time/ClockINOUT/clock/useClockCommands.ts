import { onScopeDispose, ref, shallowReactive, type Ref } from 'vue';
import { sendCheckedClockPhoto, sendClockPhoto } from '@/controls/attachment/clockPhotos';
import { RequestFailure, type Fields } from '@/core/office/backOffice';
import { showCommandFailure } from '@/core/screens/commandFailure';
import { showSystemMessage } from '@/core/screens/dialogs';
import { whileLoading } from '@/core/screens/overlays';
import { checkPermission } from '@/core/screens/permissions';
import { showUntrustedPosition } from '@/core/screens/untrustedPosition';
import { listOf, textOf } from '@/core/values/replies';
import type { Position } from '@/device/position';
import { sendCommand } from '@/requests/commands';
import { catchUp, showChanged, type Shown } from '@/requests/shown';
import { resourceText } from '@/texts';
import { showNoPosition } from '../position';
import {
  coordinatesOf,
  deleteClock,
  getDate,
  isAnywhere,
  postClock,
  recordChanges,
  showRefusal,
  verdictOf,
} from './wire';
import { withReply, type ClockData, type ClockLocation, type Swipe } from './wire';
import { usePlaceQuestion, type Place } from './usePlaceQuestion';
import type { Whereabouts } from './useWhereabouts';

export type ClockType = 'I' | 'O';

interface ClockScreen {
  data: Ref<ClockData>;
  whereabouts: Whereabouts;
  /** What the clock face shows. */
  runTime: Readonly<Ref<string>>;
  /** The day for which a clock counts now. */
  today: Readonly<Ref<string>>;
  /** Which clocks can be made for a day, as far as its records are known. */
  offeredOn(day: string): ClockType[];
  leaving: AbortSignal;
  onPermissionRefused(): void;
}

/** For so long neither button takes a tap: whoever goes on tapping In would clock out again. */
const noticeTime = 5000;

const placeFields = ({ name, address }: Place) => ({
  LocAddrDescriptionL: address?.local ?? '',
  LocAddrDescriptionI: address?.global ?? '',
  PlaceDescription: name,
});

/** Making a clock and deleting one, one at a time. */
export function useClockCommands(screen: ClockScreen) {
  const { data, whereabouts, runTime, today, offeredOn, leaving, onPermissionRefused } = screen;
  const placeQuestion = usePlaceQuestion();
  const isBusy = ref(false);
  /** The direction of the clock that has just counted. */
  const notice = ref<ClockType>();
  let noticeTimer: ReturnType<typeof setTimeout> | undefined;
  onScopeDispose(() => clearTimeout(noticeTimer));

  async function alone(command: () => Promise<void>): Promise<void> {
    if (isBusy.value) return;
    isBusy.value = true;
    await command().finally(() => (isBusy.value = false));
  }

  let latest: { changes: number; end?: Promise<Error | undefined> };
  /**
   * Loads the records. An answer is dropped when the records were asked for again or a clock was made after its
   * question, since it may not know of that clock. Its caller gets the newer answer.
   */
  function loadRecords(): Promise<Error | undefined> {
    const question: typeof latest = (latest = { changes: recordChanges() });
    const counts = () => question === latest && question.changes === recordChanges();
    return (question.end = getDate(whereabouts.position.value!, leaving)
      .then(
        reply => {
          if (counts()) data.value = withReply(data.value, reply, 'GetDate');
          return undefined;
        },
        // A refusal does not say which clocks have counted: like a lost answer, it is asked for again.
        failure => new RequestFailure('transport', 0, failure),
      )
      .then(failure => {
        if (leaving.aborted) return undefined;
        if (counts()) return failure;
        return latest.changes === recordChanges() ? latest.end : loadRecords();
      }));
  }
  /** While the records are in doubt no clock is offered: the last one may have counted, and a second would too. */
  const records: Shown = shallowReactive({ reload: loadRecords });

  /** A trusted position in an allowed location; nothing, once the user can read why not. */
  async function allowedFix(): Promise<Position | undefined> {
    const fix = leaving.aborted ? 'failed' : await whileLoading(whereabouts.fix());
    if (leaving.aborted) return undefined;
    if (fix === 'refused') onPermissionRefused();
    else if (fix === 'failed') showNoPosition();
    else if (fix.isMocked) void showUntrustedPosition();
    else {
      whereabouts.position.value = fix;
      if (whereabouts.current.value) return fix;
      // In a message, since the line on the screen may disappear with the next position, before the user has read it.
      void showSystemMessage('I', whereabouts.outOfRangeLine.value);
    }
    return undefined;
  }

  /** What the company's photo rule adds to a clock; nothing when there is no photo. */
  async function proofAt({ code }: ClockLocation, isFaceChecked: boolean): Promise<Fields | undefined> {
    if (!(await checkPermission('storage'))) return undefined;
    const params = { locationCode: code };
    const name = await (isFaceChecked
      ? sendCheckedClockPhoto({ reference: data.value.referencePhoto, runTime: runTime.value, params })
      : sendClockPhoto(params));
    if (!name) return undefined;
    return isFaceChecked ? { ReferenceImage: '', FileCode: '' } : { ReferenceImage: name };
  }

  /** True when it has counted. */
  async function send(direction: ClockType, fields: Fields, isOffered: () => boolean): Promise<boolean> {
    // Clocks that waited on the phone may have been sent since the tap.
    if (!isOffered()) {
      showChanged();
      return false;
    }
    records.standing = isOffered;
    const reply = await sendCommand(() => postClock(direction === 'I' ? 'ClockIn' : 'ClockOut', fields), records);
    const { type, isRefused } = verdictOf(reply ?? {});
    if (reply && type === 'S' && !isRefused) {
      data.value = withReply(data.value, reply, 'Clock');
      if (!listOf(reply.SwipeTimeAll).length) void catchUp(records);
      return true;
    }
    if (reply && (type || isRefused)) showRefusal(reply);
    else if (reply) void showCommandFailure();
    // Also without a clear answer the clock may have counted.
    void catchUp(records);
    return false;
  }

  async function clock(direction: ClockType): Promise<void> {
    // The day on which the user taps: when midnight passes before the clock is sent, it is still meant for that day.
    const day = today.value;
    const rule = data.value.parameters.CLKREQIMG;
    if (rule === 'R' && !data.value.referencePhoto)
      return void showSystemMessage('E', resourceText('PleaseRegisterOriginalPhoto'), resourceText('Result'));

    const position = await allowedFix();
    if (!position) return;
    const [current, chosen] = [whereabouts.current.value!, whereabouts.chosen.value!];

    const needsPlace = isAnywhere(chosen.location.code);
    const place = needsPlace ? await placeQuestion.ask(position, data.value.earlierPlaces) : undefined;
    if (needsPlace && !place) return;
    const needsProof = rule === 'Y' || rule === 'R';
    const proof = needsProof ? await proofAt(current.location, rule === 'R') : {};
    if (!proof) return;
    // Those steps left time to walk off, or to switch on an app that makes up positions.
    if ((needsPlace || needsProof) && !(await allowedFix())) return;

    const fields = {
      TL: true,
      LocationCode: chosen.location.code,
      ...coordinatesOf(position),
      Distance: current.metres,
      FileCode: textOf(current.location.row.FileCode),
      ...(place && placeFields(place)),
      ...proof,
    };
    if (!(await send(direction, fields, () => offeredOn(day).includes(direction)))) return;
    notice.value = direction;
    clearTimeout(noticeTimer);
    if (!leaving.aborted) noticeTimer = setTimeout(() => (notice.value = undefined), noticeTime);
    // The clock counts, whether or not the phone can note the place for next time.
    if (place) await placeQuestion.remember(position, place).catch(() => undefined);
  }

  async function remove({ key, type }: Swipe): Promise<void> {
    const position = whereabouts.position.value!;
    const fields = { RawSwipeDate: key, ClockType: type, ...coordinatesOf(position) };
    records.standing = () => JSON.stringify(data.value.swipes);
    const reply = await deleteClock(fields, records);
    if (!reply) return;
    // Null may stand for an empty list or for none: either way this record has gone.
    const swipes = data.value.swipes.filter(other => reply.SwipeTimeAll !== null || other.key !== key);
    data.value = withReply({ ...data.value, swipes }, reply, 'DeleteDate');
  }

  return {
    placeQuestion,
    isBusy,
    notice,
    records,
    toggleValue: (isIn: boolean) => alone(() => clock(isIn ? 'I' : 'O')),
    fnDeleteClockINOUT: (swipe: Swipe) => alone(() => remove(swipe)),
  };
}
