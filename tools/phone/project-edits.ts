/** What the app needs beyond Capacitor's empty projects, as edits of their files. */
import { APP_IDS } from '@tavrinel/client/account/sign-in/auth-callback.ts';
import { oldestWebView } from '../../apps/mobile/phone-build.ts';
import { APP_VERSION } from '../../apps/mobile/src/version.ts';

/** Replaces the first `from` in the file, or every one when it is a global pattern. Without `from`, makes the file. */
export interface ProjectEdit {
  /**
   * The path within `apps/mobile/android` or `apps/mobile/ios`. The folder must be there already,
   * because writing a file doesn't make its folders.
   */
  readonly file: string;
  /**
   * If this isn't found and the file doesn't hold `to` either, `apply` throws, so an anchor that a
   * new Capacitor template has dropped stops the run instead of being passed over.
   */
  readonly from?: string | RegExp;
  /**
   * Also the sign that the edit was made: a file that contains this text in full is left alone,
   * which lets the edits run again on a project that was kept.
   */
  readonly to: string;
}

/**
 * The anchor is written back behind the text, so it survives for the next run. Two such edits must
 * not share an anchor in one file: after A and B both went before it, the file holds A, B, anchor.
 * The next run looks for A directly followed by the anchor, doesn't find it and inserts A again.
 */
const before = (file: string, anchor: string, text: string): ProjectEdit => ({ file, from: anchor, to: text + anchor });
const after = (file: string, anchor: string, text: string): ProjectEdit => ({ file, from: anchor, to: anchor + text });

const manifest = 'app/src/main/AndroidManifest.xml';
const gradle = 'app/build.gradle';

/**
 * The backslash in the scheme leaves `${applicationId}` for Gradle to fill in, so debug and
 * release builds each answer to their own address. The debug suffix is what the debug id has
 * beyond the release id, which holds only while the one begins with the other: `a.b` and
 * `a.b.test` would give `.test`. Location is asked for up to API 30 only, since later versions
 * have Bluetooth permissions of their own. The features are marked as not required because the
 * permissions alone would imply that a device must have them.
 */
const android: readonly ProjectEdit[] = [
  before(
    manifest,
    '        </activity>',
    `            <intent-filter>
                <action android:name="android.intent.action.VIEW" />
                <category android:name="android.intent.category.DEFAULT" />
                <category android:name="android.intent.category.BROWSABLE" />
                <data android:scheme="\${applicationId}" android:host="auth" android:path="/callback" />
            </intent-filter>

`,
  ),
  before(
    manifest,
    '</manifest>',
    `    <uses-permission android:name="android.permission.BLUETOOTH_SCAN" android:usesPermissionFlags="neverForLocation" />
    <uses-permission android:name="android.permission.BLUETOOTH_CONNECT" />
    <uses-permission android:name="android.permission.ACCESS_COARSE_LOCATION" android:maxSdkVersion="30" />
    <uses-permission android:name="android.permission.ACCESS_FINE_LOCATION" android:maxSdkVersion="30" />
    <uses-permission android:name="android.permission.RECORD_AUDIO" />
    <uses-permission android:name="android.permission.MODIFY_AUDIO_SETTINGS" />
    <uses-permission android:name="android.permission.CAMERA" />
    <uses-permission android:name="android.permission.POST_NOTIFICATIONS" />

    <uses-feature android:name="android.hardware.microphone" android:required="false" />
    <uses-feature android:name="android.hardware.camera" android:required="false" />
    <uses-feature android:name="android.hardware.camera.autofocus" android:required="false" />
`,
  ),
  after(
    gradle,
    '    buildTypes {\n',
    `        debug {
            applicationIdSuffix "${APP_IDS.debug.slice(APP_IDS.release.length)}"
        }
`,
  ),
  { file: gradle, from: /versionName ".*"/, to: `versionName "${APP_VERSION}"` },
];

const plist = 'App/App/Info.plist';
const xcode = 'App/App.xcodeproj/project.pbxproj';

/**
 * iOS shows these sentences when it asks for each permission, and ends an app that reaches for the
 * device without one. Each pair becomes a `key` and a `string` line in the property list.
 */
const purposes = [
  ['NSBluetoothAlwaysUsageDescription', 'Tavrinel connects to smart cubes and timers by Bluetooth.'],
  ['NSMicrophoneUsageDescription', 'Tavrinel reads a Stackmat timer through the microphone input.'],
  ['NSCameraUsageDescription', 'Tavrinel shows you to the others in a room when you turn video on.'],
];

/**
 * Patterns with `g` change the debug and the release settings together. The bundle identifier is a
 * plain string, so only its first place changes, and release keeps its own. On a second run the
 * debug identifier is found in the file and the edit is skipped; otherwise the release one would
 * be next. The entitlements file has no `from`: it is made once, and later changes to it in the
 * project stay.
 */
const ios: readonly ProjectEdit[] = [
  before(
    plist,
    '\t<key>LSRequiresIPhoneOS</key>',
    `${purposes.map(([key, text]) => `\t<key>${key}</key>\n\t<string>${text}</string>\n`).join('')}\t<key>CFBundleURLTypes</key>
\t<array>
\t\t<dict>
\t\t\t<key>CFBundleURLSchemes</key>
\t\t\t<array>
\t\t\t\t<string>$(PRODUCT_BUNDLE_IDENTIFIER)</string>
\t\t\t</array>
\t\t</dict>
\t</array>
`,
  ),
  after(
    'App/App/AppDelegate.swift',
    '    var window: UIWindow?\n',
    `
    func application(_ application: UIApplication, didRegisterForRemoteNotificationsWithDeviceToken deviceToken: Data) {
        NotificationCenter.default.post(name: .capacitorDidRegisterForRemoteNotifications, object: deviceToken)
    }

    func application(_ application: UIApplication, didFailToRegisterForRemoteNotificationsWithError error: Error) {
        NotificationCenter.default.post(name: .capacitorDidFailToRegisterForRemoteNotifications, object: error)
    }
`,
  ),
  {
    file: 'App/App/App.entitlements',
    to: `<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
<plist version="1.0">
<dict>
\t<key>aps-environment</key>
\t<string>development</string>
</dict>
</plist>
`,
  },
  {
    file: xcode,
    from: /INFOPLIST_FILE = App\/Info\.plist;/g,
    to: 'CODE_SIGN_ENTITLEMENTS = App/App.entitlements;\n\t\t\t\tINFOPLIST_FILE = App/Info.plist;',
  },
  // The debug settings stand first.
  { file: xcode, from: `IDENTIFIER = ${APP_IDS.release};`, to: `IDENTIFIER = ${APP_IDS.debug};` },
  { file: xcode, from: /DEPLOYMENT_TARGET = .*;/g, to: `DEPLOYMENT_TARGET = ${oldestWebView.ios};` },
  { file: xcode, from: /MARKETING_VERSION = .*;/g, to: `MARKETING_VERSION = ${APP_VERSION};` },
];

/**
 * The keys are the platform words of the command line. The edits are applied in the order listed,
 * before `cap sync`.
 */
export const projectEdits = { android, ios };
