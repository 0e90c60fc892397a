import { AppRoot } from '@/AppRoot';
import { parseDate } from '@/core/values/dates';
import { fnDeleteBGLogin, fnUpdateBGLogin } from '@/core/session/signInBackground';

/** Keeps the picture behind the sign-in screen as the company wants it. */
export async function fnCheckBackgroundLogin(): Promise<void> {
  const wanted = AppRoot.ClientDetail?.MobileBackgroundLogin;
  const known = AppRoot.BackgroundLogin;
  if (!wanted?.IsBackgroundLogin) return fnDeleteBGLogin();
  const [kept, offered] = [known?.lastModify, wanted.BackgroundLastModify].map(date => parseDate(date));
  if (!known || (kept && offered && kept < offered)) await fnUpdateBGLogin();
}

/** Also a picture that was fetched by the hidden code, which outlives the company's changes. */
export async function clearBackground(): Promise<void> {
  if (AppRoot.BackgroundLogin) AppRoot.BackgroundLogin.isPersonalize = false;
  await fnDeleteBGLogin();
}
