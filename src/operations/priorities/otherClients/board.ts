import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import { updateBoardData } from '@/operations/priorities/cards';
import { type Board, createEmptyKanban } from '@/priorities/board/cards';

/** Also forgets the picked items and the chosen filter. */
export const clearBoard =
  (): Operation<Board> =>
  (dispatch, getState, { batch }) => {
    const priorityMap = createEmptyKanban(getState());
    batch(() => {
      dispatch(updateBoardData({ priorityMap, cherryPickIds: [] }));
      dispatch({
        type: ActionType.UPDATE_SELECTED_FILTER_OBJECT_BY_POPUP,
        payload: { selectedFilterObjectByPopup: {} },
      });
    });
    return priorityMap;
  };
