/*
 * Draws each chosen record as a list item beside the text box, and keeps the array of tokens, the
 * elements on the page and the place of the box in step. The place counts the tokens that stand
 * before the box, so inserting, removing and moving must all keep it right. At most one token is
 * selected, and removing any token clears the selection.
 */
import { create, fixedWidth, mark, nameRecord, oneLine, tableOf } from '../core/elements';
import { setDataItem } from '../core/library';
import { codeWidth, formatted } from '../core/resultRow';
import { codeOf, descOf, statusMark, type Classes, type Settings } from '../core/settings';
import { isOne, unescapeMarkup, type Row } from '../values/text';

/** Where the text box goes when a token is deselected. */
export const POSITION = { BEFORE: 0, AFTER: 1, END: 2 };

export interface Token {
  element: HTMLElement;
  record: Row;
  /** What the host input holds of it. */
  saved: Row;
}

/** The built-in `tokenFormatter`. */
function drawToken(record: Row, settings: Settings): HTMLElement {
  // Unescaped before measuring, so that "&amp;" counts as one character in the width and not as
  // five.
  const code = unescapeMarkup(codeOf(record, settings));
  const description = unescapeMarkup(descOf(record, settings));
  const status = settings.IsCtrlEmp ? ` ${statusMark(record[settings.tokenStatus])}` : '';
  const codeCell = create('td', '', { ...oneLine, ...fixedWidth(codeWidth(code.length)) }, `${code}\u00a0`);
  const descriptionCell = create('td', '', { ...oneLine, width: '100%', maxWidth: '0' }, description + status);
  // Outside employee fields the line is drawn only between two texts that are not blank; the cell
  // itself stays either way.
  const hasRule = settings.IsCtrlEmp || (code.trim() && description.trim());
  const divider = create('td', '', hasRule ? { borderLeft: '1px solid' } : {});

  const line = create('tr', 'ResVal');
  // The empty last cell takes up the spare width, which keeps the code cell narrow. This flag wins
  // when both are set.
  if (settings.showOnlyCode) line.append(codeCell, create('td'), create('td', '', { width: '100%' }));
  else if (settings.showOnlyDesc) line.append(descriptionCell);
  else line.append(codeCell, divider, descriptionCell);
  nameRecord(line, codeOf(record, settings), descOf(record, settings));
  return create('li', 'data', {}, tableOf(line));
}

/** The tokens in the box, and the place of the text box among them. */
export class Tokens {
  readonly all: Token[] = [];
  selected_token?: Token;
  /** The place of the text box, where the next token goes. */
  selected_token_index = 0;

  constructor(
    private readonly input_token: HTMLElement,
    private readonly settings: Settings,
    private readonly classes: Classes,
  ) {}

  /**
   * No token lands behind the box: with the box at 1, a wanted place of 2 becomes 1, while 0 goes
   * before the first token. Either way the box is then at 2.
   */
  insert({ record, saved }: Omit<Token, 'element'>, wantedPlace = Infinity): Token {
    const { settings, selected_token_index: boxPlace } = this;
    // A custom formatter gets a shallow copy, so assigning to its fields leaves the token's record
    // alone. A null or undefined result falls back to the built-in drawing.
    const element = formatted(settings.tokenFormatter, { ...record }, settings) ?? drawToken(record, settings);
    const token = { element, record, saved };
    const place = Math.min(wantedPlace, boxPlace);
    setDataItem(element, 'record', record);
    // Must precede the splice, while the array still holds at this place the token that the new
    // one goes before.
    (place === boxPlace ? this.input_token : this.all[place]!.element).before(element);
    this.all.splice(place, 0, token);
    this.selected_token_index++;
    this.showDisabled();
    return token;
  }

  /**
   * The token must be in the array, since its index decides what is cut out.
   */
  remove(token: Token): void {
    const place = this.all.indexOf(token);
    token.element.remove();
    this.all.splice(place, 1);
    this.select();
    // Only a token before the box shifts it: with the box at 2, removing place 1 gives 1, and
    // removing place 2 leaves 2.
    if (place < this.selected_token_index) this.selected_token_index--;
  }

  showDisabled(): void {
    const isOff = isOne(this.settings.disabled);
    for (const { element } of this.all) {
      mark(element, this.classes.token, !isOff);
      mark(element, this.classes.tokenDisable, isOff);
    }
  }

  /** Without a token, none stays selected. */
  select(token?: Token): void {
    if (this.selected_token) mark(this.selected_token.element, this.classes.selectedToken, false);
    this.selected_token = token;
    if (token) mark(token.element, this.classes.selectedToken);
  }

  /** The tokens move, and not the text box, which would lose the focus. */
  moveBox(token: Token, position: number): void {
    // For the token at place 1, BEFORE gives 1 and AFTER gives 2.
    const beside = this.all.indexOf(token) + (position === POSITION.AFTER ? 1 : 0);
    const place = (this.selected_token_index = position === POSITION.END ? this.all.length : beside);
    const elements = this.all.map(({ element }) => element);
    this.input_token.before(...elements.slice(0, place));
    this.input_token.after(...elements.slice(place));
  }
}
