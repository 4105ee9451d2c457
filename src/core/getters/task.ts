/*
 * Reads a task by path: its plain fields, its own settings under `zentConfig`, those under
 * `inheritedConfigs`, and the scheduling status. Lists default to the shared `noItems` and the
 * name to ''; the other paths give undefined when absent. Own and inherited settings stay
 * separate, and no getter here merges them. The functions at the end turn such reads into
 * booleans, which are false for a missing task.
 */
import type { SessionId, Task } from '@/core/documents';
import { SessionStatus, TaskType } from '@/core/vocabulary';
import { gettersOf, noItems } from './field';
import { isSameSession } from './session';

export { getCreatedAt } from './createdAt';

type MaybeTask = Task | null | undefined;

const field = gettersOf<MaybeTask>();

export const getTaskId = field('id');
export const getTaskName = field('name', '');
export const getTaskParent = field('parent');
export const getTaskAncestors = field('ancestors', noItems);
export const getTaskIsInbox = field('isInbox');
export const getOrder = field('order');
export const getParentTreeOrder = field('parentTreeOrder');
export const getTaskTagIds = field('tagIds', noItems);
export const getTaskDependencies = field('dependencies', noItems);
export const getTaskShortNote = field('shortNote');
export const getTaskHyperlink = field('hyperlink');
export const getTaskCaptureType = field('captureType');
export const getTaskFilterId = field('filterId');
export const getTaskBgColor = field('color.bg');
export const getTaskSbColor = field('color.sb');
export const getTaskRemainingTime = field('duration.remainingTime');
export const getTaskCompletedTime = field('duration.completedTime');
export const getTaskRecurrenceExceptions = field('recurrenceInfo.exceptions', noItems);

// The task's own settings
export const getTaskZentConfig = field('zentConfig');
/**
 * The task's own date only; an inherited one is not looked at.
 */
export const getOwnDueDate = field('zentConfig.dueDate');
export const getTaskZentConfigTimeMapIds = field('zentConfig.timeMapIds', noItems);
export const getTaskZentConfigTimeMapOperation = field('zentConfig.timeMapOperation');
/**
 * A second name for the same function, so a change to the getter above reaches the callers of
 * both.
 */
export const getTaskTimeMapOperation = getTaskZentConfigTimeMapOperation;
export const getTaskZentConfigNoInheritance = field('zentConfig.noInheritance');
export const getTaskZentConfigOnHold = field('zentConfig.onHold');
export const getZentConfigCompleted = field('zentConfig.completed');
export const getIsTaskRecurring = field('zentConfig.recurringTask');

// What it takes over from its ancestors
export const getTaskInheritedConfigs = field('inheritedConfigs');
export const getTaskInheritedConfigsSbColor = field('inheritedConfigs.color.sb');
export const getTaskInheritedConfigsTimeMapOperation = field('inheritedConfigs.timeMapOperation');
export const getInheritedConfigsCompleted = field('inheritedConfigs.completed');

// What the scheduler last found
export const getTaskSchedulingOutcomeStatus = field('schedulingOutcome.status');
export const getStatus = getTaskSchedulingOutcomeStatus;

export const getTaskIsSection = (task: MaybeTask): boolean => task?.type === TaskType.SECTION;

/**
 * Direct plans are those under `zentConfig`; an empty list counts as none.
 */
export const getTaskHasDirectPlan = (task: MaybeTask): boolean => Boolean(task?.zentConfig?.plans?.length);

/** Whether the user completed that session of a recurring task. */
export function getIsRecurringTaskCompletedAt(
  task: MaybeTask,
  sessionId: SessionId | null | undefined,
): boolean {
  // The check for an id matters: `isSameSession` gives two missing ids the same key '@', so an
  // exception without an id would match.
  if (!getIsTaskRecurring(task) || !sessionId) return false;
  // Date and number must both agree: an id with only the start '2024-05-10' has the key
  // '2024-05-10@', which differs from '2024-05-10@1'. Without exceptions, `some` runs over an
  // empty list and gives false.
  return getTaskRecurrenceExceptions(task).some(
    (exception) =>
      isSameSession(exception.sessionId, sessionId) && exception.status === SessionStatus.COMPLETED,
  );
}
