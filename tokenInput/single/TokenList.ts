import { Cache } from '../core/Cache';
import { px } from '../core/elements';
import { storedCodeDelay } from '../core/Field';
import { is_printable_character } from '../core/keys';
import { dataItem, listen, raise, setDataItem, type KeyPress } from '../core/library';
import { tellPage } from '../core/page';
import { codeOf, descOf, type Source } from '../core/settings';
import { closeTreeOf, PopupHierarchy } from '../hierarchy/treePopup';
import { isEmptyValue, readField, readRecords } from '../values/storedValue';
import { text, type Row } from '../values/text';
import { keyDown, keyUp } from './keys';
import { leftTextValue, quotedValue } from './records';
import type { SingleSettings } from './settings';
import { TokenBox } from './TokenBox';
import { POSITION, type Token } from './Tokens';

/** A "change" with one of these reasons is the field's own. */
const ownReasons = 'SetCode MouseSelect KeyEnter KeyTab KeyUp EndSearch Blur UpdateHidden SpaceBar'.split(' ');

interface Lookup {
  code: string;
  notifies: boolean;
  /** Tab has started it, so the user is on the way out of the field. */
  isByTab?: boolean;
  /** The tokens that were cleared for it, and come back when it fails. The form is posted once it has ended. */
  replaced?: Token[];
  /** Takes the plain code out of the host input again, for the answer to find what the page was told. */
  endStandIn?: () => void;
}

/** The single-select: what a page asks of it, the lookup of a code, and what entering and leaving it do. */
export class TokenList extends TokenBox {
  static readonly Cache = Cache;
  readonly Type = 'F';
  XmlParam = this.settings.XmlParam;
  readonly is_printable_character = is_printable_character;

  /** The one lookup that counts, sent or still waiting. */
  private lookup?: Lookup;

  constructor(input: HTMLInputElement, source: Source, settings: SingleSettings) {
    super(input, source, settings);
    listen<KeyPress>(this.input_box, 'keyup', press => keyUp(this, press));
    listen(input, 'change update', (_event, reason) => {
      if (!ownReasons.includes(text(reason)) && input.value !== this.hidden_input_curValue) this.updateFromControl();
    });
    for (const record of this.prePopulation()) this.insert_token(record);
    settings.onReady?.call(input);
    this.takeStored();
  }

  GetExtra1(): string {
    return readField(this.input.value, 'Extra1');
  }

  GetExtra2(): string {
    return readField(this.input.value, 'Extra2');
  }

  SetValue(given: unknown): void {
    const code = text(given).trim();
    if (code === (this.lookup?.code ?? this.GetValue())) return;
    if (!code) return this.clear();
    const replaced = this.lookup?.replaced ?? [...this.tokens.all];
    this.makeRoom();
    this.showCode(code);
    this.lookUp({ code, notifies: this._isPostBack, replaced, endStandIn: this.standIn(code) });
  }

  /** Writes the level, whatever its name says: pages rely on that. */
  SetStatus(level: unknown): void {
    const records = readRecords(this.input.value);
    if (!records) return;
    // The record behind the shown token changes too: otherwise its next write would bring the old level back.
    for (const record of [records[0], ...this.heldRecords.slice(0, 1)]) record.HierarchyLevel = level;
    this.writeHost((this.hidden_input_curValue = JSON.stringify(records)));
  }

  SetHierarchyLevel(given: unknown): void {
    const level = parseInt(text(given), 10);
    if (Number.isNaN(level) || level === this.GetHierarchyLevel()) return;
    this.clear();
    this.settings.hierarchyLevel = level;
    this.SetStatus(given);
  }

  GetHierarchyLevel(): number {
    return Number(this.settings.hierarchyLevel);
  }

  SetIncludeHierarchy(flag: unknown): void {
    this.settings.includeHierarchy = flag === 'y' || flag === 'Y' ? 'Y' : 'N';
  }

  GetIncludeHierarchy(): string {
    return this.settings.includeHierarchy;
  }

  SetMapHierarchy(flag: unknown): void {
    this.settings.mapHierarchy = Boolean(flag);
  }

  GetFilterEmployeeStatus(): string {
    return this.settings.employeeStatus;
  }

  SetDSFormat(format?: unknown): void {
    this.settings.DSFormat = format === 'JSON' ? 'JSON' : 'Table';
  }

  SetXmlParam(value?: unknown): void {
    this.XmlParam = this.settings.XmlParam = text(value);
  }

  SetInput(value: unknown): void {
    this.showEmptyLook(false);
    this.setBoxText(text(value));
  }

  GetInput(): string {
    return this.typed;
  }

  getTokens(): Row[] {
    return this.saved_tokens;
  }

