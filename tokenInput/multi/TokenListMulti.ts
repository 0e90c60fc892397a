import { create, mark } from '../core/elements';
import { Field, storedCodeDelay } from '../core/Field';
import { listen, raise, type KeyPress } from '../core/library';
import { pageText, tellPage } from '../core/page';
import { colours } from '../core/resultRow';
import { codeOf, type Settings, type Source } from '../core/settings';
import { isEmptyValue, readRecords } from '../values/storedValue';
import { htmlDecode, htmlEncode, text, withoutScripts, type Row } from '../values/text';
import { convertJSONtoXML, convertXMLtoJSON, ConvertXMLtoListCode, isXmlValue } from '../values/xmlValue';
import { keyDown } from './keys';
import { MultiDropdown } from './MultiDropdown';
import { SelectedPopup } from './SelectedPopup';
import { blankValue, valueFields, valueRecord } from './settings';

/** A "change" with one of these reasons is the field's own. */
const ownReasons = ['add', 'remove', 'addAll', 'addAjax'];

const askedCode = (given: string) => htmlDecode(given).trim();

interface Lookup {
  code: string;
  isQuiet: boolean;
  /** The code came with the value, and was not typed. */
  isStored?: boolean;
}

/** The multi-select: a count in the box, and the chosen values in a popup under it. */
export class TokenListMulti extends Field {
  readonly Type = 'FM';
  listValue: Row[] = [];
  /** While set, adding and removing announce nothing, and a change from outside is ignored. */
  InActiveUpdate = true;
  /** A quiet update is under way, whose end is announced once. */
  changeRuntime = false;
  /** Whether an announcement may post the form back. */
  _isPostBack = false;
  /** The lookups under way. */
  cntQuery = 0;

  readonly htmlDecode = htmlDecode;
  readonly htmlEncode = htmlEncode;
  readonly ConvertXMLtoListCode = ConvertXMLtoListCode;

  readonly dropdown: MultiDropdown = new MultiDropdown(this, record => {
    this.choose(record);
    this.backToBox();
  });
  readonly popup: SelectedPopup = new SelectedPopup(this, code => {
    this.InActiveUpdate = false;
    this.removeSelected(code);
    this.backToBox();
  });

  protected readonly spareWidth = 30;
  private readonly countLink = create('a', this.isOff ? 'char totalDisabled' : 'char');
  private readonly entryItem = create('li', 'totalSelected tokenSeletected', {}, this.countLink, this.input_box);
  /** Grows when the value is replaced, which voids the lookups of the one before. */
  private valueRound = 0;
  /** Stored codes whose lookups have not ended. The host input keeps them, for a form that is posted meanwhile. */
  private readonly awaited = new Set<string>();
  /** Codes that the page opened with and that have no row. They go once a value is chosen, removed or set. */
  private unknown?: Set<string>;

  constructor(input: HTMLInputElement, source: Source, settings: Settings) {
    super(input, source, settings);
    this.writeHost(this.asJSON(input.value));
    this.token_list.append(this.entryItem);
    this.token_list.addEventListener('click', () => this.input_box.focus());
    this.showDisabledLook();
    listen(input, 'change update', (_event, reason) => {
      if (!ownReasons.includes(text(reason)) && !this.InActiveUpdate) this.updateQuietly();
    });
    for (const record of this.prePopulation()) this.addSelected(record);
    settings.onReady?.call(input);
    this.takeStored();
  }

  get listCode(): string[] {
    return this.listValue.map(value => codeOf(value, this.settings));
  }

  GetValue(): string {
    return convertJSONtoXML(this.input.value, this.settings.IsCtrlEmp === 1);
  }

  GetJSON(): string {
    return this.listValue.length ? JSON.stringify(this.listValue) : this.input.value;
  }

  /** Takes XML, JSON, or codes with commas between them. */
  SetValue(value: unknown): void {
    this.forgetValues();
    this.writeHost(this.asJSON(text(value)));
    this.updateQuietly();
    this.showCount();
    this.hideSelectedValue();
  }

  getTokens(): Row[] {
    return this.listValue;
  }

  add(record: Row): void {
    this.add_token(record);
    if (!this.isEntered) this.showCount();
  }

