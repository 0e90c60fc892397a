/** What may decide something. Back and Next only lead on, and take each tap. */
const commands = '.btn:not(.btnBack, .btnNext, .screen-header *)';

/** Taps that follow each other faster, and as near, are one double tap, meant for what lay there at the first. */
const pause = 500;
const reach = 16;

/** New commands that rest (`command-rests`) and were tapped: the tap goes to their row, on older iPhones to one of them. */
const restingAt = (tapped: Element) =>
  document.getAnimations().filter(one => {
    const command = (one.effect as KeyframeEffect).target;
    const isThere = command && (tapped.contains(command) || command.contains(tapped));
    return isThere && (one as CSSAnimation).animationName === 'command-rests';
  });

/**
 * The second tap of a double tap reaches no command that has come under the finger since the first; and who goes on
 * tapping where a new command rests waits on. Keys and screen readers act on what they have reached, and never wait.
 */
export function guardSecondTap(): void {
  /** Held weakly, so that no screen outlives its visit. */
  let last: { x: number; y: number; at: number; command?: WeakRef<Element> | null } = { x: 0, y: 0, at: -pause };

  function look(event: MouseEvent): void {
    if (!event.detail) return;
    const { clientX: x, clientY: y, timeStamp: at } = event;
    const tapped = event.target as Element;
    const command = tapped.closest(commands);
    const isSecond = at - last.at < pause && Math.hypot(x - last.x, y - last.y) < reach;
    const isNew = !!command && command !== last.command?.deref();
    last = { x, y, at, command: isSecond ? last.command : command && new WeakRef(command) };

    const resting = restingAt(tapped);
    for (const rest of resting) rest.currentTime = 0;
    if (resting.length || (isSecond && isNew)) {
      event.preventDefault();
      event.stopPropagation();
    }
  }
  addEventListener('click', look, true);
}
