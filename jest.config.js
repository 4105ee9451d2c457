const android = require('jest-expo/android/jest-preset');

// A zone with daylight-saving time, as in the other suites.
process.env.TZ = 'Europe/Berlin';
// The app stays mounted from test to test and runs on its own timers, outside React's `act`.
process.env.RNTL_SKIP_AUTO_CLEANUP = 'true';

const scripts = '\\.[jt]sx?$';
const [transformer, babelOptions] = android.transform[scripts];
const shippedAsModules = '@noble|uuid|immer|temporal-|react-redux|@reduxjs|@legendapp|standard-navigation';

/** Only the app as Android runs in Jest, because React Native's own stand-ins are made for it. */
module.exports = {
  preset: 'jest-expo/android',
  roots: ['<rootDir>/tests/phone'],
  resolver: 'react-native-worklets/jest/resolver',
  moduleNameMapper: { '^@/(.*)$': '<rootDir>/src/$1', '^chrono-node/en$': require.resolve('chrono-node/en') },
  transform: {
    [scripts]: [
      transformer,
      { ...babelOptions, presets: ['expo/internal/babel-preset'], plugins: ['dynamic-import-node'] },
    ],
  },
  transformIgnorePatterns: [
    `/node_modules/(?!react-native|@react-native|@react-navigation|expo|@expo|${shippedAsModules})`,
    ...android.transformIgnorePatterns.slice(1),
  ],
  setupFiles: ['react-native-gesture-handler/jestSetup', '<rootDir>/tests/phone/nativeHalves.ts'],
  // The first run compiles the whole app.
  testTimeout: 180_000,
};
