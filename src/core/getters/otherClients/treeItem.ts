/*
 * Reads a row of a tree list and the task that the row carries in `data.fireStoreData`. Fields of
 * the row are read directly; fields of the task go through `taskOf` and one of two wrappers.
 * `ofTask` applies a task getter unchanged, so that getter's own default holds, while `within`
 * first picks a part of the task and falls back only when that part is missing or empty. The last
 * two getters take a task itself, not a row.
 */
import type { Task } from '@/core/documents';
import { gettersOf, noEntries, noItems } from '@/core/getters/field';
import * as task from '@/core/getters/task';
import type { TreeItem } from '@/core/store/state';
import { isObjectEmpty } from '@/core/utils/objects';

/** A row of a tree list, with what the list worked out for its layout. */
export interface TreeRow extends Partial<TreeItem> {
  readonly indent?: number;
  readonly numberOfLines?: number;
  readonly height?: number;
}

type MaybeRow = TreeRow | null | undefined;

type MaybeTask = Task | null | undefined;

const field = gettersOf<MaybeRow>();

export const getTaskId = field('id');
export const getHasChildren = field('hasChildren');
export const getTaskIsExpanded = field('isExpanded');
export const getTaskChildren = field('children', noItems);
export const getTaskIndent = field('indent', 0);
export const getTaskNumberOfLines = field('numberOfLines');
export const getTaskHeight = field('height');
/**
 * Gives the shared empty object for a row without a task, where `taskOf` gives undefined.
 */
export const getFireStoreData = field('data.fireStoreData', noEntries);

const taskOf = (row: MaybeRow): MaybeTask => row?.data?.fireStoreData;

/** Reads the row's task the way the task itself is read. */
const ofTask =
  <Value>(read: (task: MaybeTask) => Value) =>
  (row: MaybeRow): Value =>
    read(taskOf(row));

/** The default stands in where a whole part of the task is missing or empty, not where one field is. */
const within =
  <Part extends object, Value, const Default>(
    partOf: (task: MaybeTask) => Part | null | undefined,
    read: (part: Part) => Value,
    otherwise: Default,
  ) =>
  (row: MaybeRow): Value | Default => {
    const part = partOf(taskOf(row));
    // `read` runs only on a part with content, so it needs no null check for the part itself, and
    // whatever it returns, undefined included, is passed on without the default.
    return part && !isObjectEmpty(part) ? read(part) : otherwise;
  };

/**
 * Serves the task fields for which the task module has no getter or one with another default.
 */
const taskField = gettersOf<MaybeTask>();

/**
 * Makes the whole task the part, so the default covers a row without a task, not a task without
 * the field.
 */
const itself = (value: MaybeTask) => value;

export const getName = ofTask(task.getTaskName);
export const getTaskShortNote = ofTask(task.getTaskShortNote);
export const getTaskIsInbox = ofTask(task.getTaskIsInbox);
export const getTaskIsRootNode = ofTask(taskField('isRoot'));
export const getTaskIsSection = ofTask(task.getTaskIsSection);
export const getFavorite = ofTask(taskField('favorite'));
export const getTaskHyperlink = ofTask(task.getTaskHyperlink);
export const getTaskCaptureType = ofTask(task.getTaskCaptureType);
export const getTaskFilterId = ofTask(task.getTaskFilterId);
export const getTaskParentTreeOrder = ofTask(task.getParentTreeOrder);
export const geTaskOrder = ofTask(task.getOrder);
export const getTaskAncestors = ofTask(task.getTaskAncestors);
export const getTaskTagIds = ofTask(task.getTaskTagIds);
export const getTaskDependencies = ofTask(task.getTaskDependencies);
export const getRemainingTime = ofTask(task.getTaskRemainingTime);
export const getTaskCompletedTime = ofTask(task.getTaskCompletedTime);
/**
 * A row without a task gives null, a task without a parent undefined; a check for one of them
 * misses the other.
 */
