/**
 * Lets a page hear of taps as on an iPhone, which sends no click where neither the tapped part nor any around it takes one.
 * Added to a page by `addInitScript`, so it stands by itself.
 */
export function hearTapsAsOnIPhone(): void {
  const { addEventListener } = EventTarget.prototype;
  const listening = new WeakSet<EventTarget>();
  EventTarget.prototype.addEventListener = function (...listener: Parameters<typeof addEventListener>) {
    if (/^(click|mouse)/.test(listener[0])) listening.add(this);
    addEventListener.apply(this, listener);
  };
  const takesTaps = (part: Element) =>
    listening.has(part) ||
    part.matches('button, a[href], input, select, textarea, label, summary, [tabindex], [contenteditable]') ||
    getComputedStyle(part).cursor === 'pointer';

  const hold = (event: Event) => {
    // A key's click, too, has no finger.
    if (!(event as MouseEvent).detail) return;
    let part = event.target as Element | null;
    while (part && part !== document.body && !takesTaps(part)) part = part.parentElement;
    if (part && part !== document.body) return;
    event.stopImmediatePropagation();
    event.preventDefault();
  };
  addEventListener.call(window, 'click', hold, true);
}
