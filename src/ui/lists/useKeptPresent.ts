import { useEffect } from 'react';
import { useStore } from 'react-redux';
import { getSchedulingInProgress } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { getSourcesOfLists } from '@/operations/views';
import { useLatest } from '@/ui/kit/useLatest';

/** Documents come in bursts: a list follows once they have been quiet for so long, but doesn't wait for ever. */
const QUIET_TIME = 200;
const LONGEST_WAIT = 700;
/** Blocks begin and end, and completed tasks grow old, without a document that tells. */
const CLOCK_INTERVAL = 60_000;

/**
 * Keeps a list true while it is on screen: works it out again in the background when a document, a setting or the day
 * has changed. It stands still during a schedule run.
 */
export function useKeptPresent(workOut: () => void, isActive = true): void {
  const store = useStore<RootState>();
  const latest = useLatest(workOut);
  useEffect(() => {
    if (!isActive) return;
    let seen = getSourcesOfLists(store.getState());
    let waitingSince: number | undefined;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const run = () => {
      clearTimeout(timer);
      waitingSince = undefined;
      if (!getSchedulingInProgress(store.getState())) latest.current();
    };
    const stop = store.subscribe(() => {
      const sources = getSourcesOfLists(store.getState());
      if (sources.every((source, place) => source === seen[place])) return;
      seen = sources;
      const now = performance.now();
      waitingSince ??= now;
      clearTimeout(timer);
      timer = setTimeout(run, Math.min(QUIET_TIME, Math.max(0, waitingSince + LONGEST_WAIT - now)));
    });
    const clock = setInterval(run, CLOCK_INTERVAL);
    return () => {
      stop();
      clearTimeout(timer);
      clearInterval(clock);
    };
  }, [store, latest, isActive]);
}
