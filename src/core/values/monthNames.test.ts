/*
 * Checks that the names are looked up at call time, in whichever language is current.
 */
import { afterEach, expect, test } from 'vitest';
import { switchTable } from '@/texts';
import { _DAY_NAMES_SHORT, _H_MONTH_NAMES, _MONTH_NAMES, _MONTH_SHORT_NAMES } from './monthNames';

// The language is state that tests share, so each one hands it back as English.
afterEach(() => switchTable('en-US'));

test('the names follow the language', async () => {
  expect(_H_MONTH_NAMES()).toMatchObject({ '01': 'January', '10': 'October', '12': 'December' });
  expect(_MONTH_SHORT_NAMES()[4]).toBe('May');
  expect(_DAY_NAMES_SHORT()[0]).toBe('Sun');
  await switchTable('th-TH');
  expect(_MONTH_NAMES()[0]).toBe('มกราคม');
});
