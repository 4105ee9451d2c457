import { recordsOfDocuments } from '@/core/arrival/takeIn';
import { collections } from '@/core/shared/collections';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import { getFilteredTasks } from '@/queries/tasks';

/**
 * Adds those of a task's children to the current view that were completed up to a time, in epoch milliseconds: the
 * listener of completed tasks doesn't reach that far back.
 */
export const loadMoreCompletedTasksAndUpdateFilteredTasks =
  (until: number, parentId: string): Operation<Promise<void>> =>
  async (dispatch, getState, { getFirestore }) => {
    const { uid } = getState().firebase.auth;
    if (!uid) return;
    const { documents } = await getFirestore().readQuery({
      collection: collections.TASKS,
      where: [
        ['userId', '==', uid],
        ['completed', '==', true],
        ['completedAt', '<=', until],
        ['parent', '==', parentId],
      ],
    });
    // Somebody else can have signed in meanwhile.
    if (getState().firebase.auth.uid !== uid) return;
    const listed = getFilteredTasks(getState());
    const ids = new Set(listed.map(({ id }) => id));
    const found = recordsOfDocuments(collections.TASKS, documents).filter(({ id }) => !ids.has(id));
    dispatch({ type: ActionType.SET_FILTER, payload: { filteredTasks: [...listed, ...found] } });
  };
