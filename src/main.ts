import { createApp } from 'vue';
import { onMenuHierarchy } from '@/core/session/session';
import { startApp } from '@/core/start/startUp';
import { supplyInert, supplyThrowIfAborted } from '@/device/olderPhones';
import App from './App.vue';

supplyInert();
supplyThrowIfAborted();

/** Development builds can run as a phone, and show all controls on one page. */
if (__SIMULATED_PHONE__) {
  const { startSimulatedPhone } = await import('@/device/simulatedPhone');
  startSimulatedPhone();
}

/** A style sheet that a broken line kept away is asked for again; scripts and pictures come with their next use. */
function followStyleSheets({ target }: Event): void {
  if (target instanceof HTMLLinkElement && target.rel === 'stylesheet')
    setTimeout(() => target.replaceWith(target.cloneNode()), 1000);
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
  // The menus are not needed before somebody has signed in.
  onMenuHierarchy(async reply => (await import('@/shell/menus')).storeMenuHierarchy(reply));
  createApp(App).mount('#app');
  void startApp();
}
