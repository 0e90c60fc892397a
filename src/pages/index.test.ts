import { existsSync } from 'node:fs';
import { expect, test } from 'vitest';
import { states } from '@/core/screens/states';
import { loaderOf } from '.';

test('every page of the state table that has a file is found', () => {
  const built = [...states.values()].map(({ page }) => page).filter(page => existsSync(`src/pages/${page}.vue`));
  expect(built).toContain('SignIn/login');
  expect(built.filter(page => !loaderOf(page))).toEqual([]);
});
