import { isOne, isSameText, text, type Row } from '../values/text';
import { Cache } from './Cache';
import type { Dropdown } from './Dropdown';
import { create, mark, px, setStyle, take } from './elements';
import { widthOf } from './inputWidths';
import { KEY } from './keys';
import { dataItem, listen, raise, setDataItem, type KeyPress } from './library';
import { page, tellPage } from './page';
import { ask, cacheKey, helpSearchRequest, isCrossDomain, rowsIn } from './requests';
import { boxTextOf, classesOf, codeOf, descOf } from './settings';
import type { Address, Classes, Settings, Source } from './settings';

/** A stored code waits so long for its lookup, so that the page can set its parameters first. */
export const storedCodeDelay = 200;

/** Rows of a list in the page come a moment later, as from the back office: the pressed key moves the focus first. */
const laterOn = (rows: Row[]) => new Promise<Row[]>(resolve => setTimeout(resolve, 0, rows));

const addressOf = (address?: Address) => text(typeof address === 'function' ? address() : address);

/** What both kinds of field share: the box, the search, and the members by which a page sets its filters. */
export abstract class Field<OwnSettings extends Settings = Settings> {
  abstract readonly Type: 'F' | 'FM';
  readonly ID: string;
  DataRow = '';
  ColIndex = '';
  URL?: Address;
  URLHelpSearch: string;
  HelpCode: string;
  OUFilter: string;
  IsDisabled: unknown;
  Param1: string;
  Param2: string;
  Param3: string;
  Param4: string;

  readonly classes: Classes;
  readonly widthCtrl: number;
  readonly token_list: HTMLElement;
  readonly input_box = create('input', '', { border: 'none', outline: 'none', background: 'none' });
  abstract readonly dropdown: Dropdown;
  queryKeyword = '';

  /** How much wider than its text the text box is. */
  protected abstract readonly spareWidth: number;
  /** The host input's text as this field has last read or written it. */
  private known = '';
  private readonly cache = new Cache();
  private readonly busyMarker = create('div', 'ZGLoadBanner', { zIndex: '90', top: '0' });
  private readonly textMeasurer = create('span', '', { position: 'absolute', top: '-9999px', left: '-9999px' });
  /** The search that waits for a pause in the typing. */
  private timeout?: number;
  private afterKey?: number;
  /** Grows when the user is done with searching: replies that are still on their way open nothing then. */
  private searchRound = 0;

  constructor(
    readonly input: HTMLInputElement,
    source: Source,
    readonly settings: OwnSettings,
  ) {
    if (Array.isArray(source)) {
      settings.local_data = source;
    } else {
      settings.url = settings.urlRuntime = source;
      const address = this.computeURL();
      settings.crossDomain ??= isCrossDomain(address);
    }
    this.ID = input.id;
    this.URL = settings.url;
    this.URLHelpSearch = settings.urlHelpSearch;
    this.HelpCode = settings.helpCode;
    this.OUFilter = settings.ouFilter;
    this.IsDisabled = settings.disabled;
    this.Param1 = settings.Param1;
    this.Param2 = settings.Param2;
    this.Param3 = settings.Param3;
    this.Param4 = settings.Param4;
    this.classes = classesOf(settings);
    this.widthCtrl = widthOf(input);
    this.token_list = create('ul', this.classes.tokenList, { width: px(this.widthCtrl) });
    this.standInForInput();
    this.listenToBox();
    // Browsers put a form's former values back only after the page's scripts have run.
    addEventListener('pageshow', () => input.value !== this.known && this.takeStored(), { once: true });
  }

  abstract clear(): void;
  abstract add(record: Row): void;
  abstract remove(record: Row): void;
  abstract getTokens(): Row[];
  /** Takes the value that the host input has come with, without a word to the page. */
  protected abstract takeStored(): void;
  protected abstract enter(): void;
  protected abstract leave(): void;
  protected abstract keydown(press: KeyPress): void;

  GetControlID(): string {
    return this.input.id;
  }

  ClearCache(): void {
    this.cache.clear();
  }

  SetDefaultValue(code: unknown): void {
    this.settings.defaultValue = text(code);
  }

