/*
 * Holds one table that ties each kind of criterion to the form of its stored value, its tests for
 * tasks and sessions, and the way the editor keeps and shows it. The list of types, the object of
 * names and the type `CriteriaType` all derive from the table's keys, so adding an entry adds the
 * kind to each of them. A stored type string gets in through `kindOf`. The tests work in two
 * steps: a maker takes the criterion's value and the context and returns a predicate for single
 * items, or undefined where the value gives nothing to test.
 */
import type { Task } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { getCreatedAt, getTaskDependencies, getTaskIsSection } from '@/core/getters/task';
import { namesOf } from '@/core/vocabulary';
import { isActiveSession } from '@/model/recurrence/exceptions';
import { hasRecurringPlan } from '@/queries/planReadings';
import { getBudgetZone, getTimeBlocked, hasPlan, isOnHoldTask } from '@/queries/taskPredicates';
import { fromTo, oneOf, relativeOrAbsolute, type ValueControl, yesOrNo } from './controls';
import * as options from './editorTables';
import {
  answers,
  getEndOfDueDay,
  getSessionCompletedAt,
  getTimeMapsOrDefault,
  hasAnyId,
  hasCascadePlan,
  hasDuration,
  hasIds,
  hasPriority,
  hasSessionStatus,
  hasStatus,
  isCompletedSession,
  isParent,
  isScheduledAbleNode,
  liesInRange,
  type MakeTest,
  makeKeywordTest,
  type SessionItem,
} from './itemRules';
import * as form from './valueForms';
import { isValueOf, PlanStatus, SchedulingPlanType } from './vocabulary';

/** All there is to know of a kind of criterion. */
export type CriterionKind = Tests & (Chosen | { readonly record: null; readonly control: null });

/**
 * Null and absent differ here. SCHEDULE_PLAN and SCHEDULE_BLOCKS have a null `task` because they
 * select items instead of testing them. LEAF has no `session`, so a session follows its task. A
 * session test doesn't by itself ask for sessions: PRIORITY has one without `asksForSessions`,
 * whereas STATUS, COMPLETED and COMPLETED_IN have both.
 */
interface Tests {
  /**
   * `getCriteriaObject` stores a value only if this form finds it valid. Reading makes no such
   * check, and `readCriteria` may leave any field undefined, so the tests have to cope with
   * missing values themselves.
   */
  readonly value: form.ValueForm;
  /** Which tasks pass. Null where the criterion selects the items that the others test. */
  readonly task: MakeTest<Task> | null;
  /** Which sessions pass. Without it, a session passes when its task does. */
  readonly session?: MakeTest<SessionItem>;
  /** Lists sessions even where neither blocks nor plans select any. */
  readonly asksForSessions?: true;
}

/** How the filter editor sets the criterion. It has another way for what is typed or comes from a picker. */
interface Chosen {
  /** The field of the editor's record that keeps the choice, and the action that sets it or, with null, deletes it. */
  readonly record: readonly [field: string, action: string];
  /** The chip, and the row that shows the value. Null where the phone has none. */
  readonly control: (ValueControl & { readonly chip: string; readonly prefix: string }) | null;
}

/**
 * Completion, last edit and creation offer these ranges alone, as such moments have already
 * happened.
 */
const pastRanges = options.ADVANCED_FILTER_RELATIVE_DATE_PRESENT_PAST_OPTIONS;
/**
 * Blocks and due dates can lie on either side of today. Past ranges are spread first and so head
 * the sheet. If both tables had the same key, it would keep its early place but take the later
 * label.
 */
const pastAndFutureRanges = { ...pastRanges, ...options.ADVANCED_FILTER_RELATIVE_DATE_FUTURE_OPTIONS };

