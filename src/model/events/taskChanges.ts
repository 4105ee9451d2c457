import type { CalendarEvent, Task } from '@/core/documents';
import { noEntries } from '@/core/getters/field';
import type { RootState } from '@/core/store/state';
import { applyChanges, type Changes, createUpdateObject, type UpdateObject } from '@/model/changes/changes';
import { isImported } from '@/queries/eventDisplay/kinds';
import { getAllEvents } from '@/queries/events';
import { indexOf } from '@/queries/index/sharedIndex';
import { find } from '@/queries/tasks';

const updateAll = (
  events: readonly CalendarEvent[],
  changes: Partial<CalendarEvent>,
): Changes<CalendarEvent> =>
  Object.fromEntries(events.map((event) => [event.id, createUpdateObject(event, changes, 'UPDATE')]));

/** A task's events say under which parent it stands, also after that was renamed or exchanged. */
export function followParents(
  state: RootState,
  tasks: Changes<Task>,
  events: Changes<CalendarEvent>,
): Changes<CalendarEvent> {
  const index = indexOf(state);
  const updates: Record<string, UpdateObject<CalendarEvent>> = {};
  for (const [id, { method, changes }] of Object.entries(tasks)) {
    const task = 'parent' in changes || 'parentName' in changes ? find(id, state) : undefined;
    if (!task || method !== 'UPDATE') continue;
    const { parent = null, parentName = null } = { ...task, ...changes };
    if (parent === task.parent && parentName === task.parentName) continue;
    for (const stored of [...index.eventsOf(id), ...index.trashedEventsOf(id)]) {
      const event = applyChanges(events, stored) ?? stored;
      if (event.taskId === id)
        updates[event.id] = createUpdateObject<CalendarEvent>(stored, { parent, parentName }, 'UPDATE');
    }
  }
  return updates;
}

/**
 * What a task's events take over from a change of the task: only the first of its name, note, filter and zone
 * that changes. The name and the note of an imported event are its own.
 */
export function reflectTaskChangesOnRelatedEvents(
  state: RootState,
  taskId: string,
  changes: Partial<Task> | null | undefined,
  task?: Task | null,
): Changes<CalendarEvent> {
  if (!changes) return noEntries;
  const related = indexOf(state).eventsOf(taskId);
  const own = () => related.filter((event) => !isImported(event));
  if ('name' in changes) {
    const { name } = changes;
    if (related.length > 0) return updateAll(own(), { name });
    const filed = getAllEvents(state).filter(({ parent }) => parent === taskId);
    return updateAll(filed, { parentName: name });
  }
  if ('shortNote' in changes) return updateAll(own(), { note: changes.shortNote });
  if ('filterId' in changes) return updateAll(related, { filterId: changes.filterId });
  if (task && changes.zentConfig && 'budgetZoneId' in changes.zentConfig) {
    const zone = changes.zentConfig.budgetZoneId || task.inheritedConfigs?.budgetZoneId || null;
    return updateAll(related, { budgetZoneId: zone });
  }
  return noEntries;
}
