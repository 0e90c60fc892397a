/*
 * Checks how a choice in one group shuts out the same choice in another, how a place on the rating
 * bar becomes a level, which ink suits a colour, and how many steps the bar shows. The groups are
 * built from strings in which each letter is one chip.
 */
import { expect, test } from 'vitest';
import { createApp } from 'vue';
import { exclude, select, type OptionGroup } from './optionGroups';
import { inkOn, levelAt } from './rating';
import RatingBar from './RatingBar.vue';

const group = (ControlType: OptionGroup['ControlType'], codes: string, active: string): OptionGroup => ({
  Code: codes,
  Name: codes,
  ControlType,
  Selected: ControlType === 'Select' ? active : undefined,
  Model: [...codes].map(Code => ({ Code, Name: Code, IsActive: active.includes(Code) })),
});
const seen = ({ Model, Selected }: OptionGroup) => [
  Model.filter(chip => chip.IsActive)
    .map(chip => chip.Code)
    .join(''),
  Model.filter(chip => !chip.IsEnable)
    .map(chip => chip.Code)
    .join(''),
  Selected,
];

// The first group always takes x. In the last case b and x are ticked: x is unticked and a, the
// first free chip, is ticked instead, which gives "ab".
test.each([
  ['a later choice of its own stays', 'Select', 'abx', 'b', ['b', 'x', 'b']],
  ['the same choice gives way to the first one', 'Select', 'abx', 'x', ['a', 'x', '']],
  ['or to the second, when the first is the taken one', 'Select', 'xab', 'x', ['a', 'x', '']],
  ['a ticked column is unticked', 'Checkbox', 'abx', 'bx', ['ab', 'x', undefined]],
] as const)('%s', (_, type, codes, active, result) => {
  const groups = [group('Select', 'xyz', 'y'), group(type, codes, active)];
  // The choice comes first, since `exclude` reads the first group's `Selected`.
  select(groups[0]!, groups[0]!.Model[0]!);
  exclude(groups);
  expect(seen(groups[1]!)).toEqual(result);
});

// Each step is 60 px wide: 61 px gives 1.02, rounded up to 2, while 900 px gives 15, held at 5.
test.each([
  [61, 2],
  [60, 1],
  [0.5, 1],
  [0, null],
  [-20, null],
  [900, 5],
])('%s px along a bar of 300 px with 5 steps is %s', (offset, level) => expect(levelAt(offset, 300, 5)).toBe(level));

test('numbers can be read on light and dark colours', () => {
  expect(['#1a9a8a', '#FFF', '#1a7a4c', '#000', 'red'].map(inkOn)).toEqual(['#000', '#000', '#fff', '#fff', '#fff']);
});

test.each([
  [undefined, 5],
  [null, 5],
  ['3', 3],
])('a rating with the highest score %j has %i steps', (max, steps) => {
  const page = document.createElement('div');
  createApp(RatingBar, { max }).mount(page);
  expect(page.querySelectorAll('.rating-step')).toHaveLength(steps);
});
