import { getEndOfDayEpoch, getNowEpoch } from '@/core/dates';
import type { Criterion, CriterionValue, SessionException, Task } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { getCreatedAt, getStatus, getTaskDependencies, getTaskIsSection } from '@/core/getters/task';
import type { ListRow, RootState } from '@/core/store/state';
import { NodeTimeMapOperation, SessionStatus } from '@/core/vocabulary';
import { isActiveSession } from '@/model/recurrence/exceptions';
import { hasRecurringPlan } from '@/queries/planReadings';
import { getPriorityLevelOfItem } from '@/queries/priorities/items';
import {
  getBudgetZone,
  getDueDate,
  getRemainingOfTask,
  getTimeBlocked,
  getTimeMaps,
  hasDirectPlan,
  hasPlan,
  inTrashTask,
  isOnHoldTask,
} from '@/queries/taskPredicates';
import { makeInstantTest } from './dateRanges';
import { type CriteriaType, PlanStatus, SchedulingPlanType } from './vocabulary';

/** From a task's id to its children. A task without children has no entry. */
export type ParentChildMap = Readonly<Record<string, readonly Task[]>>;

/** A session of a recurring task. */
export interface SessionRow extends ListRow {
  readonly task: Task;
  readonly sessionProps?: SessionException | null;
}

/** What the tests of one run read beside the item. */
export interface RunContext {
  readonly state: RootState;
  readonly parentChildMap: ParentChildMap;
  /** Minutes. */
  readonly defaultDuration?: number;
  readonly defaultTimeBlocked?: boolean;
  readonly defaultTimeMapId?: string | null;
}

export type Test<Item> = (item: Item) => boolean;

/** Works out once for a run what a criterion needs. No test for a value that says nothing: everything passes. */
type MakeTest<Item> = (value: CriterionValue, context: RunContext) => Test<Item> | undefined;

const hasChildren = (task: Task, parentChildMap: ParentChildMap) => Boolean(parentChildMap[task.id]);

export const hasCascadePlan = (task: Task, parentChildMap: ParentChildMap): boolean =>
  hasDirectPlan(task) && !task.zentConfig?.noInheritance && hasChildren(task, parentChildMap);

/** Whether the scheduler places the task itself rather than its children. */
export const isScheduledAbleNode = (task: Task, parentChildMap: ParentChildMap): boolean =>
  Boolean(task.zentConfig?.noInheritance) || !hasChildren(task, parentChildMap);

const answers =
  (read: (task: Task, context: RunContext) => boolean | undefined): MakeTest<Task> =>
  ({ boolean: wanted }, context) =>
    typeof wanted === 'boolean' ? (task) => read(task, context) === wanted : undefined;

type ReadIds = (task: Task, context: RunContext) => readonly string[];

const hasAnyId =
  (read: ReadIds): MakeTest<Task> =>
  ({ list }, context) => {
    if (!list?.length) return undefined;
    const wanted = new Set(list);
    return (task) => read(task, context).some((id) => wanted.has(id));
  };

const hasIds =
  (read: ReadIds): MakeTest<Task> =>
  (value, context) => {
    const { list, string } = value;
    if (!list?.length || string !== NodeTimeMapOperation.AND) return hasAnyId(read)(value, context);
    return (task) => {
      const ids = read(task, context);
      return list.every((id) => ids.includes(id));
    };
  };

const liesInRange =
  <Item>(read: (item: Item) => number | null | undefined): MakeTest<Item> =>
  (value) => {
    const isInRange = makeInstantTest(value);
    return (item) => isInRange(read(item));
  };

const getEndOfDueDay = (task: Task): number | undefined => {
  const dueDate = getDueDate(task);
  return dueDate ? getEndOfDayEpoch(dueDate) : undefined;
};

function getTimeMapsOrDefault(task: Task, { defaultTimeMapId }: RunContext): readonly string[] {
  const ids = getTimeMaps(task);
  return ids.length > 0 || !defaultTimeMapId ? ids : [defaultTimeMapId];
}

const hasDuration: MakeTest<Task> = ({ lowerBound, upperBound }, { parentChildMap, defaultDuration }) => {
  if (typeof lowerBound !== 'number' && typeof upperBound !== 'number') return undefined;
  const [least, most] = [lowerBound || 0, upperBound || Number.POSITIVE_INFINITY];
  return (task) => {
    if (!isScheduledAbleNode(task, parentChildMap)) return false;
    const duration = getRemainingOfTask(task) || defaultDuration;
    return Boolean(duration && duration >= least && duration <= most);
  };
};

export function makeKeywordTest({ string }: CriterionValue): Test<Pick<Task, 'name'>> | undefined {
  const wanted = string?.toLowerCase();
  return wanted ? ({ name }) => (name ?? '').toLowerCase().includes(wanted) : undefined;
}

const isOverdue = (task: Task, now: number): boolean => (getEndOfDueDay(task) ?? now) < now;

const hasStatus: MakeTest<Task> = ({ string: status }) => {
  const now = getNowEpoch();
  switch (status) {
    case undefined:
    case '':
      return undefined;
    case PlanStatus.NOT_PLANNED:
      return (task) => !hasPlan(task);
    case PlanStatus.PLANNED:
      return hasPlan;
    case PlanStatus.OVERDUE:
      return (task) => isOverdue(task, now);
    default:
      return (task) => hasPlan(task) && getStatus(task) === status;
  }
};

