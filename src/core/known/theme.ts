import { AppRoot } from '@/AppRoot';
import { platform } from '@/device/platform';
import './company';

/** The companies that have the customer edition's colours in the common app. */
const customerCodes: string[] = (import.meta.env.VITE_CUSTOMER_THEME_CODES ?? '')
  .split(',')
  .filter((code: string) => code);

export function hasCustomerTheme(): boolean {
  return customerCodes.includes(AppRoot.CompanyCode);
}

/** The classes of the page's body, on which the style sheets key the themes. */
export function themeClasses(): string[] {
  const system = platform() === 'ios' ? 'ios' : 'android';
  const { theme = '', application = '' } = AppRoot.AppConfig ?? {};
  const names = [
    'k5',
    `platform-css-${system}`,
    theme,
    application,
    AppRoot.CompanyCode,
    hasCustomerTheme() ? 'Veltro' : '',
  ];
  return names.flatMap(name => name.split(/\s+/)).filter(name => name);
}
