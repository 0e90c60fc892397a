/*
 * Turns a generated Capacitor project for iOS into this app's own. finishIos fills in the property
 * list, adds Swift code to the app delegate, and sets version and entitlements in Xcode's project
 * file. Files that the project does not know yet go through addFile, which also lists them there,
 * as Xcode builds and packs only what is listed. Pinning and push come last, and depend on what
 * lies in the phone folder.
 */
import { createHash } from 'node:crypto';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { giveUp } from '../setUp.mjs';
import { appId, before, build, edit, linkScheme, pinnedCertificates, sayNoPush, version } from './project.mjs';

const app = 'ios/App/App';
const project = 'ios/App/App.xcodeproj/project.pbxproj';

/**
 * iOS shows these texts when it asks for the permission. They go into the XML as they are, so a
 * plain `&` or `<` in one would break the property list.
 */
const reasons = {
  NSCameraUsageDescription: 'To scan your company’s code, and to take photos for requests and time records.',
  // The web view's file chooser offers to film, and iOS ends an app that does so without a reason.
  NSMicrophoneUsageDescription: 'To record the sound of a video that you attach to a request.',
  NSPhotoLibraryUsageDescription: 'To attach your pictures to requests.',
  NSPhotoLibraryAddUsageDescription: 'To save documents and pictures that you download.',
  NSLocationWhenInUseUsageDescription: 'To record where you clock in and out.',
  // Never shown, but the store refuses the location plugin's library without it.
  NSLocationAlwaysAndWhenInUseUsageDescription: 'To record where you clock in and out.',
  NSFaceIDUsageDescription: 'To sign you in without a password.',
};

/** The Files app shows what the app has saved, and other apps open it there. */
const openDocuments = ['UIFileSharingEnabled', 'LSSupportsOpeningDocumentsInPlace']
  .map(key => `	<key>${key}</key>\n	<true/>\n`)
  .join('');

/**
 * This claims the scheme as a whole. Unlike the Android filter it cannot name a host or path, so
 * other addresses of the scheme open the app too.
 */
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

/**
 * The folder is created first, since the mark can only be set on something that exists; on a
 * folder it covers the contents too. With `try?` a failure here does not keep the app from
 * starting.
 */
const keepFromBackup = `        // Settings and sessions belong to this phone: no backup takes them to another.
        var settings = FileManager.default.urls(for: .libraryDirectory, in: .userDomainMask)[0].appendingPathComponent("LocalDatabase")
        try? FileManager.default.createDirectory(at: settings, withIntermediateDirectories: true)
        var values = URLResourceValues()
        values.isExcludedFromBackup = true
        try? settings.setResourceValues(values)
`;

/**
 * iOS gives the device token, or the error, to the app delegate alone. Posting it on is what lets
 * Capacitor's push plugin hear of it.
 */
const pushRegistration = `    func application(_ application: UIApplication, didRegisterForRemoteNotificationsWithDeviceToken deviceToken: Data) {
        NotificationCenter.default.post(name: .capacitorDidRegisterForRemoteNotifications, object: deviceToken)
    }

    func application(_ application: UIApplication, didFailToRegisterForRemoteNotificationsWithError error: Error) {
        NotificationCenter.default.post(name: .capacitorDidFailToRegisterForRemoteNotifications, object: error)
    }

`;

const propertyList = members => `<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
<plist version="1.0">
<dict>
${members}
</dict>
</plist>
`;

const entitlements = propertyList(`	<key>aps-environment</key>
	<string>production</string>`);

/** Apple's codes for why the file plugin reads the dates of files, and the badge plugin the app's own defaults. */
const guardedInterfaces = { FileTimestamp: 'C617.1', UserDefaults: 'CA92.1' };

/**
 * Each entry above becomes one dictionary: FileTimestamp gives
 * NSPrivacyAccessedAPICategoryFileTimestamp with the reason C617.1.
 */
const privacy = propertyList(`	<key>NSPrivacyTracking</key>
	<false/>
	<key>NSPrivacyAccessedAPITypes</key>
	<array>
${Object.entries(guardedInterfaces)
  .map(
    ([name, reason]) => `		<dict>
			<key>NSPrivacyAccessedAPIType</key>
			<string>NSPrivacyAccessedAPICategory${name}</string>
			<key>NSPrivacyAccessedAPITypeReasons</key>
			<array>
				<string>${reason}</string>
			</array>
		</dict>`,
  )
  .join('\n')}
	</array>`);

