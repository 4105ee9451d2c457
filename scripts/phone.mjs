// Builds the native app and starts it on a phone or an emulator: node scripts/phone.mjs android|ios [options].
import { existsSync } from 'node:fs';
import { homedir } from 'node:os';
import { join } from 'node:path';
import { environment, findOnPath, installMissing, root, runOrExit, tool } from './lib.mjs';

const [platform, ...options] = process.argv.slice(2);
const findFolder = (...folders) => folders.find((folder) => folder && existsSync(folder));

// Android Studio puts its kit and its Java in these places, and tells no terminal of them.
const androidKit = findFolder(
  process.env.ANDROID_HOME,
  process.env.ANDROID_SDK_ROOT,
  join(homedir(), 'Library/Android/sdk'),
  join(homedir(), 'Android/Sdk'),
  join(homedir(), 'AppData/Local/Android/Sdk'),
);
const java = findFolder(
  process.env.JAVA_HOME,
  '/Applications/Android Studio.app/Contents/jbr/Contents/Home',
  '/opt/android-studio/jbr',
  '/snap/android-studio/current/jbr',
  join(homedir(), 'android-studio/jbr'),
  'C:/Program Files/Android/Android Studio/jbr',
);

const platforms = {
  android: {
    tools: {
      'the Android SDK: install Android Studio and open it once, or set ANDROID_HOME': androidKit,
      'Java 17 or newer: Android Studio brings it, or set JAVA_HOME': java ?? findOnPath('java', 'java.exe'),
    },
    googleFile: 'google-services.json',
    // A release has its code inside, and so runs without this computer.
    release: ['--variant', 'release'],
  },
  ios: {
    tools: {
      'Xcode, on a Mac': findOnPath('xcodebuild'),
      'CocoaPods: brew install cocoapods': findOnPath('pod'),
    },
    googleFile: 'GoogleService-Info.plist',
    release: ['--configuration', 'Release'],
  },
};

installMissing();
const { loadProjectEnv } = await import('@expo/env');
loadProjectEnv(root, { silent: true });

const { tools, googleFile, release } = platforms[platform];
const missing = Object.keys(tools).filter((name) => !tools[name]);
if (process.env.EXPO_PUBLIC_SERVICE === 'firebase' && !existsSync(join(root, googleFile))) {
  missing.push(`${googleFile} beside package.json: the Firebase console offers it in the project's settings`);
}
if (missing.length > 0) {
  console.error(
    `The app can't be built here yet. Missing:\n${missing.map((name) => `  - ${name}`).join('\n')}`,
  );
  process.exit(1);
}

const env = {
  ...environment,
  ...(androidKit && { ANDROID_HOME: androidKit }),
  ...(java && { JAVA_HOME: java }),
};
// Generated anew each time: a project left by the other service would keep that one's plugins.
runOrExit(tool('expo'), ['prebuild', '--clean', '--no-install', '--platform', platform], {
  env: { ...env, EXPO_NO_GIT_STATUS: '1' },
});
const choosesItself = options.includes(release[0]);
runOrExit(
  tool('expo'),
  [`run:${platform}`, ...(choosesItself ? [] : [...release, '--no-bundler']), ...options],
  { env },
);
