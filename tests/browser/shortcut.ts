import { watch } from 'vue';
import { AppRoot } from '@/AppRoot';
import { post } from '@/core/office/backOffice';
import { showLanguage } from '@/core/session/language';
import { current, goto } from '@/core/screens/navigation';
import type { SessionReply } from '@/core/values/outcome';
import { isLoading, isSplashShown } from '@/core/screens/overlays';
import { isState } from '@/core/screens/states';
import { GetClientDetailPath } from '@/core/session/registration';
import { getSecurityDetailPath } from '@/core/session/session';
import { takeSessionCookies } from '@/core/session/sessionCookies';

/** For the stopwatch, which starts with a navigation. */
export { guardNavigation } from '@/core/screens/navigation';

/** Takes the running app straight to a screen, with its own operations. Loaded beside it, never by it. */
export interface Shortcut {
  /** The environment to register; without one the app stays as it is. */
  environment?: string;
  lang?: string;
  user?: string;
  password?: string;
  state?: string;
  params?: Record<string, unknown>;
}

function until(isReached: () => unknown): Promise<void> {
  return new Promise(resolve => {
    const stop = watch(isReached, reached => reached && (resolve(), queueMicrotask(() => stop())), { immediate: true });
  });
}

export async function take({ environment, lang, user, password, state, params }: Shortcut): Promise<void> {
  await until(() => current.value && !isSplashShown.value);
  if (lang) await showLanguage(lang);
  if (environment && !(await GetClientDetailPath({ EnvironmentURL: environment, UserID: '', firstRegister: true }))) {
    throw new Error('The app could not be registered');
  }
  if (user) {
    const { data } = await post<SessionReply<{ fssid: string; Cookie: string; mfa_is_2factor?: boolean }>>(
      'K5/welcome.aspx',
      {
        cmd: 'Login',
        user,
        pass: password,
        mode: 'MB',
      },
    );
    if (data?.cmd !== 'nav' && data?.cmd !== 'fcp') throw new Error(`${user} could not sign in: ${data?.msg}`);
    AppRoot.fssid = data.fssid;
    await takeSessionCookies(data.Cookie);
    // Who has a gate before him learns nothing of himself yet.
    if (data.cmd === 'nav' && !data.mfa_is_2factor) await getSecurityDetailPath(true);
  }
  if (state && !(isState(state) && (await goto(state, params && { params }))))
    throw new Error(`The app did not open ${state}`);
  await until(() => !isSplashShown.value && !isLoading.value);
}
