import { getNowEpoch } from '@/core/dates';
import type { CalendarEvent, Plan, Task } from '@/core/documents';
import { Logger } from '@/core/logging/logger';
import type { RootState } from '@/core/store/state';
import { cutText, isDeepEqual, isObjectEmpty } from '@/core/utils';
import { UserAction } from '@/core/vocabulary';
import type { ChangeSet, Changes, ServiceTexts } from '@/model/changes/changes';
import { Collector } from '@/model/changes/collector';
import { reflectTaskChangesOnRelatedEvents } from '@/model/events/taskChanges';
import type { InLineParsingObject, PlanActionType } from '@/model/plans/typedSettings';
import { manageItemAndInheritedPropsForSubTreeChanges } from '@/model/tree/cascade';
import type { Documents } from '@/platform/documents/types';
import type { PlanHistoryEntry } from '@/queries/planHistory';
import { getRecurringPlan } from '@/queries/planReadings';
import { sortWithLevelSorting } from '@/queries/taskPredicates';
import { find } from '@/queries/tasks';
import { manageInLineParsing } from './inLineParsing';

type TaskChanges = Partial<Task>;

export interface TasksChange {
  readonly action?: UserAction | null;
  readonly changes?: TaskChanges | null;
  readonly warnsOfDependents?: boolean;
  /** For "UNDO_COMPLETE": the newest entry of each task's plan history, by the task's id. */
  readonly restoredPlans?: ReadonlyMap<string, PlanHistoryEntry>;
}

/** What an action or an edit changes on the tasks, on their subtasks and on their events. */
export function manageTasksChanges(
  state: RootState,
  documents: Documents,
  tasks: readonly (Task | null | undefined)[],
  { action, changes, warnsOfDependents, restoredPlans }: TasksChange,
): ChangeSet & ServiceTexts {
  // With a time of its own, each task would pass its completion down once more.
  const now = getNowEpoch();
  return changeEachTask(
    state,
    tasks,
    (task, working) =>
      action === UserAction.UNDO_COMPLETE
        ? undoCompletion(working, documents, task, restoredPlans?.get(task.id))
        : { taskChanges: getTaskChanges(working, task, now, { action, changes }) },
    { warnsOfDependents, resetsRecurrence: action === UserAction.COMPLETE },
  );
}

export const setInheritanceOff = (state: RootState, documents: Documents, task: Task) =>
  manageTasksChanges(state, documents, [task], { action: UserAction.INHERITANCE_OFF });

export const setInheritanceOn = (state: RootState, documents: Documents, task: Task) =>
  manageTasksChanges(state, documents, [task], { action: UserAction.INHERITANCE_ON });

interface OwnChanges {
  readonly taskChanges: TaskChanges;
  readonly plans?: Changes<Plan>;
}

interface Options {
  readonly warnsOfDependents?: boolean | undefined;
  /** A recurring plan that the task loses takes along what is known about its sessions. */
  readonly resetsRecurrence?: boolean;
}

/**
 * From the top of the tree down, so that each task sees what those above it passed on. A refusal takes back the
 * changes of all.
 */
export function changeEachTask(
  state: RootState,
  tasks: readonly (Task | null | undefined)[],
  getOwnChanges: (task: Task, working: RootState) => OwnChanges,
  { warnsOfDependents, resetsRecurrence }: Options = {},
): ChangeSet & ServiceTexts {
  const collector = new Collector(state);
  let lastWarning: string | undefined;
  for (const given of leaveOutMissing(tasks).sort(sortWithLevelSorting)) {
    const working = collector.stateFor(given);
    const task = find(given.id, working) ?? given;
    const { taskChanges, plans } = getOwnChanges(task, working);
    if (isObjectEmpty(taskChanges)) continue;

    const { changes, warning: nameWarning } = limitName(taskChanges);
    const { error, warning, ...cascade } = manageItemAndInheritedPropsForSubTreeChanges(
      working,
      task,
      changes,
      {
        warnsOfDependents,
        resetRecurrenceOf: resetsRecurrence ? getRecurringPlan(task, working)?.id : undefined,
      },
    );
    if (error) return { error };
    lastWarning = warning ?? nameWarning ?? lastWarning;
    collector.add({
      tasks: cascade.changes,
      events: getChangesOfEvents(working, task, changes),
      ...(plans && { plans }),
    });
  }
  return { ...collector.changes, ...(lastWarning && { warning: lastWarning }) };
}

function leaveOutMissing(tasks: readonly (Task | null | undefined)[]): Task[] {
  const there = tasks.flatMap((task) => task ?? []);
  if (there.length < tasks.length) {
    const selectedTasks = there.map(({ id }) => id);
    Logger.logError('manageTasksChanges', null, 'data_inconsistency_task_does_not_exist', { selectedTasks });
  }
  return there;
}

/** The changes of an action that has nothing to do on the task are null. */
type ActionRule = (task: Task, state: RootState, now: number) => TaskChanges | null;

