/*
 * Connects the widgets to the page. On import it adds the style sheet, registers the field entries
 * with the library and puts a few functions on window, where page scripts can call them by name. A
 * field entry called with a source and options builds one field for each input in the set; called
 * with a method name it acts on the field of the first input alone.
 */
import { Cache } from './core/Cache';
import { create } from './core/elements';
import type { Field } from './core/Field';
import { dataItem, offerEntry, offerInNamespace } from './core/library';
import type { Source } from './core/settings';
import { SetupFunctionLevel } from './hierarchy/levelFilter';
import { hasScrollbar, PopupHierarchy, registHclick } from './hierarchy/treePopup';
import look from './look.css?inline';
import { multiSettings } from './multi/settings';
import { TokenListMulti } from './multi/TokenListMulti';
import { singleSettings } from './single/settings';
import { TokenList } from './single/TokenList';
import { FormatEmpValue, FormatGnlValue } from './values/storedValue';
import type { Row } from './values/text';

/** An entry sets fields up, or, given the name of a method, passes the call on to the first field of its set. */
function offerField<Settings>(
  name: string,
  settingsOf: (options: Row) => Settings,
  Kind: new (input: HTMLInputElement, source: Source, settings: Settings) => Field,
): void {
  offerEntry(name, (set, ...given) => {
    const [method, record] = given;
    // A function, because during set-up the inputs have no field to look up yet.
    const first = () => dataItem<Field>(set[0]!, 'lumoFieldObject')!;
    if (method === 'get') return first().getTokens();
    if (method === 'clear' || method === 'add' || method === 'remove') {
      first()[method](record as Row);
      return set;
    }
    // A leading 'init' is dropped, so ('init', source, options) and (source, options) set up the
    // same fields.
    const [source, options] = (method === 'init' ? given.slice(1) : given) as [Source, Row];
    const settings = settingsOf(options);
    for (const input of Array.from(set)) new Kind(input, source, settings);
    return set;
  });
}

// It goes first in the head, so that style sheets further down win where selectors weigh the same.
document.head.prepend(create('style', '', {}, look));

offerField('lumoField', singleSettings, TokenList);
offerField('lumoFieldMulti', multiSettings, TokenListMulti);
offerEntry('hasScrollbar', set => hasScrollbar(set[0]));
offerInNamespace({ TokenList, TokenListMulti, Cache });
Object.assign(window, { SetupFunctionLevel, PopupHierarchy, registHclick, FormatGnlValue, FormatEmpValue });
