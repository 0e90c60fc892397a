/** What may decide something. What only closes or leads on does no harm, and Back is wanted at once. */
const commands = '.btn:not(:disabled, .btnClose, .btnBack, .btnNext, .screen-header *)';

/**
 * A command that comes to lie where the user has tapped, opened, uncovered or moved, rests for a second: the second tap
 * was meant for what lay there before. Who goes on tapping waits on. Keys and screen readers act on what they have
 * reached, so they need not wait.
 */
export function guardSecondTap(): void {
  // In the page, its animation covers the command for that second.
  const pane = Object.assign(document.createElement('div'), { className: 'second-tap' });
  const rest = () => document.body.append(pane);

  let place: [x: number, y: number] | undefined;
  let known: Element | null | undefined;
  let frame = 0;

  const commandThere = () =>
    place &&
    document
      .elementsFromPoint(...place)
      .find(part => part !== pane)
      ?.closest(commands);

  function look(): void {
    frame = 0;
    const command = commandThere();
    if (!command || command === known) return;
    known = command;
    rest();
  }
  const lookSoon = () => place && (frame ||= requestAnimationFrame(look));
  new MutationObserver(lookSoon).observe(document.body, {
    subtree: true,
    childList: true,
    attributes: true,
    characterData: true,
  });
  for (const end of ['scroll', 'transitionend', 'animationend']) addEventListener(end, lookSoon, true);

  // What still moves may lie there by now, and after a long task the tap comes before the next frame.
  addEventListener('pointerdown', look, true);
  addEventListener(
    'pointerup',
    ({ clientX, clientY }) => {
      if (document.elementFromPoint(clientX, clientY) === pane) return rest();
      place = [clientX, clientY];
      known = commandThere();
      Object.assign(pane.style, { left: `${clientX}px`, top: `${clientY}px` });
    },
    true,
  );

  // Who scrolls has seen what he brings under his finger.
  function forget(): void {
    place = undefined;
    pane.remove();
  }
  addEventListener('pointercancel', forget, true);
  addEventListener('wheel', forget, { capture: true, passive: true });
}
