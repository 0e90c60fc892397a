/*
 * Shows the phone's position on a map, next to a clock location when the params name one. Two
 * loops start at setup and run until the scope is disposed: one keeps refreshing the position, the
 * other waits for a position and then moves the camera once. They share the position and the drag
 * flag; the label and the drawing are computed from the position, so each new reading updates
 * both.
 */
import { computed, onScopeDispose, ref, shallowRef } from 'vue';
import type { StateParams } from '@/core/screens/states';
import { numberOf, textOf } from '@/core/values/replies';
import type { Position } from '@/device/position';
import { isAnywhere, readLocation } from './clock/wire';
import { isInRange, isRough } from './clock/range';
import type { Camera, Drawing } from './map/drawMap';
import { distanceFrom, fetchLocation, metresBetween, outOfRangeText, pause } from './position';

const delayOfRefreshLocation = 500;
const delayOfUpdateCamera = 3000;
const zoom = 15;

/** The phone's position against a clock location; without one, the position alone. */
export function CtrlMapsViewer({ params = {} }: StateParams = {}) {
  const given = readLocation(params);
  // A code that allows clocking anywhere has no spot to draw, so it counts as no location.
  const location = given.code && !isAnywhere(given.code) ? given : undefined;
  const tolerance = numberOf(params.Dislocation);

  const position = shallowRef<Position>();
  const camera = shallowRef<Camera | undefined>(location && { points: [location], zoom });
  const isFitted = ref(false);
  const isDragOnMap = ref(false);

  const label = computed(() => {
    if (!location || !position.value) return '';
    const name = location.name || textOf(params.LocationMasterDescription);
    if (isRough(position.value.accuracy)) return name;
    const metres = metresBetween(position.value, location);
    return (isInRange({ location, metres }, tolerance) ? distanceFrom : outOfRangeText)(metres, name);
  });

  // Needs a position to be there already; `fitOnce` checks that before it comes here.
  const moveToCurrent = () => (camera.value = { points: [position.value!], zoom });
  const reFocus = () => (location ? (camera.value = { points: [position.value!, location] }) : moveToCurrent());

  const leaving = new AbortController();
  const { signal } = leaving;
  onScopeDispose(() => leaving.abort());

  async function followPosition(): Promise<void> {
    while (!signal.aborted) {
      // A failed reading keeps the position before it, and the loop goes on.
      position.value = await fetchLocation().catch(() => position.value);
      await pause(delayOfRefreshLocation, signal);
    }
  }

  async function fitOnce(): Promise<void> {
    // Waits three seconds before the first look too, and three more each time there is no position
    // or the user is dragging the map.
    do await pause(delayOfUpdateCamera, signal);
    while (!signal.aborted && (!position.value || isDragOnMap.value));
    if (signal.aborted) return;
    reFocus();
    isFitted.value = true;
  }

  void followPosition();
  void fitOnce();

  return {
    camera,
    isFitted,
    isDragOnMap,
    hasDestination: !!location,
    reFocus,
    moveToCurrent,
    drawing: computed<Drawing>(() => ({
      marker: location,
      label: label.value,
      position: position.value && { ...position.value, radius: location && tolerance },
      isJoined: true,
    })),
  };
}
