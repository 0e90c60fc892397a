import { AppRoot, addState } from '@/AppRoot';
import { post, type Fields } from '../office/backOffice';
import { askCookieValue } from './sessionCookies';
import { flagOf, type Sent } from '../values/replies';

declare module '@/AppRoot' {
  interface AppRootState {
    /** The company hands out documents without a password on them. */
    isNotEncrypt: boolean;
    /** Connected systems take the session from a form post, not from their address. */
    isIframeWithForm: boolean;
  }
}

addState({ isNotEncrypt: false, isIframeWithForm: false });

/** What the back office does not say counts as not set. */
async function refresh(name: 'isNotEncrypt' | 'isIframeWithForm', path: string, fields?: Fields): Promise<void> {
  const reply = await post<Sent<Record<typeof name, boolean>>>(path, fields, { aside: true }).catch(() => null);
  AppRoot[name] = flagOf(reply?.[name]);
}

/** Renews what other screens need to know of the session. Nobody waits for it, and each part may fail alone. */
export function refreshSessionSettings(): void {
  void refresh('isNotEncrypt', 'Handler/GetDownloadFileConfig.ashx');
  void refresh('isIframeWithForm', 'Integration/Initial.aspx', { isIframeWithForm: true });
  void askCookieValue();
}
