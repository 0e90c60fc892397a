export const KEY = {
  BACKSPACE: 8,
  TAB: 9,
  ENTER: 13,
  ESCAPE: 27,
  SPACE: 32,
  PAGE_UP: 33,
  PAGE_DOWN: 34,
  END: 35,
  HOME: 36,
  LEFT: 37,
  UP: 38,
  RIGHT: 39,
  DOWN: 40,
  DELETE: 46,
  NUMPAD_ENTER: 108,
  COMMA: 188,
};

const printable: [first: number, last: number][] = [
  [48, 90],
  [96, 111],
  [186, 192],
  [219, 222],
];

export const is_printable_character = (code: number): boolean =>
  printable.some(([first, last]) => code >= first && code <= last);
