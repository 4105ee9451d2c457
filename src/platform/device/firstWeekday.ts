/** The day on which the device's weeks begin, 0 for Sunday. A browser has no such setting beside its locale. */
export const getFirstWeekday = (): number | undefined => undefined;
