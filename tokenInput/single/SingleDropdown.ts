import { Dropdown, type ResultRow } from '../core/Dropdown';
import { findAll, mark } from '../core/elements';
import type { Field } from '../core/Field';
import { displayRecord, drawResultRow, formatted } from '../core/resultRow';
import { text, type Row } from '../values/text';

export class SingleDropdown extends Dropdown<Field> {
  protected readonly turnsNeedExactMatch = true;

  constructor(
    field: Field,
    protected readonly press: (record: Row) => void,
  ) {
    super(field, `ACDDL ${field.classes.dropdown}`, 887);
  }

  /** The organisation tree closes by its own rules. */
  override hide_dropdown(): void {
    if (!this.element.querySelector('.LayoutScroll')) super.hide_dropdown();
  }

  protected display(record: Row, query: string): Row {
    return displayRecord(record, query, this.field.settings, text);
  }

  protected drawRow(shown: Row): HTMLElement {
    const { settings } = this.field;
    return formatted(settings.resultsFormatter, shown, settings) ?? drawResultRow(shown, settings, true);
  }

  protected showHighlight({ element }: ResultRow, isOn: boolean): void {
    const { settings, classes } = this.field;
    if (!settings.enableHierarchy) return mark(element, classes.selectedDropdownItem, isOn);
    mark(element, classes.selectedDropdownItemHrchy, isOn);
    for (const cell of findAll(element, 'td')) cell.style.color = isOn ? 'white' : '';
  }
}
