/*
 * Runs the status bar functions against a simulated phone and reads from its log which plugin
 * calls arrived, and with what options.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { startSimulatedPhone, type PhoneKind } from './simulatedPhone';
import { overlayStatusBar, plainStatusBar } from './statusBar';

function startPhone(kind: PhoneKind) {
  // The phone leaves its marks on the window, so they go after each test, lest the next one start
  // with them.
  onTestFinished(() => {
    for (const name of ['androidBridge', 'webkit', 'simulatedPhone']) Reflect.deleteProperty(window, name);
  });
  return startSimulatedPhone(kind)!;
}

// `24px` counts as under the bar and gives `DARK`, `0px` gives `LIGHT`; on an iPhone the platform
// alone settles it.
test.each<[PhoneKind, inset: string, style: string]>([
  ['android', '24px', 'DARK'],
  ['android', '0px', 'LIGHT'],
  ['ios', '0px', 'DARK'],
])('on %s, over a page that begins %s below the edge, the bar is for a %s ground', async (kind, inset, style) => {
  const phone = startPhone(kind);
  const measured = vi.spyOn(window, 'getComputedStyle').mockReturnValue({ paddingTop: inset } as CSSStyleDeclaration);
  onTestFinished(() => measured.mockRestore());
  await overlayStatusBar();
  expect(phone.log.at(-1)).toMatchObject({ method: 'setStyle', options: { style } });
});

test.each<PhoneKind>(['android', 'ios'])('the bar above the page gets its colour on %s', async kind => {
  const phone = startPhone(kind);
  await plainStatusBar();
  // Compares the whole log, so an extra call fails as well as a changed order.
  expect(phone.log.map(({ method, options }) => [method, ...Object.values(options)])).toEqual([
    ['setBackgroundColor', '#ffffff'],
    ['setOverlaysWebView', false],
    ['setStyle', 'LIGHT'],
  ]);
});
