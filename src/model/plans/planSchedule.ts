import type { CalendarEvent, Task } from '@/core/documents';
import type { RootState } from '@/core/store/state';
import { isObjectEmpty } from '@/core/utils';
import { type Changes, createUpdateObject } from '@/model/changes/changes';
import { deleteRelatedEvent } from '@/model/events/related';
import { indexOf } from '@/queries/index/sharedIndex';
import { hasDirectPlan } from '@/queries/taskPredicates';

/** Tells the scheduler that what it found out about the task no longer holds. */
export function invalidateOutcome(task: Task): Changes<Task> {
  const { schedulingOutcome } = task;
  if (!schedulingOutcome || isObjectEmpty(schedulingOutcome)) return {};
  const changes = { schedulingOutcome: { ...schedulingOutcome, invalid: true } };
  return { [task.id]: createUpdateObject(task, changes, 'UPDATE') };
}

/** The tasks that are scheduled by the plan only because an ancestor has it. */
export const getFollowers = (state: RootState, planId: string): readonly Task[] =>
  indexOf(state)
    .inheritorsOf(planId)
    .filter((task) => !hasDirectPlan(task));

/** Clears the calendar of what the scheduler made of the plan. Work that is done stays on record. */
export function deleteEventsOfPlan(state: RootState, planId: string): Changes<CalendarEvent> {
  const { eventsOf, holdersOf } = indexOf(state);
  const changes = [
    ...holdersOf(planId).map(({ id }) => deleteRelatedEvent(eventsOf(id), planId, id)),
    ...getFollowers(state, planId).map(({ id }) => deleteRelatedEvent(eventsOf(id), null, id)),
  ];
  return Object.assign({}, ...changes);
}
