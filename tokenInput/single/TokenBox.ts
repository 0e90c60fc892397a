import { create, mark, onPress } from '../core/elements';
import { Field } from '../core/Field';
import { KEY } from '../core/keys';
import { dataItem, raise, raiseKeyDown, setDataItem } from '../core/library';
import { pageText, tellPage } from '../core/page';
import { boxTextOf, type Source } from '../core/settings';
import { readField } from '../values/storedValue';
import type { Row } from '../values/text';
import { tidyRecord, tokenRecord, quotedValue } from './records';
import type { SingleSettings } from './settings';
import { SingleDropdown } from './SingleDropdown';
import { POSITION, Tokens, type Token } from './Tokens';

/** The lower half of the single-select: its tokens, and the value that they write into the host input. */
export abstract class TokenBox extends Field<SingleSettings> {
  readonly dropdown: SingleDropdown = new SingleDropdown(this, record => this.pick(record));
  readonly cDrop = create('div', 'drop Navigation More', { width: '15px' });
  readonly input_token = create('li', `${this.classes.inputToken} withDrop`, {}, this.input_box, this.cDrop);
  /** Whether a write of the value notifies the page. */
  _isPostBack = false;
  /** The user has changed the text or made a choice since the token was taken back. */
  IsChangeValue = false;

  protected readonly spareWidth = 110;
  protected readonly tokens = new Tokens(this.input_token, this.settings, this.classes);
  /** The token that was turned back into text. The value holds on to it until the user decides otherwise. */
  protected SelectedResObj?: { token: Token; place: number };
  /** The value as the tokens wrote it last; undefined once something else has been written. */
  protected hidden_input_curValue?: string;
  private emptyLook = '';

  constructor(input: HTMLInputElement, source: Source, settings: SingleSettings) {
    super(input, source, settings);
    this.token_list.append(this.input_token);
    this.token_list.addEventListener('click', ({ target }) => this.clicked(target as Node));
    onPress(this.cDrop, () => {
      raiseKeyDown(this.input_box, { keyCode: KEY.SPACE, fsall: true });
      this.input_box.focus();
    });
    this.showDisabledLook();
    this.showEmptyLook(!this.isOff);
    this.input_box.disabled = this.isOff;
    this.showPlaceholder();
    // The page may define its texts after its fields.
    setTimeout(() => this.showPlaceholder(), 300);
  }

  protected abstract voidLookup(): void;

  get saved_tokens(): Row[] {
    return this.tokens.all.map(token => token.saved);
  }

  get token_count(): number {
    return this.tokens.all.length;
  }

  /** What the value holds: also the token that is being edited. */
  protected get heldRecords(): Row[] {
    const records = this.saved_tokens;
    if (this.SelectedResObj) records.splice(this.SelectedResObj.place, 0, this.SelectedResObj.token.saved);
    return records;
  }

  GetValue(): string {
    return readField(this.input.value, 'Code');
  }

  GetDesc(): string {
    return readField(this.input.value, 'Desc');
  }

  /** What the text box would show of the stored value. */
  get currentValue(): string {
    return this.settings.showOnlyDesc ? this.GetDesc() : this.GetValue();
  }

  /** Nothing has been typed over the stored value, or over the token that was taken back. */
  get showsStoredText(): boolean {
    const taken = this.SelectedResObj?.token.record;
    return this.typed === this.currentValue || (!!taken && this.typed === boxTextOf(taken, this.settings).trim());
  }

  /** The user's choice. Unlike `add_token` it takes the place of the one token that the box may hold. */
  pick(record: Row, stored?: Row): void {
    this.IsChangeValue = true;
    if (Number(this.settings.tokenLimit) === 1) this.deleteTokens(false);
    this.add_token(record, stored);
  }

  add_token(record: Row, stored?: Row): void {
    const { settings, tokens } = this;
    const twin = settings.preventDuplicates && tokens.all.find(token => token.record.id === record?.id);
    if (twin) {
      this.select_token(twin);
      tokens.moveBox(twin, POSITION.AFTER);
      return this.input_box.focus();
    }
    if (record && !this.isFull) {
      this.voidLookup();
      this.SelectedResObj = undefined;
      this.insert_token(record, stored);
    }
    this.writeBox('');
    this.endSearch();
    settings.onAdd?.call(this.input, record);
  }

  insert_token(row: Row, stored?: Row): Token {
    const { settings } = this;
    const record = tidyRecord(row, settings);
    const token = this.tokens.insert({ record, saved: tokenRecord(record, settings, stored) });
    this.showPlaceholder();
    if (settings.IsCtrlEmp && record[settings.tokenStatus] && settings.employeeStatus !== 'A') this.showAllEmployees();
    this.update_hidden_input();
    if (this.isFull) this.dropdown.hide_dropdown();
    return token;
  }

  delete_token(token: Token, writesValue = true): void {
    mark(token.element, 'CtrlNotUpdate', !writesValue);
    this.tokens.remove(token);
    this.writeBox('');
    if (!this.isOff) this.showEmptyLook(true);
    if (writesValue) this.update_hidden_input();
    this.settings.onDelete?.call(this.input, token.record);
  }

