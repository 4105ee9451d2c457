const { createHash } = require('node:crypto');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// All checkouts on a machine share one cache. Build settings and the note editor's absolute path are written into
// the compiled modules, so each folder and each set of settings needs entries of its own.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));
config.cacheVersion = createHash('sha256')
  .update(JSON.stringify([__dirname, settings.sort()]))
  .digest('hex');

// Only the phones' drawer animates with this library. The gesture package would take it along into the browser,
// where it is a seventh of the first visit, and does without it when it is empty.
config.resolver.resolveRequest = (context, name, platform) =>
  platform === 'web' && name === 'react-native-reanimated'
    ? { type: 'empty' }
    : context.resolveRequest(context, name, platform);

module.exports = config;
