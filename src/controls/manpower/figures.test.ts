import { expect, test } from 'vitest';
import { getDashboardColor } from './figures';

const parameters = {
  VARNORMAL: '#00ff00',
  VAROVER: 'FF0000',
  VARUNDER: '#0000Ff',
  VAROVERCRITICAL: '0.5',
  VARUNDERCRITICAL: '0.25',
};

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
