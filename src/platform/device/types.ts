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
  /**
   * After signing out: a phone leaves the app or starts it anew. A browser stays on the sign-in screen, as it could
   * not load the page again without a connection.
   */
  restart(): void;
}
