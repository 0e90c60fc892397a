import { create, hideAndEmpty, px, setStyle, take } from '../core/elements';
import type { Field } from '../core/Field';
import { KEY } from '../core/keys';
import { listen, stopListening, toElement, type Drawn } from '../core/library';
import { page, tellPage, underRoot } from '../core/page';
import { ask, curDate, rowsIn } from '../core/requests';
import type { Settings } from '../core/settings';
import { text, type Row } from '../values/text';
import { TreeTable } from './TreeTable';

/** What the tree needs of a single-select. */
interface TreeField extends Field {
  cDrop: HTMLElement;
  SetInput(value: unknown): void;
  SetValue(code: unknown): void;
  SetMapHierarchy(flag: unknown): void;
}

const tallest = 200;

/** The tree that was opened last: a page has one at a time. */
let lastTree: { widget: object; close(): void } | undefined;

export const registHclick = (): void => lastTree?.close();

export function closeTreeOf(widget: object): void {
  if (lastTree?.widget === widget) lastTree.close();
}

export const hasScrollbar = (element?: HTMLElement): boolean =>
  !!element && element.scrollHeight > element.clientHeight;

async function loadUnits(settings: Settings, topFilter: string, parent?: Row): Promise<Row[] | undefined> {
  const fields = Object.entries({
    RequestMode: 'Hierarchy',
    IsFilter: false,
    Code: parent ? parent.HierarchyCode : '%',
    OUFilter: parent ? parent.OUCode : topFilter,
    Param1: 'Hierarchy',
    Param2: parent ? 'LoadChild' : settings.Param2,
    Param3: settings.Param3,
    Param4: settings.Param4,
    helpCode: 'FUNCHRCHY1',
    HierarchyLevel: settings.hierarchyLevel,
    IncludeHierarchy: settings.includeHierarchy,
    ScreenType: settings.screenType,
    CurDate: curDate(),
  });
  return rowsIn(await ask({ url: underRoot('HelpSearch/AutoComplete.ashx'), fields }));
}

function fitToTable(area: HTMLElement, table: HTMLTableElement, dropdown: HTMLElement): void {
  table.querySelector('.trLayout')?.remove();
  area.style.height = table.offsetHeight > tallest ? px(tallest) : 'auto';
  area.style.width = hasScrollbar(area) ? '110%' : '100%';
  if (table.offsetWidth >= dropdown.clientWidth) return;
  const cell = create('td', '', {}, create('div', '', { width: px(dropdown.clientWidth), height: '0.5px' }));
  cell.colSpan = 3;
  table.tBodies[0]!.append(create('tr', 'trLayout', {}, cell));
}

function choose(widget: TreeField, unit: Row): void {
  widget.input_box.focus();
  widget.SetParam1('Hierarchy');
  widget.SetParam2('SelectValue');
  widget.SetOUFilter(unit.OUCode);
  widget.SetValue(unit.HierarchyCode);
  widget.SetMapHierarchy(unit.MapHierarchy);
  widget.ClearCache();
}

/** Lets a click on the page close the tree, for as long as the dropdown holds it. */
function closeOnPageClick(widget: TreeField, area: HTMLElement, dropdown: HTMLElement, close: () => void): void {
  // The press on the drop button opens the tree; its click comes whenever the user lets go.
  const clicked = ({ target }: Event) => target !== widget.cDrop && close();
  const binding = setTimeout(() => document.body.addEventListener('click', clicked), 100);
  const watch = new MutationObserver(() => {
    if (area.parentNode === dropdown) return;
    watch.disconnect();
    clearTimeout(binding);
    document.body.removeEventListener('click', clicked);
  });
  watch.observe(dropdown, { childList: true });
}

/** Builds the organisation tree in a field's dropdown, which the caller then shows. */
export function PopupHierarchy(widget: TreeField, given: Drawn, settings: Settings): void {
  const dropdown = toElement(given);
  const width = px(parseFloat(dropdown.style.width) || widget.widthCtrl);
  registHclick();
  tellPage('BeforeAutoComplete', widget);
  settings.Param3 = widget.Param3;
  settings.Param4 = settings.filterBUACC ? 'FilterBUACC' : widget.Param4;
  const topFilter = widget.OUFilter || text(page.document.CurrentOU);

  const area = create('div', 'LayoutScroll', { minWidth: width, height: '0', overflow: 'hidden auto' });
  area.id = 'scrollParent';
  const isOpen = () => area.parentNode === dropdown;
  const textBefore = widget.input_box.value;
  let shownText: string | undefined;
  const close = () => {
    if (!isOpen()) return;
    if (area.contains(document.activeElement)) widget.input_box.focus();
    hideAndEmpty(dropdown);
    // Else Tab would look up the unit that was only looked at.
    if (widget.input_box.value === shownText) widget.setBoxText(textBefore);
  };
  const tree: TreeTable = new TreeTable({
    load: parent => loadUnits(settings, topFilter, parent),
    drawn: () => fitToTable(area, tree.element, dropdown),
    activated(unit) {
      widget.SetInput(unit?.HierarchyCode);
      shownText = widget.input_box.value;
    },
    chosen(unit) {
      close();
      choose(widget, unit);
    },
  });
  tree.element.style.minWidth = width;
  tree.element.addEventListener('focus', () => {
    if (widget.isEntered) return;
    // The way into the tree leads through the text box, which turns the token into text.
    widget.input_box.focus();
    tree.element.focus({ preventScroll: true });
  });
  tree.element.addEventListener('blur', ({ relatedTarget }) => widget.focusMoved(relatedTarget));
  tree.element.addEventListener('keydown', event => {
    // The tree lies at the end of the page, but Tab goes on from its field.
    if (event.keyCode === KEY.TAB) widget.input_box.focus();
    if (event.keyCode !== KEY.ESCAPE) return;
    take(event);
    close();
  });
  area.append(tree.element);
  setStyle(dropdown, { minWidth: width, width: 'auto' });
  dropdown.replaceChildren(area);

  stopListening(widget, 'KeyAWRDown.tree');
  listen(widget, 'KeyAWRDown.tree', () => isOpen() && tree.enterAtTop());
  lastTree = { widget, close };
  closeOnPageClick(widget, area, dropdown, close);
  void tree.start().then(isLoaded => isLoaded || close());
}
