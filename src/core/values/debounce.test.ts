/*
 * Checks on a fake clock that a burst of calls under one group name ends in a single run.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { XCall, XClear } from './debounce';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('the lowest slot runs, once, after the last call of its group', () => {
  const runs: string[] = [];
  XCall('getData', 2, () => runs.push('second slot'));
  vi.advanceTimersByTime(150);
  XCall('getData', 1, () => runs.push('replaced'));
  XCall('getData', 1, () => runs.push('first slot'));
  XCall('getParams', 1, () => runs.push('other group'), 400);
  // The calls at 150 ms restarted the 200 ms wait, so getData is due at 350 ms and this stops at
  // 349.
  vi.advanceTimersByTime(199);
  expect(runs).toEqual([]);
  vi.advanceTimersByTime(1);
  expect(runs).toEqual(['first slot']);
  vi.runAllTimers();
  expect(runs).toEqual(['first slot', 'other group']);
});

test('a cleared group runs nothing, and its next call starts afresh', () => {
  const runs: string[] = [];
  XCall('getData', 1, () => runs.push('cleared'));
  XClear('getData');
  // A slot 1 left pending would win over this slot 2, so its run shows that the whole group was
  // dropped.
  XCall('getData', 2, () => runs.push('fresh'));
  vi.runAllTimers();
  expect(runs).toEqual(['fresh']);
});
