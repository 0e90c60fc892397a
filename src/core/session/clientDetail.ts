import { AppRoot } from '@/AppRoot';
import { defaultFields, post, postTo } from '../office/backOffice';
import { environmentUrl, type ClientDetail } from '../known/company';
import { isRefused, type SessionReply } from '../values/outcome';
import { withFlags } from '../values/replies';
import { setServerTrustMode } from './serverTrust';
import { fnSQLExecute } from '../known/settings';

export const companyHandler = 'K5/syshandler/MMhandler.ashx';

/** The record comes with the id of the session that asked for it, which is nothing to keep. */
export const withoutSession = ({ fssid: _, ...record }: ClientDetail): ClientDetail => record;

const companyFlags = [
  'IsSSO',
  'AutoSSOLogin',
  'isDeepLinkEnable',
  'IsPinSSO',
  'AllowPin',
  'CustomCompanyLogo',
  'IsServerTrustMode',
  'PenTestSecurity',
  'GetImgBase64',
  'BiometricAuth',
  'IsNewFamilyPage',
  'IsOfflineTimeclockOnMaintenance',
] as const;

/** Applies a company record to the running app. */
export function setClientDetail(record: ClientDetail): void {
  AppRoot.ClientDetail = { ...withFlags(record, companyFlags), fssid: null };
  AppRoot.Languages = record.Languages ?? null;
  AppRoot.LocalLanguageKey = record.LocalLanguageKey ?? '';
  void setServerTrustMode(AppRoot.ClientDetail.IsServerTrustMode ? 'pinned' : 'default');
}

export type ClientDetailReply = SessionReply<ClientDetail & { HasError?: boolean | null }>;

/** The company record of a reply, unless it reports a failure: `HasError` without a value is one as well. */
export function companyOf({ data }: ClientDetailReply): ClientDetail | null {
  const failed = !data || isRefused(data) || ('HasError' in data && data.HasError !== false);
  return failed ? null : data;
}

/** Asks the registered back office, or the one to be registered, which has no session for us yet. */
export function askClientDetail(address?: string): Promise<ClientDetailReply> {
  const fields = { ...defaultFields(), cmd: 'GetClientDetail' };
  return address
    ? postTo(address + companyHandler, { fssid: '', BIGipServerpool_cookie: '', ...fields })
    : post(companyHandler, fields);
}

/** Takes a fresh company record in place of the stored one. */
export async function keepClientDetail(record: ClientDetail): Promise<void> {
  setClientDetail(record);
  // Without a stored copy the next start shows the record before this one, and the sign-in screen renews it.
  await fnSQLExecute.set('ClientDetail', withoutSession(record)).catch(() => undefined);
}

/** Fetches the company record anew. After a failure of any kind the one in use stays, and the answer is false. */
export async function refreshClientDetail(): Promise<boolean> {
  const office = environmentUrl();
  const record = await askClientDetail().then(companyOf, () => null);
  // The phone may have been registered to another company meanwhile.
  if (!record || environmentUrl() !== office) return false;
  await keepClientDetail(record);
  return true;
}