  select_token(token: Token): void {
    this.tokens.select(token);
    this.writeBox('');
    this.dropdown.hide_dropdown();
  }

  deselect_token(token: Token, position: number): void {
    this.tokens.select();
    this.tokens.moveBox(token, position);
    this.input_box.focus();
  }

  toggle_select_token(token: Token): void {
    const selected = this.tokens.selected_token;
    if (selected) this.deselect_token(selected, POSITION.END);
    if (selected !== token) this.select_token(token);
  }

  /** The form is not posted with a value that is about to be replaced. */
  update_hidden_input(isFinal = true): void {
    const { input, heldRecords } = this;
    this.writeHost(heldRecords.length ? JSON.stringify(heldRecords) : quotedValue(this.settings));
    if (input.value === this.hidden_input_curValue) return;
    this.hidden_input_curValue = input.value;
    if (!this._isPostBack) return;
    setDataItem(input, 'OldValue', this.GetValue());
    tellPage('ChangeAutoComplete', this);
    raise(input, 'change', 'UpdateHidden');
    if (isFinal) this.postBack();
  }

  /** The user has emptied the text box. The page hears of it when the field is left. */
  blankSilently(): void {
    const hadValue = this.SelectedResObj || this.currentValue;
    this.SelectedResObj = undefined;
    if (this.token_count || !hadValue) return;
    this.writeHost(quotedValue(this.settings));
    this.IsChangeValue = true;
  }

  SelectValue(): void {
    this.input_box.focus();
    this.input_box.setSelectionRange(0, 255);
    this.resize_input();
  }

  protected get isFull(): boolean {
    return this.settings.tokenLimit != null && this.token_count >= this.settings.tokenLimit;
  }

  /** Writes a value that no token stands for. Pages count on this order, and on getting no post-back. */
  protected writeWithoutToken(value: string, reason: 'Blur' | 'SetCode'): void {
    this.writeHost(value);
    this.hidden_input_curValue = undefined;
    raise(this.input, 'change', reason);
    tellPage('ChangeAutoComplete', this);
  }

  protected deleteTokens(writesValue: boolean, isMeant: (token: Token) => boolean = () => true): void {
    for (const token of this.tokens.all.filter(isMeant)) {
      // The page, told of one removal, may have made the next itself.
      if (this.tokens.all.includes(token)) this.delete_token(token, writesValue);
    }
  }

  /** Turns a token back into text. */
  protected takeBack(token: Token): void {
    this.IsChangeValue = false;
    this.SelectedResObj = { token, place: this.tokens.all.indexOf(token) };
    this.delete_token(token, false);
    this.input_box.style.width = '120px';
    this.writeBox(boxTextOf(token.record, this.settings));
    this.showEmptyLook(false);
    this.SelectValue();
  }

  /** Shows the token that was taken back again. The value has kept it, so nothing is written. */
  protected putBack(): void {
    const taken = this.SelectedResObj;
    this.SelectedResObj = undefined;
    if (!taken) return;
    this.tokens.insert(taken.token, taken.place);
    this.writeBox('');
  }

  protected showEmptyLook(isOn: boolean): void {
    // A later set-up may have changed the class since it was put on.
    mark(this.input_token, this.emptyLook, false);
    this.emptyLook = isOn ? this.classes.inputTokenTheme : '';
    mark(this.input_token, this.emptyLook);
  }

  protected override switchOff(isOff: boolean): void {
    if (isOff) {
      // A disabled text box loses the focus without a blur, and its token would stay text.
      this.input_box.blur();
      this.focusMoved(null);
      this.endSearch();
    }
    super.switchOff(isOff);
    this.tokens.showDisabled();
    this.showEmptyLook(!isOff);
    this.input_box.disabled = isOff;
  }

  protected override writeBox(value: string): void {
    super.writeBox(value);
    this.showPlaceholder();
  }

  protected override typedOrPasted(): void {
    this.showPlaceholder();
    super.typedOrPasted();
  }

  private showPlaceholder(): void {
    const { input_box: box } = this;
    box.placeholder = this.token_count ? '' : pageText('TypeSearchMap');
    // Pages draw a hint with this class, in grey for instance, which what is typed must not inherit.
    mark(box, 'text-label', Boolean(box.placeholder) && !box.value);
  }

  /** The filter would hide the employee who has just been chosen. */
  private showAllEmployees(): void {
    this.SetFilterEmployeeStatus('A');
    setTimeout(() => {
      const control = dataItem<object>(this.input, 'FSC');
      if (control) raise(control, 'changeToAll');
    }, 100);
  }

  private clicked(target: Node): void {
    const { tokens } = this;
    if (this.isOff) return;
    const token = tokens.all.find(({ element }) => element.contains(target));
    if (token) {
      this.putBack();
      this.takeBack(token);
    }
    if (tokens.selected_token) this.deselect_token(tokens.selected_token, POSITION.END);
    this.input_box.focus();
  }
}
