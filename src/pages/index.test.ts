/*
 * Asks loaderOf for the page of every state, since a name that differs from its file only in case
 * finds no loader.
 */
import { expect, test } from 'vitest';
import { states } from '@/core/screens/states';
import { loaderOf } from '.';

test('no page of the state table is missed for the case of its name', async () => {
  // The second argument of expect names the page when the check fails.
  for (const { page } of states.values()) expect(await loaderOf(page), page).toBeTypeOf('function');
});
