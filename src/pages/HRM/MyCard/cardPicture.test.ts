/*
 * Checks the function that `pictureOf` hands to the picture library for fetching images. The
 * library and the native client are mocked, so the test calls that function itself and looks at
 * what it returns.
 */
import { domToBlob, type Options } from 'modern-screenshot';
import { expect, test, vi } from 'vitest';
import { send } from '@/device/http';
import { connectOffice, officeAddress } from '../../../../tests/unit/office';
import { pictureOf } from './cardPicture';

vi.mock('modern-screenshot', () => ({ domToBlob: vi.fn() }));
// The rest of the module stays real; only `send` is replaced.
vi.mock('@/device/http', async original => ({ ...(await original<object>()), send: vi.fn() }));
vi.mock('@/device/platform', async original => ({ ...(await original<object>()), isPhone: () => true }));

test('on a phone the logo of a saved card comes by the native client, and nothing else does', async () => {
  await connectOffice();
  await pictureOf(document.body);
  // The options are the second argument of the first `domToBlob` call.
  const fetchFn = (vi.mocked(domToBlob).mock.calls[0] as unknown[] as [Node, Options])[1].fetchFn!;
  const url = `${officeAddress}Handler/CompInfoImageHandler.ashx`;
  vi.mocked(send).mockResolvedValueOnce({ status: 200, url, headers: { 'content-type': 'image/gif' }, text: 'R0\nlG' });
  expect(await fetchFn(url)).toBe('data:image/gif;base64,R0lG');
  vi.mocked(send).mockRejectedValueOnce(new Error('No line'));
  // The first false comes from the failed request. The second address belongs to the page itself
  // and is refused before `send`, which is why two calls are counted and not three.
  expect([await fetchFn(url), await fetchFn(`${location.origin}/assets/thai.woff2`)]).toEqual([false, false]);
  expect(send).toHaveBeenCalledTimes(2);
});
