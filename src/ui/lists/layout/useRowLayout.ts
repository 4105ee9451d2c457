import { createSelector } from '@reduxjs/toolkit';
import { useMemo } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { isRecurring } from '@/core/getters/plan';
import { getFirestoreDataByCollection, getUser, getWindowWidth } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { hasTagSnippet } from '@/operations/tasks';
import { getAllPlans } from '@/queries/plans';
import { getDefaultDuration } from '@/queries/taskPredicates';
import { useRowFontScale } from '@/ui/kit/theme/fontScale';
import type { RowLayout } from './rowLayout';

/** A plan that begins to repeat gives a chip line to tasks whose own documents stay as they are. */
const selectRecurringPlanIds = createSelector(getAllPlans, (plans) =>
  plans
    .filter(isRecurring)
    .map(({ id }) => id)
    .join(),
);

/** The same goes for a tag that is created or deleted. */
const selectTagIds = createSelector(
  (state: RootState) => getFirestoreDataByCollection(state, 'tags'),
  (tags) => Object.keys(tags).join(),
);

const selectDefaultDuration = (state: RootState) => getDefaultDuration(getUser(state));

/** What the heights of a list's rows follow: the same object for as long as they stay as they are. */
export function useRowLayout(kind: Omit<RowLayout, 'width' | 'fontScale' | 'hasTagSnippet'> = {}): RowLayout {
  const { inFlatList, isTrash, isInAdvancedFilter } = kind;
  const dispatch = useDispatch<AppDispatch>();
  const width = useSelector(getWindowWidth) ?? 0;
  const fontScale = useRowFontScale();
  const recurringPlanIds = useSelector(selectRecurringPlanIds);
  const tagIds = useSelector(selectTagIds);
  // Work that gets scheduled shows it where it has no time of its own.
  const defaultDuration = useSelector(selectDefaultDuration);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the operation reads the plans and the tags itself
  return useMemo(
    () => ({
      width,
      fontScale,
      hasTagSnippet: (task, hasChildren) => dispatch(hasTagSnippet(task, hasChildren)),
      inFlatList,
      isTrash,
      isInAdvancedFilter,
    }),
    [
      dispatch,
      width,
      fontScale,
      recurringPlanIds,
      tagIds,
      defaultDuration,
      inFlatList,
      isTrash,
      isInAdvancedFilter,
    ],
  );
}
