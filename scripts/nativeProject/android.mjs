/*
 * Turns a generated Capacitor project for Android into this app's own. The constants hold the
 * pieces of text, and finishAndroid puts them into manifest, Gradle files and shrinker rules,
 * writes the Java classes, and packs certificates and push settings. The paths are relative, so it
 * has to run from the root of the repository, with the android folder already there. Huawei's
 * additions come last, and only where its settings file is at hand.
 */
import { cpSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { appId, before, build, edit, hand, linkScheme, pinnedCertificates, sayNoPush, version } from './project.mjs';

const main = 'android/app/src/main';
const manifest = `${main}/AndroidManifest.xml`;

const permissions = [
  'ACCESS_NETWORK_STATE',
  'ACCESS_COARSE_LOCATION',
  'ACCESS_FINE_LOCATION',
  'CAMERA',
  'POST_NOTIFICATIONS',
  'USE_BIOMETRIC',
  'VIBRATE',
].map(name => `<uses-permission android:name="android.permission.${name}" />`);
/**
 * Android 13, which is level 33, no longer grants these two, so they are asked for up to level 32
 * only.
 */
const oldStorage = ['READ', 'WRITE'].map(
  way => `<uses-permission android:name="android.permission.${way}_EXTERNAL_STORAGE" android:maxSdkVersion="32" />`,
);
// A phone without these may run the app all the same.
const features = ['camera', 'location.gps'].map(
  name => `<uses-feature android:name="android.hardware.${name}" android:required="false" />`,
);

/**
 * From Android 11 on, an app sees only those other apps that it declares. These entries let it
 * find Google's and Huawei's services, and whatever opens an https address.
 */
const visible = `    <queries>
        <package android:name="com.google.android.gms" />
        <package android:name="com.huawei.hwid" />
        <intent>
            <action android:name="android.intent.action.VIEW" />
            <data android:scheme="https" />
        </intent>
    </queries>
`;

/**
 * Lets a link in a browser or a mail open the app, but only at this one host and path. It has to
 * stand inside the activity, which is why it goes in before the closing `</activity>`.
 */
const link = `            <intent-filter>
                <action android:name="android.intent.action.VIEW" />
                <category android:name="android.intent.category.DEFAULT" />
                <category android:name="android.intent.category.BROWSABLE" />
                <data android:scheme="${linkScheme}" android:host="app" android:path="/goLogin" />
            </intent-filter>

`;

/** Settings and sessions belong to this phone, so neither a backup nor a move to the next phone takes them along. */
const noBackup = `<?xml version="1.0" encoding="utf-8"?>
<data-extraction-rules>
${['cloud-backup', 'device-transfer']
  .map(
    way =>
      `    <${way}>\n${['root', 'file', 'database', 'sharedpref', 'external'].map(domain => `        <exclude domain="${domain}" path="." />\n`).join('')}    </${way}>`,
  )
  .join('\n')}
</data-extraction-rules>
`;

/**
 * The extraction rules count from Android 12 on, and older versions go by fullBackupContent. The
 * whole text is also the test for whether it is in the manifest already, so after a change here an
 * earlier project counts as being without it.
 */
const application = `
        android:dataExtractionRules="@xml/data_extraction_rules"
        android:fullBackupContent="false"
        android:requestLegacyExternalStorage="true"
        android:usesCleartextTraffic="false"`;

/** Messages that name no channel come on the one that src/device/push/google.ts makes. */
const channel = `        <meta-data android:name="com.google.firebase.messaging.default_notification_channel_id" android:value="notification_android_channel_id" />
`;

/** Huawei's plugin also shows local notifications, which the app does not. Android 12 refuses one of their receivers. */
const unusedReceivers = ['ActionsReceiver', 'BootEventReceiver', 'ScheduledPublisher']
  .map(name => `com.huawei.hms.cordova.push.receiver.HmsLocalNotification${name}`)
  .map(name => `        <receiver android:name="${name}" android:exported="false" tools:node="remove" />\n`)
  .join('');
/**
 * A library's manifest is merged into the app's, and its permissions with it; `remove` takes this
 * one out again.
 */
const unusedPermission = `    <uses-permission android:name="android.permission.SYSTEM_ALERT_WINDOW" tools:node="remove" />
`;

/**
 * The plugin itself comes by capacitor.config.ts; its libraries are only to be had from their maker. Capacitor warns
 * that it lacks cordova-plugin-androidx, which only Cordova's own projects need.
 */
function addHuaweiPush() {
  // It is set for all projects and configurations because the plugin is a module of its own, which
  // a rule in the app's module would not reach.
  const newerLibrary = `allprojects {
    configurations.configureEach {
        // The plugin's own choice, 5.3, fails the build, and ends the app from Android 12 on.
        resolutionStrategy.force 'com.huawei.hms:push:6.5.0.300'
    }
}

`;
  const repository = `        maven {
            url 'https://developer.huawei.com/repo/'
            content { includeGroupByRegex 'com[.]huawei.*' }
        }
`;
  edit('android/build.gradle', text => {
    // The repository goes behind each mavenCentral(), as Gradle looks up its own plugins and the
    // app's libraries in separate lists. The mark stays in the text, so without the check a second
    // run would add it again.
    if (!text.includes(repository)) text = text.replaceAll('mavenCentral()\n', `mavenCentral()\n${repository}`);
    text = before(text, 'task clean', newerLibrary);
    return before(
      text,
      "        classpath 'com.google.gms",
      "        classpath 'com.huawei.agconnect:agcp:1.9.1.301'\n",
    );
  });
  edit(manifest, text => {
    // The lines below use the prefix `tools:`, and the manifest is not valid until its root
    // element declares it.
    text = before(text, 'xmlns:android=', 'xmlns:tools="http://schemas.android.com/tools" ');
    return before(before(text, '    </application>', unusedReceivers), '</manifest>', unusedPermission);
  });
}

/** The window plugin logs every address with its session id. Nothing else is to change, since plugins find much by name. */
const withoutLog = `
-assumenosideeffects class android.util.Log {
    public static int v(...);
    public static int d(...);
}
-keep class ** { *; }
-keepattributes *
-dontwarn **
`;

/**
 * The folder is emptied first, so that a certificate taken away does not stay in the app. Files
 * are named by position: two certificates become 0.cer and 1.cer.
 */
function packCertificates() {
  const folder = `${main}/assets/certificates`;
  rmSync(folder, { recursive: true, force: true });
  mkdirSync(folder, { recursive: true });
  pinnedCertificates().forEach((certificate, index) => writeFileSync(`${folder}/${index}.cer`, certificate));
}

export function finishAndroid() {
  const java = `${main}/java`;
  // Java's folders follow the package: an id `com.example.app` would give com/example/app.
  const own = `${java}/${appId.replaceAll('.', '/')}`;
  edit(manifest, text => {
    text = text.replace('android:allowBackup="true"', 'android:allowBackup="false"');
    // Passed as a function, since in a plain replacement text a `$` could have a meaning of its
    // own.
    if (!text.includes(application)) text = text.replace('<application', () => `<application${application}`);
    text = before(text, '        </activity>', link);
    text = before(text, '    </application>', channel);
    text = before(text, '</manifest>', visible);
    // Each line goes directly before the closing tag, hence behind the one before it, and the
    // lists keep their order.
    return [...permissions, ...oldStorage, ...features].reduce(
      (all, line) => before(all, '</manifest>', `    ${line}\n`),
      text,
    );
  });
  writeFileSync(`${main}/res/xml/data_extraction_rules.xml`, noBackup);

  // The package line is added here, from appId. So the class shares a package with MainActivity,
  // which can name it without an import.
  writeFileSync(
    `${own}/PhoneServices.java`,
    `package ${appId};\n\n${readFileSync('phone/PhoneServices.java', 'utf8')}`,
  );
  mkdirSync(`${java}/com/getcapacitor/community/sslpinning`, { recursive: true });
  // Copied as it is, unlike the class above, so its package line has to be in the file already.
  cpSync('phone/SSLPinning.java', `${java}/com/getcapacitor/community/sslpinning/SSLPinning.java`);
  // Written anew on each run, so changes made by hand in the Android project are lost. The plugin
  // is registered before super.onCreate, because that call starts the bridge with the plugins
  // known by then.
  writeFileSync(
    `${own}/MainActivity.java`,
    `package ${appId};

import android.os.Bundle;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    @Override
    public void onCreate(Bundle savedInstanceState) {
        registerPlugin(PhoneServices.class);
        super.onCreate(savedInstanceState);
    }
}
`,
  );
  // The patterns match any earlier number, so a later run brings a new version in. Minifying has
  // to be on, or the shrinker rules below have no effect and the log calls stay.
  edit('android/app/build.gradle', text =>
    text
      .replace(/versionCode \d+/, `versionCode ${build}`)
      .replace(/versionName ".*"/, `versionName "${version}"`)
      .replace('minifyEnabled false', 'minifyEnabled true')
      // The other file switches off the step that leaves the log out.
      .replace("'proguard-android.txt'", "'proguard-android-optimize.txt'"),
  );
  edit('android/app/proguard-rules.pro', text => (text.includes(withoutLog) ? text : text + withoutLog));
  // The least that the scanner takes.
  edit('android/variables.gradle', text => text.replace(/minSdkVersion = \d+/, 'minSdkVersion = 26'));
  packCertificates();
  // A missing settings file does not stop the work: that kind of phone goes without push, and
  // sayNoPush is called for it.
  if (!hand('phone/google-services.json', 'android/app/google-services.json'))
    sayNoPush('Android phones', 'google-services.json');
  // The Gradle and manifest changes for Huawei come only with its file, so other builds do not
  // need its repository.
  if (hand('phone/agconnect-services.json', 'android/app/agconnect-services.json')) addHuaweiPush();
  else sayNoPush('Huawei phones', 'agconnect-services.json');
}