  remove(record: Row): void {
    this.removeSelected(codeOf(record, this.settings));
    if (!this.isEntered) this.showCount();
  }

  clear(): void {
    this.forgetValues();
    this.write();
    this.input_box.value = '';
    // Ends the search for the text that has gone.
    this.do_search();
    this.showCount();
    this.entryItem.classList.add('tokenSeletected');
  }

  setDisplayValue(code: unknown): void {
    void this.lookUp({ code: text(code), isQuiet: this.InActiveUpdate });
  }

  updateFromControl(): void {
    const value = this.readHost();
    const records = readRecords(value);
    if (isEmptyValue(value)) this.clear();
    else if (records) this.takeRecords(records);
    else this.lookUpLater(value.split(',').filter(code => code.trim()));
    this._isPostBack = true;
  }

  /** The popup shows a code without its script elements, and stores it so from then on. */
  checkDuplicate(code: string): boolean {
    const { listCode } = this;
    return listCode.includes(code) || listCode.includes(withoutScripts(code));
  }

  /** The user's choice; false when its code is chosen already. */
  choose(record: Row): boolean {
    this.InActiveUpdate = false;
    const isNew = !this.checkDuplicate(codeOf(record, this.settings));
    if (isNew) this.add_token(record);
    return isNew;
  }

  add_token(record: Row, isQuiet = this.InActiveUpdate): void {
    this.addSelected(record, isQuiet);
    this.input_box.value = '';
    this.endSearch();
    this.settings.onAdd?.call(this.input, record);
  }

  addSelected(row: Row | undefined, isQuiet = this.InActiveUpdate): void {
    if (!row) return;
    this.listValue.push(valueRecord(row, this.settings));
    if (!isQuiet) this.unknown = undefined;
    this.write();
    if (!isQuiet) this.announce('add');
  }

  removeSelected(code: string): void {
    if (!code) return;
    this.popup.removeRows(code);
    this.listValue = this.listValue.filter(value => codeOf(value, this.settings) !== code);
    this.unknown = undefined;
    this.write();
    if (!this.InActiveUpdate) this.announce('remove');
  }

  formatTotalSelected(count: number): string {
    const { IsSearch, IsCtrlEmp, ResourceStorage } = this.settings;
    const all = !count && IsSearch ? ResourceStorage?.[IsCtrlEmp ? 'AllEmployee' : 'All'] : undefined;
    return all ?? `${count} ${pageText('DataHasBeenSel')}`;
  }

  showSelectedValue(): void {
    this.endSearch();
    this.popup.GenPopupVals();
    if (this.isEntered && this.listValue.length) this.popup.open();
  }

  hideSelectedValue(): void {
    this.popup.close();
  }

  override run_search(query: string): void {
    this.hideSelectedValue();
    super.run_search(query);
  }

  protected takeStored(): void {
    this.forgetValues();
    this.unknown = new Set();
    this.InActiveUpdate = true;
    this._isPostBack = false;
    this.updateFromControl();
    this.InActiveUpdate = false;
    this.showCount();
  }

  protected keydown(press: KeyPress): void {
    keyDown(this, press);
  }

  protected enter(): void {
    this.countLink.textContent = '';
    this.entryItem.classList.remove('tokenSeletected');
    this.showSelectedValue();
  }

  protected leave(): void {
    this.hideSelectedValue();
    // The code that Tab has sent stays until its answer comes.
    if (!this.cntQuery) this.input_box.value = '';
    if (this.typed) return;
    this.showCount();
    this.entryItem.classList.add('tokenSeletected');
  }

  protected override switchOff(isOff: boolean): void {
    super.switchOff(isOff);
    this.countLink.style.color = isOff ? colours.grey : colours.link;
    this.popup.showDisabled();
    if (!isOff) return mark(this.countLink, 'totalDisabled', false);
    this.input_box.value = '';
    this.endSearch();
  }

  private asJSON(value: string): string {
    return isXmlValue(value) ? convertXMLtoJSON(value, valueFields(this.settings)) : value;
  }

