import { expect, test } from 'vitest';
import { states } from '@/core/screens/states';
import { loaderOf } from '.';

test('no page of the state table is missed for the case of its name', () => {
  expect([...states.values()].map(({ page }) => page).filter(page => !loaderOf(page))).toEqual([]);
});
