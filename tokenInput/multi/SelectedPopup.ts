/*
 * Shows the chosen values of a multi-select under its field, one page at a time, with a highlight
 * and a delete mark on the rows. GenPopupVals cuts the current page out of the field's listValue
 * and builds its rows; open and close only decide whether they are seen. The rows kept here are
 * those of the drawn page, so moving the highlight and removing rows reach no further than that. A
 * press on a delete mark only reports the code: the field changes its value and calls removeRows
 * in turn.
 */
import { create, createPopup, fixedWidth, isShown, mark, nameRecord, onPress } from '../core/elements';
import { oneLine, px, showBelow, tableOf } from '../core/elements';
import type { Field } from '../core/Field';
import { endSlide, setDataItem, slideOpen } from '../core/library';
import { Pages } from '../core/Pages';
import { codeWidth, colours, formatted } from '../core/resultRow';
import { codeOf, descOf, statusMark, statusOf, type Settings } from '../core/settings';
import { storedStatus, storedUnit } from '../values/storedValue';
import { withoutScripts, type Row } from '../values/text';

/**
 * One drawn row. Its code is read after tidy has cleaned the value, and is what removal compares.
 */
interface ValueRow {
  element: HTMLElement;
  deleteMark: HTMLElement;
  code: string;
}

const dimmed = '0.25';

/** The built-in `selectedFormatter`. */
function drawValue(value: Row, settings: Settings, widthCtrl: number): HTMLElement {
  const { showOnlyCode, showOnlyDesc, IsCtrlEmp } = settings;
  const code = codeOf(value, settings);
  const rowWidth = widthCtrl - 20;
  const status = IsCtrlEmp ? ` ${statusMark(statusOf(value, code, settings))}` : '';
  const codePart = create('div', 'CodeSelected');
  const descriptionPart = create('div', 'DescSelected');
  // With both options set, showOnlyCode wins: the code gets its width and the description is left
  // out.
  const codeSize = showOnlyDesc && !showOnlyCode ? 0 : codeWidth(code.length);
  if (codeSize) {
    Object.assign(codePart.style, oneLine, fixedWidth(codeSize));
    codePart.append(code);
  }
  if (!showOnlyCode) {
    const cut = IsCtrlEmp ? { whiteSpace: 'nowrap' } : oneLine;
    // With a widthCtrl of 300 the row is 280 wide, and a code part of 60 leaves 280 - 60 - 8 = 212
    // for the description.
    Object.assign(descriptionPart.style, cut, { width: px(rowWidth - codeSize - 8) });
    descriptionPart.append(descOf(value, settings) + status);
  }

  const cell = (...parts: HTMLElement[]) => create('td', '', {}, ...parts);
  const separator = create('td', '', showOnlyCode ? {} : { borderLeft: '1px solid' });
  const cells = codeSize ? [cell(codePart), separator, cell(descriptionPart)] : [cell(codePart, descriptionPart)];
  const line = create('tr', 'SelVal', {}, ...cells);
  nameRecord(line, code, descOf(value, settings));
  const item = create('li', 'data', {}, create('div', '', { width: px(rowWidth) }, tableOf(line)));
  // A blank in the code would make two classes of it, and the second could be any.
  item.classList.add(`CDE_${code.replace(/\s/g, '_')}`);
  return item;
}

/** Changes the chosen value itself, so that the next write stores what the user has seen. */
function tidy(value: Row, settings: Settings): void {
  for (const field of [settings.tokenValue, settings.propertyToSearch]) value[field] = withoutScripts(value[field]);
  if (!settings.IsCtrlEmp) return;
  value[settings.tokenStatus] = storedStatus(value[settings.tokenStatus]);
  value[settings.tokenOU] = storedUnit(value[settings.tokenOU]);
}

/** The chosen values under the field, ten to a page, each with its delete mark. */
export class SelectedPopup {
  readonly element: HTMLElement;
  readonly PVals: Pages;
  selected_dropdown_value?: ValueRow;
  private rows: ValueRow[] = [];

  constructor(
    private readonly field: Field & { listValue: Row[] },
    private readonly deletePressed: (code: string) => void,
  ) {
    this.element = createPopup(field.classes.dropdown, field.token_list, field.widthCtrl, 888);
    this.element.setAttribute('ctrlid', field.input.id);
    this.PVals = new Pages(field.input, () => this.GenPopupVals());
  }

  get isOpen(): boolean {
    return isShown(this.element);
  }

  open(): void {
    // Asked before the popup is placed, so that a popup already open moves to its place without
    // sliding again.
    const wasOpen = this.isOpen;
    showBelow(this.element, this.field.token_list);
    if (!wasOpen) slideOpen(this.element, 200);
  }

