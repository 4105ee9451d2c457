/*
 * Fetches the suggestions, orders them and keeps the last good result in state. The first fetch
 * waits until all data is loaded, and useKeptPresent repeats it later. Fetching is synchronous:
 * the operation returns its rows, or undefined after reporting an error to the store.
 */
import { useEffect, useState } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { isAllDataLoaded } from '@/core/selectors';
import { isInProduction } from '@/core/shared/configuration';
import { setError } from '@/core/store/errors';
import type { AppDispatch, Operation } from '@/core/store/operation';
import type { ListRow } from '@/core/store/state';
import { MessageType, ViewFilter } from '@/core/vocabulary';
import { getSuggestionData } from '@/operations/suggestions';
import { loadFilter, refreshView } from '@/operations/views';
import { sortSuggestionByPlan } from '@/queries/sorting';
import type { SuggestionSections } from '@/services/suggestions/suggestionData';
import { useKeptPresent } from '@/ui/lists/useKeptPresent';

interface Suggestions {
  readonly items: readonly ListRow[];
  /** The run that left them is recent. */
  readonly validity: boolean;
}

type SortedRow = ListRow & { readonly planSortValue?: string | null };

/** A session's row names it under `session` too: keys, ticks and the selection go by that. */
function getOrderedRows({ missedPlans, insufficient, recurring, tight }: SuggestionSections): ListRow[] {
  // Sorting stays within each section, so a row of missedPlans comes before any of insufficient,
  // whatever their sort values.
  return [missedPlans, insufficient, recurring, tight]
    .flatMap((group) => sortSuggestionByPlan<SortedRow>(group))
    .map((row) => (row.sessionProps ? { ...row, session: row.sessionProps } : row));
}

/**
 * Catches errors of the ordering as well as of the fetch, so callers need only handle undefined.
 */
const fetchSuggestions = (): Operation<Suggestions | undefined> => (dispatch) => {
  try {
    const { result, validity } = dispatch(getSuggestionData());
    // Outside production the suggestions count as valid at any age.
    return { items: getOrderedRows(result), validity: validity || !isInProduction() };
  } catch (error) {
    const message = error instanceof Error ? error.message : String(error);
    dispatch(setError({ error: { message }, type: MessageType.FATAL_ERROR }));
    return undefined;
  }
};

/** The rows follow what they are worked out from. There are none until a fetch has succeeded. */
export function useSuggestionData(): { readonly isLoading: boolean; readonly suggestions?: Suggestions } {
  const dispatch = useDispatch<AppDispatch>();
  const isLoaded = useSelector(isAllDataLoaded);
  // Undefined means that no fetch has ended yet. An object without suggestions means that one has
  // failed.
  const [fetched, setFetched] = useState<{ readonly suggestions?: Suggestions }>();
  const fetch = () => {
    const suggestions = dispatch(fetchSuggestions());
    // A failed fetch keeps the former rows. It still sets an object, which ends the loading state.
    setFetched((former) => ({ suggestions: suggestions ?? former?.suggestions }));
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: the first rows come with the data
  useEffect(() => {
    if (!isLoaded) return;
    dispatch(loadFilter(ViewFilter.SUGGESTION));
    fetch();
  }, [isLoaded, dispatch]);
  useKeptPresent(() => {
    dispatch(refreshView(ViewFilter.SUGGESTION));
    fetch();
  }, isLoaded);

  // Spreading undefined adds nothing, so before the first fetch the result is just isLoading:
  // true.
  return { isLoading: !fetched, ...fetched };
}
