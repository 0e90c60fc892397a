import { AppRoot } from '@/AppRoot';
import { environmentUrl } from './company';

/** The address of the company's own logo; empty when it has none. */
export function companyLogo(): string {
  const { CustomCompanyLogo, CompanyLogoPath } = AppRoot.ClientDetail ?? {};
  if (!AppRoot.IsRegist || !CustomCompanyLogo || CompanyLogoPath == null) return '';
  return `${environmentUrl()}Handler/GetCompanyLogo.ashx?file=${encodeURIComponent(CompanyLogoPath)}`;
}
