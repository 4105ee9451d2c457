import { useState } from 'react';
import { useSelector } from 'react-redux';
import {
  getDateFormat,
  getPopUpArgs,
  getStartDayOfWeek,
  getTimeFormat,
  getTimeZone,
  getToday,
  getUser,
} from '@/core/selectors';
import type { RootState } from '@/core/store/state';

const getters = [getDateFormat, getTimeFormat, getStartDayOfWeek, getTimeZone];

/**
 * A key for the screens, whose texts read the day and the user's date settings only as they are drawn. It follows
 * both, but not while a popup is open: a new key throws away what has been typed.
 */
export function useDatesKey(): string {
  const present = useSelector((state: RootState) =>
    [getToday(state), ...getters.map((get) => get(getUser(state)))].join(' '),
  );
  const hasPopUp = useSelector((state: RootState) =>
    Object.values(getPopUpArgs(state)).some((entry) => entry?.isOpen),
  );
  const [key, setKey] = useState(present);
  if (key !== present && !hasPopUp) setKey(present);
  return key;
}
