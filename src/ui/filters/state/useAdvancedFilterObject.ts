import { useCallback, useEffect, useRef, useState } from 'react';
import { shallowEqual, useDispatch, useSelector, useStore } from 'react-redux';
import { changePopUp } from '@/core/popups/operations';
import {
  getAdvanceFilterById,
  getSelectedBudgetsByPopup,
  getSelectedColorByPopUp,
  getSelectedTagsByPopup,
  getSelectedTimeMapsByPopup,
  isAllDataLoaded,
} from '@/core/selectors';
import { getShareCodeValuesRootNode } from '@/core/shared/accessors';
import type { FilterObject } from '@/core/shared/shareCodeValues';
import type { AppDispatch, Operation } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import {
  changeSelectedBudgets,
  changeSelectedTags,
  toggleSnackbar,
  updateSelectedColorByPopUp,
  updateSelectedTimeMapsByPopup,
} from '@/core/uiState/actions';
import { type ListKind, listKinds } from '@/data/filters/validity';
import { clearAdvancedFiltered, loadAdvanceFilter } from '@/operations/filters';
import { useLatest } from '@/ui/kit/useLatest';
import { useKeptPresent } from '@/ui/lists/useKeptPresent';
import {
  type Draft,
  getIds,
  openDraft,
  setColor,
  setIds,
  takeKeywords,
  takeName,
  takeStoredVersion,
} from './draft';

/** Milliseconds that a typed text rests before it reaches the filter, and the filter before its preview runs. */
const DELAY = 200;

type Ids = readonly string[];

const pickers = {
  TAG: {
    select: getSelectedTagsByPopup,
    replace: (ids: Ids) => changeSelectedTags({ ids, replaceAll: true }),
  },
  TIME_MAP: {
    select: getSelectedTimeMapsByPopup,
    replace: (ids: Ids) => updateSelectedTimeMapsByPopup(ids, false, false, null, true),
  },
  ZONE: {
    select: getSelectedBudgetsByPopup,
    replace: (ids: Ids) => changeSelectedBudgets({ ids, replaceAll: true }),
  },
};

export const setPickerSelection = (kind: ListKind, ids: Ids): Operation => pickers[kind].replace(ids);

/** Lets the pickers open on what the filter has. */
const showInPickers =
  (filter: FilterObject): Operation =>
  (dispatch) => {
    for (const kind of listKinds) dispatch(setPickerSelection(kind, getIds(filter, kind)));
    dispatch(updateSelectedColorByPopUp(filter.id ? filter.color : null));
  };

function takePickerChoices(former: Draft, before: RootState, now: RootState): Draft {
  let draft = former;
  for (const kind of listKinds) {
    const { select } = pickers[kind];
    if (!shallowEqual(select(before), select(now))) draft = setIds(draft, kind, select(now));
  }
  const color = getSelectedColorByPopUp(now);
  return color === getSelectedColorByPopUp(before) ? draft : setColor(draft, color);
}

/** Hands back the draft as it is after the change, whatever has been drawn so far. */
export type UpdateDraft = (change: (draft: Draft) => Draft) => Draft;

/** The draft of one opening, kept in step with the pickers and the stored filter, and previewed. */
export function useAdvancedFilterObject(filterId: string | null, initialKeywords?: string) {
  const dispatch = useDispatch<AppDispatch>();
  const store = useStore<RootState>();
  const stored = useSelector((state: RootState) => getAdvanceFilterById(state, filterId));
  const isLoaded = useSelector(isAllDataLoaded);

  const [draft, setDraft] = useState(() => openDraft(stored, getShareCodeValuesRootNode(), initialKeywords));
  const latest = useRef(draft);
  const update: UpdateDraft = useCallback((change) => {
    latest.current = change(latest.current);
    setDraft(latest.current);
    return latest.current;
  }, []);

  // The pickers are followed only after they were filled, so that loading a filter is no change of it.
  useEffect(() => {
    const { filter } = update((former) => (stored ? takeStoredVersion(former, stored) : former));
    dispatch(showInPickers(filter));
    let before = store.getState();
    return store.subscribe(() => {
      const [former, now] = [before, store.getState()];
      before = now;
      const next = takePickerChoices(latest.current, former, now);
      if (next !== latest.current) update(() => next);
    });
  }, [stored, store, dispatch, update]);

  const { state, filter, refusal } = draft;
  useEffect(() => {
    if (refusal) dispatch(toggleSnackbar(refusal));
  }, [refusal, dispatch]);

  useAfterRest(state.filterTitle, () => update(takeName));
  useAfterRest(state.searchKeywords, () => update(takeKeywords));
  const showPreview = () => dispatch(loadAdvanceFilter(filter.id, filter, true));
  useAfterRest(isLoaded && filter, showPreview);
  useKeptPresent(showPreview, isLoaded);

  /** Starts over on a new filter, and leaves the editor open. */
  function clear() {
    dispatch(clearAdvancedFiltered(true));
    dispatch(changePopUp('ADVANCE_FILTER', { filterId: null }));
    const fresh = update(() => openDraft(null, getShareCodeValuesRootNode(), initialKeywords));
    dispatch(showInPickers(fresh.filter));
  }

  /** Shows an earlier draft again, whatever has become of the stored filter since. */
  const restore = (former: Draft) => dispatch(showInPickers(update(() => former).filter));
  return { draft, update, clear, restore };
}

/** Runs the action once the value has stayed the same for a moment, unless the editor closes before. */
function useAfterRest(value: unknown, action: () => void): void {
  const latestAction = useLatest(action);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each new value starts the wait again
  useEffect(() => {
    const timer = setTimeout(() => latestAction.current(), DELAY);
    return () => clearTimeout(timer);
  }, [value]);
}
