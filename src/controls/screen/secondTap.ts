/** What may decide something. Back leads out at once, and so does Close, unless it came with what the last tap opened. */
const commands = '.btn:not(.btnClose, .btnBack, .btnNext, .screen-header *), .screen-page-fresh .btnClose';

/** A browser gives the tap of a finger to what it lies on, if that is one of these, else to the nearest within reach. */
const takesTaps = 'button:enabled, a, input, label';
const reach = 16;
const around = [[0, 0], ...[-reach, reach].flatMap(x => [-reach, reach].map(y => [x, y]))] as [x: number, y: number][];

/** The next row's command, which has taken the place of that of a row that was decided on. */
const follows = (command: Element, gone: Element) =>
  !gone.isConnected &&
  [command, gone].every(one => one.matches('[data-one-by-one] > *')) &&
  command.textContent === gone.textContent;

/** For how long a command has rested already, since it came with a footer. */
function restedFor(command: Element): number {
  const rest = command.getAnimations().find(animation => (animation as CSSAnimation).animationName === 'command-rests');
  return Number(rest?.currentTime ?? 0);
}

/**
 * A command that comes to lie where the user has tapped, opened, uncovered or moved, rests for a second: the second tap
 * was meant for what lay there before. Who goes on tapping waits on. Who decides on one request of a list after another
 * waits for half a second with each, and for a second after each tap. Keys and screen readers act on what they have
 * reached, so they need not wait.
 */
export function guardSecondTap(): void {
  // Under the finger. It listens for taps, since the browser would give them to its neighbour otherwise.
  const pane = Object.assign(document.createElement('div'), { className: 'second-tap', onclick: () => {} });

  let place: { x: number; y: number } | undefined;
  let tappedAt = 0;
  /** What has lain open to the last tap, or rests since. */
  const known = new Set<Element>();
  const resting = new Set<HTMLElement>();
  let restsUntil = 0;
  let frame = 0;

  // The clock of the animations.
  const now = () => Number(document.timeline.currentTime);

  /** The commands that another tap there would reach, were it not for the pane and for what the app waits for. */
  function commandsThere(): Set<HTMLElement> {
    const there = new Set<HTMLElement>();
    if (!place) return there;
    for (const [dx, dy] of around) {
      const parts = document
        .elementsFromPoint(place.x + dx, place.y + dy)
        .filter(part => !part.closest('.second-tap, .loading-overlay'));
      const [above] = parts;
      // What still slides in only passes by.
      if (!above || above.matches('[class*="-enter-active"], [class*="-leave-active"]')) continue;
      const command = parts.map(part => part.closest<HTMLElement>(commands)).find(Boolean);
      if (command && (command.contains(above) || above.contains(command))) there.add(command);
      if (!dx && above.closest(takesTaps)) break;
    }
    return there;
  }

  function wake(): void {
    pane.remove();
    for (const command of resting) command.style.animation = '';
    resting.clear();
    restsUntil = 0;
  }

  function look(): void {
    frame = 0;
    const fresh = [...commandsThere()].filter(command => !known.has(command));
    if (!fresh.length) return;
    if (restsUntil < now()) wake();
    for (const command of fresh) {
      const isNext = [...known].some(gone => follows(command, gone));
      restsUntil = Math.max(restsUntil, tappedAt + 1000, now() - restedFor(command) + (isNext ? 500 : 1000));
      resting.add(command);
    }
    for (const command of fresh) known.add(command);

    document.body.append(pane);
    for (const part of [pane, ...resting]) {
      part.style.animation = 'none';
      // Begins anew.
      void part.offsetWidth;
      part.style.animation = `command-rests ${restsUntil - now()}ms`;
    }
  }
  const lookSoon = () => place && (frame ||= requestAnimationFrame(look));
  new MutationObserver(lookSoon).observe(document.body, {
    subtree: true,
    childList: true,
    attributes: true,
    characterData: true,
  });
  for (const end of ['scroll', 'transitionend', 'animationend']) addEventListener(end, lookSoon, true);

  function aim({ clientX: x, clientY: y }: PointerEvent): void {
    place = { x, y };
    tappedAt = now();
    if (document.elementFromPoint(x, y) !== pane) wake();
    known.clear();
    for (const [dx, dy] of around) {
      const open = document.elementFromPoint(x + dx, y + dy)?.closest(commands);
      if (open) known.add(open);
    }
    Object.assign(pane.style, { left: `${x}px`, top: `${y}px` });
  }

  addEventListener(
    'pointerdown',
    event => {
      // What still moves may lie there by now, and after a long task the tap comes before the next frame.
      look();
      aim(event);
    },
    true,
  );
  addEventListener(
    'pointerup',
    event => {
      // A stroke ends elsewhere.
      if (place && Math.hypot(event.clientX - place.x, event.clientY - place.y) > reach) aim(event);
      look();
    },
    true,
  );

  // Who scrolls has seen what he brings under his finger.
  function forget(): void {
    place = undefined;
    wake();
  }
  addEventListener('pointercancel', forget, true);
  addEventListener('wheel', forget, { capture: true, passive: true });
}
