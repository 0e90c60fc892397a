import { ref } from 'vue';
import { onUserReset } from '@/AppRoot';

/** The more menu stands open above the screen; whatever else lies over the screen gives way to it. */
export const isMoreMenuOpen = ref(false);

export function callMoreMenu(): void {
  isMoreMenuOpen.value = !isMoreMenuOpen.value;
}

onUserReset(() => (isMoreMenuOpen.value = false));
