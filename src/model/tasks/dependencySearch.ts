import type { CalendarEvent, Task } from '@/core/documents';
import { getAllActiveTasksArray } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { isFixedEvent } from '@/queries/eventDisplay/kinds';
import { getAllEvents, sortSearchEvents } from '@/queries/events';
import { hasRecurringPlan } from '@/queries/planReadings';
import { inTrashTask, isCompleteTask } from '@/queries/taskPredicates';

/** The events and tasks that a task can depend on, by what their names contain. */
export function searchForDependency(
  state: RootState,
  text: string | null | undefined,
  excludedTaskId?: string | null,
): readonly (CalendarEvent | Task)[] {
  const term = text?.trimEnd().toLowerCase();
  if (!term) return [];
  const isNamed = ({ name }: CalendarEvent | Task) => Boolean(name?.toLowerCase().includes(term));
  const events = getAllEvents(state)
    .filter((event) => isFixedEvent(event) && !event.temp && !event.completed && isNamed(event))
    .sort(sortSearchEvents);
  const tasks = getAllActiveTasksArray(state).filter(
    (task) =>
      task.id !== excludedTaskId &&
      !task.isRoot &&
      !task.isInbox &&
      isNamed(task) &&
      !isCompleteTask(task) &&
      !inTrashTask(task) &&
      !hasRecurringPlan(task, state),
  );
  return [...events, ...tasks].sort(sortSearchForDependencies);
}

type Named = Pick<CalendarEvent | Task, 'name'>;

export const sortSearchForDependencies = ({ name: a }: Named, { name: b }: Named): number =>
  Number((a ?? '') > (b ?? '')) - Number((a ?? '') < (b ?? ''));
