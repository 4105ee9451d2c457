/*
 * Subscribes a component to the duration of one query, and redraws it when a field changes.
 */
import { shallowEqual, useSelector } from 'react-redux';
import type { RootState } from '@/core/store/state';
import { type DurationQuery, selectTaskDuration } from '@/model/views/rowChips';

export const useTaskDuration = (query: DurationQuery) =>
  useSelector((state: RootState) => selectTaskDuration(state, query), shallowEqual);
