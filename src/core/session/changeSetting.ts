import { showCommandFailure } from '../screens/commandFailure';
import { isRefused, type SessionReply } from '../values/outcome';

/** Whether the back office has taken a change of role or language. If not, the user has been told that it `failed`. */
export async function changeSetting(request: Promise<SessionReply>, failed: string): Promise<boolean> {
  try {
    const data = (await request)?.data;
    if (data && !isRefused(data)) return true;
    await showCommandFailure(null, { what: data?.msg || failed });
  } catch (failure) {
    await showCommandFailure(failure, { what: failed });
  }
  return false;
}
