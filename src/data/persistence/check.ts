/*
 * Goes through the plans of a change set, then its tasks, and stops at the first fault. Plans are
 * held against the tasks of the same change set, tasks against what is stored under their id in
 * the state. The caller gets only a text, or undefined when nothing stands in the way; the name of
 * the broken rule goes to the log just before.
 */
import { isAfter } from '@/core/dates';
import type { Plan, Task } from '@/core/documents';
import { Logger } from '@/core/logging/logger';
import type { RootState } from '@/core/store/state';
import { isObjectEmpty } from '@/core/utils';
import { type ChangeSet, type Changes, FirestoreOperation, type UpdateObject } from '@/model/changes/changes';
import { ServiceMessages } from '@/model/changes/messages';
import { find } from '@/queries/tasks';
import { describeChange } from './changeSets';

/** The documents would contradict each other. */
export const integrityError = 'data integrity error before saving .';

interface Fault {
  /**
   * Goes only to the log. Faults with the same text differ by it, though "task_has_invalid_plan"
   * stands for two of them.
   */
  readonly rule: string;
  readonly text: string;
}

const contradiction = (rule: string): Fault => ({ rule, text: integrityError });

/** Why a change set must not be written, if there is a reason. */
export function findFault({ plans = {}, tasks = {} }: ChangeSet, state: RootState): string | undefined {
  for (const [id, update] of Object.entries(plans)) {
    const fault = findFaultOfPlan(id, update, tasks);
    if (fault) return report(id, update, fault);
  }
  // Compares a task with the one before it that has an order: 3, 3 is logged, and so is 3, none,
  // 3, but 3, 5, 3 is not.
  let lastOrder: number | undefined;
  for (const [id, update] of Object.entries(tasks)) {
    if (update.method === FirestoreOperation.DELETE) continue;
    const { order, parent, ancestors } = update.changes;
    // Neither of the two stops the write. Whoever reads the log may find out how they come about.
    if (order && order === lastOrder) {
      Logger.logError('checkDataBeforePersist', id, 'order_is_invalid', { order });
    }
    if (parent && ancestors && !ancestors.includes(parent)) {
      const details = { parent, ancestors: ancestors.length };
      Logger.logError('checkValueAndSendLog', id, 'Ancestors_is_not_valid_in_changing_parent', details);
    }
    lastOrder = order || lastOrder;
    const fault = findFaultOfTask(update.changes, find(id, state));
    if (fault) return report(id, update, fault);
  }
  return undefined;
}

function findFaultOfPlan(
  id: string,
  { method, original, changes }: UpdateObject<Plan>,
  tasks: Changes<Task>,
): Fault | undefined {
  if (method !== FirestoreOperation.DELETE) {
    // Changes win over the original, so an update of one end is held against the other as it was:
    // with 9 to 10 o'clock, a new start of 11 is a fault.
    const { start, end } = { ...original, ...changes };
    if (start && end && isAfter(start, end)) return contradiction('plan_has_invalid_time_frame');
  }
  const { recurrencePattern } = changes;
  // An empty pattern passes like a missing one; one with content needs a rule.
  if (recurrencePattern && !isObjectEmpty(recurrencePattern) && !recurrencePattern.rule) {
    return contradiction('plan_has_not_rule');
  }
  return isNamedByTask(id, method, tasks[getTaskIdOfPlan({ original, changes }) ?? ''])
    ? undefined
    : contradiction('task_has_invalid_plan');
}

/**
 * The original's task wins, so a new `taskId` counts only where there was none.
 */
export const getTaskIdOfPlan = ({ original, changes }: Pick<UpdateObject<Plan>, 'original' | 'changes'>) =>
  original.taskId || changes.taskId;

/** A plan comes and goes together with its name in the list of its task. */
function isNamedByTask(
  id: string,
  method: FirestoreOperation,
  task: UpdateObject<Task> | undefined,
): boolean {
  if (method === FirestoreOperation.UPDATE) return true;
  const plans = task?.changes.zentConfig?.plans;
  if (method === FirestoreOperation.ADD) return plans?.includes(id) ?? false;
  if (!task) return false;
  // Deleting "p" beside an updated task needs a new list without it: ["q"] passes, ["p"] or no
  // list fails.
  return task.method !== FirestoreOperation.UPDATE || (plans !== undefined && !plans.includes(id));
}

function findFaultOfTask(changes: Partial<Task>, stored: Task | undefined): Fault | undefined {
  const { zentConfig, inheritedConfigs } = changes;
  if (isPlannedThoughCompleted(zentConfig, stored)) {
    return { rule: 'set_plan_for_completed_task', text: ServiceMessages.errorSetPlanForCompletedTask };
  }
  if (inheritedConfigs?.completed && !inheritedConfigs.completedAt) {
    return contradiction('task_has_invalid_completed');
  }
  return (inheritedConfigs?.plans?.length ?? 0) > 1 ? contradiction('task_has_invalid_plan') : undefined;
}

/**
 * Reopening in the same change is allowed, but only by an explicit false; a missing `completed`
 * leaves the stored one in force.
 */
export const isPlannedThoughCompleted = (
  changes: Task['zentConfig'],
  stored: Pick<Task, 'zentConfig'> | undefined,
): boolean => Boolean(stored?.zentConfig?.completed && changes?.plans?.length && changes.completed !== false);

function report(id: string, update: UpdateObject, { rule, text }: Fault): string {
  const details = { fullMessage: rule, error: text, ...describeChange({ id, update }) };
  Logger.logError('checkDataBeforePersist', id, 'data_inconsistency', details);
  return text;
}
