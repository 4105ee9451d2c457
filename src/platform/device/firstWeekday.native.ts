import { getCalendars } from 'expo-localization';

export function getFirstWeekday(): number | undefined {
  const day = getCalendars()[0]?.firstWeekday;
  return day ? day - 1 : undefined;
}
