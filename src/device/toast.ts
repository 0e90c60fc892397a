import { isPhone } from './platform';

/** A short notice of the phone itself, which outlives the page. False where there is none to show it. */
export async function showToast(text: string): Promise<boolean> {
  if (!isPhone()) return false;
  const { Toast } = await import('@capacitor/toast');
  await Toast.show({ text, duration: 'short', position: 'bottom' });
  return true;
}
