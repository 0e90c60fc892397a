/*
 * Checks that a base64 picture gets a blob address once and is then answered from memory.
 */
import { expect, test, vi } from 'vitest';
import { withShortAddress } from './picture';

const data = `data:image/png;base64,${btoa('picture')}`;

// The quoted form is another string, so the second row misses what the first left remembered and
// needs its own createObjectURL.
test.each([`url(${data})`, `url("${data}")`])('%s gets a short address', async picture => {
  const create = vi.spyOn(URL, 'createObjectURL').mockReturnValue('blob:short');
  expect(withShortAddress(picture)).toBe('url(blob:short)');
  expect(await (create.mock.lastCall![0] as Blob).text()).toBe('picture');
  expect(withShortAddress(picture)).toBe('url(blob:short)');
  expect(create).toHaveBeenCalledOnce();
  create.mockRestore();
});

test('any other style value stays as it is', () => {
  expect(withShortAddress('linear-gradient(red, blue)')).toBe('linear-gradient(red, blue)');
});
