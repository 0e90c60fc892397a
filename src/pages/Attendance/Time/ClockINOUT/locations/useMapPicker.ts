/*
 * Keeps the reactive state behind a map on which a point is chosen: the marker, the phone's
 * position, the camera and whether the map shows. Opening sets marker and camera before the map
 * appears, and only then looks for the phone. Confirming hands one point to onUse and closes the
 * map.
 */
import { reactive, ref, shallowRef } from 'vue';
import { whileLoading } from '@/core/screens/overlays';
import { checkPermission } from '@/core/screens/permissions';
import type { Camera } from '../map/drawMap';
import { fetchLocation, showNoPosition, type Point } from '../position';

const zoom = 15;

/** Choosing a point on a map, or the phone's own position. */
export function useMapPicker(onUse: (point: Point) => void) {
  const isMapShow = ref(false);
  const marker = shallowRef<Point>();
  const position = shallowRef<Point>();
  const camera = shallowRef<Camera>();

  // A failed fix becomes undefined and also clears an older position, so callers test the result
  // and need no catch.
  const locate = async () => (position.value = await fetchLocation().catch(() => undefined));

  /** Shows where the phone is, unless the user has chosen a point meanwhile. */
  async function showPosition(zoom?: number): Promise<void> {
    const point = await locate();
    if (point && !marker.value) camera.value = { points: [point], zoom };
  }

  return reactive({
    isMapShow,
    marker,
    position,
    camera,

    async open(point?: Point): Promise<void> {
      if (isMapShow.value || !(await whileLoading(checkPermission('location')))) return;
      marker.value = point;
      camera.value = point && { points: [point], zoom };
      isMapShow.value = true;
      await showPosition(zoom);
    },

    mark: (point: Point) => (marker.value = point),

    async clear(): Promise<void> {
      marker.value = undefined;
      await showPosition();
    },

    async useThisLocation(): Promise<void> {
      // A chosen marker wins; otherwise the phone is located anew, and without a fix the map stays
      // open.
      const point = marker.value ?? (await whileLoading(locate));
      if (!point) return showNoPosition();
      onUse(point);
      isMapShow.value = false;
    },

    close: () => (isMapShow.value = false),
  });
}
