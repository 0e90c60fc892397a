/*
 * Turns a found row into a line of the result list. displayRecord first makes a display copy with
 * escaped texts and highlighted matches. That copy is what drawResultRow expects; it picks the
 * employee or the general cells, sets the colour and names the item with its plain code and
 * description. formatted is the other way to draw, through a function of the page.
 */
import { storedStatus, storedUnit } from '../values/storedValue';
import { escapeMarkup, find_value_and_highlight_term, plainOf, text, type Row } from '../values/text';
import { create, fixedWidth, highlightedNodes, nameRecord, oneLine, tableOf } from './elements';
import { toElement, type Drawn } from './library';
import { codeOf, descOf, statusMark, statusOf, type Formatter, type Settings } from './settings';

export const colours = { plain: '#575756', hierarchy: '#007272', grey: '#909090', link: '#009bd4', chosen: 'white' };

export const codeWidth = (characters: number): number => (characters > 10 ? 110 : 75);

/** Draws a record with the page's own formatter, when it has one. Only this goes through the library as markup. */
export function formatted(formatter: Formatter | undefined, record: Row, settings: Settings): HTMLElement | undefined {
  const { IsCtrlEmp, DefaultCode, DefaultStatus, showOnlyCode, showOnlyDesc, enableHierarchy } = settings;
  const drawn: Drawn | undefined = formatter?.(
    record,
    IsCtrlEmp,
    DefaultCode,
    DefaultStatus,
    showOnlyCode,
    showOnlyDesc,
    enableHierarchy,
  );
  // No formatter, or one that returns nothing, gives undefined, which tells the caller that
  // nothing was drawn.
  return drawn ? toElement(drawn) : undefined;
}

/** What a formatter gets of a row: its texts escaped, with the bold marks as their only markup. */
export function displayRecord(row: Row, query: string, settings: Settings, clean: (value: string) => string): Row {
  const { tokenValue, propertyToSearch, tokenFavorite, tokenOU, tokenStatus, tokenActiveStatus } = settings;
  // A leading sign limits the highlighting to one column: '#ab' looks for 'ab' in the code and
  // passes an empty term for the description, '?ab' does the reverse, and 'ab' is looked for in
  // both.
  const wanted = query.replace(/^[?#]/, '');
  const shown: Row = {
    [tokenValue]: find_value_and_highlight_term(clean(codeOf(row, settings)), query[0] === '?' ? '' : wanted),
    [propertyToSearch]: find_value_and_highlight_term(clean(descOf(row, settings)), query[0] === '#' ? '' : wanted),
  };
  if (row[tokenFavorite] != null) shown[tokenFavorite] = row[tokenFavorite];
  if (settings.IsCtrlEmp) {
    shown[tokenOU] = escapeMarkup(storedUnit(row[tokenOU]));
    shown[tokenStatus] = escapeMarkup(storedStatus(row[tokenStatus]));
  } else {
    // drawResultRow compares with 'TRUE', so upper case lets true, 'true' and 'True' count alike.
    shown[tokenActiveStatus] = escapeMarkup(text(row[tokenActiveStatus]).toUpperCase());
  }
  return shown;
}

/**
 * The code in a display copy may hold bold marks, so it is made plain before statusOf compares it
 * with DefaultCode. Status 'L' gives '(L)', while 'C' or no status gives an empty text.
 */
export function statusMarkOf(shown: Row, settings: Settings): string {
  if (!settings.IsCtrlEmp) return '';
  return plainOf(statusMark(statusOf(shown, plainOf(codeOf(shown, settings)), settings)));
}

function employeeCells(shown: Row, settings: Settings): HTMLElement[] {
  const { showOnlyCode, showOnlyDesc } = settings;
  const code = showOnlyDesc ? [] : highlightedNodes(codeOf(shown, settings));
  const name = showOnlyCode ? [] : [...highlightedNodes(descOf(shown, settings)), ` ${statusMarkOf(shown, settings)}`];
  const unit = showOnlyCode ? '' : plainOf(shown[settings.tokenOU]);
  // A unit of 5 characters gets 45 pixels, one of 6 gets 75.
  const unitWidth = showOnlyCode ? 0 : unit.length > 5 ? 75 : 45;
  return [
    create('td', 'CodeEmp', { ...oneLine, ...fixedWidth(showOnlyDesc ? 0 : 75) }, ...code),
    create('td', 'DescEmp', { whiteSpace: 'nowrap' }, ...name),
    create('td', 'OUEmp', { textAlign: 'left', width: `${unitWidth}px` }, unit),
  ];
}

/**
 * A hidden code or description leaves its cell empty rather than out, so the columns keep their
 * places. HTML folds runs of blanks into one, hence the non-breaking ones when keepsBlanks is set.
 */
function generalCells(shown: Row, settings: Settings, keepsBlanks: boolean): HTMLElement[] {
  const code = settings.showOnlyDesc ? '' : codeOf(shown, settings);
  const description = settings.showOnlyCode ? '' : descOf(shown, settings);
  const star = create('div', shown[settings.tokenFavorite] ? 'k5Star Ctrl' : '', { cssFloat: 'right' });
  return [
    create('td', 'CodeGnrl', oneLine, ...highlightedNodes(keepsBlanks ? code.replaceAll(' ', '\u00a0') : code)),
    create('td', 'DescGnrl', { whiteSpace: 'nowrap' }, ...highlightedNodes(description)),
    create('td', '', { width: '100%' }, star),
  ];
}

/** The built-in `resultsFormatter`. */
export function drawResultRow(shown: Row, settings: Settings, keepsBlanks: boolean): HTMLElement {
  const { IsCtrlEmp, enableHierarchy, tokenActiveStatus } = settings;
  // A general row without any active status is grey too, as an empty text is not 'TRUE'. Grey goes
  // before the hierarchy colour.
  const isGrey = IsCtrlEmp ? statusMarkOf(shown, settings) !== '' : shown[tokenActiveStatus] !== 'TRUE';
  const color = isGrey ? colours.grey : enableHierarchy ? colours.hierarchy : colours.plain;
  const cells = IsCtrlEmp ? employeeCells(shown, settings) : generalCells(shown, settings, keepsBlanks);
  const item = create('li', '', {}, tableOf(create('tr', 'ResultList', { color }, ...cells)));
  nameRecord(item, plainOf(codeOf(shown, settings)).trim(), plainOf(descOf(shown, settings)).trim());
  return item;
}
