/*
 * Runs `useLoad` outside a component and watches its state, the faults it reports and the answers
 * it hands to `take`.
 */
import { expect, test, vi } from 'vitest';
import { ref } from 'vue';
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

test('what a load takes is each answer with the one before, and nothing once an input has changed', async () => {
  const employee = ref('10010');
  let turn = 0;
  const taken: unknown[] = [];
  const load = useLoad(
    () => employee.value,
    async id => `${id} ${++turn}`,
    (...answers) => taken.push(answers),
  );
  await vi.waitFor(() => expect(load.state.value).toBe('ready'));
  await load.reload();
  employee.value = '10004';
  // No await is needed after the change: the watcher is synchronous, so `take` has already got
  // undefined, while the third answer is still to come.
  expect(taken).toEqual([
    ['10010 1', undefined],
    ['10010 2', '10010 1'],
    [undefined, '10010 2'],
  ]);
});
