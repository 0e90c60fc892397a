/*
 * Turns a declaration into its summary: sections, in each its groups, in each group lines with a
 * text, an amount and a mark. The self block draws its lines from the reckoned items of the whole
 * declaration, any other group from its own reckoned items, each followed by its cards. Groups
 * that are neither selected nor highlighted drop out, and so does a section left without groups.
 */
import { isCardNumber, isShown } from '@/controls/forms/dynamicForm';
import { moneyText } from '@/controls/typing/numberEntry';
import { listOf, numberOf, textOf } from '@/core/values/replies';
import { isNull } from '@/core/values/values';
import { builtInText } from '@/texts';
import { reckoned, reckonedSelfItems, type ReckonedItem } from './amounts';
import { differsFromPrevious, isSelfBlock, tileOf, type Declaration } from './declaration';
import type { TaxDeductGroup } from './records';

interface SummaryLine {
  text: string;
  /** Missing for the number of a card. */
  amount?: string;
  isMarked: boolean;
}

const selfLines = (declaration: Declaration): SummaryLine[] =>
  reckonedSelfItems(declaration)
    .filter(item => item.CtrlModified || numberOf(item.RateBaseValue) > 0)
    .map(item => ({
      text: textOf(item.Description),
      amount: moneyText(numberOf(item.RateBaseValue)),
      isMarked: !!item.CtrlModified,
    }));

/**
 * The count becomes part of the text: a value of 2 puts 2 and the word for persons behind the
 * description, while zero leaves the description bare.
 */
function childLines(item: ReckonedItem): [text: string, cards: SummaryLine[]] {
  const count = numberOf(item.CtrlValue);
  return [
    textOf(item.Description) + (count > 0 ? ` ${count} ${builtInText('Person')}` : ''),
    listOf(item.ChildList).map(card => ({ text: textOf(card.CardNumber), isMarked: !!card.CtrlModified })),
  ];
}

function otherLines(item: ReckonedItem): [text: string, cards: SummaryLine[]] {
  // isShown looks a control up by its place in the full list, so the filter has to run on the
  // unshortened list.
  const controls = listOf(item.ControlList);
  return [
    item.TypeCode === 'NI' ? '' : textOf(item.Description),
    controls
      .filter((control, index) => isCardNumber(control) && isShown(controls, index))
      .map(control => ({ text: textOf(control.ControlValue), isMarked: differsFromPrevious(control) })),
  ];
}

const groupLines = (group: TaxDeductGroup): SummaryLine[] =>
  group.DeductList.map(reckoned)
    .filter(item => !isNull(item.CtrlValue) || item.CtrlModified)
    .flatMap(item => {
      const [text, cards] = (group.GroupCode === 'CHILD' ? childLines : otherLines)(item);
      const line = { text, amount: textOf(item.SummaryDeduct), isMarked: !!item.CtrlModified };
      // A card without a number stays if it is marked, so a cleared number still shows as a
      // change.
      return [line, ...cards.filter(card => card.text || card.isMarked)];
    });

/** What is declared or was changed, by classification, its groups numbered throughout. */
export function summaryOf(declaration: Declaration) {
  let RunNumber = 0;
  return declaration.sections
    .map(({ title, groups }) => ({
      title,
      hasColumnTitle: groups.some(isSelfBlock),
      groups: groups.flatMap(group => {
        const tile = tileOf(group, declaration);
        if (!tile.Selected && !tile.Highlight) return [];
        // Counted only after the check above and across sections: with two groups shown in the
        // first section, the next one starts at 3.
        return {
          title: `${++RunNumber}. ${group.DescriptionMaster || tile.title}`,
          lines: isSelfBlock(group) ? selfLines(declaration) : groupLines(group),
        };
      }),
    }))
    .filter(({ groups }) => groups.length);
}
