import { showCommandFailure } from '../screens/commandFailure';
import { isRefused, type SessionReply } from '../values/outcome';

/**
 * What the back office has made of a change of role or language. If it has not taken it, the user has been told that it
 * `failed`; only a clear refusal leaves all as it was.
 */
export async function changeSetting(
  request: Promise<SessionReply>,
  failed: string,
): Promise<'taken' | 'refused' | 'unknown'> {
  try {
    const data = (await request)?.data;
    if (data && !isRefused(data)) return 'taken';
    await showCommandFailure(null, { what: data?.msg || failed });
    return data ? 'refused' : 'unknown';
  } catch (failure) {
    await showCommandFailure(failure, { what: failed });
    return 'unknown';
  }
}
