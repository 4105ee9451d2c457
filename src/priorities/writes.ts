import type { SessionId, Task } from '@/core/documents';
import { isSession } from '@/core/getters/session';
import type { RootState } from '@/core/store/state';
import { addChanges, type ChangeSet, type Changes, type ServiceTexts } from '@/model/changes/changes';
import { Collector } from '@/model/changes/collector';
import { getSessionProps } from '@/model/recurrence/exceptions';
import { replaceException } from '@/model/recurrence/replaceException';
import { updateTask } from '@/model/tasks/updateTask';
import type { Documents } from '@/platform/documents/types';
import { getAllDirectPlans } from '@/queries/plans';
import { getSessionOfItem, getTaskOfItem, type PriorityItem } from '@/queries/priorities/items';
import { hasDependency, hasInheritedSequential } from '@/queries/settings';
import { hasActiveSubTasks } from '@/queries/subtasks';
import { hasPlan, sortWithLevelSorting } from '@/queries/taskPredicates';
import { find, getChildren } from '@/queries/tasks';

type MaybeNumber = number | null | undefined;

export interface PriorityChange extends ChangeSet, ServiceTexts {
  /** Other tasks wait for this one, so that its new place moves them too. */
  readonly needToCallServer?: boolean;
}

/** Gives an item a number of its own, or takes it away. */
export function updatePriorityForItem(
  state: RootState,
  documents: Documents,
  item: PriorityItem,
  priority: MaybeNumber,
  staysUnplanned = false,
): PriorityChange {
  const rounded = priority && Math.round(priority);
  const task = getTaskOfItem(item);
  const session = getSessionOfItem(item);
  return session
    ? _updatePriorityOfSession(state, task, session.sessionId, rounded)
    : _updatePriorityOfTask(state, documents, task, rounded, staysUnplanned);
}

export type Numbering = readonly [item: PriorityItem, priority: MaybeNumber];

/** The same for many, with the plans that some of them get. Of two numbers for one item the later counts. */
export function updatePriorities(
  state: RootState,
  documents: Documents,
  numbers: readonly Numbering[],
): PriorityChange {
  const collector = new Collector(state, { tasks: {} });
  let needToCallServer = false;
  const downwards = numbers
    .flatMap(([item, priority]) => {
      const task = getTaskOfItem(item);
      return task ? { item, priority, task } : [];
    })
    .sort((a, b) => sortWithLevelSorting(a.task, b.task));
  for (const { item, priority, task } of downwards) {
    const step = updatePriorityForItem(collector.stateFor(task), documents, item, priority);
    collector.add(step);
    needToCallServer ||= Boolean(step.needToCallServer);
  }
  return { ...collector.changes, needToCallServer };
}

export function _updatePriorityOfSession(
  state: RootState,
  givenTask: Task | null | undefined,
  sessionId: SessionId | null | undefined,
  priority: MaybeNumber,
): PriorityChange {
  const task = find(givenTask?.id, state) ?? givenTask;
  if (!task || !isSession(sessionId)) return {};
  const { exception } = getSessionProps(task, sessionId);
  return replaceException(task, { sessionId, ...exception, priority: priority ?? null });
}

/** A task that nothing plans yet gets a plan together with its number, so that it is scheduled by it. */
export function _updatePriorityOfTask(
  state: RootState,
  documents: Documents,
  givenTask: Task | null | undefined,
  priority: MaybeNumber,
  staysUnplanned = false,
): PriorityChange {
  const task = find(givenTask?.id, state) ?? givenTask;
  if (!task) return {};
  // Looked up here, the lists are worked out once for all tasks that share the state, and not for each one's copy.
  getChildren(task.id, state);
  getAllDirectPlans(task.id, state);
  const isPlanned = task.isRoot || hasPlan(task) || hasActiveSubTasks(task, state);
  const changes =
    isPlanned || !priority || staysUnplanned
      ? updateTask(state, documents, task, { changes: { zentConfig: { priority: priority ?? null } } })
      : updateTask(state, documents, task, {
          parse: { planActionTypes: ['HAS_DATED_PLAN'], start: null, end: null, priority },
        });
  const movesOthers = hasInheritedSequential(task) || hasDependency(task);
  return { ...changes, needToCallServer: Boolean(priority) && movesOthers };
}

/** Gathers the task writes of many items. */
export const handleChanges = ({ tasks = {} }: ChangeSet, accumulated: Changes<Task> = {}): Changes<Task> =>
  addChanges(accumulated, tasks);
