import { createApp } from 'vue';
import { onMenuHierarchy } from '@/core/session/session';
import { followBuilds } from '@/core/start/newBuild';
import { startApp } from '@/core/start/startUp';
import { isPhone } from '@/device/platform';
import { supplyInert, supplyThrowIfAborted } from '@/device/olderPhones';
import App from './App.vue';
import { loadSignedIn } from './pages';

supplyInert();
supplyThrowIfAborted();

/** Development builds can run as a phone, and show all controls on one page. */
if (__SIMULATED_PHONE__) {
  const { startSimulatedPhone } = await import('@/device/simulatedPhone');
  startSimulatedPhone();
}

/**
 * A style sheet that a broken line kept away is asked for again, less and less often, for it may be gone for good.
 * Scripts and pictures come with their next use.
 */
function followStyleSheets({ target }: Event): void {
  if (!(target instanceof HTMLLinkElement) || target.rel !== 'stylesheet') return;
  const pause = Number(target.dataset.pause ?? 1000);
  target.dataset.pause = String(Math.min(pause * 2, 60_000));
  setTimeout(() => target.replaceWith(target.cloneNode()), pause);
}
document.addEventListener('error', followStyleSheets, true);

if (__SIMULATED_PHONE__ && location.hash === '#!/controls') {
  const { default: Gallery } = await import('@/controls/gallery/Gallery.vue');
  const screens = {
    forgotPin: async () => (await import('@/pages/Security/forgotPin.vue')).default,
    fieldRows: async () => (await import('@/requests/fields/FieldSamples.vue')).default,
  };
  createApp(Gallery, { screens }).mount('#app');
} else {
  // The sign-in waits for the code of the screens behind it: without that the user would see an empty page.
  onMenuHierarchy(async reply => (await loadSignedIn()).storeMenuHierarchy(reply));
  createApp(App).mount('#app');
  void startApp();
  // A phone has its files with it, so no new build can take them away.
  if (!isPhone()) followBuilds();
}
