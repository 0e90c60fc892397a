import { AppRoot } from '@/AppRoot';
import { textOf } from '@/core/values/replies';
import { fnDeleteBGLogin, fnUpdateBGLogin } from '@/core/session/signInBackground';

/** Keeps the picture behind the sign-in screen as the company wants it. */
export async function fnCheckBackgroundLogin(): Promise<void> {
  const wanted = AppRoot.ClientDetail?.MobileBackgroundLogin;
  const known = AppRoot.BackgroundLogin;
  if (!wanted?.IsBackgroundLogin) return fnDeleteBGLogin();
  if (!known) return fnUpdateBGLogin();
  // Reading dates would weigh on the first screen. Without a line, the picture stays as it is.
  const dates = await import('@/core/values/dates').catch(() => null);
  const [kept, offered] = [known.lastModify, wanted.BackgroundLastModify].map(date => dates?.parseTime(textOf(date)));
  if (kept && offered && kept < offered) await fnUpdateBGLogin();
}

/** Also a picture that was fetched by the hidden code, which stays when the company has none. */
export async function clearBackground(): Promise<void> {
  if (AppRoot.BackgroundLogin) AppRoot.BackgroundLogin.isPersonalize = false;
  await fnDeleteBGLogin();
}
