import { computed, nextTick, onBeforeUnmount, onMounted, shallowReactive, type ComputedRef, type Ref } from 'vue';
import { registerPopup, type Popup } from '@/core/screens/popups';

type Root = Readonly<Ref<HTMLElement | null>>;

const layers = shallowReactive<{ root: Root; isDialog: boolean }[]>([]);

/** A message or question stands above all sheets, also above one that opens while it is there. */
const uppermost = computed(() => layers.findLast(layer => layer.isDialog) ?? layers.at(-1));

/** Whether something stands above the screen, so that neither taps, keys nor a screen reader may reach it. */
export const isScreenCovered = computed(() => layers.length > 0);

interface Layer {
  /** Another layer stands above this one. */
  isCovered: ComputedRef<boolean>;
  /** Later ones stand higher. */
  level: number;
}

/**
 * Makes an element a layer above the screen: it takes the focus and gives it back (to `returnTo`, else to who had it),
 * what lies below is out of reach, and Back closes it. `popup` is left out when it is registered already.
 */
export function useLayer(
  root: Root,
  popup?: Popup,
  returnTo?: () => HTMLElement | null | undefined,
  isDialog = false,
): Layer {
  const self = { root, isDialog };
  const before = document.activeElement;
  const level = layers.length;
  const unregister = popup && registerPopup(popup);
  layers.push(self);

  onMounted(() =>
    (root.value?.querySelector<HTMLElement>('[autofocus]') ?? root.value)?.focus({ preventScroll: true }),
  );
  onBeforeUnmount(() => {
    unregister?.();
    layers.splice(layers.indexOf(self), 1);
    const element = root.value;
    // Only once what lay below can be reached again, and unless someone else took the focus meanwhile.
    void nextTick(() => {
      const holder = document.activeElement;
      if (holder !== document.body && !element?.contains(holder)) return;
      const next = returnTo?.() ?? before;
      // What had the focus may have gone meanwhile, and a sheet have come that could not take it.
      const heir = next?.isConnected && next !== document.body ? next : uppermost.value?.root.value;
      if (heir instanceof HTMLElement) heir.focus({ preventScroll: true });
    });
  });
  return { isCovered: computed(() => uppermost.value !== self), level };
}
