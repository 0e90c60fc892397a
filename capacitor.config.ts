import type { CapacitorConfig } from '@capacitor/cli';
import { existsSync, readFileSync } from 'node:fs';

const read = (file: string) => JSON.parse(readFileSync(file, 'utf8'));
const { application, marketplaceAndroid } = read('public/appConfig.json');

const { dependencies } = read('package.json');
const plugins = Object.keys(dependencies);

// A push service comes into a project only with its settings. Without them Google's messaging ends an iPhone app at
// its start, and Huawei's fails the build.
const forIos = plugins.filter(
  name => name !== '@capacitor-community/fcm' || existsSync('phone/GoogleService-Info.plist'),
);
const forAndroid = existsSync('phone/agconnect-services.json')
  ? [...plugins, '@hmscore/cordova-plugin-hms-push']
  : plugins;

const config: CapacitorConfig = {
  appId: marketplaceAndroid,
  appName: application,
  webDir: 'dist',
  // The bridge would log every call with its addresses and fields, keys and passwords among them.
  loggingBehavior: 'none',
  android: { includePlugins: forAndroid },
  ios: { includePlugins: forIos },
  plugins: {
    Badge: { persist: true, autoClear: false },
    // The app hides the picture itself, once it has something to show.
    SplashScreen: { launchAutoHide: false },
    // Else an Android learns only with the page that this one reaches up to the edge: too late for the colour of the bar's text.
    SystemBars: { initialViewportFitValueHint: 'cover' },
    PushNotifications: { presentationOptions: ['badge'] },
    CapacitorSQLite: {
      iosDatabaseLocation: 'Library/LocalDatabase',
      iosIsEncryption: false,
      androidIsEncryption: false,
    },
  },
};

export default config;
