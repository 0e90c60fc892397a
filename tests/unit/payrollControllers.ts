import { AppRoot } from '@/AppRoot';
import { post } from '@/core/office/backOffice';

/** Gives the app the key of the second password. */
export async function passGate(): Promise<void> {
  const reply = await post<{ Passkey: string }>('SECUR/Authenticate.aspx', { mode: 'submit', PWD2: '123456' });
  AppRoot.Passkey = reply.Passkey;
}
