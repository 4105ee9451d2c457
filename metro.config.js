const { createHash } = require('node:crypto');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// All checkouts on a machine share one cache. Build settings and the note editor's absolute path are written into
// the compiled modules, so each folder and each set of settings needs entries of its own.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));
config.cacheVersion = createHash('sha256')
  .update(JSON.stringify([__dirname, settings.sort()]))
  .digest('hex');

/** What the browser's app never runs, and a first visit would load all the same. */
const unusedInBrowser = [
  // Only the phones' drawer animates with it, and the gesture package does without it when it is empty.
  /^react-native-reanimated$/,
  // The gesture package's former way of reading gestures.
  /\/web_hammer\/|^@egjs\/hammerjs$/,
  // The indexes hand these on, and the layer check keeps this app from using them.
  /^\.\/otherClients(\/|$)/,
];
config.resolver.resolveRequest = (context, name, platform) =>
  platform === 'web' && unusedInBrowser.some((unused) => unused.test(name))
    ? { type: 'empty' }
    : context.resolveRequest(context, name, platform);

module.exports = config;
