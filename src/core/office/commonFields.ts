import { AppRoot } from '@/AppRoot';

/** What many handlers take as `Date`: the milliseconds of this second, which only keep a reply out of caches. */
export const millisecondsNow = () => String(new Date().getMilliseconds());

/** A path with the app's version, for the handlers that answer by it. */
export const withAppVersion = (path: string) =>
  `${path}${path.includes('?') ? '&' : '?'}AppVersion=${encodeURIComponent(AppRoot.VersionPublish)}`;
