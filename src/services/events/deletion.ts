import type { CalendarEvent } from '@/core/documents';
import { noEntries } from '@/core/getters/field';
import type { RootState } from '@/core/store/state';
import type { ChangeSet } from '@/model/changes/changes';
import { trashEvent } from '@/model/events/actions';
import { addToTrash, manageDependentItemInRemove } from '@/model/tasks/trash';
import type { Documents } from '@/platform/documents/types';
import { isFixedEvent } from '@/queries/eventDisplay/kinds';
import { find } from '@/queries/tasks';

/** A fixed event takes the task that mirrors it along to the trash. */
export function deleteEvent(
  state: RootState,
  documents: Documents,
  event: CalendarEvent | null | undefined,
): Pick<ChangeSet, 'tasks' | 'events'> {
  if (!event) return { tasks: noEntries, events: noEntries };
  const events = trashEvent(event);
  const task = isFixedEvent(event) ? find(event.taskId, state) : undefined;
  if (!task) return { tasks: noEntries, events };
  const { tasks = noEntries } = addToTrash(state, documents, [task], { withEvents: false });
  return { tasks: manageDependentItemInRemove(state, event, tasks), events };
}
