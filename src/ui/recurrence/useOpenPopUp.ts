import { useDispatch, useSelector } from 'react-redux';
import { Logger } from '@/core/logging/logger';
import { togglePopUp } from '@/core/popups/operations';
import { getPopUpArgs } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import type { PopUpEntry, RootState } from '@/core/store/state';
import type { PopUpKey } from '@/core/vocabulary';

/** Which recurring plan a popup is about. */
export interface PlanPopUpProps {
  readonly taskId: string | null;
  readonly planId: string | null;
  readonly onClose: () => void;
}

/** The arguments of a popup that is open while it has an anchor; no value while it is closed. */
export function useOpenPopUp(key: PopUpKey, name: string, closed: PopUpEntry) {
  const dispatch = useDispatch<AppDispatch>();
  const entry = useSelector((state: RootState) => getPopUpArgs(state)[key]);
  if (!entry?.anchorElId) return undefined;
  const { taskId = null, planId = null } = entry;
  function onClose() {
    Logger.consoleLog('called', name, 'onClose');
    dispatch(togglePopUp(key, closed));
  }
  return { taskId, planId, hasSkipAction: Boolean(entry.hasSkipAction), onClose };
}
