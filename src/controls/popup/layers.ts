import { computed, nextTick, onBeforeUnmount, onMounted, shallowReactive, type ComputedRef, type Ref } from 'vue';
import { giveFocus, rightfulHolder } from '@/controls/screen/focus';
import { registerPopup, type Popup } from '@/core/screens/popups';

type Root = Readonly<Ref<HTMLElement | null>>;

const layers = shallowReactive<{ root: Root; isDialog: boolean }[]>([]);

/** A message or question stands above all sheets, also above one that opens while it is there. */
const uppermost = computed(() => layers.findLast(layer => layer.isDialog) ?? layers.at(-1));

/** Whether something stands above the screen, so that neither taps, keys nor a screen reader may reach it. */
export const isScreenCovered = computed(() => layers.length > 0);

/** Of two screens, the first is on its way out. */
const titleOfScreen = () => [...document.querySelectorAll<HTMLElement>('.screen[aria-busy] h1[tabindex]')].at(-1);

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
  const before = rightfulHolder();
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
    // The focus goes back once what lay below can be reached again, unless someone else took it meanwhile.
    void nextTick(() => {
      const holder = document.activeElement;
      if (holder !== document.body && !element?.contains(holder)) return;
      // A sheet may have come meanwhile that could not take it.
      [returnTo?.(), before, uppermost.value?.root.value, titleOfScreen()].some(giveFocus);
    });
  });
  return { isCovered: computed(() => uppermost.value !== self), level };
}
