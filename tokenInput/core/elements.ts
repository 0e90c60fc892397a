import { piecesOf } from '../values/text';

type Style = Partial<CSSStyleDeclaration>;

export const px = (length: number): string => `${length}px`;

export const oneLine: Style = { overflow: 'hidden', textOverflow: 'ellipsis', whiteSpace: 'nowrap' };

/** A table cell heeds its width only when it is held from both sides. */
export const fixedWidth = (width: number): Style => ({ width: px(width), minWidth: px(width), maxWidth: px(width) });

export function setStyle(element: HTMLElement, style: Style): void {
  Object.assign(element.style, style);
}

export function create<Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  className = '',
  style: Style = {},
  ...children: (Node | string)[]
): HTMLElementTagNameMap[Tag] {
  const element = document.createElement(tag);
  if (className) element.className = className;
  setStyle(element, style);
  element.append(...children);
  return element;
}

export const tableOf = (line: HTMLElement): HTMLElement =>
  create('table', '', { width: '100%' }, create('tbody', '', {}, line));

export function nameRecord(element: HTMLElement, code: string, description: string): void {
  element.setAttribute('Code', code);
  element.setAttribute('Desc', description);
}

export const highlightedNodes = (highlighted: unknown): (Node | string)[] =>
  piecesOf(highlighted).map((piece, index) => (index % 2 ? create('b', '', {}, piece) : piece));

/** A page's own class setting may hold several names, or none. */
export function mark(element: Element, classes: string, isOn = true): void {
  for (const name of classes.split(' ')) if (name) element.classList.toggle(name, isOn);
}

export const findAll = (within: ParentNode, selector: string): HTMLElement[] => [
  ...within.querySelectorAll<HTMLElement>(selector),
];

export const isShown = (element: HTMLElement): boolean => element.style.display !== 'none';

export function hideAndEmpty(element: HTMLElement): void {
  element.style.display = 'none';
  element.replaceChildren();
}

/** Shows a popup directly below its field. */
export function showBelow(popup: HTMLElement, field: HTMLElement): void {
  // The page lies behind a dialog of the browser's own, whatever its level.
  const home = field.closest('dialog') ?? document.body;
  if (popup.parentNode !== home) home.append(popup);
  setStyle(popup, { display: 'block', borderStyle: 'solid' });
  // From where it stands, since only the browser knows from which ancestor its place counts.
  const { left, top } = popup.getBoundingClientRect();
  const { marginLeft, marginTop } = getComputedStyle(popup);
  const wanted = field.getBoundingClientRect();
  const moved = (place: string, by: number, margin: string) => px(parseFloat(place) + by + (parseFloat(margin) || 0));
  setStyle(popup, {
    left: moved(popup.style.left, wanted.left - left, marginLeft),
    top: moved(popup.style.top, wanted.bottom - top, marginTop),
  });
}

export function take(event: Pick<Event, 'preventDefault' | 'stopPropagation'>): void {
  event.preventDefault();
  event.stopPropagation();
}

/** A press of the main button that leaves the focus where it is. */
export function onPress(element: HTMLElement, act: () => void): void {
  element.addEventListener('mousedown', event => {
    if (event.button) return;
    take(event);
    act();
  });
}

/** A block under the field. A press anywhere in it keeps the focus in the text box. */
export function createPopup(className: string, field: HTMLElement, width: number, level: number): HTMLElement {
  const place = { position: 'absolute', left: '0px', top: '0px', zIndex: String(level) };
  const popup = create('div', className, { display: 'none', width: px(width), ...place });
  // The field may lie in a part of the page that scrolls by itself.
  document.addEventListener('scroll', () => isShown(popup) && showBelow(popup, field), true);
  popup.addEventListener('mousedown', event => event.preventDefault());
  return document.body.appendChild(popup);
}