/** Writes a file of the app, and lists it in the project as an existing source or resource is listed. */
function addFile(name, content) {
  writeFileSync(`${app}/${name}`, content);
  // The model decides what Xcode does with the file: a Swift file is compiled like the app
  // delegate, and anything else is packed into the app like config.xml.
  const like = name.endsWith('.swift') ? 'AppDelegate.swift' : 'config.xml';
  // An id is 24 hexadecimal digits; the same change in each keeps the references together.
  const ownId = id =>
    createHash('sha256')
      .update(id + name)
      .digest('hex')
      .slice(0, 24)
      .toUpperCase();
  // A file stands on several lines of the project, which refer to each other by id. Each line is
  // kept and followed by a copy with the new name and new ids. As an id depends only on the old
  // one and the name, it comes out the same on every line.
  const withCopy = line => line + line.replaceAll(like, name).replace(/\b[0-9A-F]{24}\b/g, ownId);
  // A file listed before gets new content only; copying its lines again would list it twice.
  edit(project, text => (text.includes(name) ? text : text.replace(new RegExp(`^.*${like}.*\n`, 'gm'), withCopy)));
}

function addPinning() {
  const certificates = pinnedCertificates();
  // A project that once had certificates must lose those that were taken away.
  if (certificates.length === 0 && !existsSync(`${app}/Pinning.swift`)) return;
  // With no certificates left, this writes an empty list over the former one.
  addFile('PinnedCertificates.json', JSON.stringify(certificates.map(raw => raw.toString('base64'))));
  addFile('Pinning.swift', readFileSync('phone/Pinning.swift'));
  edit(`${app}/SceneDelegate.swift`, text => {
    text = text.replace('CAPBridgeViewController()', 'PinningViewController()');
    // On a second run there is nothing to replace, but the new name is there and the text passes.
    // If neither name is found, the work stops, as the app would otherwise be built without
    // pinning.
    return text.includes('PinningViewController()') ? text : giveUp('SceneDelegate.swift has changed its shape.');
  });
}

export function finishIos() {
  edit(`${app}/Info.plist`, text => {
    // `</dict>` alone would also match the end of an inner dictionary; together with `</plist>` it
    // is the outermost one.
    const end = '</dict>\n</plist>';
    for (const [key, reason] of Object.entries(reasons))
      text = before(text, end, `	<key>${key}</key>\n	<string>${reason}</string>\n`);
    return before(before(text, end, openDocuments), end, linkType);
  });
  edit(`${app}/AppDelegate.swift`, text => {
    text = before(text, '        // Override point for customization after application launch.', keepFromBackup);
    return before(text, '    func applicationWillResignActive', pushRegistration);
  });
  writeFileSync(`${app}/App.entitlements`, entitlements);
  // The project file holds these settings once for each build configuration, so the patterns
  // replace all of them, whatever value an earlier run left.
  edit(project, text => {
    text = text
      .replace(/IPHONEOS_DEPLOYMENT_TARGET = .*;/g, 'IPHONEOS_DEPLOYMENT_TARGET = 15.4;')
      .replace(/MARKETING_VERSION = .*;/g, `MARKETING_VERSION = ${version};`)
      .replace(/CURRENT_PROJECT_VERSION = .*;/g, `CURRENT_PROJECT_VERSION = ${build};`);
    if (!text.includes('CODE_SIGN_ENTITLEMENTS')) {
      // Goes above each INFOPLIST_FILE line with the same indent, so that each configuration with
      // a property list also gets the entitlements. That line stays, hence the check before it.
      text = text.replace(
        /^(\s*)INFOPLIST_FILE = .*;\n/gm,
        (line, indent) => `${indent}CODE_SIGN_ENTITLEMENTS = App/App.entitlements;\n${line}`,
      );
    }
    return text;
  });
  addFile('PrivacyInfo.xcprivacy', privacy);
  addPinning();
  const google = 'GoogleService-Info.plist';
  // The settings file has to be listed as a resource to be in the app at all, so copying it into
  // the folder would not be enough.
  if (existsSync(`phone/${google}`)) addFile(google, readFileSync(`phone/${google}`));
  else sayNoPush('iPhones', google);
}
