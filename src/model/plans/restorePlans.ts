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

const sum = (minutes: readonly number[]): number => minutes.reduce((total, each) => total + each, 0);

/** Each gets its own minutes as long as there are any left, and the last one the rest. */
function shareOut(total: number, wishes: readonly number[]): readonly number[] {
  const before = wishes.map((_, index) => Math.min(total, sum(wishes.slice(0, index))));
  return before.map((start, index) => (before[index + 1] ?? total) - start);
}

/** Minutes that were entered with the completion, or since then, are only the task's. */
function takeOverTime(plans: readonly Plan[], { duration }: Task, defaultDuration: number): readonly Plan[] {
  const remaining = plans.map((plan) => plan.duration?.remainingTime ?? defaultDuration);
  const completed = plans.map((plan) => plan.duration?.completedTime ?? 0);
  const remainingTime = duration?.remainingTime ?? sum(remaining);
  const completedTime = duration?.completedTime ?? 0;
  if (!duration || (remainingTime === sum(remaining) && completedTime === sum(completed))) return plans;
  const remainingShares = shareOut(remainingTime, remaining);
  const completedShares = shareOut(completedTime, completed);
  return plans.map((plan, index) => ({
    ...plan,
    duration: { remainingTime: remainingShares[index], completedTime: completedShares[index] },
  }));
}

/** Gives a task its former plans back as they were, under new ids. */
export function restorePlans(
  documents: Documents,
  task: Task,
  entries: readonly PlanHistoryEntry[],
  defaultDuration = 0,
): { readonly plans: Changes<Plan>; readonly zentConfig: Task['zentConfig'] } {
  const formerPlans = entries.map(
    ({ lastAction, completedAt, removedIds, planId, updatedAt, ...entry }): Plan => {
      const { id } = getEmptyDoc(documents, collections.PLANS);
      return { ...entry, id, taskId: task.id };
    },
  );
  const plans = takeOverTime(formerPlans, task, defaultDuration);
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
