import { AppRoot } from '@/AppRoot';
import { post } from '@/core/office/backOffice';
import { gotoPreviousScreen, isAt } from '@/core/screens/navigation';
import { textOf, type Sent } from '@/core/values/replies';
import { integrationAddress } from '@/shell/menus';
import { usePageScreen } from '@/shell/pageWindow/pageScreen';

const menuCode = 'HRM0000070';

/** The page for new colleagues. Where it is, only the back office knows. */
export function CtrlOnboarding() {
  return usePageScreen(AppRoot.hashAllMenuAccess[menuCode]?.abbreviate ?? '', async () => {
    const reply = await post<Sent<{ Data: { URL: string } }>>('Handler/GetMenuURL.ashx?IsMobile=1', {
      MenuCode: menuCode,
    });
    const page = textOf(reply?.Data?.URL);
    // A company without such a page; a lost line, though, is worth another try.
    if (!page && isAt('goTabMenu.onboarding')) await gotoPreviousScreen();
    return page && integrationAddress(page);
  });
}
