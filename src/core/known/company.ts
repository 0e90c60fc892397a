import { AppRoot, addState } from '@/AppRoot';
import { readAddress } from '@/device/addresses';
import type { CompanyLanguage } from '@/texts';

/** The company record of the back office, as `setClientDetail` has read it. */
export interface ClientDetail {
  ClientCode: string;
  Languages?: CompanyLanguage[];
  LocalLanguageKey?: string;
  LocalLanguage?: string;
  /** What a new user is to read, until he chooses. */
  InitLanguage?: string;
  IsSSO?: boolean;
  SSOURL?: string;
  AutoSSOLogin?: boolean;
  isDeepLinkEnable?: boolean;
  /** The second-password gate uses single sign-on. */
  IsPinSSO?: boolean;
  AllowPin?: boolean;
  PasscodePolicy?: { Allow_Passcode: boolean; PasscodeLength: number };
  MobileBackgroundLogin?: { IsBackgroundLogin: boolean; BackgroundLastModify: string };
  CompanyLogoPath?: string | null;
  CustomCompanyLogo?: boolean;
  IsServerTrustMode?: boolean;
  /** No session id in addresses. */
  PenTestSecurity?: boolean;
  GetImgBase64?: boolean;
  BiometricAuth?: boolean;
  IsNewFamilyPage?: boolean;
  ManpowerWidget?: string;
  IsOfflineTimeclockOnMaintenance?: boolean;
}

/** "appConfig.json", packaged with each edition of the app. */
interface AppConfig {
  application: string;
  companyAccess: string;
  theme: string;
  marketplaceAndroid: string;
  marketplaceIOS: string;
}

declare module '@/AppRoot' {
  interface AppRootState {
    AppConfig: AppConfig | null;
    /** The installed version of the app. */
    VersionPublish: string;
    BuildNumber: string;
    /** The registered back-office address as it was registered; `environmentUrl()` reads it. */
    EnvironmentURL: string;
    /** This phone is bound to a company's back office. */
    readonly IsRegist: boolean;
    ClientDetail: ClientDetail | null;
    readonly CompanyCode: string;
  }
}

addState({
  AppConfig: null,
  VersionPublish: '',
  BuildNumber: '',
  EnvironmentURL: '',
  get IsRegist() {
    return AppRoot.EnvironmentURL !== '';
  },
  ClientDetail: null,
  get CompanyCode() {
    return AppRoot.ClientDetail?.ClientCode ?? '';
  },
});

export function withSlash(address: string): string {
  return !address || address.endsWith('/') ? address : `${address}/`;
}

/** The back office's base address, always ending in "/"; empty while none is registered. */
export function environmentUrl(): string {
  return withSlash(AppRoot.EnvironmentURL);
}

const environmentAddress = () => (AppRoot.IsRegist ? readAddress(environmentUrl(), location.href) : null);

/** What an address asks of the back office, as its server reads it: the path below the environment, and the query. */
export function officePath(address: string): string {
  if (!isBackOfficeAddress(address)) return '';
  const { pathname, search } = readAddress(address, location.href)!;
  return pathname.slice(environmentAddress()!.pathname.length) + search;
}

/** Whether a page of this origin is one of the back office's own. */
export function isBackOfficeOrigin(origin: string): boolean {
  return origin === environmentAddress()?.origin;
}

/** Whether an address lies under the registered environment: only there do session id and cookies go. */
export function isBackOfficeAddress(address: string): boolean {
  const base = environmentAddress();
  const target = readAddress(address, location.href);
  if (!base || !target) return false;
  // The parser has followed every "..", but some servers read an escaped slash as one more, and go on from there.
  const staysBelow =
    target.pathname.toLowerCase().startsWith(base.pathname.toLowerCase()) && !/%2f|%5c/i.test(target.pathname);
  return target.origin === base.origin && staysBelow;
}
