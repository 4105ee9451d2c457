/*
 * Starts a partial completion. The hook dispatches one operation, which works out from the current
 * view what the request's row stands for, asks getPartialCompleteComponent for the next step, and
 * turns that step into a snackbar, a popup or both.
 */
import { useDispatch } from 'react-redux';
import type { CalendarEvent } from '@/core/documents';
import { openPopUp } from '@/core/popups/operations';
import { getLastFilter } from '@/core/selectors';
import type { AppDispatch, Operation } from '@/core/store/operation';
import type { ListRow } from '@/core/store/state';
import { toggleSnackbar } from '@/core/uiState/actions';
import { ViewFilter } from '@/core/vocabulary';
import { getPartialCompleteComponent } from '@/operations/sessions';
import { CompletionComponent } from '@/services/partialCompletion/types';

interface PartialRequest {
  readonly taskId: string | null | undefined;
  /** The selected row of the list that is shown. */
  readonly row?: ListRow | null;
  readonly calendarEvent?: CalendarEvent;
}

/**
 * Steps outside this list open nothing. The element type admits undefined so that a step without a
 * component can be looked up too.
 */
const stepsWithPopUp: readonly (CompletionComponent | undefined)[] = [
  CompletionComponent.SELECT_SESSIONS_COMPONENT_FOR_PARTIAL_COMPONENT,
  CompletionComponent.SELECT_PLANS_COMPONENT,
  CompletionComponent.PARTIAL_COMPONENT,
  CompletionComponent.COMPLETE_OPTION_COMPONENT,
];

const startPartialCompletion =
  ({ taskId, row, calendarEvent }: PartialRequest): Operation =>
  (dispatch, getState) => {
    const view = getLastFilter(getState());
    // The same row counts as an agenda row in Today and Next 7 Days and as a suggestion row in
    // Suggestion. At most one of the two is set, and other views pass null for both.
    const agendaRow = view === ViewFilter.TODAY || view === ViewFilter.NEXT_7_DAYS ? row : null;
    const suggestionRow = view === ViewFilter.SUGGESTION ? row : null;
    const step = dispatch(
      getPartialCompleteComponent(taskId, agendaRow, suggestionRow, true, null, false, null, calendarEvent),
    );
    // An error doesn't end the operation: the popup still opens if the step's component is listed.
    if (step.error) dispatch(toggleSnackbar({ message: step.error }));
    if (!stepsWithPopUp.includes(step.component)) return;
    dispatch(openPopUp('PARTIAL_MARK_COMPLETE', { taskId, partialObj: step }));
  };

/** Starts "Partial Complete": opens its popup at the right step, or says why it can't be done. */
export function usePartialMarkComplete() {
  const dispatch = useDispatch<AppDispatch>();
  return {
    handlePartialMarkComplete: (request: PartialRequest) => dispatch(startPartialCompletion(request)),
  };
}
