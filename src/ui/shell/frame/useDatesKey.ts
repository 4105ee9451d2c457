import { useState } from 'react';
import { useSelector } from 'react-redux';
import {
  getDateFormat,
  getIsMultiSelectionMode,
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
 * both, but not while a popup is open or tasks are selected: a new key throws away what has been typed or chosen.
 */
export function useDatesKey(): string {
  const present = useSelector((state: RootState) =>
    [getToday(state), ...getters.map((get) => get(getUser(state)))].join(' '),
  );
  const isInUse = useSelector(
    (state: RootState) =>
      getIsMultiSelectionMode(state) || Object.values(getPopUpArgs(state)).some((entry) => entry?.isOpen),
  );
  const [key, setKey] = useState(present);
  if (key !== present && !isInUse) setKey(present);
  return key;
}
