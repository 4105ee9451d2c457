import { weakMapMemoize } from '@reduxjs/toolkit';
import type { CalendarEvent, Plan, Task } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { getUser } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { getEndEpoch, getLocalTimes } from '@/model/events/readings';
import { getAllEvents } from '@/queries/events';
import { indexOf, type SharedIndex } from '@/queries/index/sharedIndex';
import { isOpenBlock } from './appointments';
import { getFollowedIds } from './blocks';

/**
 * When the work on a task, or for one of its own plans, begins. The scheduler notes that, but the blocks are moved on
 * the calendar afterwards.
 */
export function getFirstStart(state: RootState, task: Task, ownPlan?: Plan): string | undefined {
  const { id, schedulingOutcome } = ownPlan ?? task;
  const noted = schedulingOutcome?.firstEventStartTime;
  if (!noted) return noted;
  const lastRun = getUser(state)?.schedulingInfo?.lastScheduleTime ?? 0;
  const blocks = listOpenBlocks(getAllEvents(state), lastRun);
  return listFirstStarts(indexOf(state), blocks).get(id) ?? noted;
}

/** Without what the last schedule found to be over. */
const listOpenBlocks = weakMapMemoize((events: readonly CalendarEvent[], lastRun: number) =>
  events.filter((event) => event.taskId && isOpenBlock(event) && getEndEpoch(event) > lastRun),
);

/** By the ids of tasks and plans. A project begins with the first of the subtasks that follow its plan. */
const listFirstStarts = weakMapMemoize(
  ({ tasks }: SharedIndex, blocks: readonly CalendarEvent[]): ReadonlyMap<string, string> => {
    const starts = new Map<string, string>();
    const add = (id: string, start: string) => {
      const known = starts.get(id);
      if (!known || start < known) starts.set(id, start);
    };
    for (const block of blocks) {
      const task = tasks.get(block.taskId ?? '');
      const { start } = getLocalTimes(block);
      const followed = getFollowedIds(task);
      const planId = followed.find((id) => id === block.planId) ?? followed[0];
      if (!task || !start || !planId) continue;
      add(planId, start);
      add(task.id, start);
      for (const id of (task.ancestors ?? noItems).toReversed()) {
        const plans = getFollowedIds(tasks.get(id));
        if (plans.length > 0 && !plans.includes(planId)) break;
        add(id, start);
      }
    }
    return starts;
  },
);
