import { useCallback, useMemo, useState } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { getSchedulingInProgress } from '@/core/selectors';
import { setError } from '@/core/store/errors';
import type { AppDispatch } from '@/core/store/operation';
import type { AgendaRow, RootState } from '@/core/store/state';
import { getItemUniqueKey } from '@/core/uiState/itemKeys';
import { MessageType, ViewFilter } from '@/core/vocabulary';
import { PlanActionType } from '@/model/plans/typedSettings';
import { addTaskInAgenda, dragAndDropInAgenda } from '@/operations/agenda';
import { canDropInNewPositionOfAgenda } from '@/priorities/agenda/rows';
import { useLatest } from '@/ui/kit/useLatest';
import type { Drop } from '@/ui/lists/draggable/types';
import { getDestination, getInDroppedOrder } from './droppedOrder';
import type { FlatRow } from './rowData';

const isAgendaRow = (row: FlatRow): row is AgendaRow => Boolean(row.sectionType);

/** After a failed write the stored order is the one that counts. */
function selectHasFailure(state: RootState): boolean {
  const type = state.taskReducer.error?.type;
  return type === MessageType.FATAL_ERROR || type === MessageType.LOGICAL_ERROR;
}

/** The rows in the order in which they are shown, and what a drop or an "Add task" row does with them. */
export function useFlatListSortAndDrop(
  items: readonly FlatRow[],
  view: ViewFilter,
  isInAdvancedFilter: boolean,
) {
  const dispatch = useDispatch<AppDispatch>();
  const hasFailure = useSelector(selectHasFailure);
  const isScheduling = useSelector(getSchedulingInProgress);
  // Blocks keep their times until the next schedule run, so the agenda itself would put a dropped row back.
  const [hold, setHold] = useState<{ readonly rows: readonly FlatRow[]; readonly sawRun?: boolean }>();
  const held = useMemo(() => hold && getInDroppedOrder(items, hold.rows), [items, hold]);
  if (hold && (!held || hasFailure || (hold.sawRun && !isScheduling))) setHold(undefined);
  else if (hold && isScheduling && !hold.sawRun) setHold({ ...hold, sawRun: true });
  const sortedList = held ?? items;
  const latest = useLatest(sortedList);

  const onDragEnd = (drop: Drop) => {
    const destination = getDestination(drop);
    if (destination === drop.fromIndex || (view === ViewFilter.NEXT_7_DAYS && destination === 0)) return;
    const rows = sortedList.filter(isAgendaRow);
    const dragged = rows[drop.fromIndex];
    if (!dragged) return;
    const moved = rows.toSpliced(drop.fromIndex, 1).toSpliced(destination, 0, dragged);
    const check = canDropInNewPositionOfAgenda(moved[destination - 1], dragged, view === ViewFilter.TODAY);
    if (!check.dropIsValid)
      dispatch(setError({ error: { message: check.message }, type: MessageType.WARING }));
    else if (dispatch(dragAndDropInAgenda(destination, moved))) setHold({ rows: moved });
  };

  const sectionAddTaskOnClick = useCallback(
    (index: number) => {
      const rows = latest.current.filter(isAgendaRow);
      const date = rows[index]?.date;
      if (!date) return;
      const typed = { name: '', planActionTypes: [PlanActionType.HAS_DATED_PLAN], start: date, end: date };
      dispatch(addTaskInAgenda(null, typed, index, rows));
    },
    [dispatch, latest],
  );

  const getItemDataFromContainer = useCallback(
    (key: string) => latest.current.find((row) => getItemUniqueKey(row, view, isInAdvancedFilter) === key),
    [latest, view, isInAdvancedFilter],
  );

  return { sortedList, onDragEnd, sectionAddTaskOnClick, getItemDataFromContainer };
}
