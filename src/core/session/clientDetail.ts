import { AppRoot } from '@/AppRoot';
import { defaultFields, post, postTo } from '../office/backOffice';
import { environmentUrl, type ClientDetail } from '../known/company';
import { isRefused, type SessionReply } from '../values/outcome';
import { flagOf, listOf, numberOf, textOf, type Present } from '../values/replies';
import { setServerTrustMode } from './serverTrust';
import { fnSQLExecute } from '../known/settings';

export const companyHandler = 'K5/syshandler/MMhandler.ashx';

/** The record comes with the id of the session that asked for it. */
export type SentCompany = Present<ClientDetail & { fssid: string }>;

export const withoutSession = ({ fssid: _, ...record }: SentCompany): Present<ClientDetail> => record;

function readClientDetail(sent: Present<ClientDetail>): ClientDetail {
  const { PasscodePolicy: passcode, MobileBackgroundLogin: background } = sent;
  return {
    ...sent,
    ClientCode: textOf(sent.ClientCode),
    Languages: listOf(sent.Languages)
      .filter(({ Language }) => Language)
      .map(({ Language, DescriptionL, DescriptionI }) => ({
        Language: textOf(Language),
        DescriptionL: textOf(DescriptionL),
        DescriptionI: textOf(DescriptionI),
      })),
    LocalLanguageKey: textOf(sent.LocalLanguageKey),
    LocalLanguage: textOf(sent.LocalLanguage),
    InitLanguage: textOf(sent.InitLanguage),
    IsSSO: flagOf(sent.IsSSO),
    SSOURL: textOf(sent.SSOURL),
    AutoSSOLogin: flagOf(sent.AutoSSOLogin),
    isDeepLinkEnable: flagOf(sent.isDeepLinkEnable),
    IsPinSSO: flagOf(sent.IsPinSSO),
    AllowPin: flagOf(sent.AllowPin),
    PasscodePolicy: {
      Allow_Passcode: flagOf(passcode?.Allow_Passcode),
      PasscodeLength: numberOf(passcode?.PasscodeLength),
    },
    MobileBackgroundLogin: {
      IsBackgroundLogin: flagOf(background?.IsBackgroundLogin),
      BackgroundLastModify: textOf(background?.BackgroundLastModify),
    },
    CustomCompanyLogo: flagOf(sent.CustomCompanyLogo),
    IsServerTrustMode: flagOf(sent.IsServerTrustMode),
    PenTestSecurity: flagOf(sent.PenTestSecurity),
    GetImgBase64: flagOf(sent.GetImgBase64),
    BiometricAuth: flagOf(sent.BiometricAuth),
    IsNewFamilyPage: flagOf(sent.IsNewFamilyPage),
    ManpowerWidget: textOf(sent.ManpowerWidget),
    IsOfflineTimeclockOnMaintenance: flagOf(sent.IsOfflineTimeclockOnMaintenance),
  };
}

/** Applies a company record, fresh or stored, to the running app. */
export function setClientDetail(record: SentCompany): void {
  const company = readClientDetail(withoutSession(record));
  AppRoot.ClientDetail = company;
  AppRoot.Languages = company.Languages ?? null;
  AppRoot.LocalLanguageKey = company.LocalLanguageKey ?? '';
  void setServerTrustMode(company.IsServerTrustMode ? 'pinned' : 'default');
}

export type ClientDetailReply = SessionReply<SentCompany & Present<{ HasError: boolean }>> | null;

/** The company record of a reply, unless it reports a failure: `HasError` without a value is one as well. */
export function companyOf(reply: ClientDetailReply): SentCompany | null {
  const data = reply?.data;
  if (!data || typeof data !== 'object' || isRefused(data)) return null;
  return 'HasError' in data && !/^(false|0|n)$/i.test(textOf(data.HasError)) ? null : data;
}

/** Asks the registered back office, or the one to be registered, which has no session for us yet. */
export function askClientDetail(address?: string): Promise<ClientDetailReply> {
  const fields = { ...defaultFields(), cmd: 'GetClientDetail' };
  return address
    ? postTo(address + companyHandler, { fssid: '', BIGipServerpool_cookie: '', ...fields })
    : // Nobody needs it in order to sign in, and yet a sign-in waits for it.
      post(companyHandler, fields, { timeout: 10_000 });
}

/** Takes a fresh company record in place of the stored one. */
export async function keepClientDetail(record: SentCompany): Promise<void> {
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