const hasSessionStatus: MakeTest<SessionRow> = ({ string: status }) => {
  if (!status) return undefined;
  const now = getNowEpoch();
  return (row) =>
    status !== PlanStatus.NOT_PLANNED &&
    ((status === PlanStatus.PLANNED && hasPlan(row.task)) ||
      (status === PlanStatus.OVERDUE && isOverdue(row.task, now)) ||
      (isActiveSession(row) && row.status === status));
};

const isCompleted = ({ sessionProps }: SessionRow) => sessionProps?.status === SessionStatus.COMPLETED;

/** When the session was completed, in epoch milliseconds. */
export function getSessionCompletedAt(row: SessionRow): number | undefined {
  const changedAt = isCompleted(row) ? row.sessionProps?.statusChangedAt : undefined;
  return typeof changedAt === 'number' ? changedAt : undefined;
}

const hasPriority: MakeTest<Task | SessionRow> = ({ number: level }) =>
  level ? (item) => getPriorityLevelOfItem(item) === level : undefined;

interface CriterionTests {
  readonly task: MakeTest<Task>;
  /** Without one, a session passes when its task does. */
  readonly session?: MakeTest<SessionRow>;
}

/** Blocks and plans are not here: they select the items that the others test. */
type TestedType = Exclude<CriteriaType, 'SCHEDULE_BLOCKS' | 'SCHEDULE_PLAN'>;

const criterionTests: Readonly<Record<TestedType, CriterionTests>> = {
  KEYWORDS: { task: makeKeywordTest },
  PARENT: {
    task: ({ string: id, boolean: directOnly }) => {
      if (!id) return undefined;
      return directOnly ? ({ parent }) => parent === id : ({ ancestors }) => Boolean(ancestors?.includes(id));
    },
  },
  TAG: { task: hasIds(({ tagIds }) => tagIds ?? noItems) },
  TIME_MAP: { task: hasIds(getTimeMapsOrDefault) },
  ZONE: {
    task: hasAnyId((task) => {
      const zoneId = getBudgetZone(task);
      return zoneId ? [zoneId] : noItems;
    }),
  },
  STATUS: { task: hasStatus, session: hasSessionStatus },
  FAVORITE: { task: answers(({ favorite }) => Boolean(favorite)) },
  COMPLETED: {
    task: answers(({ completed }) => Boolean(completed)),
    session: ({ boolean: wanted }) =>
      typeof wanted === 'boolean' ? (row) => isCompleted(row) === wanted : undefined,
  },
  TIME_BLOCKED: {
    task: answers((task, { defaultTimeBlocked }) => getTimeBlocked(task) ?? defaultTimeBlocked),
  },
  RECURRING: { task: answers((task, { state }) => hasRecurringPlan(task, state)) },
  DEPENDENT: { task: answers((task) => getTaskDependencies(task).length > 0) },
  DURATION: { task: hasDuration },
  SCHEDULE_DUE: { task: liesInRange(getEndOfDueDay) },
  COMPLETED_IN: {
    task: liesInRange(({ completedAt }) => completedAt),
    session: liesInRange(getSessionCompletedAt),
  },
  UPDATED_IN: { task: liesInRange(({ updatedAt }) => updatedAt) },
  SCHEDULING_PLAN_TYPE: {
    task: ({ string }, { parentChildMap }) => {
      if (string === SchedulingPlanType.CASCADING) return (task) => hasCascadePlan(task, parentChildMap);
      if (string !== SchedulingPlanType.SCHEDULABLE) return undefined;
      return (task) => hasPlan(task) && isScheduledAbleNode(task, parentChildMap);
    },
  },
  CREATED_IN: { task: liesInRange((task) => getCreatedAt(task)?.getTime()) },
  LEAF: { task: answers((task, { parentChildMap }) => !hasChildren(task, parentChildMap)) },
  SECTION: { task: answers(getTaskIsSection) },
  CAPTURE_TYPE: {
    task: ({ string }) => (string ? ({ captureType }) => captureType === string : undefined),
  },
  ON_HOLD: { task: answers(isOnHoldTask) },
  PRIORITY: { task: hasPriority, session: hasPriority },
};

const isTested = (type: string): type is TestedType => Object.hasOwn(criterionTests, type);

/** The inbox and the root are no work, and what is in the trash is gone. */
const canBeListed = (task: Task): boolean => !task.isInbox && !task.isRoot && !inTrashTask(task);

const all =
  <Item>(tests: readonly Test<Item>[]): Test<Item> =>
  (item) =>
    tests.every((test) => test(item));

/** Kinds of criteria that this client doesn't know make no difference. */
const makeTests = <Item>(
  criteria: readonly Criterion[],
  choose: (tests: CriterionTests) => MakeTest<Item> | undefined,
  context: RunContext,
): Test<Item>[] =>
  criteria.flatMap(({ type, value }) => {
    const makeTest = isTested(type) ? choose(criterionTests[type]) : undefined;
    return makeTest?.(value, context) ?? [];
  });

/** Whether a task meets the criteria. */
export const makeTaskTest = (criteria: readonly Criterion[], context: RunContext): Test<Task> =>
  all([...makeTests(criteria, ({ task }) => task, context), canBeListed]);

/** The same for a session: some criteria look at the session itself, the others at its task. */
export function makeSessionTest(criteria: readonly Criterion[], context: RunContext): Test<SessionRow> {
  const passesItself = all(makeTests(criteria, ({ session }) => session, context));
  const passesAsTask = all([
    ...makeTests(criteria, ({ session, task }) => (session ? undefined : task), context),
    canBeListed,
  ]);
  return (row) => passesItself(row) && passesAsTask(row.task);
}
