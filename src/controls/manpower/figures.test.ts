/*
 * Pins down how a variance blends two colours and how headcounts are written.
 */
import { expect, test } from 'vitest';
import { formatNumber, getDashboardColor } from './figures';

const parameters = {
  VARNORMAL: '#00ff00',
  VAROVER: 'FF0000',
  VARUNDER: '#0000Ff',
  VAROVERCRITICAL: '0.5',
  VARUNDERCRITICAL: '0.25',
};

// With 5 against 20 the critical variance is 20 * 0.5 = 10, so the weight is 0.5 and 127.5 rounds
// to 128. An actual of 0 gives full weight at once.
test.each([
  { variance: 0, actual: 0, colour: '0,255,0' },
  { variance: 5, actual: 20, colour: '128,128,0' },
  { variance: 10, actual: 20, colour: '255,0,0' },
  { variance: 20, actual: 20, colour: '255,0,0' },
  { variance: 1, actual: 0, colour: '255,0,0' },
  { variance: -1, actual: 20, colour: '0,204,51' },
  { variance: -3, actual: 0, colour: '0,0,255' },
])('a variance of $variance against $actual is rgb($colour)', ({ variance, actual, colour }) => {
  expect(getDashboardColor(variance, actual, parameters)).toBe(`rgba(${colour},1)`);
});

// Binary remainders such as -2.8e-17 would otherwise read "-0".
test('a headcount has up to three decimals, and none that says nothing', () => {
  expect([0.6, -0.4, 1 / 3, 1234.5, -2.8e-17, 0.3 - 0.1 - 0.2].map(formatNumber)).toEqual([
    '0.6',
    '-0.4',
    '0.333',
    '1,234.5',
    '0',
    '0',
  ]);
});
