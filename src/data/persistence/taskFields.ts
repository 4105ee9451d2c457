import type { CalendarEvent, Task } from '@/core/documents';
import { Logger } from '@/core/logging/logger';
import { getDefaultPriorityLevel } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { cutText } from '@/core/utils';
import {
  type Changes,
  createUpdateObject,
  FirestoreOperation,
  mergeChanges,
  type Original,
  type UpdateObject,
} from '@/model/changes/changes';
import { ServiceMessages } from '@/model/changes/messages';
import { findEvent } from '@/queries/events';
import { getEffectivePriority } from '@/queries/priorities/numbers';
import { getBudgetZone, hasPlan, inTrashTask, isCompleteTask } from '@/queries/taskPredicates';
import { find } from '@/queries/tasks';
import { isPlannedThoughCompleted } from './check';
import { type Fields, withInvalidOutcome } from './fields';

export interface TaskWrite {
  readonly method: FirestoreOperation;
  /** The task before the write: as the store holds it, if it does. */
  readonly original: Original<Task>;
  readonly changes: Fields;
  /** Why the task must not be written. */
  readonly error?: string;
  /** Events that have to change together with the task. */
  readonly events: Changes<CalendarEvent>;
}

const longestName = 999;

/** Brings along with a task's changes whatever the scheduler and the queries derive from them. */
export function manageScheduleCandidateAndCompleteFlags(
  taskId: string,
  { method, original, changes }: UpdateObject<Task>,
  state: RootState,
): TaskWrite {
  if (method === FirestoreOperation.DELETE) return { method, original, changes: { ...changes }, events: {} };
  const before = find(taskId, state) ?? original;
  const after = mergeChanges(before, changes);
  const schedulingCandidate = isSchedulingCandidate(after);
  const { zentConfig, inheritedConfigs, ...others } = changes;
  if ('schedulingCandidate' in others) {
    Logger.logError(
      'manageScheduleCandidateAndCompleteFlags',
      taskId,
      'schedulingCandidate_in_task_level-error',
      { method },
    );
  }
  return {
    method,
    original: before,
    // Spreads take several times as long, and this runs for each task of a bulk command.
    changes: Object.assign(
      {},
      others,
      !schedulingCandidate && before.schedulingOutcome && { schedulingOutcome: null },
      others.name && getNameFields(others.name, before),
      // Single settings, so that those that others set meanwhile stay.
      method === FirestoreOperation.UPDATE
        ? Object.assign(
            toPaths('zentConfig', zentConfig),
            schedulingCandidate !== before.zentConfig?.schedulingCandidate && {
              'zentConfig.schedulingCandidate': schedulingCandidate,
            },
            toPaths('inheritedConfigs', inheritedConfigs),
          )
        : {
            zentConfig: { ...after.zentConfig, schedulingCandidate },
            ...(after.inheritedConfigs && { inheritedConfigs: after.inheritedConfigs }),
          },
      getCompletionFields(method === FirestoreOperation.UPDATE ? before : undefined, after),
      getPriorityFields(before, after, state),
    ),
    error: findError(taskId, before, after, zentConfig),
    events: getEventsToMove(after, state),
  };
}

const scheduledBy = ['duration', 'zentConfig.plans', 'inheritedConfigs.plans'];

/** Also marks the schedule as outdated where the changes touch what it rests on. */
export function getTaskFields({ method, original, changes }: TaskWrite): Fields {
  const isOutdated =
    method === FirestoreOperation.UPDATE &&
    (changes['zentConfig.schedulingCandidate'] ?? original.zentConfig?.schedulingCandidate) === true &&
    scheduledBy.some((name) => name in changes) &&
    !('schedulingOutcome' in changes);
  return isOutdated ? { ...changes, ...withInvalidOutcome() } : changes;
}

function isSchedulingCandidate(task: Task): boolean {
  if (inTrashTask(task) || isCompleteTask(task)) return false;
  const own = task.zentConfig?.sequential;
  const isSequential = own ?? task.inheritedConfigs?.sequential;
  const hasDependency =
    Boolean(task.dependents?.length) || task.dependencies?.some(({ type }) => type === 'BEFORE');
  return hasPlan(task) || Boolean(isSequential) || Boolean(hasDependency);
}

/** Former names are kept with the task. */
const getNameFields = (name: string, before: Original<Task>): Partial<Task> => ({
  name: name.length > longestName ? cutText(name, longestName) : name,
  ...(before.name && {
    audits: [...(before.audits ?? []), { timestamp: Date.now(), value: before.name, field: 'name' }],
  }),
});

function toPaths(map: string, settings: object | undefined): Fields {
  const fields: Record<string, unknown> = {};
  for (const [key, value] of Object.entries(settings ?? {})) fields[`${map}.${key}`] = value;
  return fields;
}

/** Only what differs from what is stored: another device can have completed or reopened the task meanwhile. */
function getCompletionFields(stored: Original<Task> | undefined, task: Task): Partial<Task> {
  const completed = isCompleteTask(task);
  const times = [task.zentConfig?.completedAt, task.inheritedConfigs?.completedAt];
  // Other clients know this number as "completed, nobody knows when".
  const completedAt = completed ? Math.min(...times.map((time) => time ?? Number.MAX_VALUE)) : null;
  return {
    ...(stored?.completed !== completed && { completed }),
    ...(stored?.completedAt !== completedAt && { completedAt }),
  };
}

function getPriorityFields(before: Original<Task>, after: Task, state: RootState): Partial<Task> {
  const priority = getEffectivePriority(after, getDefaultPriorityLevel(state));
  const isKnown = priority === before.priority && after.priorityUpdatedAt;
  return priority && !isKnown ? { priority, priorityUpdatedAt: Date.now() } : {};
}

function findError(
  taskId: string,
  before: Original<Task>,
  after: Task,
  changes: Task['zentConfig'],
): string | undefined {
  if (after.parent === taskId) return ServiceMessages.errorSetParentWithSelf;
  return isPlannedThoughCompleted(changes, before) ? ServiceMessages.errorSetPlanForCompletedTask : undefined;
}

/** A fixed event lies in the zone of the task that was made for it. */
function getEventsToMove(task: Task, state: RootState): TaskWrite['events'] {
  const event = findEvent(task.fixedEventId, state);
  const budgetZoneId = getBudgetZone(task) ?? null;
  if (!event || (event.budgetZoneId ?? null) === budgetZoneId) return {};
  return {
    [event.id]: createUpdateObject<CalendarEvent>(event, { budgetZoneId }, FirestoreOperation.UPDATE),
  };
}