  add(record: Row): void {
    this.add_token(record);
  }

  remove(wanted: Row): void {
    this.deleteTokens(true, ({ record }) => Object.entries(wanted).every(([name, value]) => record[name] === value));
  }

  clear(): void {
    const { token_count: tokenCount, lookup } = this;
    this.SelectedResObj = undefined;
    this.empty();
    if (tokenCount) return;
    if (this.GetValue() || this.currentValue) this.update_hidden_input();
    else if (lookup?.replaced?.length) this.postBack();
  }

  setDisplayValue(code: unknown): void {
    const isByTab = this.isEntered && this.input_box.classList.contains('TabEndSearch');
    this.lookUp({ code: text(code).trim(), notifies: this._isPostBack, isByTab });
  }

  updateFromControl(): void {
    const value = this.readHost();
    const records = readRecords(value);
    this.SelectedResObj = undefined;
    if (isEmptyValue(value)) {
      if (!this.token_count) this.hidden_input_curValue = undefined;
      this.empty();
    } else if (records && (records.length > 1 || descOf(records[0], this.settings))) {
      this.makeRoom();
      for (const record of records) this.insert_token(record, record);
    } else {
      this.empty(false);
      this.hidden_input_curValue = undefined;
      this.lookUpLater(records ? codeOf(records[0], this.settings) : value, !records);
    }
    this._isPostBack = true;
  }

  /** The space key and the drop button. */
  listAll(): void {
    const { dropdown, settings } = this;
    if (!settings.enableHierarchy) return this.run_search('%');
    super.endSearch();
    // A choice in the tree would blank the value under a shown token, before its lookup has answered.
    if (this.isEntered) this.editLastToken();
    dropdown.element.style.width = px(this.widthCtrl);
    PopupHierarchy(this, dropdown.element, settings);
    dropdown.show_dropdown();
  }

  override do_search(): void {
    const selected = this.tokens.selected_token;
    if (this.typed && selected) this.deselect_token(selected, POSITION.AFTER);
    if (this.typed && this.typed !== '%' && this.settings.enableHierarchy) {
      // What a choice in the tree has left would narrow the search to that unit.
      this.SetParam1();
      this.SetParam2();
    }
    super.do_search();
  }

  /** Also closes the organisation tree, which the dropdown itself spares. */
  override endSearch(): void {
    closeTreeOf(this);
    super.endSearch();
  }

  override run_search(query: string): void {
    const { settings } = this;
    if (settings.defaultValue && settings.defaultValue !== query.trim()) {
      raise(this, 'ChangeFilterData', 'Active');
      settings.activeStatus = true;
      settings.defaultValue = '';
    }
    super.run_search(query);
  }

  protected takeStored(): void {
    this._isPostBack = false;
    this.updateFromControl();
  }

  protected keydown(press: KeyPress): void {
    keyDown(this, press);
  }

  protected override typedOrPasted(): void {
    this.IsChangeValue = true;
    this.voidLookup();
    // A text that is cut by mouse has no key release.
    if (!this.input_box.value) this.blankSilently();
    super.typedOrPasted();
  }

  protected enter(): void {
    if (!this.isOff) {
      this.IsChangeValue = false;
      if (this.token_count && !this.isFull) this.dropdown.show_dropdown();
      this.editLastToken();
      setDataItem(this.input, 'OldValue', this.GetValue());
    }
    this.showEmptyLook(false);
  }

  protected leave(): void {
    // The answer to a code that the page has set settles text and value.
    if (!this.lookup || this.lookup.isByTab) {
      if (this.IsChangeValue) this.reportChange();
      else this.putBack();
      this.settleText();
    }
    this.IsChangeValue = false;
    this.showEmptyLook(!this.typed && !this.isOff);
  }

  protected voidLookup(): void {
    const { lookup } = this;
    if (!lookup) return;
    this.lookup = undefined;
    this.showLookupWait(false);
    lookup.endStandIn?.();
  }

  /** Content and hierarchy mode keep no text that names no record. */
  private get dropsText(): boolean {
    return this.settings.ctrlMode === 'C' || this.settings.enableHierarchy;
  }

  private editLastToken(): void {
    const token = this.tokens.all.at(-1);
    if (token && !this.SelectedResObj) this.takeBack(token);
  }

  private empty(writesValue = true): void {
    this.voidLookup();
    this.writeBox('');
    // Ends the search for the text that has gone.
    this.do_search();
    this.showEmptyLook(!this.isOff && !this.isEntered);
    this.IsChangeValue = true;
    this.deleteTokens(writesValue);
  }

