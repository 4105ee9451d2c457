import type { SessionId } from '@/core/documents';
import { getSelectedData, getSelectedTaskIds, getUser } from '@/core/selectors';
import { getAutoPostPoneFlagsForDetailSnippet } from '@/model/tree/settingValues';
import * as common from '@/model/views/multiSelect';
import { getFirstEventForShowOnCalendar } from '@/model/views/planSummaryAction';
import { type MaybeId, query } from '@/operations/commands';
import { getAllEvents } from '@/queries/events';
import { find } from '@/queries/tasks';

export const getSelectedTasksIds = () => query(getSelectedTaskIds);

export const getPlanInMultiSelect = () =>
  query((state) => common.getPlanInMultiSelect(getSelectedData(state)));

export const getValueOfAutoDeferInMultiSelect = () =>
  query((state) => common.getValueOfAutoDeferInMultiSelect(getSelectedData(state), state));

export const getValueOfAutoDefer = (taskId: MaybeId) =>
  query((state) => {
    const task = find(taskId, state);
    return task ? getAutoPostPoneFlagsForDetailSnippet(task, getUser(state)) : null;
  });

/** Of the first event of the task, plan or session that the calendar shows. */
export const getFirstEventId = (taskId: MaybeId, planId?: MaybeId, sessionId?: SessionId | null) =>
  query(
    (state) => getFirstEventForShowOnCalendar(getAllEvents(state), taskId, planId, sessionId)?.id ?? null,
  );
