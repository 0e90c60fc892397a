import { expect, onTestFinished, test } from 'vitest';
import { startSimulatedPhone, type PhoneKind } from './simulatedPhone';
import { plainStatusBar } from './statusBar';

test.each<PhoneKind>(['android', 'ios'])('the bar above the page gets its colour on %s', async kind => {
  onTestFinished(() => {
    for (const name of ['androidBridge', 'webkit', 'simulatedPhone']) Reflect.deleteProperty(window, name);
  });
  const phone = startSimulatedPhone(kind)!;
  await plainStatusBar();
  expect(phone.log.map(({ method, options }) => [method, ...Object.values(options)])).toEqual([
    ['setBackgroundColor', '#ffffff'],
    ['setOverlaysWebView', false],
    ['setStyle', 'LIGHT'],
  ]);
});
