import { take } from '../core/elements';
import type { Field } from '../core/Field';
import { KEY } from '../core/keys';
import { raise, type KeyPress } from '../core/library';
import type { Row } from '../values/text';
import type { SelectedPopup } from './SelectedPopup';

/** What the keys need of a multi-select. */
interface Keyed extends Field {
  popup: SelectedPopup;
  InActiveUpdate: boolean;
  choose(record: Row): boolean;
  removeSelected(code: string): void;
  setDisplayValue(code: string): void;
  showSelectedValue(): void;
}

const searchTextOf = (field: Keyed) => field.typed.replace('?', '');

function arrow(field: Keyed, press: KeyPress): void {
  const { popup, dropdown } = field;
  const { keyCode } = press;
  const hasRows = dropdown.rows.length > 0;
  if (!hasRows && !popup.isOpen) return;
  take(press);
  if (keyCode === KEY.DOWN || keyCode === KEY.UP) (hasRows ? field : popup).moveHighlight(keyCode === KEY.UP ? -1 : 1);
  else if (hasRows) field.turnPage(keyCode === KEY.RIGHT);
  else if (keyCode === KEY.RIGHT) popup.PVals.NextP();
  else popup.PVals.BackP();
}

function backToChosen(field: Keyed): void {
  field.input_box.value = '';
  field.showSelectedValue();
}

function erase(field: Keyed, press: KeyPress): void {
  const { popup } = field;
  const row = popup.selected_dropdown_value;
  if (row) {
    take(press);
    const neighbour = popup.neighbourOf(row);
    field.InActiveUpdate = false;
    field.removeSelected(row.code);
    if (neighbour) popup.select_dropdown(neighbour);
    else popup.GenPopupVals();
  } else if (searchTextOf(field).length <= 1) {
    take(press);
    backToChosen(field);
  } else {
    field.searchAfterKey();
  }
}

export function keyDown(field: Keyed, press: KeyPress): void {
  const highlighted = field.dropdown.selected_dropdown_item;
  switch (press.keyCode) {
    case KEY.LEFT:
    case KEY.RIGHT:
    case KEY.DOWN:
    case KEY.UP:
      return arrow(field, press);
    case KEY.BACKSPACE:
    case KEY.DELETE:
      return erase(field, press);
    case KEY.ENTER:
    case KEY.NUMPAD_ENTER:
      if (highlighted) {
        take(press);
        field.choose(highlighted.record);
        return field.setBoxText('');
      }
      if (field.typed) field.searchAfterKey();
      return raise(field.input, 'onKeydown', press.keyCode);
    case KEY.SPACE:
      if (searchTextOf(field)) return;
      take(press);
      return field.run_search('%');
    case KEY.ESCAPE:
      take(press);
      return field.endSearch();
    case KEY.TAB:
      field.InActiveUpdate = false;
      if (highlighted) return void (field.choose(highlighted.record) || backToChosen(field));
      if (field.typed) field.setDisplayValue(field.typed);
      return raise(field.input, 'onKeydown', press.keyCode);
    default:
      field.searchAfterKey();
  }
}