  close(): void {
    // A slide still running is ended first, so that it cannot go on changing the popup once it is
    // hidden.
    if (this.isOpen) endSlide(this.element);
    this.element.style.display = 'none';
    this.select_dropdown();
  }

  empty(): void {
    // The highlight goes before the rows do, so that it does not point at a row that is no longer
    // drawn.
    this.select_dropdown();
    this.rows = [];
    this.element.replaceChildren();
  }

  GenPopupVals(): void {
    // With no values there would be no first row to mark below.
    if (!this.field.listValue.length) return;
    this.select_dropdown();
    this.rows = this.PVals.cut(this.field.listValue).map(value => this.makeRow(value));
    this.rows[0]!.element.classList.add('FirstValue');
    const list = create('ul', 'ddlListSelected', {}, ...this.rows.map(row => row.element));
    // One listener serves the whole list. The row is found from whatever element inside it the
    // mouse is over; over the list itself none is found, and the highlight goes.
    list.addEventListener('mousemove', ({ target }) => {
      if (!this.field.isOff) this.select_dropdown(this.rows.find(row => row.element.contains(target as Node)));
    });
    this.element.replaceChildren(list, this.PVals.drawFooter());
    // New rows are built in the enabled look, so a field that is off needs this after each
    // drawing.
    this.showDisabled();
  }

  showDisabled(): void {
    const { isOff, classes } = this.field;
    if (isOff) this.select_dropdown();
    for (const { element, deleteMark } of this.rows) {
      mark(element, classes.tokenDisable, isOff);
      element.style.color = isOff ? colours.grey : colours.plain;
      deleteMark.style.display = isOff ? 'none' : '';
    }
  }

  /** Without a row, none stays highlighted. */
  select_dropdown(row?: ValueRow): void {
    const show = ({ element, deleteMark }: ValueRow, isOn: boolean) => {
      mark(element, 'SelectedItem', isOn);
      deleteMark.style.opacity = isOn ? '1' : dimmed;
    };
    // The old row is dimmed before the new one is lit, so that choosing the same row again leaves
    // it highlighted.
    if (this.selected_dropdown_value) show(this.selected_dropdown_value, false);
    this.selected_dropdown_value = row;
    if (row) show(row, true);
  }

  /** Down stops at the last row; Up goes past the first. */
  moveHighlight(step: 1 | -1): void {
    // With no highlight indexOf gives -1, so Down lands on row 0 and Up on -2, which is no row. Up
    // from row 0 reads index -1 and clears the highlight.
    const next = this.rows[this.rows.indexOf(this.selected_dropdown_value!) + step];
    if (next || step < 0) this.select_dropdown(next);
  }

  /** The row that takes the highlight when this one goes. */
  neighbourOf(row: ValueRow): ValueRow | undefined {
    // Rows with the same code go together, so none of them can take over. For A, B, B, C and the
    // first B this leaves A, B, C, and A is next; for the A itself, with nothing before it, the
    // first B is.
    const others = this.rows.filter(other => other === row || other.code !== row.code);
    const place = others.indexOf(row);
    return others[place - 1] ?? others[place + 1];
  }

  removeRows(code: string): void {
    if (this.selected_dropdown_value?.code === code) this.select_dropdown();
    for (const row of this.rows) if (row.code === code) row.element.remove();
    this.rows = this.rows.filter(row => row.code !== code);
    // If the first row went, its class passes to the next one; an emptied page has none.
    this.rows[0]?.element.classList.add('FirstValue');
  }

  private makeRow(value: Row): ValueRow {
    const { settings, widthCtrl } = this.field;
    // Must come before the code is read, or the row would carry a code that differs from the one
    // in the value.
    tidy(value, settings);
    const code = codeOf(value, settings);
    // The formatter gets a copy with the width added, which keeps the width out of the stored
    // value.
    const element =
      formatted(settings.selectedFormatter, { ...value, widthCtrl }, settings) ?? drawValue(value, settings, widthCtrl);
    const deleteMark = create('span', 'tokenDelete', { width: '12px', height: '12px', cssFloat: 'left' });
    deleteMark.style.opacity = dimmed;
    deleteMark.setAttribute('Code', code);
    deleteMark.addEventListener('mouseenter', () => (deleteMark.style.opacity = '1'));
    deleteMark.addEventListener('mouseleave', () => (deleteMark.style.opacity = dimmed));
    // The code is passed on, not the row, so one press removes all values that share it.
    onPress(deleteMark, () => this.deletePressed(code));
    element.prepend(deleteMark);
    setDataItem(element, 'item', value);
    setDataItem(element, 'record', value);
    return { element, deleteMark, code };
  }
}
