import { useMemo } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { getWindowWidth } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import { hasTagSnippet } from '@/operations/tasks';
import type { RowLayout } from './rowLayout';

/** What the heights of a list's rows follow: the same object for as long as they stay as they are. */
export function useRowLayout(kind: Omit<RowLayout, 'width' | 'hasTagSnippet'> = {}): RowLayout {
  const { inFlatList, isTrash, isInAdvancedFilter } = kind;
  const dispatch = useDispatch<AppDispatch>();
  const width = useSelector(getWindowWidth) ?? 0;
  return useMemo(
    () => ({
      width,
      hasTagSnippet: (task, hasChildren) => dispatch(hasTagSnippet(task, hasChildren)),
      inFlatList,
      isTrash,
      isInAdvancedFilter,
    }),
    [dispatch, width, inFlatList, isTrash, isInAdvancedFilter],
  );
}