const ruleOfAction: Readonly<Partial<Record<UserAction, ActionRule>>> = {
  RESET_PRIORITY: ({ zentConfig }) => (zentConfig?.priority ? { zentConfig: { priority: null } } : null),
  ON_HOLD: ({ zentConfig }) =>
    zentConfig?.onHold ? null : { zentConfig: { onHold: true, recurringTask: false } },
  UNDO_HOLD: (task, state) => {
    if (!task.zentConfig?.onHold) return null;
    const isRecurring = getRecurringPlan(task, state, true) !== undefined;
    return { zentConfig: { onHold: false, ...(isRecurring && { recurringTask: true }) } };
  },
  COMPLETE: ({ zentConfig, recurrenceInfo }, _state, now) => {
    if (zentConfig?.completed) return null;
    return {
      ...(recurrenceInfo && { recurrenceInfo: null }),
      zentConfig: {
        completed: true,
        completedAt: now,
        plans: [],
        hasFixedPlan: false,
        recurringTask: false,
      },
    };
  },
  ADD_TO_TRASH: ({ inTrash, captureType }, _state, now) => {
    if (inTrash) return null;
    const unlinked = captureType === 'FIXED_EVENT' && { captureType: null, fixedEventId: null };
    return { inTrash: true, trashedAt: now, ...unlinked };
  },
  REMOVE_FROM_TRASH: ({ inTrash }) => (inTrash ? { inTrash: false, trashedAt: null } : null),
  INHERITANCE_OFF: ({ zentConfig }) =>
    zentConfig?.noInheritance ? null : { zentConfig: { noInheritance: true } },
  INHERITANCE_ON: ({ zentConfig }) =>
    zentConfig?.noInheritance ? { zentConfig: { noInheritance: false } } : null,
};

/** Without an action that has something to do, the given changes count: those of a selection as they are. */
function getTaskChanges(
  state: RootState,
  task: Task,
  now: number,
  { action, changes }: TasksChange,
): TaskChanges {
  const ofAction = action && ruleOfAction[action]?.(task, state, now);
  if (ofAction) return ofAction;
  return (action === UserAction.MULTI_SELECT ? changes : getNewValues(task, changes)) ?? {};
}

/** Leaves out what the task has already. A value that says "no" is written all the same. */
function getNewValues(task: Task, changes: TaskChanges | null | undefined): TaskChanges {
  const { zentConfig, ...others } = changes ?? {};
  const stored = task.zentConfig ?? {};
  const settings = omit(zentConfig ?? {}, (name, value) => isDeepEqual(stored[name], value));
  return {
    ...omit(others, (name, value) => Boolean(task[name]) && isDeepEqual(task[name], value)),
    ...(!isObjectEmpty(settings) && { zentConfig: settings }),
  };
}

function omit<Fields extends object>(
  fields: Fields,
  isLeftOut: <Name extends keyof Fields>(name: Name, value: Fields[Name]) => boolean,
): Partial<Fields> {
  const kept: Partial<Fields> = { ...fields };
  for (const name of Object.keys(fields) as (keyof Fields)[]) {
    if (isLeftOut(name, fields[name])) delete kept[name];
  }
  return kept;
}

const longestName = 999;

function limitName(changes: TaskChanges): { readonly changes: TaskChanges; readonly warning?: string } {
  if (!changes.name || changes.name.length <= longestName) return { changes };
  const name = cutText(changes.name, longestName);
  return { changes: { ...changes, name }, warning: `${cutText(name, 50)} was trimmed` };
}

function getChangesOfEvents(state: RootState, task: Task, changes: TaskChanges): Changes<CalendarEvent> {
  const isShown =
    changes.name || 'filterId' in changes || (changes.zentConfig && 'budgetZoneId' in changes.zentConfig);
  return isShown ? reflectTaskChangesOnRelatedEvents(state, task.id, changes, task) : {};
}

const planActions: Readonly<Partial<Record<NonNullable<Plan['type']>, PlanActionType>>> = {
  FIXED: 'HAS_FIXED_PLAN',
  DYNAMIC: 'HAS_DATED_PLAN',
};

/** Brings back the plan that the task had when it was completed. */
function undoCompletion(
  state: RootState,
  documents: Documents,
  task: Task,
  entry: PlanHistoryEntry | undefined,
): OwnChanges {
  const plan = entry?.lastAction === 'COMPLETE' ? getPlanToRestore(entry) : {};
  return manageInLineParsing(state, documents, task, { completed: false, ...plan });
}

function getPlanToRestore({ type, start, end, duration }: PlanHistoryEntry): InLineParsingObject {
  const action = type && planActions[type];
  const remainingTime = duration?.remainingTime;
  return {
    planActionTypes: action ? [action] : [],
    start,
    end,
    ...(typeof remainingTime === 'number' && { duration: remainingTime }),
  };
}
