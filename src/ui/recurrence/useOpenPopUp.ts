import { useDispatch, useSelector } from 'react-redux';
import { Logger } from '@/core/logging/logger';
import { closePopUp } from '@/core/popups/operations';
import { getPopUpArgs } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';

/** Which recurring plan a popup is about. */
export interface PlanPopUpProps {
  readonly taskId: string | null;
  readonly planId: string | null;
  readonly onClose: () => void;
}

type PlanPopUp = 'RECURRING' | 'RECURRING_SESSIONS' | 'RECURRENCE_SUMMARY' | 'PAUSE_RECURRING';

/** The arguments of a popup about a recurring plan; no value while it is closed. */
export function useOpenPopUp(key: PlanPopUp, name: string) {
  const dispatch = useDispatch<AppDispatch>();
  const entry = useSelector((state: RootState) => getPopUpArgs(state)[key]);
  if (!entry?.isOpen) return undefined;
  const { taskId = null, planId = null } = entry;
  function onClose() {
    Logger.consoleLog('called', name, 'onClose');
    dispatch(closePopUp(key));
  }
  return { taskId, planId, hasSkipAction: Boolean(entry.hasSkipAction), onClose };
}
