import { AppRoot } from '@/AppRoot';
import type { MarkupLink } from '@/controls/text/SafeMarkup.vue';
import { fnDownloadFileURL } from '@/core/files/files';
import { takeSessionCookies } from '@/core/session/sessionCookies';
import { isPhone } from '@/device/platform';
import { openSystemBrowser } from '@/device/windows';

/** Opens what a policy refers to: a page in the phone's browser, a file in the app for its type. */
export async function openPolicyLink({ href, type, filename }: MarkupLink): Promise<void> {
  if (type.toUpperCase() !== 'DOWNLOAD') {
    await openSystemBrowser(href);
    return;
  }
  // Before the session is complete, the phone may still hold the cookies of the one before it.
  if (isPhone() && AppRoot.fssid) await takeSessionCookies(`ASP.NET_SessionId=${AppRoot.fssid};`);
  await fnDownloadFileURL(href, { FileName: filename, FileType: 'pdf' });
}
