/*
 * Checks when the summary marks an allowance as changed, by running the same row through isChanged
 * once as entered and once as saved.
 */
import { expect, test } from 'vitest';
import { isChanged } from './allowances';

test.each([
  ['another currency for the same amount', 'E', 2000, 2000, true, true],
  ['one that is taken away', 'D', 0, null, true, true],
  ['one that is added', 'A', 900, null, true, true],
  ['another amount in a row that says it is unchanged', 'U', '2,500.00', 2000, false, true],
  ['the same amount', 'U', '2,000.00', 2000, false, false],
  ['one whose former amount did not come', 'U', 2000, null, false, false],
  ['one that came without its state, too', null, 2000, null, true, false],
])('an allowance is marked for %s', (_, SDataState, HR41_Amount, HR41_CurrentAmount, whileEntered, onceSaved) => {
  const row = { SDataState, HR41_Amount, HR41_CurrentAmount };
  // Both results are compared as a pair, so a failure shows which of the two situations went
  // wrong.
  expect([isChanged(row, false), isChanged(row, true)]).toEqual([whileEntered, onceSaved]);
});
