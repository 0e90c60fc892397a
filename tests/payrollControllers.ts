import { vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { post } from '@/core/office/backOffice';
import { openDialogs } from '@/core/screens/dialogs';
import { closePopups } from '@/core/screens/popups';

export const loaded = (load: { state: { value: string } }) =>
  vi.waitUntil(() => load.state.value !== 'loading', 10_000);

/** Gives the app the key of the second password. */
export async function passGate(): Promise<void> {
  const reply = await post<{ Passkey: string }>('SECUR/Authenticate.aspx', { mode: 'submit', PWD2: '123456' });
  AppRoot.Passkey = reply.Passkey;
}

/** What the open messages say; they are closed. */
export function readMessages(): string[] {
  const lines = openDialogs.flatMap(({ content }) => (content.kind === 'message' ? content.lines : []));
  closePopups();
  return lines;
}

/** A lookup's value. */
export const picked = (Code: string, Extra1 = '') => JSON.stringify([{ Code, Desc: Code, Extra1 }]);
