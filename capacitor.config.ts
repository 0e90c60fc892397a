import type { CapacitorConfig } from '@capacitor/cli';
import { existsSync, readFileSync } from 'node:fs';

const read = (file: string) => JSON.parse(readFileSync(file, 'utf8'));
const { application, marketplaceAndroid } = read('public/appConfig.json');

// On iOS, Google's messaging ends the app at its start when the settings of its project are missing.
const hasGoogleSettings = existsSync('phone/GoogleService-Info.plist');
const withoutMessaging = Object.keys(read('package.json').dependencies).filter(
  name => name !== '@capacitor-community/fcm',
);

const config: CapacitorConfig = {
  appId: marketplaceAndroid,
  appName: application,
  webDir: 'dist',
  // The bridge would log every call with its addresses and fields, keys and passwords among them.
  loggingBehavior: 'none',
  ios: { includePlugins: hasGoogleSettings ? undefined : withoutMessaging },
  plugins: {
    Badge: { persist: true, autoClear: false },
    // The app hides the picture itself, once it has something to show.
    SplashScreen: { launchAutoHide: false },
    PushNotifications: { presentationOptions: ['badge'] },
    CapacitorSQLite: {
      iosDatabaseLocation: 'Library/LocalDatabase',
      iosIsEncryption: false,
      androidIsEncryption: false,
    },
  },
};

export default config;
