import type jQuery from 'jquery';

/**
 * The host page's own DOM library: its scripts see only the data items and events that go through it. Pages bring
 * versions of any age, so only calls that all of them have are used.
 */
const $ = (window as unknown as { jQuery: typeof jQuery }).jQuery;

type ElementSet = ArrayLike<HTMLInputElement>;

/** What a page's formatter returns, and what it may pass for an element. */
export type Drawn = HTMLElement | ArrayLike<HTMLElement> | string;

export interface KeyPress {
  keyCode: number;
  shiftKey?: boolean;
  /** The drop button's press, which lists all whatever the text box holds. */
  fsall?: boolean;
  preventDefault(): void;
  stopPropagation(): void;
}

/** Makes an operation callable on a set of elements. */
export function offerEntry(name: string, entry: (set: ElementSet, ...given: unknown[]) => unknown): void {
  Object.assign($.fn, {
    [name](this: ElementSet, ...given: unknown[]) {
      return entry(this, ...given);
    },
  });
}

export function offerInNamespace(members: object): void {
  Object.assign($, members);
}

export const dataItem = <Value>(owner: object, name: string): Value | undefined => $(owner).data(name);

export function setDataItem(owner: object, name: string, value: NonNullable<unknown>): void {
  $(owner).data(name, value);
}

export function raise(target: object, event: string, ...given: unknown[]): void {
  $(target).trigger(event, given);
}

export function raiseKeyDown(target: HTMLElement, press: Partial<KeyPress>): void {
  $(target).trigger(Object.assign($.Event('keydown'), press));
}

export function listen<Event>(target: object, events: string, handler: (event: Event, reason?: string) => void): void {
  $(target).bind(events, (event, reason) => void handler(event as Event, reason));
}

export function stopListening(target: object, events: string): void {
  $(target).unbind(events);
}

export const toElement = (drawn: Drawn): HTMLElement =>
  drawn instanceof HTMLElement ? drawn : $((typeof drawn === 'string' ? drawn.trim() : drawn) as string)[0]!;

export function slideOpen(element: HTMLElement, speed: 'fast' | number): void {
  $(element).hide().slideDown(speed);
}

export function endSlide(element: HTMLElement): void {
  $(element).stop(true, true);
}