  /** Empties the field for another value. The page hears of it, but only what comes next is posted. */
  private makeRoom(): void {
    const hadTokens = this.token_count > 0;
    this.empty(false);
    if (hadTokens) this.update_hidden_input(false);
  }

  /** A form that is saved before the answer comes stores the code that the page has set. */
  private standIn(code: string): () => void {
    const { input, hidden_input_curValue: written } = this;
    const { value } = input;
    this.writeHost((this.hidden_input_curValue = code));
    return () => {
      // The page may have written another value since.
      if (input.value !== code) return;
      this.writeHost(value);
      this.hidden_input_curValue = written;
    };
  }

  private showCode(code: string): void {
    this.writeBox(code);
    if (this.typed) this.showEmptyLook(false);
  }

  private reportChange(): void {
    const code = this.GetValue();
    if (code === dataItem(this.input, 'OldValue')) return;
    if (code) tellPage('ChangeAutoComplete', this);
    else this.writeWithoutToken(quotedValue(this.settings), 'Blur');
  }

  /** Makes text box and value agree when the user has left without a choice. */
  private settleText(): void {
    const { typed, lookup } = this;
    // One of several tokens may have been erased.
    const stored = readRecords(this.input.value) ?? [];
    if (this.token_count && stored.length > this.heldRecords.length) this.update_hidden_input();
    // Erasing has blanked the value at once. So blanks that stand over a value are no change.
    const isStored = !typed || this.showsStoredText || typed === this.GetValue();
    if (!this.dropsText && !this.token_count && !isStored) {
      this.SelectedResObj = undefined;
      this.writeWithoutToken(leftTextValue(this.settings, typed), 'Blur');
    } else if (!lookup) {
      this.showStoredValue(this.IsChangeValue || !this.dropsText);
    }
  }

  /** Drops what was typed: the earlier token comes back while the value holds it, and a bare code shows as text. */
  private showStoredValue(showsBareCode = !this.dropsText): void {
    const wasStored = this.typed === this.currentValue || this.typed === this.GetValue();
    this.putBack();
    const keepsText = !this.token_count && (wasStored || showsBareCode);
    this.writeBox(keepsText ? this.currentValue || this.GetValue() : '');
  }

  private lookUpLater(code: string, isPlain: boolean): void {
    this.showCode(code);
    if (!code.trim()) return;
    const waiting = (this.lookup = { code: code.trim(), notifies: false });
    setTimeout(() => {
      if (this.lookup !== waiting) return;
      this.lookUp({ ...waiting, code: isPlain ? this.GetValue() : waiting.code });
    }, storedCodeDelay);
  }

  private lookUp(lookup: Lookup): void {
    this.voidLookup();
    if (!lookup.code) return;
    this.lookup = lookup;
    const getsFocusBack = this.isEntered && !lookup.isByTab;
    // Not every browser tells of the focus that a hidden text box loses.
    if (getsFocusBack) this.input_box.blur();
    this.showLookupWait(true);
    void this.askForCode(lookup.code).then(match => {
      if (this.lookup !== lookup) return;
      this.voidLookup();
      if (getsFocusBack && document.activeElement === document.body) this.input_box.focus();
      this._isPostBack = lookup.notifies;
      try {
        this.showAnswer(lookup, match);
      } finally {
        this._isPostBack = true;
      }
    });
  }

  private showAnswer({ code, isByTab, replaced = [] }: Lookup, match: Row | null | undefined): void {
    if (match) {
      // A stored code gets its description, and keeps the level and the flags that stand beside it.
      this.pick(match, this._isPostBack ? undefined : readRecords(this.input.value)?.[0]);
    } else if (match === null) {
      this.showUnknown(code);
      if (replaced.length && this._isPostBack) this.postBack();
    } else if (!isByTab || this.GetValue() || this.dropsText) {
      for (const token of replaced) this.tokens.insert(token);
      // After a failure only the user's own text may stay: a code of the page's would show and not be posted.
      this.showStoredValue(true);
      // The page was told that the value is blank, so it is told that the former tokens are back.
      if (replaced.length) this.update_hidden_input(false);
    }
    this.showEmptyLook(!this.typed && !this.isOff && !this.isEntered);
    this.dropdown.hide_dropdown();
  }

  private showUnknown(code: string): void {
    const isStored = code === this.currentValue || code === this.GetValue();
    if (!isStored && !(this.dropsText && this.token_count)) {
      this.SelectedResObj = undefined;
      this.deleteTokens(false);
      this.writeBox(code);
      this.writeWithoutToken(quotedValue(this.settings, this.dropsText ? '' : code), 'SetCode');
    }
    if (this.dropsText) this.writeBox('');
    this.showStoredValue();
  }
}
