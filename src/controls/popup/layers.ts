import { computed, nextTick, onBeforeUnmount, onMounted, shallowReactive, type ComputedRef, type Ref } from 'vue';
import { registerPopup, type Popup } from '@/core/screens/popups';
import { hasMouse } from '@/device/mouse';

type Root = Readonly<Ref<HTMLElement | null>>;

const layers = shallowReactive<{ root: Root; isDialog: boolean }[]>([]);

/** A message or question stands above all sheets, also above one that opens while it is there. */
const uppermost = computed(() => layers.findLast(layer => layer.isDialog) ?? layers.at(-1));

/** Whether something stands above the screen, so that neither taps, keys nor a screen reader may reach it. */
export const isScreenCovered = computed(() => layers.length > 0);

/** Who had the focus last, though his typing has been ended or his button locked since. */
let latest: HTMLElement | null = null;
document.addEventListener('focusin', ({ target }) => (latest = target as HTMLElement));

function holderOfFocus(): HTMLElement | null {
  const holder = document.activeElement as HTMLElement | null;
  if (holder !== document.body) return holder;
  // On a phone, a field that gets the focus back would raise the keyboard.
  return hasMouse() || !latest?.matches('input, textarea') ? latest : null;
}

/** Gives the focus to the first that takes it: some may be gone, or locked. */
function focusFirst(...heirs: (HTMLElement | null | undefined)[]): void {
  for (const heir of heirs) {
    heir?.focus({ preventScroll: true });
    if (!heir || heir !== document.activeElement) continue;
    // What has been entered may have moved it out of sight, where only keys look for it.
    if (heir.matches(':focus-visible')) heir.scrollIntoView({ block: 'nearest' });
    return;
  }
}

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
  const before = holderOfFocus();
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
      focusFirst(returnTo?.(), before, uppermost.value?.root.value, titleOfScreen());
    });
  });
  return { isCovered: computed(() => uppermost.value !== self), level };
}
