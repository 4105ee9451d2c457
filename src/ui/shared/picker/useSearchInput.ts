/*
 * Runs the search behind a picker's text field. Each change of text or scope starts an effect that
 * waits for the screen, dispatches the operation chosen by the scope and keeps its result as rows.
 * The exported helpers read those rows: they tell events from the rest and build the label.
 */
import { useEffect, useState } from 'react';
import { useDispatch } from 'react-redux';
import { getFormattedDate } from '@/core/dates';
import type { AdvancedFilter, CalendarEvent, Task } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import type { AppDispatch, Operation } from '@/core/store/operation';
import { searchForDependency } from '@/operations/dependencies';
import { searchAdvancedFilters } from '@/operations/filters';
import { search } from '@/operations/views';
import { SearchScope } from '@/queries/search';

export type Found = Task | CalendarEvent | AdvancedFilter;

/**
 * A start key that holds null or an empty value doesn't make an event.
 */
export const isEvent = (found: Found): found is CalendarEvent => 'start' in found && Boolean(found.start);
export const getParentName = (found: Found) =>
  'parentName' in found && typeof found.parentName === 'string' ? found.parentName : undefined;

/**
 * A task "Draft" under "Report" reads "Report / Draft"; an event gets its formatted date after the
 * name instead.
 */
export function getOptionLabel(found: Found): string {
  const name = found.name ?? '';
  if (isEvent(found)) return `${name} ${getFormattedDate(found.start) ?? ''}`;
  const parentName = getParentName(found);
  return parentName ? `${parentName} / ${name}` : name;
}

const findIn =
  (scope: SearchScope, text: string): Operation<readonly Found[]> =>
  (dispatch) => {
    if (scope === SearchScope.ALL_FILTERS) return dispatch(searchAdvancedFilters(text));
    if (scope === SearchScope.DEPENDENCY) return dispatch(searchForDependency(text));
    // An empty searchedTasks still wins over searchedEvents, because ?? passes over only null and
    // undefined.
    const { searchedTasks, searchedEvents } = dispatch(search(text, scope, true));
    return searchedTasks ?? searchedEvents ?? noItems;
  };

/** A search field's text and what it finds. The letter is painted first, and a later key drops the search. */
export function useSearchInput(scope: SearchScope) {
  const dispatch = useDispatch<AppDispatch>();
  const [text, setText] = useState('');
  const [rows, setRows] = useState<readonly Found[]>(noItems);
  useEffect(() => {
    if (!text) {
      setRows(noItems);
      return;
    }
    let timer: ReturnType<typeof setTimeout> | undefined;
    const frame = requestAnimationFrame(() => {
      // A frame callback runs before the paint, so the search waits for the timeout after it.
      timer = setTimeout(() => setRows(dispatch(findIn(scope, text))), 0);
    });
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
    };
  }, [text, scope, dispatch]);
  return { text, rows, onInputChange: setText };
}
