import { convertToValidDateFormat } from '@/core/dates';
import { Logger } from '@/core/logging/logger';
import { getAddEditTaskDetailsPopupValue, getQuickAddTaskPopupValue } from '@/core/popups/builders';
import { togglePopUp } from '@/core/popups/operations';
import { getLastFilter } from '@/core/selectors';
import type { Operation } from '@/core/store/operation';
import { setTaskParent } from '@/core/uiState/mobile';
import { PopUpKey, ViewFilter } from '@/core/vocabulary';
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

/** Makes a task in the trash for the popup's controls to write to, and shows the popup on it. */
export const createDraft =
  ({ callFromWidget, ...fields }: DraftRequest): Operation =>
  (dispatch, getState) => {
    const today = convertToValidDateFormat();
    const inLineParsing: InLineParsingObject =
      getLastFilter(getState()) === ViewFilter.TODAY
        ? { planActionTypes: ['HAS_DATED_PLAN'], start: today, end: today }
        : {};
    const parent = dispatch(getQuickAddTaskParent(callFromWidget));
    const [id] = dispatch(addTasks([{ ...fields, inTrash: true }], parent, null, null, null, inLineParsing));
    if (id) dispatch(togglePopUp(PopUpKey.QUICK_ADD_TASK, getQuickAddTaskPopupValue(true, id, false, true)));
  };

/** Leaves the task, its view model and its note's listener as they are. */
export const closeQuickAdd = (): Operation => (dispatch) => {
  Logger.consoleLog('called', 'AddEditTaskPopUp', 'close');
  dispatch(togglePopUp(PopUpKey.QUICK_ADD_TASK, getQuickAddTaskPopupValue(false, null, undefined, false)));
  dispatch(setTaskParent(null));
};

export const openDetailsSheet = (taskId: string, isEditMode: boolean): Operation =>
  togglePopUp(
    PopUpKey.ADD_EDIT_TASK_DETAILS,
    getAddEditTaskDetailsPopupValue(true, taskId, isEditMode, true),
  );
