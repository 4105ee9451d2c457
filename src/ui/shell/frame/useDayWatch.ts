import { useEffect } from 'react';
import { AppState } from 'react-native';
import { useDispatch } from 'react-redux';
import type { AppDispatch } from '@/core/store/operation';
import { noticeDay } from '@/operations/views';

/** Short enough for midnight, and for a clock or a time zone that somebody changes. */
const INTERVAL = 5000;

/** Tells the store of a new day, also when the device wakes or the app comes to the front. */
export function useDayWatch(): void {
  const dispatch = useDispatch<AppDispatch>();
  useEffect(() => {
    const notice = () => dispatch(noticeDay());
    notice();
    const clock = setInterval(notice, INTERVAL);
    const subscription = AppState.addEventListener('change', notice);
    return () => {
      clearInterval(clock);
      subscription.remove();
    };
  }, [dispatch]);
}
