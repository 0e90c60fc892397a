import { expect, test, vi } from 'vitest';
import { onReturn } from './returns';

test('at a desk, who was away from the tab for half a minute has come back', () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const visibility = vi.spyOn(document, 'visibilityState', 'get');
  const run = vi.fn();
  const stop = onReturn(run);
  function leaveFor(seconds: number): number {
    for (const state of ['hidden', 'visible'] as const) {
      visibility.mockReturnValue(state);
      document.dispatchEvent(new Event('visibilitychange'));
      if (state === 'hidden') vi.setSystemTime(Date.now() + seconds * 1000);
    }
    return run.mock.calls.length;
  }
  expect([leaveFor(29), leaveFor(30), leaveFor(1), leaveFor(3600)]).toEqual([0, 1, 1, 2]);
  stop();
  expect(leaveFor(3600)).toBe(2);
  vi.useRealTimers();
});
