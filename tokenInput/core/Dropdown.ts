import { isSameText, text, type Row } from '../values/text';
import { fitColumns } from './columns';
import { create, createPopup, findAll, hideAndEmpty, mark, onPress, px, setStyle, showBelow } from './elements';
import { setDataItem, slideOpen } from './library';
import { Pages, pageSize } from './Pages';
import { boxTextOf, codeOf, descOf, type Classes, type Settings } from './settings';

export interface ResultRow {
  element: HTMLElement;
  record: Row;
}

/** What the dropdown needs of its field. */
interface Owner {
  input: HTMLInputElement;
  token_list: HTMLElement;
  settings: Settings;
  classes: Classes;
  widthCtrl: number;
}

/** A handler sends at most so many rows. */
const cutOffAt = 50;

/** Handlers say that nothing matched with one empty row. */
const isNothing = (rows: Row[], settings: Settings) =>
  !rows.length || (rows.length === 1 && !codeOf(rows[0]!, settings) && !descOf(rows[0]!, settings));

/** The block under the field with a page of results, or with a word about the search. */
export abstract class Dropdown<Field extends Owner = Owner> {
  readonly element: HTMLElement;
  readonly PData: Pages;
  LastQuery = '';
  LastResult: Row[] = [];
  private drawn: ResultRow[] = [];
  private highlighted?: ResultRow;
  private readonly measurer = create('span', 'temp', { position: 'fixed', top: '0', left: '0', visibility: 'hidden' });

  constructor(
    protected readonly field: Field,
    className: string,
    level: number,
  ) {
    this.element = createPopup(className, field.token_list, field.widthCtrl, level);
    this.PData = new Pages(field.input, place => this.drawPage(true, place));
    document.body.append(this.measurer);
  }

  /** Whether a turned page, like a fresh result, keeps its highlight only on the very text that was searched. */
  protected abstract readonly turnsNeedExactMatch: boolean;
  protected abstract display(record: Row, query: string): Row;
  protected abstract drawRow(shown: Row, record: Row): HTMLElement;
  protected abstract showHighlight(row: ResultRow, isOn: boolean): void;
  protected abstract press(record: Row): void;

  /** The rows on show. Others may empty the block too, so it is asked and not remembered. */
  get rows(): ResultRow[] {
    return this.drawn[0]?.element.isConnected ? this.drawn : [];
  }

  get selected_dropdown_item(): ResultRow | undefined {
    return this.highlighted?.element.isConnected ? this.highlighted : undefined;
  }

  /** Without a row, none stays highlighted. */
  select_dropdown_item(row?: ResultRow): void {
    if (this.highlighted) this.showHighlight(this.highlighted, false);
    this.highlighted = row;
    if (row) this.showHighlight(row, true);
  }

  show_dropdown(): void {
    this.element.setAttribute('ctrlid', this.field.input.id);
    showBelow(this.element, this.field.token_list);
  }

  hide_dropdown(): void {
    this.select_dropdown_item();
    hideAndEmpty(this.element);
  }

  show_dropdown_searching(): void {
    // Enter must not pick a row of the text before.
    this.select_dropdown_item();
    if (this.field.settings.searchingText) this.say(this.field.settings.searchingText);
  }

  populate_dropdown(query: string, rows: Row[]): void {
    const { settings } = this.field;
    this.LastQuery = query;
    this.LastResult = rows;
    this.PData.PageIndex = 0;
    if (!isNothing(rows, settings)) this.drawPage(false, 0);
    else if (settings.noResultsText) this.say(settings.noResultsText);
    else this.hide_dropdown();
  }

  private say(words: string): void {
    this.fill(this.field.widthCtrl, create('p', '', {}, words));
  }

  private fill(width: number, ...content: HTMLElement[]): void {
    setStyle(this.element, { width: px(width), minWidth: '' });
    this.element.replaceChildren(...content);
    this.show_dropdown();
  }

  private drawPage(isRedraw: boolean, place = this.rows.indexOf(this.selected_dropdown_item!)): void {
    const { settings, widthCtrl } = this.field;
    const records = this.PData.cut(this.LastResult);
    const shown = records.map(record => this.display(record, this.LastQuery));
    this.drawn = records.map((record, index) => this.makeRow(record, shown[index]!, index));
    const list = create('ul', 'ddlList', {}, ...this.drawn.map(row => row.element));
    const width = fitColumns(list, shown, settings, this.measurer, widthCtrl);
    const isCutOff = this.LastResult.length === cutOffAt;
    const footer = this.PData.drawFooter(isCutOff ? text(settings.ResourceStorage?.['50FirstResults']) : '');
    footer.style.width = px(width);
    this.fill(width, list, footer);

    const row: ResultRow | undefined = this.drawn[place];
    const isExact = row && isSameText(boxTextOf(row.record, settings), this.LastQuery.replace('#', ''));
    this.select_dropdown_item(isExact || (isRedraw && !this.turnsNeedExactMatch) ? row : undefined);
    if (settings.animateDropdown && !isRedraw) slideOpen(list, 'fast');
  }

  private makeRow(record: Row, shown: Row, place: number): ResultRow {
    const { settings, classes } = this.field;
    const element = this.drawRow(shown, record);
    const row = { element, record };
    const isOdd = (this.PData.PageIndex * pageSize + place) % 2 === 1;
    mark(element, isOdd && !settings.enableHierarchy ? classes.dropdownItem : classes.dropdownItem2);
    if (place === 0) element.querySelector('.ResultList')?.classList.add('FirstRec');
    for (const star of findAll(element, '.k5Star')) star.style.opacity = '0.25';
    setDataItem(element, 'record', record);
    // Not "mouseover": rows that open under a resting pointer would steal the highlight, and Tab would pick one.
    element.addEventListener('mousemove', () => row !== this.highlighted && this.select_dropdown_item(row));
    onPress(element, () => this.press(record));
    return row;
  }
}
