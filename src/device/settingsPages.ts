import { isPhone } from './platform';

export type SettingsPage = 'app' | 'location' | 'security';

/** Opens a page of the phone's settings. Apple lets an app open its own page only, so iOS shows that one. */
export async function openSettingsPage(page: SettingsPage): Promise<void> {
  if (!isPhone()) return;
  const { AndroidSettings, IOSSettings, NativeSettings } = await import('capacitor-native-settings');
  const android = {
    app: AndroidSettings.ApplicationDetails,
    location: AndroidSettings.Location,
    security: AndroidSettings.Security,
  };
  await NativeSettings.open({ optionAndroid: android[page], optionIOS: IOSSettings.App });
}
