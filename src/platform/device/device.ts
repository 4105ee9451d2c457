import { reloadAppAsync } from 'expo';
import { applicationId, nativeApplicationVersion, nativeBuildVersion } from 'expo-application';
import Constants from 'expo-constants';
import * as ExpoDevice from 'expo-device';
import { hide } from 'expo-splash-screen';
import { BackHandler, Platform } from 'react-native';
import type { Device, DeviceInfo } from './types';

/** Names the build where the system does not know it, as in a browser. */
type Build = Pick<DeviceInfo, 'bundleId' | 'buildNumber'>;

export function createDevice(build: Build): Device {
  return { info: getDeviceInfo(build), hideSplashScreen: hide, restart };
}

function getDeviceInfo(build: Build): DeviceInfo {
  return {
    os: Platform.OS === 'android' || Platform.OS === 'ios' ? Platform.OS : 'web',
    systemVersion: ExpoDevice.osVersion ?? '',
    bundleId: applicationId ?? build.bundleId,
    version: nativeApplicationVersion ?? Constants.expoConfig?.version ?? '',
    buildNumber: nativeBuildVersion ?? build.buildNumber,
    deviceType: ExpoDevice.DeviceType[ExpoDevice.deviceType ?? ExpoDevice.DeviceType.UNKNOWN],
    brand: ExpoDevice.brand ?? ExpoDevice.manufacturer ?? '',
    // A browser knows its own name, seldom the machine's.
    model: ExpoDevice.modelName ?? Constants.deviceName ?? '',
    isEmulator: !ExpoDevice.isDevice,
  };
}

function restart(): void {
  if (Platform.OS === 'android') BackHandler.exitApp();
  // An app cannot leave itself on iOS. Where it cannot start anew either, the sign-in screen stays.
  if (Platform.OS === 'ios') reloadAppAsync('signed out').catch(() => {});
}
