import { getDeviceZone } from './zone';

/** What every date operation of the app follows; only the user's calendar settings change it. */
export const configuration = {
  zone: getDeviceZone(),
  /** 0 is Sunday. */
  firstWeekday: 0,
};
