import { useEffect, useState } from 'react';
import { useSelector } from 'react-redux';
import { isAllDataLoaded } from '@/core/selectors';
import { whenIdle } from '@/ui/kit/whenIdle';

/** By then the rows of the first list are drawn. */
const DELAY = 1000;

/** Whether it is time for what no first screen shows: once the first list stands, or as soon as it is wanted. */
export function useAfterFirstList(isWanted: boolean): boolean {
  const isLoaded = useSelector(isAllDataLoaded);
  const [isDue, setDue] = useState(false);
  if (isWanted && !isDue) setDue(true);
  useEffect(() => {
    if (!isLoaded || isDue) return;
    let stop = () => {};
    const timer = setTimeout(() => {
      stop = whenIdle(() => setDue(true));
    }, DELAY);
    return () => {
      clearTimeout(timer);
      stop();
    };
  }, [isLoaded, isDue]);
  return isDue;
}
