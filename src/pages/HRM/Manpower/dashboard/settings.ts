/*
 * Turns the metadata reply, a list of tables known only by their place, into named settings for
 * the dashboard. `readSettings` reads each table by its index and converts the values, so the rest
 * of the dashboard need not know the order. `groupingOptions` builds the column choices from two
 * of these tables.
 */
import type { OptionGroup } from '@/controls/choices/optionGroups';
import { isBudgetFirst, manpowerParameters, type ManpowerMetadata } from '@/controls/manpower/figures';
import { flagOf, listOf, numberOf, textOf, type Sent } from '@/core/values/replies';
import { wording } from '@/texts/wording';

/** A field by which employees can be sorted. */
export interface SortProperty {
  value: string;
  description: string;
  isReverse: boolean;
}

export interface SortingSetting {
  /** Those in use, the first one first. */
  sortingProperties: SortProperty[];
  sortingTemporaries: SortProperty[];
}

/** The grouping choice that stands for the display type's own objects, such as positions. */
export const byObject = 'MP';

function groupingOptions(metadata: Sent<ManpowerMetadata>): OptionGroup[] {
  const choices = listOf(metadata?.[1]).map(row => ({
    Code: textOf(row.CM04_GeneralCode),
    Name: textOf(row.CM04_Description),
  }));
  // Codes parted by '|', matched by place: with 'A|B' the first group has A active, the second has
  // B, and a third has none.
  const defaults = textOf(metadata?.[2]?.[0]?.MP11_ParameterValue).split('|');
  return choices.map(({ Code }, place) => {
    // Each group offers all choices in a copy of its own, since `IsActive` differs from group to
    // group.
    const Model = choices.map(choice => ({
      ...choice,
      Value: choice.Code === byObject ? 'MP02_ObjectTempGroup' : 'MP02_DescriptionTempGroup',
      IsActive: choice.Code === defaults[place],
    }));
    // The first group starts with its default, or with nothing if no choice matches. A later one
    // has as `Selected` the code of the choice at its own place, whatever the default says.
    return {
      Code: place ? 'second' : 'first',
      Name: place
        ? wording({ en: 'Second Column', th: 'คอลัมน์ที่สอง', ms: 'Lajur kedua', my: 'ဒုတိယကော်လံ' })
        : wording({ en: 'First Column', th: 'คอลัมน์แรก', ms: 'Lajur pertama', my: 'ပထမကော်လံ' }),
      ControlType: place === 1 ? 'Checkbox' : 'Select',
      Selected: place ? Code : (Model.find(option => option.IsActive)?.Code ?? ''),
      Model,
    };
  });
}

/** What the company has set for the dashboard. */
export function readSettings(metadata: Sent<ManpowerMetadata>) {
  const parameters = manpowerParameters(metadata, 0, 3, 4);
  // In `displayTypes` a code that occurs twice keeps the description of its last row.
  return {
    parameters,
    isBudgetFirst: isBudgetFirst(parameters, 'DISPLAYTABLE'),
    isBudgetFirstCard: isBudgetFirst(parameters, 'DISPLAYCARD'),
    isBudgetFirstSlide: isBudgetFirst(parameters, 'DISPLAYSLIDE'),
    isShowTurnoverRate: flagOf(metadata?.[10]?.[0]?.ShowTurnoverRate),
    ouLength: numberOf(metadata?.[11]?.[0]?.ouLength),
    displayTypes: new Map(
      listOf(metadata?.[4]).map(row => [textOf(row.CM04_GeneralCode), textOf(row.CM04_Description)]),
    ),
    sorting: listOf(metadata?.[6]).map((row): SortProperty => ({
      value: textOf(row.value),
      description: textOf(row.description),
      isReverse: flagOf(row.isReverse),
    })),
    popPopOptions: groupingOptions(metadata),
  };
}

export type DashboardSettings = ReturnType<typeof readSettings>;
