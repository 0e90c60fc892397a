import { hasPlugin } from './plugins';

/** Keeps what the screen shows out of screenshots and of the phone's list of running apps. */
export async function blockScreenshots(blocked: boolean): Promise<void> {
  if (!hasPlugin('PrivacyScreen')) return;
  const { PrivacyScreen } = await import('@capacitor/privacy-screen');
  await (blocked ? PrivacyScreen.enable({ android: { preventScreenshots: true } }) : PrivacyScreen.disable());
}
