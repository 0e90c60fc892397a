// Creates or refreshes the native project of one platform: npm run phone -- android | ios
import { spawnSync } from 'node:child_process';
import { cpSync, existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { bold, giveUp, green, readArguments, setUp } from './setUp.mjs';

setUp();

const { plain } = readArguments();
const platform = plain[0];
if (platform !== 'android' && platform !== 'ios')
  giveUp('Which phone? "npm run phone -- android" or "npm run phone -- ios"');

const { marketplaceAndroid: appId } = JSON.parse(readFileSync('public/appConfig.json', 'utf8'));
const { version } = JSON.parse(readFileSync('package.json', 'utf8'));
const [major, minor, patch] = version.split('.').map(Number);
const build = major * 10_000 + minor * 100 + patch;
/** Links like plenara://app/goLogin?sessionId=… come back to the app. */
const linkScheme = 'plenara';

function run(command, ...words) {
  const { status } = spawnSync(command, words, { stdio: 'inherit', shell: process.platform === 'win32' });
  if (status !== 0) giveUp(`"${command} ${words.join(' ')}" failed.`);
}

/** Capacitor's command line wants a newer Node than the rest of the project; npm has one to lend. */
function capacitor(...words) {
  const tool = ['node_modules/@capacitor/cli/bin/capacitor', ...words];
  if (Number(process.versions.node.split('.')[0]) >= 22) run(process.execPath, ...tool);
  else run('npx', '--yes', '-p', 'node@22', '--', 'node', ...tool);
}

function edit(file, change) {
  const text = readFileSync(file, 'utf8');
  const changed = change(text);
  if (changed !== text) writeFileSync(file, changed);
}

/** Puts lines before the first `marker`, unless they are there already. */
function before(text, marker, lines) {
  if (text.includes(lines)) return text;
  if (!text.includes(marker)) giveUp(`The native project has changed its shape: "${marker}" is missing.`);
  return text.replace(marker, () => lines + marker);
}

/** Hands a file or folder over that a company adds for its own build. */
function hand(from, to) {
  if (existsSync(from)) cpSync(from, to, { recursive: true });
  return existsSync(from);
}

const permissions = [
  'ACCESS_NETWORK_STATE',
  'ACCESS_COARSE_LOCATION',
  'ACCESS_FINE_LOCATION',
  'CAMERA',
  'POST_NOTIFICATIONS',
  'READ_MEDIA_AUDIO',
  'READ_MEDIA_IMAGES',
  'READ_MEDIA_VIDEO',
  'USE_BIOMETRIC',
  'VIBRATE',
].map(name => `<uses-permission android:name="android.permission.${name}" />`);
const oldStorage = ['READ', 'WRITE'].map(
  way => `<uses-permission android:name="android.permission.${way}_EXTERNAL_STORAGE" android:maxSdkVersion="32" />`,
);
// A phone without these may run the app all the same.
const features = ['camera', 'location.gps'].map(
  name => `<uses-feature android:name="android.hardware.${name}" android:required="false" />`,
);

const visible = `    <queries>
        <package android:name="com.google.android.gms" />
        <package android:name="com.huawei.hwid" />
        <intent>
            <action android:name="android.intent.action.VIEW" />
            <data android:scheme="https" />
        </intent>
    </queries>
`;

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

const application = `
        android:dataExtractionRules="@xml/data_extraction_rules"
        android:fullBackupContent="false"
        android:requestLegacyExternalStorage="true"
        android:usesCleartextTraffic="false"`;

function finishAndroid() {
  const main = 'android/app/src/main';
  const java = `${main}/java`;
  const own = `${java}/${appId.replaceAll('.', '/')}`;
  edit(`${main}/AndroidManifest.xml`, text => {
    text = text.replace('android:allowBackup="true"', 'android:allowBackup="false"');
    if (!text.includes(application)) text = text.replace('<application', () => `<application${application}`);
    text = before(text, '        </activity>', link);
    text = before(text, '</manifest>', visible);
    return [...permissions, ...oldStorage, ...features].reduce(
      (all, line) => before(all, '</manifest>', `    ${line}\n`),
      text,
    );
  });
  writeFileSync(`${main}/res/xml/data_extraction_rules.xml`, noBackup);

  writeFileSync(
    `${own}/PhoneServices.java`,
    `package ${appId};\n\n${readFileSync('phone/PhoneServices.java', 'utf8')}`,
  );
  mkdirSync(`${java}/com/getcapacitor/community/sslpinning`, { recursive: true });
  cpSync('phone/SSLPinning.java', `${java}/com/getcapacitor/community/sslpinning/SSLPinning.java`);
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
  edit('android/app/build.gradle', text =>
    text.replace(/versionCode \d+/, `versionCode ${build}`).replace(/versionName ".*"/, `versionName "${version}"`),
  );
  hand('phone/certificates', `${main}/assets/certificates`);
  if (!hand('phone/google-services.json', 'android/app/google-services.json')) missing('google-services.json');
}

const reasons = {
  NSCameraUsageDescription: 'To scan your company’s code, and to take photos for requests and time records.',
  NSPhotoLibraryUsageDescription: 'To attach your pictures to requests.',
  NSPhotoLibraryAddUsageDescription: 'To save documents and pictures that you download.',
  NSLocationWhenInUseUsageDescription: 'To record where you clock in and out.',
  NSFaceIDUsageDescription: 'To sign you in without a password.',
};

const linkType = `	<key>CFBundleURLTypes</key>
	<array>
		<dict>
			<key>CFBundleURLName</key>
			<string>${appId}</string>
			<key>CFBundleURLSchemes</key>
			<array>
				<string>${linkScheme}</string>
			</array>
		</dict>
	</array>
`;

const keepFromBackup = `        // Settings and sessions belong to this phone: no backup takes them to another.
        var settings = FileManager.default.urls(for: .libraryDirectory, in: .userDomainMask)[0].appendingPathComponent("LocalDatabase")
        try? FileManager.default.createDirectory(at: settings, withIntermediateDirectories: true)
        var values = URLResourceValues()
        values.isExcludedFromBackup = true
        try? settings.setResourceValues(values)
`;

const pushRegistration = `    func application(_ application: UIApplication, didRegisterForRemoteNotificationsWithDeviceToken deviceToken: Data) {
        NotificationCenter.default.post(name: .capacitorDidRegisterForRemoteNotifications, object: deviceToken)
    }

    func application(_ application: UIApplication, didFailToRegisterForRemoteNotificationsWithError error: Error) {
        NotificationCenter.default.post(name: .capacitorDidFailToRegisterForRemoteNotifications, object: error)
    }

`;

const entitlements = `<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
<plist version="1.0">
<dict>
	<key>aps-environment</key>
	<string>production</string>
</dict>
</plist>
`;

/** Lists a file among the app's resources in the way in which an existing one is listed. */
function addResource(project, like, name) {
  if (project.includes(name)) return project;
  return project.replace(new RegExp(`^.*${like}.*\n`, 'gm'), line => {
    // An id is 24 hexadecimal digits; the same change in each keeps the references together.
    const copy = line.replaceAll(like, name).replace(/\b[0-9A-F]{24}\b/g, id => `AC${id.slice(2)}`);
    return line + copy;
  });
}

function finishIos() {
  const app = 'ios/App/App';
  edit(`${app}/Info.plist`, text => {
    const end = '</dict>\n</plist>';
    for (const [key, reason] of Object.entries(reasons))
      text = before(text, end, `	<key>${key}</key>\n	<string>${reason}</string>\n`);
    return before(text, end, linkType);
  });
  edit(`${app}/AppDelegate.swift`, text => {
    text = before(text, '        // Override point for customization after application launch.', keepFromBackup);
    return before(text, '    func applicationWillResignActive', pushRegistration);
  });
  writeFileSync(`${app}/App.entitlements`, entitlements);
  const hasGoogle = hand('phone/GoogleService-Info.plist', `${app}/GoogleService-Info.plist`);
  edit('ios/App/App.xcodeproj/project.pbxproj', text => {
    text = text
      .replace(/IPHONEOS_DEPLOYMENT_TARGET = .*;/g, 'IPHONEOS_DEPLOYMENT_TARGET = 15.4;')
      .replace(/MARKETING_VERSION = .*;/g, `MARKETING_VERSION = ${version};`)
      .replace(/CURRENT_PROJECT_VERSION = .*;/g, `CURRENT_PROJECT_VERSION = ${build};`);
    if (!text.includes('CODE_SIGN_ENTITLEMENTS')) {
      text = text.replace(
        /^(\s*)INFOPLIST_FILE = .*;\n/gm,
        (line, indent) => `${indent}CODE_SIGN_ENTITLEMENTS = App/App.entitlements;\n${line}`,
      );
    }
    return hasGoogle ? addResource(text, 'config.xml', 'GoogleService-Info.plist') : text;
  });
  if (!hasGoogle) missing('GoogleService-Info.plist');
}

function missing(file) {
  console.log(`\nNo push messages: put the ${bold(file)} of your Firebase project into phone/ and run this again.`);
}

run('npx', 'vite', 'build');
capacitor(existsSync(platform) ? 'sync' : 'add', platform);
if (platform === 'android') finishAndroid();
else finishIos();
console.log(`\n${green('✓')} ${bold(`${platform}/`)} is ready. "npx cap open ${platform}" opens it in its own tool.`);
