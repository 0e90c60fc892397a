/*
 * Checks the picture once with a kept date equal to the company's and once with an older one,
 * counting the requests sent.
 */
import { expect, test } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { connectOffice } from '../../../tests/unit/office';
import { fnCheckBackgroundLogin } from './background';

test('the picture behind the sign-in screen is fetched again only once the company has a newer one', async () => {
  const office = await connectOffice();
  const newest = AppRoot.ClientDetail!.MobileBackgroundLogin!.BackgroundLastModify!;
  const keep = (lastModify: string) => (AppRoot.BackgroundLogin = { bgImage: '', lastModify, isPersonalize: false });
  const fetched = () => office.sent('K5/sysHandler/MobileUtility.ashx').length;
  keep(newest);
  await fnCheckBackgroundLogin();
  expect(fetched()).toBe(0);
  // The count runs on from the first check, so 1 means that only this older date led to a request.
  keep('2024-05-31T09:00:00');
  await fnCheckBackgroundLogin();
  expect(fetched()).toBe(1);
});
