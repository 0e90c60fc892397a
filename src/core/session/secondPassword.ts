import { onScopeDispose } from 'vue';
import { AppRoot } from '@/AppRoot';
import { environmentUrl } from '../known/company';
import '../known/user';
import { isPinned, post, type Fields } from '../office/backOffice';

/** How long the next session waits for the end of the last one. */
const patience = 2000;

let ending: Promise<unknown> = Promise.resolve();

/** Resolves once the back office has heard that the last session is over, or takes too long to answer. */
export const sessionEnded = () => ending;

/** Lets the next session wait for a request that ends the last one: that could arrive late, and end the next. */
export function holdNextSession(request: Promise<unknown>): void {
  const tired = new Promise(resolve => setTimeout(resolve, patience));
  ending = Promise.all([ending, Promise.race([request.catch(() => undefined), tired])]);
}

/**
 * Ends the second password's session at the back office when the screen is left. With `ownsKey` that happens only while
 * the app holds a key, which is then forgotten.
 */
export function endSessionOnLeaving(path: string, fields: Fields, { ownsKey = false } = {}): void {
  // The post leaves under the next screen, but belongs to this one.
  const pinned = isPinned(environmentUrl() + path);

  async function clearSessionPass2(): Promise<void> {
    const key = AppRoot.Passkey;
    if (!AppRoot.IsAuthen || (ownsKey && !key)) return;
    await post(path, fields, { raw: true, aside: true, pinned });
    // The gate may have been passed again meanwhile.
    if (ownsKey && AppRoot.Passkey === key) AppRoot.Passkey = '';
  }

  onScopeDispose(() => holdNextSession(clearSessionPass2()));
}