  SetFilterActiveStatus(isOn: unknown): void {
    this.ClearCache();
    this.settings.activeStatus = Boolean(isOn);
  }

  GetActiveStatus(): boolean {
    return this.settings.activeStatus;
  }

  SetFilterEmployeeStatus(status: unknown): void {
    this.ClearCache();
    this.settings.employeeStatus = text(status).toUpperCase() || 'A';
  }

  SetParam1(value?: unknown): void {
    this.Param1 = this.settings.Param1 = text(value);
  }

  SetParam2(value?: unknown): void {
    this.Param2 = this.settings.Param2 = text(value);
  }

  SetParam3(value?: unknown): void {
    this.Param3 = this.settings.Param3 = text(value);
  }

  SetParam4(value?: unknown): void {
    this.Param4 = this.settings.Param4 = text(value);
  }

  SetHelpCode(code: unknown): void {
    if (this.settings.enableHierarchy) return;
    this.ClearCache();
    this.HelpCode = this.settings.helpCode = text(code);
  }

  SetOUFilter(filter: unknown): void {
    this.OUFilter = this.settings.ouFilter = text(filter);
  }

  SetURLRuntime(url: Address): void {
    this.ClearCache();
    this.settings.urlRuntime = url;
  }

  GetURLRuntime(): Address | undefined {
    return this.settings.urlRuntime;
  }

  SetDisable(): void {
    this.switchOff(true);
  }

  SetEnable(): void {
    this.switchOff(false);
  }

  get isOff(): boolean {
    return isOne(this.settings.disabled);
  }

  /** The user is in the field: in its text box, or in its organisation tree. */
  get isEntered(): boolean {
    return this.input_box.classList.contains('CtrlFocus');
  }

  get typed(): string {
    return this.input_box.value.trim();
  }

  setBoxText(value: string): void {
    this.writeBox(value);
    this.resize_input();
  }

  resize_input(): void {
    if (!this.typed) return;
    const { fontSize, fontFamily, fontWeight, letterSpacing } = getComputedStyle(this.input_box);
    setStyle(this.textMeasurer, { fontSize, fontFamily, fontWeight, letterSpacing, whiteSpace: 'pre' });
    this.textMeasurer.textContent = this.input_box.value.replace(/\s/g, ' ');
    this.input_box.style.width = px(this.textMeasurer.offsetWidth + this.spareWidth);
    this.textMeasurer.textContent = '';
  }

  /** Down and Up in a page of results. The text box follows, and gets the search text back above the first row. */
  moveHighlight(step: 1 | -1): void {
    const { rows, selected_dropdown_item: current } = this.dropdown;
    const next = rows[rows.indexOf(current!) + step];
    if (!next && !(current && step < 0)) return;
    this.setBoxText(next ? boxTextOf(next.record, this.settings) : this.queryKeyword.replace('%', ''));
    this.dropdown.select_dropdown_item(next);
  }

  /** Left and Right in a page of results. */
  turnPage(isForward: boolean): void {
    const { dropdown, settings } = this;
    if (isForward) dropdown.PData.NextP();
    else dropdown.PData.BackP();
    const current = dropdown.selected_dropdown_item;
    if (current) return this.setBoxText(boxTextOf(current.record, settings));
    const isTyped = ({ record }: { record: Row }) => boxTextOf(record, settings).trim() === this.typed;
    if (this.typed) dropdown.select_dropdown_item(dropdown.rows.find(isTyped));
  }

  /** Runs the search step once the key that is down has had its effect on the text. */
  searchAfterKey(): void {
    clearTimeout(this.afterKey);
    this.afterKey = window.setTimeout(() => this.do_search(), 5);
  }

  do_search(): void {
    clearTimeout(this.afterKey);
    const query = this.typed.toLowerCase();
    if (!query) clearTimeout(this.timeout);
    if (!query || query.replace('?', '').length < this.settings.minChars) return this.dropdown.hide_dropdown();
    this.dropdown.show_dropdown_searching();
    clearTimeout(this.timeout);
    this.timeout = window.setTimeout(() => this.run_search(query), this.settings.searchDelay);
  }

