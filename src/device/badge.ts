import { hasPlugin } from './plugins';

export function hasBadge(): boolean {
  return hasPlugin('Badge');
}

export async function readBadge(): Promise<number> {
  if (!hasBadge()) return 0;
  const { Badge } = await import('@capawesome/capacitor-badge');
  return (await Badge.get()).count;
}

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
