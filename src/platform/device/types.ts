export interface DeviceInfo {
  readonly os: 'android' | 'ios' | 'web';
  readonly systemVersion: string;
  readonly bundleId: string;
  readonly version: string;
  readonly buildNumber: string;
  readonly deviceType: string;
  readonly brand: string;
  readonly model: string;
  readonly isEmulator: boolean;
}

export interface Device {
  readonly info: DeviceInfo;
  hideSplashScreen(): void;
  /** After signing out: a phone leaves the app or starts it anew, a browser reloads the page. */
  restart(): void;
}
