import { expect, test, vi } from 'vitest';
import { RequestFailure } from './backOffice';
import { useLoad } from './loads';

test.each([
  ['a request that brought nothing', () => new RequestFailure('reply', 200), 0],
  ['a fault in the code', () => new TypeError('rows is not iterable'), 1],
])('%s ends the load, and only a fault is reported', async (_, failure, reports) => {
  const report = vi.spyOn(globalThis, 'reportError').mockImplementation(() => {});
  const load = useLoad(
    () => ({}),
    () => Promise.reject(failure()),
  );
  await vi.waitFor(() => expect(load.state.value).toBe('failed'));
  expect(report).toHaveBeenCalledTimes(reports);
  report.mockRestore();
});
