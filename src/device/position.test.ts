/*
 * Drives currentPosition through a mocked geolocation plugin, with the page posing as an Android
 * phone. One test covers the time limit, the other how the permissions found decide whether the
 * exact position is asked for.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { currentPosition } from './position';

const plugin = vi.hoisted(() => ({
  checkPermissions: vi.fn(),
  getCurrentPosition: vi.fn(async (_: object) => ({
    coords: { latitude: 1, longitude: 2, accuracy: 3 },
    timestamp: 4,
  })),
}));
vi.mock('@capacitor/geolocation', () => ({ Geolocation: plugin }));

test('a phone that never answers is not waited for without end', async () => {
  vi.stubGlobal('androidBridge', {});
  vi.useFakeTimers();
  onTestFinished(() => void (vi.unstubAllGlobals(), vi.useRealTimers()));
  plugin.checkPermissions.mockResolvedValue({});
  // For one call only; the test below gets the plugin's normal answer again.
  plugin.getCurrentPosition.mockReturnValueOnce(new Promise(() => undefined));
  // Expects the rejection before the clock moves, so that it is already handled when the timer
  // fires.
  const position = expect(currentPosition({ timeout: 30_000 })).rejects.toThrow('No answer');
  // The limit is the given timeout plus 5 s: 30,000 + 5,000 ms.
  await vi.advanceTimersByTimeAsync(35_000);
  await position;
});

test.each([
  { location: 'granted', coarseLocation: 'granted', isExact: true },
  // The phone may still offer the exact one.
  { location: 'prompt-with-rationale', coarseLocation: 'granted', isExact: true },
  { location: 'denied', coarseLocation: 'granted', isExact: false },
])('with $location for the exact position, it is asked for: $isExact', async ({ isExact, ...permissions }) => {
  vi.stubGlobal('androidBridge', {});
  onTestFinished(() => void vi.unstubAllGlobals());
  plugin.checkPermissions.mockResolvedValue(permissions);
  expect(await currentPosition()).toMatchObject({ latitude: 1, longitude: 2 });
  expect(plugin.getCurrentPosition.mock.lastCall![0]).toMatchObject({ enableHighAccuracy: isExact });
});