  private write(): void {
    const kept = [...this.awaited, ...(this.unknown ?? [])];
    const chosen = new Set(kept.length ? this.listCode : []);
    const unnamed = kept.filter(code => !chosen.has(code)).map(code => this.unnamedValue(code));
    const values = [...this.listValue, ...unnamed];
    this.writeHost(values.length ? JSON.stringify(values) : blankValue(this.settings));
  }

  /** A code that stands for its own description. */
  private unnamedValue(code: string): Row {
    return { [this.settings.tokenValue]: code, [this.settings.propertyToSearch]: code };
  }

  private announce(reason: string): void {
    raise(this.input, 'change', reason);
    tellPage('ChangeAutoComplete', this);
    if (this._isPostBack) this.postBack();
  }

  private announceOnce(reason: 'addAll' | 'addAjax'): void {
    if (!this.changeRuntime) return;
    this.changeRuntime = false;
    this.announce(reason);
  }

  private showCount(): void {
    this.countLink.textContent = this.formatTotalSelected(this.listValue.length);
  }

  /** After a press in one of the lists. */
  private backToBox(): void {
    this.input_box.focus();
    this.input_box.select();
    this.enter();
  }

  private updateQuietly(): void {
    this.unknown = undefined;
    this.InActiveUpdate = this.changeRuntime = true;
    this.updateFromControl();
  }

  private forgetValues(): void {
    this.listValue = [];
    this.popup.empty();
    this.valueRound++;
    this.awaited.clear();
    this.unknown = undefined;
    if (!this.cntQuery) return;
    this.cntQuery = 0;
    this.input_box.value = '';
    this._isPostBack = true;
    this.showLookupWait(false);
  }

  private takeRecords(records: Row[]): void {
    const { settings } = this;
    const seen = new Set(['']);
    const distinct = records.filter(
      record => !seen.has(codeOf(record, settings)) && seen.add(codeOf(record, settings)),
    );
    this.clear();
    if (this.InActiveUpdate) {
      this.listValue = distinct.map(record => valueRecord(record, settings));
      this.write();
    } else {
      for (const record of distinct) this.addSelected(record);
    }
    this.showCount();
    if (this.InActiveUpdate) this.announceOnce('addAll');
  }

  private lookUpLater(codes: string[]): void {
    const { valueRound, _isPostBack, InActiveUpdate: isQuiet } = this;
    if (!codes.length) return;
    for (const code of codes) this.awaited.add(askedCode(code));
    setTimeout(() => {
      if (valueRound !== this.valueRound) return;
      this._isPostBack = _isPostBack;
      for (const code of codes) void this.lookUp({ code, isQuiet, isStored: true });
    }, storedCodeDelay);
  }

  private async lookUp({ code: given, isQuiet, isStored }: Lookup): Promise<void> {
    const { settings, valueRound } = this;
    const code = askedCode(given);
    this.cntQuery++;
    this.showLookupWait(true);
    const match = code ? await this.askForCode(code) : null;
    if (valueRound !== this.valueRound) return;
    if (isStored) this.awaited.delete(code);
    try {
      if (match) {
        if (!this.checkDuplicate(codeOf(match, settings))) this.add_token(match, isQuiet);
      } else if (isStored && match === null) {
        this.unknown?.add(code);
        // Without any value the host input keeps the text that it had.
        if (this.listValue.length) this.write();
      } else if (isStored && !this.checkDuplicate(code)) {
        // A broken line says nothing about the code, so it must not drop out of the value.
        this.addSelected(this.unnamedValue(code), isQuiet);
      }
    } finally {
      // The page, told of the new value, may have replaced it.
      if (valueRound === this.valueRound && --this.cntQuery === 0) this.endLookups(isQuiet);
    }
    // The lookup of a typed code has failed: the code goes back into the text box, where the user can send it again.
    if (!isStored && match === undefined) this.showUnsent(code);
  }

  private showUnsent(code: string): void {
    this.input_box.value = code;
    this.countLink.textContent = '';
    this.entryItem.classList.remove('tokenSeletected');
  }

  private endLookups(isQuiet: boolean): void {
    this.showLookupWait(false);
    this.input_box.blur();
    this.focusMoved(null);
    this.leave();
    if (isQuiet) this.announceOnce('addAjax');
    this._isPostBack = true;
  }
}
