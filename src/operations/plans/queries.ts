import { convertToValidDateFormat } from '@/core/dates';
import type { Plan, SessionId } from '@/core/documents';
import { getDefaultTimeMap } from '@/core/selectors';
import type { Operation } from '@/core/store/operation';
import { ServiceMessages } from '@/model/changes/messages';
import { prepareDataForRecurringComponent } from '@/model/recurrence/readPattern';
import { getPlanSummary as summarise } from '@/model/views/planSummary';
import { type MaybeId, query, reportRefusal } from '@/operations/commands';
import { findEvent } from '@/queries/events';
import { sortPlanWithStart } from '@/queries/planLists';
import { getPresentPlanId } from '@/queries/planReadings';
import { findPlan, getAllDirectPlans } from '@/queries/plans';
import { getDirectPlanIds } from '@/queries/settings';
import { find } from '@/queries/tasks';

/** What the recurrence wizard opens with. */
export const getRecurringPattern = (taskId: MaybeId, planId?: MaybeId) =>
  query((state) => {
    const plan = findPlan(planId, state);
    return prepareDataForRecurringComponent(
      plan?.recurrencePattern,
      convertToValidDateFormat(plan?.start || undefined),
      find(taskId, state),
      getDefaultTimeMap(state) || undefined,
    );
  });

/** A recurring plan has to be the task's only one. The user is told where it wouldn't be. */
export const canGetRecurringPlan =
  (taskId: MaybeId, planId?: MaybeId): Operation<boolean> =>
  (dispatch, getState) => {
    const isAlone = getDirectPlanIds(find(taskId, getState())).length <= (planId ? 1 : 0);
    if (!isAlone) dispatch(reportRefusal(ServiceMessages.errorSetRecurringForMultiPlan));
    return isAlone;
  };

export const getPlanSummary = (
  taskId: MaybeId,
  eventId?: MaybeId,
  planId?: MaybeId,
  sessionId?: SessionId | null,
) =>
  query((state) => {
    // Without a plan it speaks of all that the task has.
    const plan = planId ? findPlan(getPresentPlanId(state, taskId, planId), state) : undefined;
    return summarise(state, taskId, findEvent(eventId, state), plan, sessionId);
  });

/** Of the task's own plans the one that starts first. */
export const getNearestPlanOfTask = (taskId: MaybeId) =>
  query((state): Plan | null => [...getAllDirectPlans(taskId, state)].sort(sortPlanWithStart)[0] ?? null);
