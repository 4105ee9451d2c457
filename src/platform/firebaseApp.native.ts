import { getApp } from '@react-native-firebase/app';

export type CloudApp = ReturnType<typeof getApp>;

/** The phone's own configuration files name the project, and the app is open before our code starts. */
export function openCloudApp(_project: object): CloudApp {
  return getApp();
}
