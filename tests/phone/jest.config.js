const { join } = require('node:path');

// A zone with daylight-saving time, as in the other suites.
process.env.TZ = 'Europe/Berlin';
// The app stays mounted from test to test and runs on its own timers, outside React's `act`.
process.env.RNTL_SKIP_AUTO_CLEANUP = 'true';

const scripts = '\\.[jt]sx?$';
const shippedAsModules = '@noble|uuid|immer|temporal-|react-redux|@reduxjs|@legendapp|standard-navigation';

/** The same tests once for each system, which takes its own files and has its own native halves. */
function getProject(system) {
  const preset = require(`jest-expo/${system}/jest-preset`);
  const [transformer, babelOptions] = preset.transform[scripts];
  return {
    preset: `jest-expo/${system}`,
    rootDir: join(__dirname, '../..'),
    roots: ['<rootDir>/tests/phone'],
    testPathIgnorePatterns: ['/tests/phone/device/'],
    resolver: 'react-native-worklets/jest/resolver',
    moduleNameMapper: { '^@/(.*)$': '<rootDir>/src/$1' },
    transform: {
      [scripts]: [
        transformer,
        { ...babelOptions, presets: ['expo/internal/babel-preset'], plugins: ['dynamic-import-node'] },
      ],
    },
    transformIgnorePatterns: [
      `/node_modules/(?!react-native|@react-native|@react-navigation|expo|@expo|${shippedAsModules})`,
      ...preset.transformIgnorePatterns.slice(1),
    ],
    setupFiles: ['react-native-gesture-handler/jestSetup', '<rootDir>/tests/phone/nativeHalves.ts'],
  };
}

module.exports = {
  projects: ['android', 'ios'].map(getProject),
  // The first run compiles the whole app.
  testTimeout: 180_000,
};
