import { useDispatch, useSelector } from 'react-redux';
import { closePopUp } from '@/core/popups/operations';
import { getIsMultiSelectionMode } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import type { ListRow } from '@/core/store/state';
import { toggleSelect, updateSelectedData } from '@/core/uiState/actions';
import { setMultiSelectionMode } from '@/core/uiState/mobile';
import { AppScreens, ExpandCollapseAction } from '@/core/vocabulary';
import { updateBreadCrumbsStack } from '@/operations/views';
import { interactionScheduler } from '@/ui/kit/interactions';
import { getTaskIdOfRow } from '@/ui/lists/flat/rowData';
import { navigate } from '@/ui/shell/navigation/reference';
import type { SwipeAction } from './types';

interface SwipeOptions<Row> {
  /** What stands for a row in the selection; else the row itself. */
  readonly getSelectedItem?: (row: Row) => ListRow;
  readonly isFlatList?: boolean;
  readonly isTrash?: boolean;
  readonly isInAdvancedFilter?: boolean;
  readonly isInAdvancedFilterPopUp?: boolean;
}

/** What a swipe does to a row of tasks. No value while rows can't be swiped. */
export function useRowSwipes<Row extends ListRow>(options: SwipeOptions<Row>) {
  const { getSelectedItem, isFlatList, isTrash, isInAdvancedFilter, isInAdvancedFilterPopUp } = options;
  const dispatch = useDispatch<AppDispatch>();
  const isSelecting = useSelector(getIsMultiSelectionMode);
  if (isSelecting || isTrash) return undefined;

  const actions: Readonly<Record<SwipeAction, (row: Row) => void>> = {
    select(row) {
      dispatch(setMultiSelectionMode(true));
      // A popup that was closed without acting has left its selection behind.
      dispatch(updateSelectedData([]));
      dispatch(toggleSelect(getSelectedItem?.(row) ?? row, ExpandCollapseAction.ADD, isInAdvancedFilter));
    },
    zoom(row) {
      const taskId = getTaskIdOfRow(row);
      if (isInAdvancedFilterPopUp) {
        dispatch(closePopUp('ADVANCE_FILTER'));
      }
      if (isFlatList) navigate(AppScreens.TASK_TREE_SCREEN, { taskId });
      if (!isFlatList || isInAdvancedFilterPopUp) dispatch(updateBreadCrumbsStack(taskId));
    },
  };
  // Both lead to what can be done with a task, and a calendar's event has none.
  return (row: Row, action: SwipeAction) =>
    getTaskIdOfRow(row) && interactionScheduler.runAfterInteractions(() => actions[action](row));
}
