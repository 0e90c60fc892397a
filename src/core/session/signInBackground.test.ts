/*
 * Holds the picture back until the company's address has changed: fnUpdateBGLogin compares the
 * address from before its request with the current one and must drop the reply.
 */
import { expect, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { connectOffice } from '../../../tests/unit/office';
import { fnUpdateBGLogin } from './signInBackground';

test("a company's late picture does not show to the next one", async () => {
  const office = await connectOffice();
  let answer!: (reply: object) => void;
  office.answer('K5/SysHandler/MobileUtility.ashx', () => new Promise<object>(resolve => (answer = resolve)));
  const update = fnUpdateBGLogin();
  // Until the request arrives, `answer` is unset.
  await vi.waitFor(() => expect(answer).toBeTypeOf('function'));
  AppRoot.EnvironmentURL = 'http://next.test/';
  answer({ base64: 'AAAA' });
  await update;
  expect(AppRoot.BackgroundLogin).toBeNull();
});
