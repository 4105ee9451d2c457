import type { Task } from '@/core/documents';
import { getSuggestionCount } from '@/core/selectors';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import { isObjectEmpty } from '@/core/utils';
import type { Changes } from '@/model/changes/changes';
import { countResolvedSuggestions, getSuggestionCountChanges } from '@/model/plans/suggestionCounts';
import { updateUser } from '@/operations/account';

/** Sets the number of open suggestions, or without a new one lowers it. */
export const updateSuggestionCountInReduxAndUser =
  (newCount: number | null, decrement?: number | null, recurringLinearList?: boolean): Operation =>
  (dispatch, getState) => {
    const state = getState();
    const { suggestionCount, userChanges } = getSuggestionCountChanges(
      state,
      newCount,
      decrement,
      recurringLinearList,
    );
    if (suggestionCount !== getSuggestionCount(state)) {
      dispatch({ type: ActionType.UPDATE_SUGGESTION_COUNT, payload: { suggestionCount } });
    }
    if (!isObjectEmpty(userChanges)) dispatch(updateUser(userChanges));
  };

/** Lowers it by the suggestions that a command has settled with its changes of tasks. */
export const handleTaskChangesAndManageSuggestionCount =
  (tasks?: Changes<Task>): Operation =>
  (dispatch, getState) => {
    const resolved = countResolvedSuggestions(getState(), tasks);
    if (resolved > 0) dispatch(updateSuggestionCountInReduxAndUser(null, resolved));
  };
