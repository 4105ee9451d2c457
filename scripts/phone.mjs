// Builds the native app and starts it on a phone or an emulator: node scripts/phone.mjs android|ios [options].
import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { homedir } from 'node:os';
import { join } from 'node:path';
import { environment, findOnPath, installMissing, root, runOrExit, tool } from './lib.mjs';

const [platform, ...options] = process.argv.slice(2);

// Android Studio puts its kit and its Java in these places, and tells no terminal of them.
const androidKit = [
  process.env.ANDROID_HOME,
  process.env.ANDROID_SDK_ROOT,
  join(homedir(), 'Library/Android/sdk'),
  join(homedir(), 'Android/Sdk'),
  join(homedir(), 'AppData/Local/Android/Sdk'),
].find(
  (folder) => folder && ['adb', 'adb.exe'].some((name) => existsSync(join(folder, 'platform-tools', name))),
);

const oldestJava = 17;
const javas = [
  process.env.JAVA_HOME,
  '/Applications/Android Studio.app/Contents/jbr/Contents/Home',
  '/opt/android-studio/jbr',
  '/snap/android-studio/current/jbr',
  join(homedir(), 'android-studio/jbr'),
  'C:/Program Files/Android/Android Studio/jbr',
]
  .filter(Boolean)
  .map((home) => ({ home, version: getJavaVersion(join(home, 'bin/java')) }))
  // The one on the PATH needs no folder.
  .concat({ home: undefined, version: getJavaVersion('java') });
const java = javas.find(({ version }) => version >= oldestJava);
const olderJava = javas.find(({ version }) => version > 0)?.version;

/** 0 without a Java that runs: a Mac has a program of that name that only says where to get one. */
function getJavaVersion(program) {
  const { stderr } = spawnSync(program, ['-version'], { encoding: 'utf8' });
  // Up to 8 they called themselves 1.8.
  return Number(/version "(?:1\.)?(\d+)/.exec(stderr ?? '')?.[1] ?? 0);
}

const platforms = {
  android: {
    tools: {
      'the Android SDK with its platform tools: install Android Studio and open it once, or set ANDROID_HOME':
        androidKit,
      [`Java ${oldestJava} or newer${olderJava ? `, not ${olderJava}` : ''}: Android Studio brings it, or set JAVA_HOME`]:
        java,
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
  // Not set for the Java on the PATH, or Gradle would take an older one that it names.
  JAVA_HOME: java?.home,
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
