/*
 * Checks the vertical place of a native window over a page that reaches under the status bar and
 * over one that begins below it.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { placeOver } from './place';

vi.mock('@capacitor/status-bar', () => ({ StatusBar: { getInfo: async () => ({ height: 24 }) } }));

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

test.each([
  { page: 'under the status bar', inset: '24px', innerHeight: 800, top: 0 },
  { page: 'under the status bar, over an open keyboard', inset: '24px', innerHeight: 500, top: 0 },
  { page: 'below the status bar', inset: '0px', innerHeight: 776, top: 24 },
])('a window lies where its element is on a page $page', async ({ inset, innerHeight, top }) => {
  vi.stubGlobal('screen', { height: 800 });
  vi.stubGlobal('innerHeight', innerHeight);
  vi.spyOn(window, 'getComputedStyle').mockReturnValue({ paddingTop: inset } as CSSStyleDeclaration);
  // An element outside the document has offsets of 0, so y is 800 - 776 = 24.
  expect(await placeOver(document.createElement('div'))).toMatchObject({ y: top });
});