/** The editor shows the chips in this order. */
export const criterionKinds = {
  KEYWORDS: { value: form.freeText, task: makeKeywordTest, record: null, control: null },
  PARENT: {
    value: form.text,
    // The flag decides how deep to look. If B lies in A and C in B, then A with `directOnly`
    // passes B alone, and without it passes C too, as long as C lists A among its ancestors.
    task: ({ string: id, boolean: directOnly }) => {
      // The form refuses an empty id when a criterion is stored, but a filter from another client
      // can still bring one.
      if (!id) return undefined;
      // The choice is made once for the value, not again for each task. A task without a list of
      // ancestors fails, because `Boolean` turns the undefined into false.
      return directOnly ? ({ parent }) => parent === id : ({ ancestors }) => Boolean(ancestors?.includes(id));
    },
    record: ['selectedTaskId', 'SELECTED_TASK_ID'],
    control: null,
  },
  TAG: {
    value: form.idsWithOperation,
    task: hasIds(({ tagIds }) => tagIds ?? noItems),
    record: null,
    control: null,
  },
  TIME_MAP: { value: form.idsWithOperation, task: hasIds(getTimeMapsOrDefault), record: null, control: null },
  ZONE: {
    value: form.ids,
    task: hasAnyId((task) => {
      // A task has at most one zone, yet `hasAnyId` wants a getter of ids, so the zone is wrapped
      // in a list.
      const zoneId = getBudgetZone(task);
      // A task without a zone gives an empty list rather than one that holds undefined, so it has
      // no id to compare.
      return zoneId ? [zoneId] : noItems;
    }),
    record: null,
    control: null,
  },
  STATUS: {
    value: form.wordOf(PlanStatus),
    task: hasStatus,
    session: hasSessionStatus,
    asksForSessions: true,
    record: ['selectedPlanStatus', 'PLAN_STATUS'],
    control: { chip: 'Planning Status', prefix: 'PLAN STATUS:', ...oneOf(options.PLAN_STATUS_OPTIONS) },
  },
  COMPLETED: {
    value: form.answer,
    task: answers(({ completed }) => Boolean(completed)),
    // The type check keeps false, which is an answer, apart from null and undefined, which are
    // none. False selects `isActiveSession`, a test of its own and not the negation of
    // `isCompletedSession`, so don't replace one by the opposite of the other without checking
    // both.
    session: ({ boolean: wanted }) =>
      typeof wanted === 'boolean' ? (wanted ? isCompletedSession : isActiveSession) : undefined,
    asksForSessions: true,
    record: ['isCompleted', 'IS_COMPLETED'],
    control: {
      chip: 'Completion Status',
      prefix: 'COMPLETED:',
      ...yesOrNo(options.ADVANCED_FILTER_COMPLETED_STATUS_OPTION, 'COMPLETE'),
    },
  },
  TIME_BLOCKED: {
    value: form.answer,
    task: answers((task, { defaultTimeBlocked }) => getTimeBlocked(task) ?? defaultTimeBlocked),
    record: ['isTimeBlocked', 'IS_TIME_BLOCKED'],
    control: {
      chip: 'Time Blocked',
      prefix: 'TIME BLOCKED:',
      ...yesOrNo(options.ADVANCED_FILTER_TIME_BLOCKED_OPTION, 'TIME_BLOCK'),
    },
  },
  RECURRING: {
    value: form.answer,
    task: answers((task, { state }) => hasRecurringPlan(task, state)),
    record: ['isRecurring', 'IS_RECURRING'],
    control: {
      chip: 'Recurring',
      prefix: 'RECURRING:',
      ...yesOrNo(options.ADVANCED_FILTER_RECURRING_OPTION, 'RECURRING'),
    },
  },
  SCHEDULING_PLAN_TYPE: {
    value: form.wordOf(SchedulingPlanType),
    // The word is compared before any task is seen, so each task runs only the test that belongs
    // to it. The state from the context is kept in the returned predicate, which therefore judges
    // by the state it was made with.
    task: ({ string }, { state }) => {
      // Cascading asks the state about the task and doesn't require `hasPlan`, unlike the other
      // branch.
      if (string === SchedulingPlanType.CASCADING) return (task) => hasCascadePlan(task, state);
      // Catches a missing word as well as one that this table doesn't handle. Past this line the
      // word can only be SCHEDULABLE.
      if (string !== SchedulingPlanType.SCHEDULABLE) return undefined;
      // Both conditions must hold. `hasPlan` needs the task alone and comes first, so the state is
      // not consulted for a task that has no plan.
      return (task) => hasPlan(task) && isScheduledAbleNode(task, state);
    },
    record: ['cascadingPlanType', 'CASCADING_PLAN_TYPE'],
    control: {
      chip: 'Cascaded Plan',
      prefix: 'CASCADE:',
      ...oneOf(options.ADVANCED_FILTER_CASCADE_OPTION),
    },
  },
  DEPENDENT: {
    value: form.answer,
    task: answers((task) => getTaskDependencies(task).length > 0),
    record: ['isDependent', 'IS_DEPENDENT'],
    control: {
      chip: 'Dependent',
      prefix: 'DEPENDENT:',
      ...yesOrNo(options.ADVANCED_FILTER_DEPENDENT_OPTIONS, 'DEPENDENT'),
    },
  },
  LEAF: {
    value: form.answer,
    task: answers((task, { state }) => !isParent(task, state)),
    record: ['isLeaf', 'IS_LEAF'],
    control: {
      chip: 'Type',
      prefix: 'Type:',
      ...yesOrNo(options.ADVANCED_FILTER_LEAF_OPTION, 'SUB_TASKS'),
    },
  },
  FAVORITE: {
    value: form.answer,
    task: answers(({ favorite }) => Boolean(favorite)),
    record: ['isFavorite', 'IS_FAVORITE'],
    control: {
      chip: 'Favorites',
      prefix: 'FAVORITE:',
      ...yesOrNo(options.ADVANCED_FILTER_FAVORITE_OPTIONS, 'FAVORITE'),
    },
  },
  DURATION: {
    value: form.durationRange,
    task: hasDuration,
    record: ['duration', 'DURATION'],
    control: { chip: 'Duration', prefix: 'DURATION:', ...fromTo },
  },
  SCHEDULE_PLAN: {
    value: form.dateRange,
    task: null,
    record: ['planDateRange', 'PLAN_DATE_RANGE'],
    control: {
      chip: 'Plan',
      prefix: 'PLAN:',
      ...relativeOrAbsolute('Filter by relative plan', options.ADVANCED_FILTER_RELATIVE_DATE_OPTIONS),
    },
  },
  SCHEDULE_BLOCKS: {
    value: form.dateRange,
    task: null,
    record: ['blocksDateRange', 'BLOCKS_DATE_RANGE'],
    control: {
      chip: 'Schedule Blocks',
      prefix: 'SCHEDULED BLOCKS:',
      ...relativeOrAbsolute('Filter by relative schedule blocks', pastAndFutureRanges),
    },
  },
  SCHEDULE_DUE: {
    value: form.dateRange,
    task: liesInRange(getEndOfDueDay),
    record: ['dueDateDateRange', 'DUE_DATE_DATE_RANGE'],
    control: {
      chip: 'Due Date',
      prefix: 'DUE DATE:',
      ...relativeOrAbsolute('Filter by relative due date', pastAndFutureRanges),
    },
  },
  COMPLETED_IN: {
    value: form.dateRange,
    task: liesInRange(({ completedAt }) => completedAt),
    session: liesInRange(getSessionCompletedAt),
    asksForSessions: true,
    record: ['completedInRange', 'COMPLETED_IN_DATE_RANGE'],
    control: {
      chip: 'Completed in',
      prefix: 'COMPLETED IN:',
      ...relativeOrAbsolute('Filter by relative completed in', pastRanges),
    },
  },
  UPDATED_IN: {
    value: form.dateRange,
    task: liesInRange(({ updatedAt }) => updatedAt),
    record: ['updatedInDateRange', 'UPDATED_IN_DATE_RANGE'],
    control: {
      chip: 'Last Edit in',
      prefix: 'UPDATED IN:',
      ...relativeOrAbsolute('Filter by relative updated in', pastRanges),
    },
  },
  CREATED_IN: {
    value: form.dateRange,
    task: liesInRange((task) => getCreatedAt(task)?.getTime()),
    record: ['createdInDateRange', 'CREATED_IN_DATE_RANGE'],
    control: {
      chip: 'Created in',
      prefix: 'CREATED IN:',
      ...relativeOrAbsolute('Filter by relative created in', pastRanges),
    },
  },
  SECTION: {
    value: form.answer,
    task: answers(getTaskIsSection),
    record: ['isSection', 'IS_SECTION'],
    control: null,
  },
  CAPTURE_TYPE: {
    value: form.text,
    // The comparison is exact, including case, and isn't tied to a list of known words. Without
    // the check for an empty value, an undefined `string` would equal the undefined `captureType`
    // of a task that has none, and let that task pass.
    task: ({ string }) => (string ? ({ captureType }) => captureType === string : undefined),
    record: ['captureType', 'CAPTURE_TYPE'],
    control: null,
  },
  ON_HOLD: {
    value: form.answer,
    task: answers(isOnHoldTask),
    record: ['isOnHold', 'IS_ON_HOLD'],
    control: null,
  },
  PRIORITY: {
    value: form.count,
    task: hasPriority,
    session: hasPriority,
    record: ['priority', 'PRIORITY'],
    control: null,
  },
} as const satisfies Readonly<Record<string, CriterionKind>>;

/** What a criterion looks at. */
export type CriteriaType = keyof typeof criterionKinds;
/**
 * `Object.keys` is typed as plain strings. The cast holds because the table is a literal whose
 * keys are exactly the members of the type. The order is that of the entries above, so moving an
 * entry moves it here too.
 */
export const criteriaTypes = Object.keys(criterionKinds) as readonly CriteriaType[];
/**
 * Shares its name with the type, so one import serves for both, as in `CriteriaType.ZONE`.
 * `kindOf` checks a stored string against these names before it indexes the table, since a bare
 * index would also find inherited members such as `toString`.
 */
export const CriteriaType = namesOf(...criteriaTypes);

/** Other clients may store kinds that this one doesn't know. */
export const kindOf = (type: string): CriterionKind | undefined =>
  isValueOf(CriteriaType, type) ? criterionKinds[type] : undefined;
