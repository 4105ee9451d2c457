import type { SessionId } from '@/core/documents';
import { ActionType } from '@/core/store/actionTypes';

/** Picks the item for the next build of the board, or takes that back. */
export const handleCherryPick = (taskId: string, sessionId?: SessionId | null) => ({
  type: ActionType.UPDATE_CHERRY_PICK_LIST,
  payload: { taskId, sessionId },
});

export const changeCherryPickMode = () => ({ type: ActionType.UPDATE_CHERRY_PICK_MODE });
