import { getNowEpoch } from '@/core/dates';
import type { CalendarEvent, Plan, Task } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { Logger } from '@/core/logging/logger';
import { getUser } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { cutText, isDeepEqual, isObjectEmpty } from '@/core/utils';
import { UserAction } from '@/core/vocabulary';
import type { ChangeSet, Changes, ServiceTexts } from '@/model/changes/changes';
import { Collector } from '@/model/changes/collector';
import { reflectTaskChangesOnRelatedEvents } from '@/model/events/taskChanges';
import { restorePlans } from '@/model/plans/restorePlans';
import { manageItemAndInheritedPropsForSubTreeChanges } from '@/model/tree/cascade';
import type { Documents } from '@/platform/documents/types';
import type { PlanHistoryEntry } from '@/queries/planHistory';
import { getRecurringPlan } from '@/queries/planReadings';
import { getDefaultDuration, sortWithLevelSorting } from '@/queries/taskPredicates';
import { find } from '@/queries/tasks';

type TaskChanges = Partial<Task>;

/** By task id. Null where there can be plans that the device doesn't have, and the server can't be asked. */
export type PlansToRestore = ReadonlyMap<string, readonly PlanHistoryEntry[] | null>;

export interface TasksChange {
  readonly action?: UserAction | null;
  readonly changes?: TaskChanges | null;
  readonly warnsOfDependents?: boolean;
  /** For "UNDO_COMPLETE": the plans that each task lost last, by the task's id. */
  readonly restoredPlans?: PlansToRestore;
  /** Epoch milliseconds. */
  readonly now?: number;
}

/** What an action or an edit changes on the tasks, on their subtasks and on their events. */
export function manageTasksChanges(
  state: RootState,
  documents: Documents,
  tasks: readonly (Task | null | undefined)[],
  { action, changes, warnsOfDependents, restoredPlans, now = getNowEpoch() }: TasksChange,
): ChangeSet & ServiceTexts {
  // With a time of its own, each task would pass its completion down once more.
  return changeEachTask(
    state,
    tasks,
    (task, working) =>
      action === UserAction.UNDO_COMPLETE
        ? undoCompletion(documents, task, restoredPlans?.get(task.id), getDefaultDuration(getUser(state)))
        : { taskChanges: getTaskChanges(working, task, now, { action, changes }) },
    { warnsOfDependents },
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

/**
 * From the top of the tree down, so that each task sees what those above it passed on. A refusal takes back the
 * changes of all.
 */
export function changeEachTask(
  state: RootState,
  tasks: readonly (Task | null | undefined)[],
  getOwnChanges: (task: Task, working: RootState) => OwnChanges,
  { warnsOfDependents }: Pick<TasksChange, 'warnsOfDependents'> = {},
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
      { warnsOfDependents },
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
  COMPLETE: ({ zentConfig, inheritedConfigs }, _state, now) => {
    if (zentConfig?.completed) return null;
    // The blocks of a task that is done already were completed with the one above it.
    const completedAt = (inheritedConfigs?.completed && inheritedConfigs.completedAt) || now;
    return {
      zentConfig: {
        completed: true,
        completedAt,
        ...(!zentConfig?.plans?.length && { unplannedCompletion: completedAt }),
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

/** Brings back the plans that the task had when it was completed. */
function undoCompletion(
  documents: Documents,
  task: Task,
  given: readonly PlanHistoryEntry[] | null | undefined,
  defaultDuration?: number,
): OwnChanges {
  const entries = given ?? noItems;
  const completion = { completed: false, completedAt: null };
  const isRestorable = entries.length > 0 && entries.every(({ lastAction }) => lastAction === 'COMPLETE');
  if (!isRestorable) return { taskChanges: { zentConfig: completion } };
  const { plans, zentConfig } = restorePlans(documents, task, entries, defaultDuration);
  return { taskChanges: { zentConfig: { ...completion, ...zentConfig } }, plans };
}
