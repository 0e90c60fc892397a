/*
 * Sets or clears the app's badge through a plugin that is loaded on use, and does nothing where
 * `hasPlugin` denies it.
 */
import { hasPlugin } from './plugins';

const hasBadge = () => hasPlugin('Badge');

export async function setBadge(count: number): Promise<void> {
  if (!hasBadge()) return;
  const { Badge } = await import('@capawesome/capacitor-badge');
  await Badge.set({ count });
}

export async function clearBadge(): Promise<void> {
  if (!hasBadge()) return;
  const { Badge } = await import('@capawesome/capacitor-badge');
  await Badge.clear();
}