  run_search(searchText: string): void {
    const { settings } = this;
    const query = (this.queryKeyword = searchText.trim());
    const key = cacheKey(query, this.resolveURL(), settings);
    let rows = this.cache.get(key);
    if (!rows && !settings.local_data) return void this.searchOffice(query, key);
    if (!rows) {
      const holdsQuery = (record: Row) => descOf(record, settings).toLowerCase().includes(query.toLowerCase());
      rows = rowsIn(this.throughOnResult(settings.local_data!.filter(query === '%' ? Boolean : holdsQuery))) ?? [];
      this.cache.add(key, rows);
    }
    this.StopWait();
    this.showResults(query, rows);
  }

  /** Closes the dropdown, and sees to it that no search on its way opens it again. */
  endSearch(): void {
    clearTimeout(this.afterKey);
    clearTimeout(this.timeout);
    this.searchRound++;
    this.dropdown.hide_dropdown();
  }

  StartWait(): void {
    this.busyMarker.style.marginLeft = px(this.widthCtrl - 18);
    this.token_list.append(this.busyMarker);
  }

  StopWait(): void {
    this.busyMarker.remove();
  }

  computeURL(): string {
    return addressOf(this.settings.url);
  }

  /** The focus has gone from the text box, or from the tree, to `next`. */
  focusMoved(next: EventTarget | null): void {
    if (next === this.input_box || this.dropdown.element.contains(next as Node | null)) return;
    if (dataItem(this.input, 'PageFocus')) return this.input_box.focus();
    if (!this.isEntered) return;
    this.input_box.classList.remove('CtrlFocus');
    this.showDisabledLook();
    this.endSearch();
    this.leave();
  }

  protected readHost(): string {
    return (this.known = this.input.value);
  }

  protected writeHost(value: string): void {
    this.input.value = value;
    this.readHost();
  }

  /** What the field itself puts into its text box. */
  protected writeBox(value: string): void {
    this.input_box.value = value;
  }

  protected typedOrPasted(): void {
    this.resize_input();
    this.do_search();
  }

  protected switchOff(isOff: boolean): void {
    const { settings } = this;
    this.IsDisabled = settings.disabled = isOff ? 1 : 0;
    raise(this, isOff ? 'changeDisabled' : 'changeEnabled');
    this.showDisabledLook();
    const button = document.getElementById((settings.IsCtrlEmp ? 'BtnEmpSetup_' : 'BtnActSetup_') + settings.clientID);
    if (button && settings.enableSetUp) button.style.visibility = isOff ? 'hidden' : 'visible';
  }

  protected showDisabledLook(): void {
    mark(this.token_list, this.classes.themeDisable, this.isOff);
    this.input_box.readOnly = this.isOff;
  }

  protected prePopulation(): Row[] {
    const records = this.settings.prePopulate ?? dataItem(this.input, 'pre');
    return rowsIn(records && this.settings.processPrePopulate ? this.throughOnResult(records) : records) ?? [];
  }

  protected showLookupWait(isWaiting: boolean): void {
    this.input_box.style.visibility = isWaiting ? 'hidden' : '';
    if (isWaiting) this.StartWait();
    else this.StopWait();
  }

  /** Asks for one code: its row, null when there is none, undefined when the request failed. */
  protected async askForCode(code: string): Promise<Row | null | undefined> {
    const { settings } = this;
    setDataItem(this.input, 'lumoFieldObject', this);
    const reply = await (settings.local_data ? laterOn(settings.local_data) : this.askOffice(code));
    const rows = reply === null ? [] : rowsIn(reply, settings.jsonContainer);
    const isAsked = (row: Row) =>
      isSameText(codeOf(row, settings), code) || (settings.enableHierarchy && isSameText(row.HierarchyCode, code));
    return rows && (rows.find(isAsked) ?? null);
  }

  protected postBack(): void {
    if (isOne(this.settings.IsAutoPostBack)) page.__doPostBack?.(this.input.id, '');
  }

  private askOffice(code: string): Promise<unknown> {
    const kind = this.Type === 'F' ? 'lookup' : 'multiLookup';
    return ask(helpSearchRequest(kind, this.resolveURL(), `#${code}`, this.settings));
  }

