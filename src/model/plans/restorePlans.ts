import type { CalendarEvent, Plan, Task } from '@/core/documents';
import { isRecurring } from '@/core/getters/plan';
import { collections } from '@/core/shared/collections';
import type { RootState } from '@/core/store/state';
import { type Changes, createUpdateObject } from '@/model/changes/changes';
import { getEmptyDoc } from '@/model/changes/documents';
import type { Documents } from '@/platform/documents/types';
import { isImported } from '@/queries/eventDisplay/kinds';
import { indexOf } from '@/queries/index/sharedIndex';
import type { PlanHistoryEntry } from '@/queries/planHistory';

/** Minutes that were entered together with the completion are only the task's. */
const isSameTime = (a: Plan['duration'], b: Plan['duration']): boolean =>
  (a?.remainingTime ?? null) === (b?.remainingTime ?? null) &&
  (a?.completedTime ?? 0) === (b?.completedTime ?? 0);

/** Gives a task its former plans back as they were, under new ids. */
export function restorePlans(
  documents: Documents,
  task: Task,
  entries: readonly PlanHistoryEntry[],
): { readonly plans: Changes<Plan>; readonly zentConfig: Task['zentConfig'] } {
  const isOnlyPlan = entries.length === 1;
  const plans = entries.map(({ lastAction, completedAt, removedIds, planId, updatedAt, ...entry }): Plan => {
    const { id } = getEmptyDoc(documents, collections.PLANS);
    const isOutdated = isOnlyPlan && task.duration && !isSameTime(entry.duration, task.duration);
    return { ...entry, id, taskId: task.id, ...(isOutdated && { duration: task.duration }) };
  });
  const updates = plans.map((plan, index) =>
    createUpdateObject<Plan>({ id: plan.id }, plan, 'ADD', entries[index]?.planId),
  );
  const hasFixedPlan = plans.some(({ type }) => type === 'FIXED');
  return {
    plans: Object.fromEntries(updates.map((update) => [update.original.id, update])),
    zentConfig: {
      plans: plans.map(({ id }) => id),
      hasFixedPlan,
      // It can have been switched on while the task was done.
      ...((hasFixedPlan || plans.length > 1) && { noInheritance: true }),
      recurringTask: plans.some(isRecurring),
      dontSchedule: task.zentConfig?.dontSchedule ?? false,
    },
  };
}

/** The event of another calendar forgot its plan when it was completed. */
const isMirrored = (block: CalendarEvent, { type }: Partial<Plan>) => type === 'FIXED' && isImported(block);

/** The blocks of the former plans belong to the new ones, so that they go along when those are moved or removed. */
export function handOverBlocks(state: RootState, plans: Changes<Plan> = {}): Changes<CalendarEvent> {
  const { eventsOf, trashedEventsOf } = indexOf(state);
  const blocks = Object.values(plans).flatMap(({ original: { id: planId }, changes, oldId }) =>
    [eventsOf, trashedEventsOf]
      .flatMap((getEvents) => getEvents(changes.taskId ?? ''))
      .filter((block) => (oldId ? block.planId === oldId : block.planId) || isMirrored(block, changes))
      .map((block) => createUpdateObject<CalendarEvent>(block, { planId }, 'UPDATE')),
  );
  return Object.fromEntries(blocks.map((update) => [update.original.id, update]));
}
