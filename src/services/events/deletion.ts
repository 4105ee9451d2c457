import type { CalendarEvent } from '@/core/documents';
import { noEntries } from '@/core/getters/field';
import { isSession } from '@/core/getters/session';
import type { RootState } from '@/core/store/state';
import { addChanges, type ChangeSet } from '@/model/changes/changes';
import { trashEvent } from '@/model/events/actions';
import { addToTrash, manageDependentItemInRemove } from '@/model/tasks/trash';
import type { Documents } from '@/platform/documents/types';
import { isDynamic, isFixedEvent } from '@/queries/eventDisplay/kinds';
import { getRecurringPlan } from '@/queries/planReadings';
import { find } from '@/queries/tasks';
import { applyActionOnSelectedSessions } from '@/services/sessions/sessions';

/**
 * A fixed event takes the task that mirrors it along to the trash. The block of a session goes with the session, which
 * the scheduler would only place again.
 */
export function deleteEvent(
  state: RootState,
  documents: Documents,
  event: CalendarEvent | null | undefined,
): Pick<ChangeSet, 'tasks' | 'events'> {
  if (!event) return { tasks: noEntries, events: noEntries };
  const events = trashEvent(event);
  const task = find(event.taskId, state);
  if (task && isDynamic(event) && isSession(event.sessionId) && !event.completed) {
    const { tasks, events: blocks = noEntries } = applyActionOnSelectedSessions(state, task.id, {
      planId: getRecurringPlan(task, state)?.id,
      sessionIds: [event.sessionId],
      ...{ status: 'DELETED', action: 'TRASH' },
    });
    return { tasks, events: addChanges(blocks, events) };
  }
  if (!task || !isFixedEvent(event)) return { tasks: noEntries, events };
  const { tasks = noEntries } = addToTrash(state, documents, [task], { withEvents: false });
  return { tasks: manageDependentItemInRemove(state, event, tasks), events };
}