  private throughOnResult(reply: unknown): unknown {
    return this.settings.onResult ? this.settings.onResult.call(this.input, reply) : reply;
  }

  private resolveURL(): string {
    const { settings } = this;
    let url = this.computeURL();
    if (page.beforePopUpShow) url = text(page.beforePopUpShow(url, this));
    if (!page.BeforeAutoComplete) return url;
    tellPage('BeforeAutoComplete', this);
    return settings.urlRuntime === settings.url ? url : addressOf(settings.urlRuntime);
  }

  private async searchOffice(query: string, key: string): Promise<void> {
    const { settings, cache, searchRound } = this;
    const request = helpSearchRequest(this.Type === 'F' ? 'search' : 'multiSearch', this.resolveURL(), query, settings);
    const { generation } = cache;
    this.StartWait();
    const reply = await ask(request);
    this.StopWait();
    let rows: Row[] | undefined;
    try {
      if (reply !== undefined) rows = rowsIn(this.throughOnResult(reply), settings.jsonContainer);
    } finally {
      // Also when the page's `onResult` throws, the searching text must go.
      if (rows && generation === cache.generation) cache.add(key, rows);
      // The list of all may be asked for beside any text, and comes late: by then the user may have searched further.
      const isWanted = query === '%' ? query === this.queryKeyword : query === this.typed.toLowerCase();
      if (searchRound === this.searchRound && isWanted) {
        if (rows) this.showResults(query, rows);
        else this.dropdown.hide_dropdown();
      }
    }
  }

  private showResults(query: string, rows: Row[]): void {
    this.dropdown.populate_dropdown(query, rows);
    this.input_box.classList.remove('EnterEndSearch', 'TabEndSearch');
  }

  private standInForInput(): void {
    const { input, input_box: box, token_list: list } = this;
    Object.assign(box, { type: 'text', autocomplete: 'off', id: this.settings.idPrefix + input.id });
    if (input.hasAttribute('tabindex')) box.tabIndex = input.tabIndex;
    input.setAttribute('wt', String(this.widthCtrl));
    input.style.display = 'none';
    input.before(list);
    setDataItem(input, 'Owner', this);
    // The page's callbacks may look for the field while it is still being built.
    setDataItem(input, 'lumoFieldObject', this);
    listen(input, 'focus', () => raise(input, 'onFocus'));
    document.body.append(this.textMeasurer);
    for (const event of ['mouseover', 'mouseout']) {
      list.addEventListener(event, ({ target }) => {
        const item = (target as Element).closest('li');
        if (item && list.contains(item)) mark(item, this.classes.highlightedToken, event === 'mouseover');
      });
    }
    // A press beside the text would otherwise count as leaving the field.
    list.addEventListener('mousedown', event => event.target !== box && this.isEntered && event.preventDefault());
  }

  private listenToBox(): void {
    const { input, input_box: box } = this;
    box.addEventListener('focus', () => {
      if (this.isEntered) return;
      box.classList.add('CtrlFocus');
      raise(input, 'onFocus');
      this.showDisabledLook();
      this.enter();
    });
    box.addEventListener('blur', ({ relatedTarget }) => this.focusMoved(relatedTarget));
    box.addEventListener('input', () => this.typedOrPasted());
    listen(box, 'update', () => this.resize_input());
    listen<KeyPress>(box, 'keyup', press => press.keyCode === KEY.ENTER && take(press));
    listen<KeyPress>(box, 'keydown', press => {
      if (this.isOff && press.keyCode !== KEY.TAB) return take(press);
      if (this.isOff && this.Type === 'F') return;
      raise(input, 'onKeydownInfo');
      box.classList.remove('EnterEndSearch', 'TabEndSearch');
      if (press.keyCode === KEY.TAB) box.classList.add('TabEndSearch');
      if (press.keyCode === KEY.ENTER || press.keyCode === KEY.NUMPAD_ENTER) {
        raise(input, 'onKeyEnter');
        box.classList.add('EnterEndSearch');
        press.preventDefault();
      }
      this.keydown(press);
    });
  }
}
