import type { Operation } from '@/core/store/operation';
import { prepareSuggestionData, type SuggestionSections } from '@/services/suggestions/suggestionData';
import { updateSuggestionCountInReduxAndUser } from './counts';

/** The rows of the suggestions screen, and whether their schedule is recent. Also stores how many they are. */
export const getSuggestionData =
  (
    recurringLinearList?: boolean,
  ): Operation<{ readonly result: SuggestionSections; readonly validity: boolean }> =>
  (dispatch, getState) => {
    const data = prepareSuggestionData(getState(), recurringLinearList);
    dispatch(
      updateSuggestionCountInReduxAndUser(data.suggestionCounter, null, data.updatedRecurringLinearList),
    );
    return { result: data.result, validity: data.suggestionValidity };
  };
