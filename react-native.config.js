// Gradle and CocoaPods read this file without Expo's command line, so nobody has loaded .env for it.
require('@expo/env').loadProjectEnv(__dirname, { silent: true });

const cloudPackages = [
  '@react-native-firebase/analytics',
  '@react-native-firebase/app',
  '@react-native-firebase/auth',
  '@react-native-firebase/firestore',
  '@react-native-google-signin/google-signin',
  '@sentry/react-native',
];
const unlinked = process.env.EXPO_PUBLIC_SERVICE === 'firebase' ? [] : cloudPackages;

module.exports = {
  dependencies: Object.fromEntries(
    unlinked.map((name) => [name, { platforms: { android: null, ios: null } }]),
  ),
};
