import { expect, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { connectOffice } from '../../../tests/unit/office';
import { said, stateShown } from '../../../tests/unit/screens';
import { goto } from '../screens/navigation';
import { followOtherTabs, tellOtherTabs } from './otherTabs';

/** What the other tabs of the browser hear when this user signs in. */
async function signInBeside(user: string): Promise<StorageEvent> {
  await connectOffice({ signedInAs: user });
  tellOtherTabs();
  return new StorageEvent('storage', { key: 'lastSignIn', newValue: localStorage.getItem('lastSignIn') });
}

test('a tab gives way to whoever signs in beside it, also where the session keeps its id, but not to its own user', async () => {
  const [own, others] = [await signInBeside('employee'), await signInBeside('manager')];
  await connectOffice({ signedInAs: 'employee' });
  await goto('goTabMenu.goHome');
  followOtherTabs();
  dispatchEvent(own);
  await new Promise(resolve => setTimeout(resolve, 50));
  expect([stateShown(), AppRoot.UserID]).toEqual(['goTabMenu.goHome', 'employee']);
  dispatchEvent(others);
  await vi.waitFor(() => expect(said()).toEqual([expect.stringMatching(/Somebody else/)]));
  expect(stateShown()).toBe('goLogin');
});
