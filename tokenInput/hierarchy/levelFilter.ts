/*
 * Fills a popup with one line per hierarchy level and lets the user tick how deep a field
 * searches. SetupFunctionLevel fetches the levels, levelRows draws them and keeps the chosen
 * depth, and a click hands the new depth to the field's widget and to an input. That input also
 * supplies the depth from which the next call starts.
 */
import { create, findAll, hideAndEmpty, mark, px, setStyle } from '../core/elements';
import { dataItem } from '../core/library';
import { pageText, underRoot } from '../core/page';
import { ask, curDate, rowsIn } from '../core/requests';
import { text, type Row } from '../values/text';

const size = (width: number) => ({ width: px(width), height: '20px' });

/**
 * Gives NaN for a text that does not start with a number; a level with such a code is never shown
 * as ticked.
 */
const wholeNumber = (value: unknown) => parseInt(text(value), 10);

/**
 * Closes every level popup on the page, not just its own, and also hides and empties the '.ACDDL'
 * elements.
 */
function closeButton(): HTMLElement {
  const button = create('div', 'ClosePopup', { cssFloat: 'right' }, create('div', 'boxyCloser'));
  button.addEventListener('click', () => {
    for (const popup of findAll(document, '.FunctionLevel')) popup.style.display = 'none';
    findAll(document, '.ACDDL').forEach(hideAndEmpty);
  });
  return button;
}

function levelRows(levels: Row[], start: number, chosen: (level: number) => void): HTMLElement[] {
  let deepest = start;
  // The id carries the level's number, which showTicks and the click read back.
  const ticks = levels.map(({ Code }) => Object.assign(create('div', 'ValueLevel', size(20)), { id: text(Code) }));
  const showTicks = () => {
    for (const tick of ticks) {
      const isTicked = wholeNumber(tick.id) <= deepest;
      mark(tick, 'CheckForm', isTicked);
      mark(tick, 'NoCheckForm', !isTicked);
    }
  };
  showTicks();
  return ticks.map((tick, place) => {
    tick.addEventListener('click', () => {
      const level = wholeNumber(tick.id);
      // Ticks always form a run down to the deepest level. From 7, a click on 3 clears it and
      // those below, leaving 2; a click on 5 then ticks everything up to 5.
      deepest = level <= deepest ? level - 1 : level;
      showTicks();
      chosen(deepest);
    });
    return create(
      'div',
      'HrchyLevel',
      size(190),
      tick,
      create('div', 'DetailLevel', size(150), text(levels[place]!.Desc)),
    );
  });
}

/** Fills and shows the page's popup in which the user ticks how many levels a field searches. */
export function SetupFunctionLevel(
  _sender: unknown,
  hostId: string,
  _layoutId: unknown,
  popupId: string,
  levelInputId: string,
): void {
  const popup = document.getElementById(popupId)!;
  const levelInput = document.getElementById(levelInputId) as HTMLInputElement;
  // Takes out the parts that an earlier call built and leaves anything else in the popup alone.
  const empty = () =>
    findAll(popup, '.ClosePopup, .TitlePopup, .HrchyLevel, .TailPopup').forEach(part => part.remove());
  const chosen = (level: number) => {
    const host = document.getElementById(hostId)!;
    // Without a widget on the host this step is skipped, and the input still gets the level.
    dataItem<{ SetHierarchyLevel(level: number): void }>(host, 'lumoFieldObject')?.SetHierarchyLevel(level);
    levelInput.value = String(level);
  };

  empty();
  void ask({ url: underRoot('HelpSearch/acHierarchyLevel.ashx'), fields: [['CurDate', curDate()]] }).then(reply => {
    // A second call may have filled it meanwhile.
    empty();
    // After a failed request the popup still opens, with title and close button but no levels. An
    // empty input counts as level 7.
    popup.append(
      closeButton(),
      create('div', 'TitlePopup K5Title', {}, pageText('FilterLevel')),
      ...levelRows(rowsIn(reply) ?? [], levelInput.value ? wholeNumber(levelInput.value) : 7, chosen),
      create('div', 'TailPopup K5Title'),
    );
    setStyle(popup, { display: 'block', position: 'absolute', left: '0', zIndex: '400' });
    // The popup must be displayed before it is measured, as a hidden element has height 0. With a
    // height of 100 it gets a top of -102 pixels.
    popup.style.top = px(-(popup.offsetHeight + 2));
  });
}
