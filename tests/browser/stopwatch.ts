import type * as shortcut from './shortcut';

/** Milliseconds from the tap to the end of the first frame with something of the screen, and of the first with all. */
export interface Times {
  drawn: number;
  content: number;
}

/**
 * Runs in the page, and leaves `stopwatch` on its window: `expect` names the state that comes next, `times` waits for
 * it. It looks only at frames in which the page has changed, so as to add next to nothing to what it measures.
 */
export function timeScreens({ guardNavigation }: typeof shortcut): void {
  const all = (selector: string, within: ParentNode = document) => [...within.querySelectorAll<HTMLElement>(selector)];
  const overlays = '.loading-overlay:not(.loading-over), .divSplash:not(.splash-leave-active)';
  let expected = '';
  let times: Promise<Times | null>;
  let finish: (times: Times) => void;
  let stopWatching = () => {};

  const isInView = (sign: Element) => sign.checkVisibility() && sign.getBoundingClientRect().top < innerHeight;

  function stateOf(screen: HTMLElement): keyof Times | null {
    // Until its way in begins, it stands beside the phone or has no colour yet.
    if (screen.closest('[class*="-enter-from"]')?.getAnimations().length === 0) return null;
    if (all('.skeleton-loading, .busy-spinner', screen).some(isInView)) return 'drawn';
    const page = document.querySelector('.passcode') ?? screen.querySelector(':scope > :not(.screen-cover)');
    if (!page) return null;
    return screen.ariaBusy === 'true' || document.querySelector(overlays) ? 'drawn' : 'content';
  }

  function watch(): void {
    const tap = performance.now();
    // Weak, or the bench would count them as left behind.
    const former = new WeakSet(all('.screen[aria-busy]'));
    let frame = 0;
    let drawn: number | undefined;

    async function look(): Promise<void> {
      frame = 0;
      const screen = all('.screen[aria-busy]').find(screen => !former.has(screen));
      const state = screen && stateOf(screen);
      if (!state) return;
      // The first task after the frame's styles, layout and paint.
      await scheduler.postTask(() => {}, { priority: 'user-blocking' });
      const time = performance.now() - tap;
      drawn ??= time;
      if (state !== 'content') return;
      stopWatching();
      finish({ drawn, content: time });
    }

    const changes = new MutationObserver(() => (frame ||= requestAnimationFrame(look)));
    changes.observe(document.body, { subtree: true, childList: true, attributes: true });
    stopWatching = () => (changes.disconnect(), cancelAnimationFrame(frame));
  }

  guardNavigation(({ state }) => {
    if (state.name === expected) {
      expected = '';
      watch();
    }
    return true;
  });

  const stopwatch = {
    expect(name: string) {
      stopWatching();
      expected = name;
      times = new Promise(resolve => {
        const patience = setTimeout(resolve, 60_000, null);
        finish = times => (clearTimeout(patience), resolve(times));
      });
    },
    times: () => times,
  };
  Object.assign(window, { stopwatch });
}
