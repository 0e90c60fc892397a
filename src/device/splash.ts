import { isPhone } from './platform';

/** Takes away the picture that the phone shows while the app starts. */
export async function hideLaunchImage(): Promise<void> {
  if (!isPhone()) return;
  const { SplashScreen } = await import('@capacitor/splash-screen');
  await SplashScreen.hide();
}