export const getTaskParent = within(itself, task.getTaskParent, null);
export const getTaskFixedEventId = within(itself, taskField('fixedEventId'), null);
export const getTaskBgColor = within(itself, task.getTaskBgColor, null);
export const getTaskSbColor = within(itself, task.getTaskSbColor, null);
export const getZentConfig = ofTask(task.getTaskZentConfig);
export const getZentConfigCompleted = ofTask(task.getZentConfigCompleted);
export const getTaskZentConfigNoInheritance = ofTask(task.getTaskZentConfigNoInheritance);
export const getTaskZentConfigOnHold = ofTask(task.getTaskZentConfigOnHold);
export const getTaskZentConfigTimeMapIds = ofTask(task.getTaskZentConfigTimeMapIds);
export const getTaskZentConfigTimeMapOperation = ofTask(task.getTaskZentConfigTimeMapOperation);
/**
 * The part is `zentConfig`: a task lacking it gives null, one with `zentConfig: { plans: [] }`
 * gives undefined.
 */
export const getTaskZentConfigBudgetZoneId = within(task.getTaskZentConfig, (own) => own.budgetZoneId, null);
export const getDueDate = within(task.getTaskZentConfig, (own) => own.dueDate, null);
/**
 * Settings that exist without this field give undefined, which is falsy too but does not equal
 * false.
 */
export const getTaskDontSchedule = within(task.getTaskZentConfig, (own) => own.dontSchedule, false);
/**
 * Absent configs become the shared empty object, unlike `getZentConfig` above, which gives
 * undefined for absent settings.
 */
export const getTaskInheritedConfigs = ofTask(taskField('inheritedConfigs', noEntries));
export const getInheritedConfigsCompleted = ofTask(task.getInheritedConfigsCompleted);
export const getTaskInheritedConfigsTimeMapOperation = ofTask(task.getTaskInheritedConfigsTimeMapOperation);

/**
 * Configs with other fields may still lack `color`, hence the second check; the result is then
 * undefined, not null.
 */
export const getTaskInheritedConfigsBgColor = within(
  task.getTaskInheritedConfigs,
  ({ color }) => color?.bg,
  null,
);

export const getTaskInheritedConfigsSbColor = within(
  task.getTaskInheritedConfigs,
  ({ color }) => color?.sb,
  null,
);

export const getTaskInheritedConfigsDontSchedule = within(
  task.getTaskInheritedConfigs,
  ({ dontSchedule }) => dontSchedule,
  false,
);

/**
 * The empty object stands in for a missing task only. A task without an outcome gives undefined,
 * so callers must check before reading into it.
 */
export const getTaskSchedulingOutcome = within(itself, taskField('schedulingOutcome'), noEntries);

/**
 * Makes the outcome the part, so for the getters below a task without one counts as missing and
 * yields their default.
 */
const outcomeOf = taskField('schedulingOutcome');

/**
 * Without an outcome this gives '', but `{ hot: true }` gives undefined, as the outcome is there
 * and only its status is not.
 */
export const getTaskSchedulingOutcomeStatus = within(outcomeOf, ({ status }) => status, '');
export const getTaskSchedulingOutcomeSlack = within(outcomeOf, ({ slack }) => slack, '');

export const getTaskSchedulingOutcomeUnscheduledReason = within(
  outcomeOf,
  ({ unscheduledReason }) => unscheduledReason,
  '',
);

export const getTaskSchedulingOutcomeInvalid = within(outcomeOf, ({ invalid }) => invalid, false);
export const getTaskSchedulingOutcomeHot = within(outcomeOf, ({ hot }) => hot, false);
export const getTaskSchedulingOutcomeEventCount = within(outcomeOf, ({ eventCount }) => eventCount, null);
export const getIsTaskCapturedByAsana = (source: MaybeTask): boolean => source?.captureType === 'ASANA';
/**
 * Undefined as soon as `asana` or `section` is missing.
 */
export const getAsanaSectionName = taskField('asana.section.name');
