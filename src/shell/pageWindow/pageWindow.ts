import { computed, onScopeDispose, ref, watch } from 'vue';
import { isBackOfficeAddress, isBackOfficeOrigin } from '@/core/known/company';
import { openPopups } from '@/core/screens/popups';
import { doubtSession } from '@/core/session/sessionCookies';
import { openWindow, type AppWindow, type WindowOptions } from '@/device/windows';
import { readAddress } from '@/device/addresses';

/** The window that a screen shows a page in, from the screen's first moment to its last. */
export function usePageWindow({ message, closed }: Pick<Required<WindowOptions>, 'message' | 'closed'>) {
  const state = ref<'loading' | 'ready' | 'failed'>('loading');
  /** What was opened; from there the user may have gone on. */
  const address = ref('');
  /** The origin of the page shown now; empty when the app cannot tell. */
  const origin = ref('');
  /** The page's host. A browser tells where it has opened a stranger's page, but not where that has gone on to. */
  const host = ref('');
  let opened: AppWindow | null = null;
  let latest = 0;

  function close(): void {
    latest++;
    void opened?.close().catch(() => undefined);
    opened = null;
  }

  /** Opens an address over an element of the screen, in place of the page before. */
  async function open(
    over: HTMLElement,
    findAddress: () => Promise<string>,
    title: string,
    manner: Pick<WindowOptions, 'form' | 'asFrame'> = {},
  ): Promise<void> {
    close();
    const mine = latest;
    const whileMine =
      <A extends unknown[]>(run: (...told: A) => void) =>
      (...told: A) =>
        void (mine === latest && run(...told));
    const fail = whileMine(() => (state.value = 'failed'));
    state.value = 'loading';
    try {
      const found = await findAddress();
      if (mine !== latest) return;
      address.value = found;
      const window = await openWindow(found, {
        ...manner,
        over,
        title,
        isForeign: !isBackOfficeAddress(found),
        message: whileMine(message),
        address: whileMine(now => {
          origin.value = readAddress(now)?.origin ?? '';
          host.value = readAddress(now || (state.value === 'loading' ? found : ''))?.host ?? '';
        }),
        loaded: whileMine(() => (state.value = 'ready')),
        failed: fail,
        closed: whileMine(closed),
      });
      if (mine === latest) {
        opened = window;
        return;
      }
      await window.close();
      doubtSession();
    } catch {
      fail();
    }
  }

  /** Not known to be the back office's: it must not pass for the app, to which people tell their passwords. */
  const isForeign = computed(() => state.value === 'ready' && !isBackOfficeOrigin(origin.value));

  const isCovered = computed(() => state.value === 'ready' && openPopups.length > 0);
  watch(isCovered, covered => void opened?.show(!covered).catch(() => undefined));
  onScopeDispose(() => {
    close();
    // Its links may have led anywhere.
    doubtSession();
  });

  return {
    state,
    address,
    origin,
    isForeign,
    /** Whose page it is, where that needs saying. */
    host: computed(() => (isForeign.value ? host.value : '')),
    open,
    run: (script: string, from: string) => opened?.run(script, from),
    post: (message: unknown, to: string) => opened?.post(message, to),
  };
}
