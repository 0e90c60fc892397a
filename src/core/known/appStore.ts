import { AppRoot } from '@/AppRoot';
import { openSecureStore, type SecureStore } from '@/device/secureStore';

/** The phone's key store for this edition of the app. Rejects where there is none. */
export function openAppStore(): Promise<SecureStore> {
  return openSecureStore(AppRoot.AppConfig?.application || 'Plenara');
}
