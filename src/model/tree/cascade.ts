import type { InheritedConfigs, Task } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import type { RootState } from '@/core/store/state';
import { isDeepEqual, isObjectEmpty } from '@/core/utils';
import { type Changes, createUpdateObject, mergeChanges, type UpdateObject } from '@/model/changes/changes';
import { ServiceMessages } from '@/model/changes/messages';
import { hasDirectPlan } from '@/queries/taskPredicates';
import { getChildren } from '@/queries/tasks';
import { calculateParentTreeOrder } from '@/queries/treeOrder';
import { getInheritancePropsFromParentChanges, getMissingSettings } from './inheritance';
import { hasTreeStructureChanged } from './treeOrder';

type TaskChanges = Partial<Task>;

export interface CascadeOptions {
  /** A recurring plan that may stop to apply: subtasks that follow it lose what is known about their sessions. */
  readonly resetRecurrenceOf?: string;
  readonly warnsOfDependents?: boolean;
}

export interface CascadeResult {
  readonly changes: Changes<Task>;
  readonly error?: string;
  readonly warning?: string;
}

/**
 * The changes of a task together with what follows from them for its subtasks. To build on earlier changes that
 * are not written yet, hand over a working state that holds them.
 */
export function manageItemAndInheritedPropsForSubTreeChanges(
  state: RootState,
  task: Task,
  changes: TaskChanges,
  { resetRecurrenceOf, warnsOfDependents }: CascadeOptions = {},
): CascadeResult {
  const error = checkData(task, changes);
  if (error) return { changes: {}, error };

  const ownChanges = withoutNeedlessScheduling(task, changes);
  const updates = { [task.id]: createUpdateObject(task, ownChanges, 'UPDATE') };
  passDown(state, [{ task, changes: ownChanges, resetRecurrenceOf }], updates);
  const hasDependents =
    warnsOfDependents && Object.values(updates).some(({ original }) => original.dependents?.length);
  return {
    changes: updates,
    ...(hasDependents && { warning: ServiceMessages.warningDependentSideEffect }),
  };
}

/** Why a task can't be made to pass its settings down. */
export function checkData(task: Task, { zentConfig }: TaskChanges): string | undefined {
  const own = task.zentConfig;
  if (zentConfig?.noInheritance !== false || !own?.noInheritance) return undefined;
  if ((own.plans?.length ?? 0) > 1) return ServiceMessages.errorCascadeForMultiPlans;
  return own.hasFixedPlan ? ServiceMessages.errorCascadeForFixedPlan : undefined;
}

/** A "do schedule" was meant for the plans, and goes with the last of them. */
function withoutNeedlessScheduling(task: Task, changes: TaskChanges): TaskChanges {
  const { zentConfig } = changes;
  const losesPlans = zentConfig?.plans?.length === 0;
  if (!losesPlans || zentConfig.dontSchedule || task.zentConfig?.dontSchedule !== false) return changes;
  return { ...changes, zentConfig: { ...zentConfig, dontSchedule: null } };
}

export interface ChangedTask extends Pick<CascadeOptions, 'resetRecurrenceOf'> {
  /** As it is without the changes. */
  readonly task: Task;
  readonly changes: TaskChanges;
}

/**
 * Adds to the updates what changes below the given tasks, level by level and only as far down as something does.
 * A task that has an update already is left out: it is one of the given tasks itself.
 */
export function passDown(
  state: RootState,
  changedTasks: readonly ChangedTask[],
  updates: Record<string, UpdateObject<Task>>,
): void {
  const queue = [...changedTasks];
  for (const parent of queue) {
    const subtasks = getChildren(parent.task.id, state).filter(({ id }) => !updates[id]);
    for (const changed of passTo(subtasks, parent)) {
      updates[changed.task.id] = createUpdateObject(changed.task, changed.changes, 'UPDATE');
      queue.push(changed);
    }
  }
}

/** Those of a task's subtasks that its changes mean something for. */
export function passTo(subtasks: readonly Task[], parent: ChangedTask): readonly ChangedTask[] {
  const passed = subtasks.length > 0 && getPassedChanges(parent);
  if (!passed) return noItems;
  const { resetRecurrenceOf } = parent;
  return subtasks.flatMap((task) => {
    const changes = getChangesOfSubtask(task, passed, resetRecurrenceOf);
    return changes ? { task, changes, resetRecurrenceOf } : noItems;
  });
}

/** What every subtask of a changed task is to hold from now on. Nothing where the change is the task's own. */
function getPassedChanges({ task, changes }: ChangedTask): TaskChanges | undefined {
  const after = mergeChanges(task, changes);
  const isRenamed = typeof changes.name === 'string' && changes.name !== task.name;
  const isMoved = hasTreeStructureChanged(changes, task);
  const inheritedConfigs = getInheritancePropsFromParentChanges(task, after, changes);
  if (!isRenamed && !isMoved && !inheritedConfigs) return undefined;
  return {
    ...(isRenamed && { parentName: after.name }),
    ...(isMoved && getPlaceOfSubtasks(after)),
    ...(inheritedConfigs && { inheritedConfigs }),
  };
}

/** Where the children of a task stand in the tree. */
export const getPlaceOfSubtasks = ({ id, order, parentTreeOrder, ancestors = [] }: Task) => ({
  ancestors: [...new Set([...ancestors, id])],
  parentTreeOrder: calculateParentTreeOrder(order, parentTreeOrder),
});

/** Nothing where the subtask holds it all already. */
function getChangesOfSubtask(
  subtask: Task,
  passed: TaskChanges,
  resetRecurrenceOf: string | undefined,
): TaskChanges | undefined {
  const { parentName, ancestors, parentTreeOrder } = passed;
  const inheritedConfigs = passed.inheritedConfigs && getMissingSettings(subtask, passed.inheritedConfigs);
  const changes: { -readonly [Field in keyof Task]?: Task[Field] } = {};
  if (parentName !== undefined && parentName !== subtask.parentName) changes.parentName = parentName;
  if (ancestors && !isDeepEqual(ancestors, subtask.ancestors)) changes.ancestors = ancestors;
  if (parentTreeOrder !== undefined && parentTreeOrder !== subtask.parentTreeOrder) {
    changes.parentTreeOrder = parentTreeOrder;
  }
  if (inheritedConfigs) changes.inheritedConfigs = inheritedConfigs;
  if (isObjectEmpty(changes)) return undefined;

  const follows = (settings: InheritedConfigs | undefined) => settings?.plans?.[0] === resetRecurrenceOf;
  const isReset = resetRecurrenceOf && (follows(subtask.inheritedConfigs) || follows(inheritedConfigs));
  if (isReset && !hasDirectPlan(subtask)) changes.recurrenceInfo = null;
  return changes;
}
