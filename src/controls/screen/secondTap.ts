/**
 * What may decide something. Back and Next only lead through steps, and take each tap. But in the footer of a screen, Back
 * comes to lie under the first Next, and would undo what a double tap has begun.
 */
const commands = '.btn:not(.btnBack, .btnNext, .screen-header *), .screen-page-footer .btnBack';

/** Taps at one place (in px) that follow each other faster (in ms) are one double tap, meant for what lay there at first. */
const reach = 16;
const doubleTap = 500;
/** Who taps again within this time goes on tapping, and may not have looked. */
const goesOn = 750;

const restOf = (command: Element) =>
  command.getAnimations().find(one => (one as CSSAnimation).animationName === 'command-rests');

/**
 * Holds back the second tap of a double tap from a command that has come under the finger since the first, and every tap
 * from a new command while it rests (`command-rests`). For who has gone on tapping since before it could be seen, the rest
 * begins anew with each tap. Keys and screen readers act on what they have reached, and never wait.
 */
export function guardSecondTap(): void {
  /** Holds its command weakly, so that no screen outlives its visit. `since` is when the first of these taps came. */
  let last: { x: number; y: number; at: number; since: number; command?: WeakRef<Element> } | undefined;

  function look(event: MouseEvent): void {
    if (!event.detail) return;
    const { clientX: x, clientY: y, timeStamp: at } = event;
    const command = (event.target as Element).closest(commands);
    const pause = last ? at - last.at : Infinity;
    const isSecond = pause < doubleTap && Math.hypot(x - last!.x, y - last!.y) < reach;
    const isNew = command !== last?.command?.deref();
    const since = pause < goesOn ? last!.since : at;
    last = { x, y, at, since, command: isSecond ? last!.command : command ? new WeakRef(command) : undefined };
    if (!command) return;

    const rest = restOf(command);
    if (rest && since < Number(rest.startTime)) rest.currentTime = 0;
    if (rest || (isSecond && isNew)) {
      event.preventDefault();
      event.stopPropagation();
    }
  }
  addEventListener('click', look, true);
}
