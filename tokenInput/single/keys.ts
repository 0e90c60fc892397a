import { take } from '../core/elements';
import { KEY } from '../core/keys';
import { raise, type KeyPress } from '../core/library';
import type { TokenBox } from './TokenBox';

/** What the keys do beyond tokens and searches. */
interface Keyed extends TokenBox {
  listAll(): void;
  setDisplayValue(code: string): void;
}

/** Looking at the list of all is no change: the value stays until a row is chosen. */
function space(field: Keyed, press: KeyPress): void {
  if (!press.fsall && field.typed.replace('?', '').replace('#', '')) return;
  take(press);
  field.listAll();
}

export function keyDown(field: Keyed, press: KeyPress): void {
  const { dropdown, typed } = field;
  const highlighted = dropdown.selected_dropdown_item;
  const hasRows = dropdown.rows.length > 0;
  switch (press.keyCode) {
    case KEY.LEFT:
    case KEY.RIGHT:
      if (!hasRows) return;
      take(press);
      return field.turnPage(press.keyCode === KEY.RIGHT);
    case KEY.DOWN:
      take(press);
      raise(field, 'KeyAWRDown');
      return field.moveHighlight(1);
    case KEY.UP:
      take(press);
      raise(field, 'KeyAWRUp');
      if (highlighted) field.moveHighlight(-1);
      else if (hasRows) dropdown.PData.BackP();
      return;
    case KEY.ENTER:
    case KEY.NUMPAD_ENTER:
      if (highlighted) {
        take(press);
        return field.pick(highlighted.record);
      }
      if (typed) field.searchAfterKey();
      return raise(field.input, 'onKeydown', press.keyCode);
    case KEY.SPACE:
      return space(field, press);
    case KEY.ESCAPE:
      take(press);
      return field.endSearch();
    case KEY.TAB:
      if (highlighted) return field.pick(highlighted.record);
      if (typed && !field.showsStoredText) field.setDisplayValue(typed);
      return raise(field.input, 'onKeydown', press.keyCode);
    default:
      // What is typed with Shift arrives as an input event.
      if (press.shiftKey) return;
      field.IsChangeValue = true;
      field.searchAfterKey();
  }
}

/** The other keys change the text first, or nothing: the one that brought the user here must not erase a hidden code. */
const erasers = [KEY.BACKSPACE, KEY.DELETE];

export function keyUp(field: Keyed, { keyCode }: KeyPress): void {
  if (!field.isOff && !field.typed && erasers.includes(keyCode)) field.blankSilently();
}
