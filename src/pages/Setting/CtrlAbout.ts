/*
 * Turns version and build into one label, and opens the privacy policy in the app's own page
 * viewer at an address resolved against the current page.
 */
import { computed } from 'vue';
import { AppRoot } from '@/AppRoot';
import { deployment } from '@/core/known/deployment';
import { goto } from '@/core/screens/navigation';
import { resourceText } from '@/texts';

/** An address below the maker's public pages. */
export const publicPage = (path: string) => new URL(deployment.publicPortal + path, location.href).href;

export function CtrlAbout() {
  const version = computed(() => {
    const { VersionPublish, BuildNumber } = AppRoot;
    // '5.1a' with build 12 becomes '5.1A (12)'; with an empty version the build is not shown
    // either.
    return VersionPublish && (BuildNumber ? `${VersionPublish} (${BuildNumber})` : VersionPublish).toUpperCase();
  });

  function gotoPrivacyPolicy(): Promise<boolean> {
    const url = publicPage('ApplicationPrivacyPolicy.html');
    return goto('goTabMenu.pageViewer', { params: { title: resourceText('PrivacyPolicy'), url } });
  }

  return { version, gotoPrivacyPolicy };
}
