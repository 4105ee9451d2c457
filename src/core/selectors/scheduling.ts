import { getNowEpoch } from '@/core/dates';
import { getShareCodeValuesLastUpdateTimestampInData } from '@/core/shared/accessors';
import { PRODUCTION, server } from '@/core/shared/configuration';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { RootState } from '@/core/store/state';
import { getSchedulingInProgress } from './application';

const QUIET_PERIOD = 1000;
const LONGEST_RUN = 30_000;

/**
 * Whether the server's reschedule is still delivering: nothing tells when it ends, so a run lasts until no data
 * has come for a while. Where no arrival is recorded yet, the period starts now.
 */
export function schedulingInProgress(
  state: RootState | null | undefined,
  clickTime: number | null | undefined,
): boolean {
  if (!state || !clickTime) return false;
  const now = getNowEpoch();
  let lastArrival = getShareCodeValuesLastUpdateTimestampInData();
  if (!lastArrival) {
    lastArrival = now;
    ShareCodeValues.lastUpdateTimestampInData = now;
    if (server !== PRODUCTION) console.log('lastUpdateTimestampInData is null....');
  }
  // A clock that is set back must not make the run last until it has caught up.
  return (
    Math.abs(now - lastArrival) <= QUIET_PERIOD &&
    Boolean(getSchedulingInProgress(state)) &&
    Math.abs(now - clickTime) < LONGEST_RUN
  );
}
