import { convertToValidDateFormat } from '@/core/dates';
import { Logger } from '@/core/logging/logger';
import { changePopUp, closePopUp, openPopUp } from '@/core/popups/operations';
import { getLastFilter } from '@/core/selectors';
import type { Operation } from '@/core/store/operation';
import { setTaskParent } from '@/core/uiState/mobile';
import { ViewFilter } from '@/core/vocabulary';
import type { InLineParsingObject } from '@/model/plans/typedSettings';
import { addTasks, getQuickAddTaskParent } from '@/operations/tasks';

/** What an opener asks of the draft. */
export interface DraftRequest {
  readonly name: string;
  readonly shortNote: string | undefined;
  readonly longNote: string | undefined;
  /** From outside the app's screens, so that the draft goes to the inbox whatever list is shown. */
  readonly callFromWidget: boolean;
}

/** Makes a task in the trash for the popup's controls to write to, and shows the popup on it. False without one. */
export const createDraft =
  ({ callFromWidget, ...fields }: DraftRequest): Operation<boolean> =>
  (dispatch, getState) => {
    const today = convertToValidDateFormat();
    const inLineParsing: InLineParsingObject =
      getLastFilter(getState()) === ViewFilter.TODAY
        ? { planActionTypes: ['HAS_DATED_PLAN'], start: today, end: today }
        : {};
    const parent = dispatch(getQuickAddTaskParent(callFromWidget));
    const [id] = dispatch(addTasks([{ ...fields, inTrash: true }], parent, null, null, null, inLineParsing));
    if (id) dispatch(changePopUp('QUICK_ADD_TASK', { taskId: id }));
    return id !== undefined;
  };

/** Leaves the task, its view model and its note's listener as they are. */
export const closeQuickAdd = (): Operation => (dispatch) => {
  Logger.consoleLog('called', 'AddEditTaskPopUp', 'close');
  dispatch(closePopUp('QUICK_ADD_TASK'));
  dispatch(setTaskParent(null));
};

export const openDetailsSheet = (taskId: string, isEditMode: boolean): Operation =>
  openPopUp('ADD_EDIT_TASK_DETAILS', { taskId, isEditMode });
