import type { CalendarEvent, Plan, Task, ZentConfig } from '@/core/documents';
import type { RootState } from '@/core/store/state';
import { isObjectEmpty } from '@/core/utils';
import { type ChangeSet, type Changes, createUpdateObject, type ServiceTexts } from '@/model/changes/changes';
import { ServiceMessages } from '@/model/changes/messages';
import { setTypedPlans } from '@/model/plans/typedPlans';
import type { InLineParsingObject } from '@/model/plans/typedSettings';
import { MAX_GAP } from '@/model/tree/treeOrder';
import type { Documents } from '@/platform/documents/types';
import { withChanges } from '@/queries/index/workingState';
import { calculatePriorityAfterUpdatingPriorityLevel } from '@/queries/priorities/items';
import {
  getLargeValueOfPriorityInSpecialLevel,
  getMinValueOfPriorityInSpecialLevel,
} from '@/queries/priorities/tasks';
import { hasActiveSubTasks } from '@/queries/subtasks';
import { hasPlan } from '@/queries/taskPredicates';
import { find } from '@/queries/tasks';
import { manageSmartTagForInLineParsing } from './smartTags';

export interface ParsingResult {
  /** The task's own changes, which still have to be passed down to its subtasks. */
  readonly taskChanges: Partial<Task>;
  readonly plans: Changes<Plan>;
  readonly events: Changes<CalendarEvent>;
  /** Why something that was asked for was not done, or what the user should know. */
  readonly warning?: string;
  /** How many suggested plans were replaced. */
  readonly reducedFromSuggestion: number;
}

/** Works out what typed settings do to a task, which may still be on its way into the store. */
export function manageInLineParsing(
  state: RootState,
  documents: Documents,
  task: Task,
  parse: InLineParsingObject,
): ParsingResult {
  const typed = planForPriority(state, task, manageSmartTagForInLineParsing(state, parse));
  const completion = getCompletion(typed);
  const { tasks, plans = {}, events = {}, ...texts } = setTimes(state, documents, task, typed, completion);
  const { zentConfig: planned, ...others } = tasks?.[task.id]?.changes ?? {};
  const zentConfig = { ...completion, ...planned, ...getSettings(typed), ...getPriority(state, task, typed) };
  return {
    taskChanges: {
      ...others,
      ...getFields(task, typed),
      ...(!isObjectEmpty(zentConfig) && { zentConfig }),
    },
    plans,
    events,
    warning: texts.warning,
    reducedFromSuggestion: texts.reducedFromSuggestion ?? 0,
  };
}

/** A task that gets a priority is meant to be done, and so to be scheduled at any time. */
function planForPriority(state: RootState, task: Task, typed: InLineParsingObject): InLineParsingObject {
  const { priorityLevel, donotSetFlexiblePlan, planActionTypes } = typed;
  const isAsked = typeof priorityLevel === 'number' && !donotSetFlexiblePlan && !planActionTypes?.length;
  if (!isAsked || hasPlan(task) || hasActiveSubTasks(task, state)) return typed;
  return { ...typed, planActionTypes: ['HAS_DATED_PLAN'], start: null, end: null };
}

function getCompletion({ completed }: InLineParsingObject): ZentConfig {
  if (completed === undefined) return {};
  return { completed, completedAt: completed ? Date.now() : null };
}

/** The times of a task that belongs to a fixed event are the event's. */
function setTimes(
  state: RootState,
  documents: Documents,
  task: Task,
  typed: InLineParsingObject,
  completion: ZentConfig,
): ChangeSet & ServiceTexts {
  const { planActionTypes: kinds = [], duration } = typed;
  if (kinds.length === 0 && duration === undefined) return {};
  const isDueDateOnly = duration === undefined && kinds.every((kind) => kind === 'HAS_DUE_DATE');
  if (task.fixedEventId && !isDueDateOnly) return { warning: ServiceMessages.errorTaskLinkedWithFixedPlan };
  const isNew = !find(task.id, state);
  // A new task can come with its plans although it is completed.
  const changes = { ...(typed.name && { name: typed.name }), ...(!isNew && { zentConfig: completion }) };
  const start = createUpdateObject<Task>(task, changes, isNew ? 'ADD' : 'UPDATE');
  return setTypedPlans(withChanges(state, { tasks: { [task.id]: start } }), documents, task.id, typed);
}

const getFields = (task: Task, { name, tagIds }: InLineParsingObject): Partial<Task> => ({
  ...(typeof name === 'string' && { name }),
  ...(tagIds?.length && { tagIds: [...new Set([...(task.tagIds ?? []), ...tagIds])] }),
});

const getSettings = (typed: InLineParsingObject): ZentConfig => ({
  ...(typed.timeMapIds?.length && { timeMapIds: typed.timeMapIds }),
  ...(typed.timeMapOperation && { timeMapOperation: typed.timeMapOperation }),
  ...(typed.budgetZoneId && { budgetZoneId: typed.budgetZoneId }),
  ...(typed.timeBlocked !== undefined && { timeBlocked: typed.timeBlocked }),
});

function getPriority(state: RootState, task: Task, typed: InLineParsingObject): ZentConfig {
  const { priorityLevel, addToTop, priority } = typed;
  if (typeof priorityLevel !== 'number') return typeof priority === 'number' ? { priority } : {};
  const edge = addToTop
    ? getMinValueOfPriorityInSpecialLevel(state, priorityLevel)
    : getLargeValueOfPriorityInSpecialLevel(state, priorityLevel);
  if (!edge) return { priority: calculatePriorityAfterUpdatingPriorityLevel(task, priorityLevel) };
  return { priority: addToTop ? edge - MAX_GAP : edge + MAX_GAP };
}
