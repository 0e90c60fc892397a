import { expect, test, vi } from 'vitest';
import { startSimulatedPhone } from '@/device/simulatedPhone';
import { connectOffice } from '../../../tests/unit/office';
import { post } from './backOffice';

startSimulatedPhone('android');

test('on a phone a sign-in also waits for a request that was called off, whose reply still brings a cookie', async () => {
  const office = await connectOffice();
  const order: string[] = [];
  let answer: (() => void) | undefined;
  office.answer('Slow.ashx', async () => {
    await new Promise<void>(resolve => (answer = resolve));
    return { place: order.push('late reply') };
  });
  office.answer('K5/welcome.aspx', () => ({ place: order.push('sign-in') }));

  const leaving = new AbortController();
  const slow = post('Slow.ashx', {}, { signal: leaving.signal });
  await vi.waitUntil(() => answer);
  leaving.abort();
  await expect(slow).rejects.toMatchObject({ kind: 'aborted' });

  const signIn = post('K5/welcome.aspx', {}, { session: 'opens' });
  // Time enough for a sign-in that does not wait.
  await new Promise(resolve => setTimeout(resolve, 100));
  answer!();
  await signIn;
  expect(order).toEqual(['late reply', 'sign-in']);
});
