import { useEffect, useRef, useState } from 'react';
import { useDispatch, useSelector, useStore } from 'react-redux';
import { getSchedulingInProgress, isAllDataLoaded } from '@/core/selectors';
import { isInProduction } from '@/core/shared/configuration';
import { setError } from '@/core/store/errors';
import type { AppDispatch, Operation } from '@/core/store/operation';
import type { ListRow, RootState } from '@/core/store/state';
import { MessageType, ViewFilter } from '@/core/vocabulary';
import { getSuggestionData } from '@/operations/suggestions';
import { loadFilter } from '@/operations/views';
import { getFilteredPlans } from '@/queries/plans';
import { sortSuggestionByPlan } from '@/queries/sorting';
import type { SuggestionSections } from '@/services/suggestions/suggestionData';

interface Suggestions {
  readonly items: readonly ListRow[];
  /** The run that left them is recent. */
  readonly validity: boolean;
}

type SortedRow = ListRow & { readonly planSortValue?: string | null };

/** A session's row names it under `session` too: keys, ticks and the selection go by that. */
function getOrderedRows({ missedPlans, insufficient, recurring, tight }: SuggestionSections): ListRow[] {
  return [missedPlans, insufficient, recurring, tight]
    .flatMap((group) => sortSuggestionByPlan<SortedRow>(group))
    .map((row) => (row.sessionProps ? { ...row, session: row.sessionProps } : row));
}

const fetchSuggestions = (): Operation<Suggestions | undefined> => (dispatch) => {
  try {
    const { result, validity } = dispatch(getSuggestionData());
    return { items: getOrderedRows(result), validity: validity || !isInProduction() };
  } catch (error) {
    const message = error instanceof Error ? error.message : String(error);
    dispatch(setError({ error: { message }, type: MessageType.FATAL_ERROR }));
    return undefined;
  }
};

/**
 * The rows are fetched at first, after each schedule run, and when the first plans come. Otherwise they stand still
 * while the user works through them. There are none until a fetch has succeeded.
 */
export function useSuggestionData(): { readonly isLoading: boolean; readonly suggestions?: Suggestions } {
  const dispatch = useDispatch<AppDispatch>();
  const store = useStore<RootState>();
  const isLoaded = useSelector(isAllDataLoaded);
  const isScheduling = useSelector(getSchedulingInProgress);
  const plans = useSelector(getFilteredPlans);
  const [fetched, setFetched] = useState<{ readonly suggestions?: Suggestions }>();
  const seen = useRef<{ plans: typeof plans; hasSeenPlans: boolean; isScheduling: boolean }>(undefined);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the plans are read anew, as loading the view changes them
  useEffect(() => {
    if (!isLoaded) return;
    const before = seen.current;
    if (!before) dispatch(loadFilter(ViewFilter.SUGGESTION));
    const current = getFilteredPlans(store.getState());
    seen.current = { plans: current, hasSeenPlans: before?.hasSeenPlans || current.length > 0, isScheduling };
    const isDue =
      !before || (before.isScheduling && !isScheduling) || (!before.hasSeenPlans && before.plans !== current);
    if (!isDue) return;
    const suggestions = dispatch(fetchSuggestions());
    setFetched((former) => ({ suggestions: suggestions ?? former?.suggestions }));
  }, [isLoaded, isScheduling, plans, dispatch, store]);

  return { isLoading: !fetched, ...fetched };
}
