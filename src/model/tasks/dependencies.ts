import type { CalendarEvent, Dependency, Task } from '@/core/documents';
import type { RootState } from '@/core/store/state';
import type { NamedDependency } from '@/core/store/viewModels';
import { DependencyStatus } from '@/core/vocabulary';
import {
  addChangeSets,
  type ChangeSet,
  createUpdateObject,
  type ServiceTexts,
} from '@/model/changes/changes';
import { ServiceMessages } from '@/model/changes/messages';
import { getLocalTimes } from '@/model/events/readings';
import { setPlan } from '@/model/plans/setPlan';
import type { Documents } from '@/platform/documents/types';
import { isFixedEvent } from '@/queries/eventDisplay/kinds';
import { findEvent } from '@/queries/events';
import { hasRecurringPlan } from '@/queries/planReadings';
import { hasDirectPlan, inTrashTask, isCompleteTask } from '@/queries/taskPredicates';
import { find } from '@/queries/tasks';

/** What the task depends on, in stored order. */
export function getDependentTasks(state: RootState, task: Task): readonly NamedDependency[] {
  return (task.dependencies ?? []).flatMap(({ entityType, entityId = '', ...row }): NamedDependency | [] => {
    if (entityType === 'TASK') {
      const found = find(entityId, state);
      const isThere = found !== undefined && !inTrashTask(found);
      return { ...row, task: found ?? { id: entityId }, ...getStatus(isThere, isCompleteTask(found)) };
    }
    if (entityType === 'EVENT') {
      const found = findEvent(entityId, state);
      const event = found?.temp ? undefined : found;
      return { ...row, event: event ?? { id: entityId }, ...getStatus(Boolean(event), event?.completed) };
    }
    return [];
  });
}

function getStatus(isThere: boolean, isCompleted = false): Pick<NamedDependency, 'dependencyStatus'> {
  if (!isThere) return { dependencyStatus: DependencyStatus.NOT_FOUND };
  return isCompleted ? { dependencyStatus: DependencyStatus.COMPLETED } : {};
}

/** The other side of a dependency. A task is taken before an event. */
export interface OtherSide {
  readonly otherTaskId?: string | null | undefined;
  readonly eventId?: string | null | undefined;
}

export interface NewDependency extends OtherSide {
  /** Minutes. */
  readonly gap?: number | null | undefined;
  /** Whether the task comes after the other side, which it does unless it is said, or before it. */
  readonly type?: Dependency['type'] | null | undefined;
}

/** Makes the task depend on the other side, in place of an earlier dependency between the two. */
export function addDependency(
  state: RootState,
  documents: Documents,
  taskId: string | null | undefined,
  { otherTaskId, eventId, gap, type }: NewDependency,
): ChangeSet & ServiceTexts {
  const entityId = otherTaskId || eventId;
  if (!taskId || !entityId) return { error: ServiceMessages.errorDataIntegrity };
  const dependency: Dependency = {
    entityType: otherTaskId ? 'TASK' : 'EVENT',
    entityId,
    type: type ?? 'AFTER',
    ...(gap && gap > 0 && { gap }),
  };
  const task = find(taskId, state);
  const error = otherTaskId
    ? checkTasks(state, taskId, otherTaskId)
    : checkEvent(task, findEvent(eventId, state));
  if (error || !task) return { error };

  const others = (task.dependencies ?? []).filter((other) => other.entityId !== entityId);
  return addChangeSets(
    otherTaskId ? {} : planAroundEvent(state, documents, task, dependency),
    addChangeSets(
      { tasks: { [taskId]: createUpdateObject(task, { dependencies: [...others, dependency] }, 'UPDATE') } },
      listDependent(state, taskId, dependency, dependency.type === 'AFTER'),
    ),
  );
}

function checkTasks(state: RootState, taskId: string, otherTaskId: string): string | undefined {
  if (taskId === otherTaskId) return ServiceMessages.errorDataIntegrity;
  const canDepend = [taskId, otherTaskId].every((id) => {
    const task = find(id, state);
    return task && !hasRecurringPlan(task, state);
  });
  return canDepend ? undefined : ServiceMessages.errorDependencyForRecurringTask;
}

function checkEvent(task: Task | undefined, event: CalendarEvent | undefined): string | undefined {
  const canDepend = task && isFixedEvent(event) && !event?.completed && !event?.temp;
  return canDepend ? undefined : ServiceMessages.errorDataIntegrity;
}

/** Lists the task with what it waits for, or takes it off that list. */
export function listDependent(
  state: RootState,
  taskId: string,
  { entityType, entityId }: Dependency,
  isWaiting: boolean,
): ChangeSet {
  const getChanges = (dependents: readonly string[] = []) => {
    const others = dependents.filter((id) => id !== taskId);
    return { dependents: [...new Set(isWaiting ? [...dependents, taskId] : others)] };
  };
  if (entityType === 'TASK') {
    const task = find(entityId, state);
    if (!task || (!isWaiting && !task.dependents?.includes(taskId))) return {};
    return { tasks: { [task.id]: createUpdateObject(task, getChanges(task.dependents), 'UPDATE') } };
  }
  const event = findEvent(entityId, state);
  if (!event || (!isWaiting && !event.dependents?.includes(taskId))) return {};
  return { events: { [event.id]: createUpdateObject(event, getChanges(event.dependents), 'UPDATE') } };
}

/** The scheduler puts a task without a plan anywhere. Where none can be set, the dependency holds without it. */
function planAroundEvent(
  state: RootState,
  documents: Documents,
  task: Task,
  { entityId, type }: Dependency,
): ChangeSet {
  const event = findEvent(entityId, state);
  if (!event || hasDirectPlan(task)) return {};
  const { start, end } = getLocalTimes(event);
  const times = type === 'AFTER' ? { start: end } : { end: start };
  const { error, ...changes } = setPlan(state, documents, task.id, { action: 'HAS_DATED_PLAN', ...times });
  return error ? {} : changes;
}

/** A plan that came with the dependency stays. */
export function removeDependency(
  state: RootState,
  taskId: string | null | undefined,
  { otherTaskId, eventId }: OtherSide,
): ChangeSet & ServiceTexts {
  const entityId = otherTaskId || eventId;
  const task = find(taskId, state);
  const dependency = task?.dependencies?.find((other) => other.entityId === entityId);
  if (!entityId || !task || !dependency) return { error: ServiceMessages.errorDataIntegrity };

  const dependencies = task.dependencies?.filter((other) => other.entityId !== entityId);
  return addChangeSets(
    { tasks: { [task.id]: createUpdateObject(task, { dependencies }, 'UPDATE') } },
    dependency.type === 'AFTER' ? listDependent(state, task.id, dependency, false) : {},
  );
}
