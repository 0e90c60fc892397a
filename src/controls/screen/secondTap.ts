/** What may decide something. Back leads out at once, and so does Close, unless it came with what the last tap opened. */
const commands = '.btn:not(.btnClose, .btnBack, .btnNext, .screen-header *), .screen-page-fresh .btnClose';

/** What lies over commands for a while, and what slides in or out, which only passes by. */
const covers = '.second-tap, .screen-page-fresh, .loading-overlay, .loading-overlay *';
const passing = '[class*="-enter-active"], [class*="-leave-active"]';

/** A browser gives the tap of a finger to what it lies on, if that is one of these, else to the nearest within reach. */
const takesTaps = 'button, a, input, label';
const reach = 16;
const around = [[0, 0], ...[-reach, reach].flatMap(x => [-reach, reach].map(y => [x, y]))] as [x: number, y: number][];

/** The commands that a tap would reach, were they not covered. */
function commandsAt(x: number, y: number): HTMLElement[] {
  const found = new Set<HTMLElement>();
  for (const [dx, dy] of around) {
    const target = document.elementsFromPoint(x + dx, y + dy).find(part => !part.matches(covers));
    if (!target || target.matches(passing)) continue;
    const command = target.closest<HTMLElement>(commands);
    if (command) found.add(command);
    if (!dx && target.closest(takesTaps)) break;
  }
  return [...found];
}

/** The next row's command, which has taken the place of that of a row that was decided on. */
const follows = (command: Element, gone?: Element) =>
  gone?.isConnected === false &&
  [command, gone].every(one => one.matches('[data-one-by-one] > *')) &&
  command.textContent === gone.textContent;

/**
 * A command that comes to lie where the user has tapped, opened, uncovered or moved, rests for a second: the second tap
 * was meant for what lay there before. Who goes on tapping waits on. Who decides on one request of a list after another
 * waits for half a second with each, and for a second after each tap. Keys and screen readers act on what they have
 * reached, so they need not wait.
 */
export function guardSecondTap(): void {
  // Under the finger. It listens for taps, since the browser would give them to its neighbour otherwise.
  const pane = Object.assign(document.createElement('div'), { className: 'second-tap', onclick: () => {} });

  let tap: { x: number; y: number; at: number } | undefined;
  /** What lay open to that tap, which holds on to no screen that its user has left, and what has come there since. */
  let open: WeakRef<HTMLElement>[] = [];
  let arrived: HTMLElement[] = [];
  let frame = 0;

  // The clock of the animations.
  const now = () => Number(document.timeline.currentTime);

  /** For how long a command that has come there still rests. One that came with a footer has begun by itself. */
  function restOf(command: HTMLElement): number {
    const begun = command.getAnimations().find(one => (one as CSSAnimation).animationName === 'command-rests');
    return (open.some(gone => follows(command, gone.deref())) ? 500 : 1000) - Number(begun?.currentTime ?? 0);
  }

  function look(): void {
    frame = 0;
    if (!tap) return;
    const there = commandsAt(tap.x, tap.y).filter(command => !open.some(known => known.deref() === command));
    if (there.every(command => arrived.includes(command))) return;
    const rest = Math.max(tap.at + 1000 - now(), ...there.map(restOf));
    arrived.push(...there);
    document.body.append(pane);
    for (const part of [pane, ...there]) {
      part.style.animation = 'none';
      // Begins anew.
      void part.offsetWidth;
      part.style.animation = `command-rests ${rest}ms`;
    }
  }
  const lookSoon = () => tap && (frame ||= requestAnimationFrame(look));
  new MutationObserver(lookSoon).observe(document.body, {
    subtree: true,
    childList: true,
    attributes: true,
    characterData: true,
  });
  for (const end of ['scroll', 'transitionend', 'animationend']) addEventListener(end, lookSoon, true);

  function forget(): void {
    tap = undefined;
    pane.remove();
    for (const command of arrived) command.style.animation = '';
    arrived = [];
  }

  function aim({ clientX: x, clientY: y }: PointerEvent): void {
    // What still moves may lie there by now, and after a long task the tap comes before the next frame.
    look();
    const isInVain = document.elementFromPoint(x, y)?.matches(covers);
    forget();
    tap = { x, y, at: now() };
    open = isInVain ? [] : commandsAt(x, y).map(command => new WeakRef(command));
    Object.assign(pane.style, { left: `${x}px`, top: `${y}px` });
    look();
  }
  addEventListener('pointerdown', aim, true);
  addEventListener(
    'pointerup',
    event => {
      // A stroke ends elsewhere.
      if (tap && Math.hypot(event.clientX - tap.x, event.clientY - tap.y) > reach) aim(event);
      else look();
    },
    true,
  );

  // Who scrolls has seen what he brings under his finger.
  addEventListener('pointercancel', forget, true);
  addEventListener('wheel', forget, { capture: true, passive: true });
}
