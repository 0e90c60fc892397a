import { AppRoot } from '@/AppRoot';
import { openSystemBrowser } from '@/device/windows';
import { publicPage } from './CtrlAbout';

export function CtrlSetting() {
  /** The maker's guide, in the colours and with the extras of the company's edition. */
  function gotoManual(): Promise<boolean> {
    const { theme = '', companyAccess = '' } = AppRoot.AppConfig ?? {};
    return openSystemBrowser(publicPage(`?${new URLSearchParams({ theme, companycode: companyAccess })}`));
  }

  return { gotoManual };
}
