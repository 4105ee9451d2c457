import { androidButtons } from './dialogs';
import { insets, type PhonePlatform, size } from './measures';

const screenSize = { ...size, scale: 2.75, fontScale: 1 };
const physicalSize = {
  ...screenSize,
  width: size.width * screenSize.scale,
  height: size.height * screenSize.scale,
  densityDpi: 440,
};
const reactNativeVersion = { major: 0, minor: 86, patch: 3, prerelease: null };

const ownConstants: Readonly<Record<PhonePlatform, Readonly<Record<string, object>>>> = {
  android: {
    PlatformConstants: { Version: 35, Release: '15', uiMode: 'normal', isTesting: false, reactNativeVersion },
    DeviceInfo: {
      Dimensions: { windowPhysicalPixels: physicalSize, screenPhysicalPixels: physicalSize },
      isEdgeToEdge: true,
    },
    DialogManagerAndroid: { buttonClicked: 'buttonClicked', dismissed: 'dismissed', ...androidButtons },
    SourceCode: { scriptURL: 'assets://index.android.bundle' },
    ToastAndroid: { SHORT: 0, LONG: 1, TOP: 48, BOTTOM: 80, CENTER: 17 },
  },
  ios: {
    PlatformConstants: {
      osVersion: '26.0',
      systemName: 'iOS',
      interfaceIdiom: 'phone',
      forceTouchAvailable: false,
      isTesting: false,
      reactNativeVersion,
    },
    DeviceInfo: { Dimensions: { window: screenSize, screen: screenSize } },
    SourceCode: { scriptURL: 'file:///main.jsbundle' },
  },
};

/** What native modules tell of the phone when they are loaded. */
export const getConstants = (platform: PhonePlatform): Readonly<Record<string, object>> => ({
  I18nManager: { isRTL: false, doLeftAndRightSwapInRTL: true, localeIdentifier: 'en_US' },
  AppState: { initialAppState: 'active' },
  StatusBarManager: { HEIGHT: insets.top, DEFAULT_BACKGROUND_COLOR: 0 },
  RNCSafeAreaContext: { initialWindowMetrics: { insets, frame: { x: 0, y: 0, ...size } } },
  ...ownConstants[platform],
});
