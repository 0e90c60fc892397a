import { AppRoot } from '@/AppRoot';
import { withQuery } from '@/core/office/sessionId';
import { usePageScreen } from '@/shell/pageWindow/pageScreen';

export interface PageViewerParams extends Record<string, unknown> {
  /** "~/" stands for the back office. */
  url?: string | null;
  title?: string | null;
}

export function CtrlPageViewer(params: PageViewerParams = {}) {
  // Back brings no parameters: then the last ones hold.
  if (Object.keys(params).length > 0) AppRoot.pageViewPreviousParams = { ...params };
  const { url, title }: PageViewerParams = AppRoot.pageViewPreviousParams ?? {};
  return usePageScreen(title ?? '', () => withQuery(url ?? '', 'IsMobile=1'));
}
