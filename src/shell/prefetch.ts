import { watch } from 'vue';
import { AppRoot } from '@/AppRoot';
import { fnEndAjax } from '@/core/office/backOffice';
import { fetchAhead } from '@/core/screens/missingCode';
import { current } from '@/core/screens/navigation';
import { states } from '@/core/screens/states';
import './menus';

/** A screen that has just come is left alone for so long: it slides in, and fetches what it shows. */
const settling = 500;

/** The pages that the user can get to, the likeliest first: tabs, menus, and what is opened from their screens. */
function reachablePages(): string[] {
  const menus = [...AppRoot.lstTabMenu, ...AppRoot.lstMyMenu, ...AppRoot.lstMoreMenu];
  const listed = menus.flatMap(({ state }) => states.get(state) ?? []);
  const granted = [...states.values()].filter(
    ({ inFrame, screenCode }) => inFrame && (!screenCode || screenCode in AppRoot.hMenuAccess),
  );
  return menus.length ? [...new Set([...listed, ...granted].map(({ page }) => page))] : [];
}

/** Fetches the code of these pages, one at a time and only while the app has nothing else to do. */
export function usePrefetch(fetchPage: (page: string) => Promise<unknown>): void {
  const fetched = new Set<string>();

  watch(
    [current, () => AppRoot.hMenuAccess],
    (_now, _before, onCleanup) => {
      let isOver = false;
      async function fetchAll(): Promise<void> {
        for (const page of reachablePages().filter(page => !fetched.has(page))) {
          await fnEndAjax();
          // iOS cannot tell when it is idle.
          if ('requestIdleCallback' in window) await new Promise(idle => requestIdleCallback(idle));
          if (isOver || !navigator.onLine) return;
          // After a failure the line is left alone until the next screen.
          if (!(await fetchAhead(fetchPage(page)))) return;
          fetched.add(page);
        }
      }
      const timer = setTimeout(() => void fetchAll(), settling);
      onCleanup(() => {
        isOver = true;
        clearTimeout(timer);
      });
    },
    { immediate: true },
  );
}
