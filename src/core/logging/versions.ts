import { isInDevelopment } from '@/core/shared/configuration';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';

/** The web client's version. Analytics compares all clients by it, so this client reports it too. */
export const webVersion = {
  APP_VERSION: '3.6.26',
  BUILD_NUMBER: '1148',
  BUILD_DATE: '2022-03-29',
  DEPLOY_NUMBER: 0,
} as const;

/** This client's own version, which the drawer and the event records show. */
export const mobileVersion = {
  APP_VERSION: '3.3.12',
  BUILD_DATE: '2022-04-03',
  getBuildNumber,
} as const;

/** A native build older than this runs newer code than it was built with; the marker tells them apart. */
const oldestBuild = 151;
const olderBuildMarker = ' OB';

/** The last piece of the native build number, such as 1148 of "3.3.1148". */
export function getBuildNumber(): number | string {
  const nativeBuild = String(ShareCodeValues.loggingTools.DeviceInfo?.buildNumber ?? '');
  const build = Number.parseInt(nativeBuild.split('.').at(-1) ?? '', 10);
  const floor = isInDevelopment() ? 0 : oldestBuild;
  return build >= floor ? build : `${floor}${olderBuildMarker}`;
}
