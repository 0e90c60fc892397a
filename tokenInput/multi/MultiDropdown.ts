/*
 * Draws the search results of the multi-select and tells apart the rows whose value is chosen
 * already. Whether a row is chosen is not remembered here: each drawing and each change of
 * highlight asks the field's checkDuplicate again with the record's code, so the marks follow the
 * field's current value.
 */
import { Dropdown, type ResultRow } from '../core/Dropdown';
import { findAll, mark } from '../core/elements';
import type { Field } from '../core/Field';
import { setDataItem } from '../core/library';
import { colours, displayRecord, drawResultRow, formatted } from '../core/resultRow';
import { codeOf } from '../core/settings';
import { withoutScripts, type Row } from '../values/text';

interface Chooser extends Field {
  checkDuplicate(code: string): boolean;
  hideSelectedValue(): void;
}

export class MultiDropdown extends Dropdown<Chooser> {
  protected readonly turnsNeedExactMatch = false;

  constructor(
    field: Chooser,
    protected readonly press: (record: Row) => void,
  ) {
    super(field, field.classes.dropdown, 888);
  }

  /**
   * The popup of chosen values closes first, so that the two lists are not open together.
   */
  override show_dropdown(): void {
    this.field.hideSelectedValue();
    super.show_dropdown();
  }

  protected display(record: Row, query: string): Row {
    const shown = displayRecord(record, query, this.field.settings, withoutScripts);
    setDataItem(shown, 'Duplicate', this.isChosen(record));
    return shown;
  }

  protected drawRow(shown: Row, record: Row): HTMLElement {
    const { settings } = this.field;
    const element = formatted(settings.resultsFormatter, shown, settings) ?? drawResultRow(shown, settings, false);
    // Called for its second effect: a new row has no highlight to lose, but a chosen one gets its
    // mark and colour here.
    this.showHighlight({ element, record }, false);
    return element;
  }

  /** The highlight takes the place of the chosen mark. */
  protected showHighlight({ element, record }: ResultRow, isOn: boolean): void {
    mark(element, this.field.classes.selectedDropdownItem, isOn);
    // The rest swaps the chosen look, which other rows do not have.
    if (!this.isChosen(record)) return;
    mark(element, 'SelectedItemX', !isOn);
    for (const line of findAll(element, '.ResultList')) line.style.color = isOn ? colours.plain : colours.chosen;
  }

  private isChosen(record: Row): boolean {
    return this.field.checkDuplicate(codeOf(record, this.field.settings));
  }
}
