import type { CalendarEvent, Plan, Task, TimeMapOperation, ZentConfig } from '@/core/documents';
import type { RootState } from '@/core/store/state';
import { isObjectEmpty } from '@/core/utils';
import { namesOf } from '@/core/vocabulary';
import type { Documents } from '@/platform/documents/types';
import { calculatePriorityAfterUpdatingPriorityLevel } from '@/priorities/items';
import {
  getLargeValueOfPriorityInSpecialLevel,
  getMinValueOfPriorityInSpecialLevel,
} from '@/priorities/tasks';
import { withChanges } from '@/queries/index/workingState';
import { hasPlan } from '@/queries/taskPredicates';
import { find } from '@/queries/tasks';
import type { RecurringComponentData } from '@/services/recurrence/wizardData';
import { manageSmartTagForInLineParsing } from '@/services/smartTags';
import { type ChangeSet, type Changes, createUpdateObject, type ServiceTexts } from './changes';
import { ServiceMessages } from './messages';
import { hasActiveSubTasks } from './subtasks';
import { MAX_GAP } from './treeOrder';
import { setTypedPlans } from './typedPlans';

/** The kind of plan that is asked for. */
export const PlanActionType = namesOf(
  'HAS_NO_PLAN',
  'HAS_DATED_PLAN',
  'HAS_SOMEDAY_PLAN',
  'HAS_START_ONLY_PLAN',
  'HAS_RECURRING_PLAN',
  'HAS_FIXED_PLAN',
  'HAS_DUE_DATE',
);
export type PlanActionType = keyof typeof PlanActionType;

/** Settings for a task, read from its typed name or from its tags. A field is absent where nothing was said. */
export interface InLineParsingObject {
  /** The typed name without the parts that were understood. */
  readonly name?: string;
  readonly planActionTypes?: readonly PlanActionType[];
  /** "YYYY-MM-DD", with a time of day for a fixed plan. Null at both ends is a plan for any time. */
  readonly start?: string | null;
  readonly end?: string | null;
  readonly dueDate?: string | null;
  /** Minutes. */
  readonly duration?: number;
  readonly tagIds?: readonly string[];
  readonly parentId?: string;
  readonly timeMapIds?: readonly string[];
  readonly timeMapOperation?: TimeMapOperation;
  readonly budgetZoneId?: string;
  readonly timeBlocked?: boolean;
  readonly priorityLevel?: number;
  /** With a level: at its top, not at its bottom. */
  readonly addToTop?: boolean;
  /** A level alone doesn't make the task part of the schedule. */
  readonly donotSetFlexiblePlan?: boolean;
  /** A priority number, where no level is given. */
  readonly priority?: number | null;
  readonly recurringObject?: RecurringComponentData | null;
  readonly completed?: boolean;
  readonly inTrash?: boolean;
}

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
  const isAsked = Boolean(typed.planActionTypes?.length) || typed.duration !== undefined;
  if (!isAsked) return {};
  if (task.fixedEventId) return { warning: ServiceMessages.errorTaskLinkedWithFixedPlan };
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
