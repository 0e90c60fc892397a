import { AppRoot, addState } from '@/AppRoot';
import { postTo } from '../office/backOffice';
import { environmentUrl } from '../known/company';
import { deployment } from '../known/deployment';
import { fnSQLExecute } from '../known/settings';

interface BackgroundLogin {
  /** A style background value that holds the picture. */
  bgImage: string;
  /** The back office's modification date, as it sent it. */
  lastModify: string;
  /** Chosen by the hidden background code: it stays when the company has no picture. */
  isPersonalize: boolean;
}

declare module '@/core/known/settings' {
  interface SettingRows {
    BackgroundLogin: BackgroundLogin;
  }
}

declare module '@/AppRoot' {
  interface AppRootState {
    /** The picture behind the sign-in screen. */
    BackgroundLogin: BackgroundLogin | null;
  }
}

addState({ BackgroundLogin: null });

/** Fetches the company's background or, when the hidden code stands in place of a user id, one of the maker's. */
export async function fnUpdateBGLogin(userID = ''): Promise<void> {
  const office = environmentUrl();
  const isPersonalize = userID !== '' && userID === deployment.backgroundCode;
  const handler = `${isPersonalize ? deployment.backgroundSource : office}K5/sysHandler/MobileUtility.ashx`;
  const reply = await postTo<{ base64?: string; lastModify?: string } | null>(
    handler,
    { Mode: 'GetBackgroundLogin' },
    // The company's record, which names the picture, has brought the cookie. Nobody is kept out by some megabytes.
    { session: 'keeps' },
  ).catch(() => null);
  // A large picture on a slow line may outlast the registration that it belongs to.
  if (!reply || environmentUrl() !== office) return;
  if (!reply.base64) return fnDeleteBGLogin();
  const background = {
    bgImage: `url(data:image/png;base64,${reply.base64})`,
    lastModify: reply.lastModify ?? '',
    isPersonalize,
  };
  AppRoot.BackgroundLogin = background;
  await fnSQLExecute.set('BackgroundLogin', background).catch(() => undefined);
}

/** Forgets the company's background; one that the user chose stays. */
export async function fnDeleteBGLogin(): Promise<void> {
  if (AppRoot.BackgroundLogin?.isPersonalize) return;
  AppRoot.BackgroundLogin = null;
  await fnSQLExecute.del('BackgroundLogin').catch(() => undefined);
}
