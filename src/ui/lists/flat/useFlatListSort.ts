import { useCallback, useState } from 'react';
import { useSelector } from 'react-redux';
import type { Task } from '@/core/documents';
import { noEntries } from '@/core/getters/field';
import { getPlansMapToNodeId } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { ViewFilter } from '@/core/vocabulary';
import { FlatListSortByItems } from './rowData';

/** The order of the Trash and of search results. Until one is chosen: the latest deletion first, or the oldest task. */
export function useFlatListSort(view: ViewFilter) {
  const [chosen, sortByOnChange] = useState<keyof typeof FlatListSortByItems>();
  const [isDecs, setIsDecs] = useState(false);
  const key = chosen ?? (view === ViewFilter.TRASH ? 'TRASHED_AT' : 'CREATION_TIME');
  // Only the order that reads them follows their changes.
  const plansMapToNodeId = useSelector((state: RootState) =>
    key === 'PLAN' ? getPlansMapToNodeId(state) : noEntries,
  );
  const budgets =
    useSelector((state: RootState) => (key === 'ZONE' ? state.firestore.data.budgets : undefined)) ??
    noEntries;
  const sortTasks = useCallback(
    (tasks: readonly Task[]) => {
      const sorted = FlatListSortByItems[key].sort(tasks, { plansMapToNodeId, budgets });
      return isDecs ? [...sorted].reverse() : sorted;
    },
    [key, isDecs, plansMapToNodeId, budgets],
  );
  return { sortTasks, currentSortBy: FlatListSortByItems[key].label, sortByOnChange, isDecs, setIsDecs };
}
