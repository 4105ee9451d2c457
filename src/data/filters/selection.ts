import type { CalendarEvent, Criterion, Plan, Task } from '@/core/documents';
import { isRecurring } from '@/core/getters/plan';
import { getSessionKey, isSession } from '@/core/getters/session';
import type { RootState } from '@/core/store/state';
import { getAllEvents } from '@/queries/events';
import { indexOf } from '@/queries/index/sharedIndex';
import { getAllPlans } from '@/queries/plans';
import { hasDirectPlan } from '@/queries/taskPredicates';
import { find, getTaskList } from '@/queries/tasks';
import { findCriterion } from './criteria';
import { CriteriaType, kindOf } from './criterionKinds';
import { isWorkSession, type SessionItem } from './itemRules';
import { makeEventTest, makePlanTest, makeSessionPlanTest } from './selectionRules';

type Item = Task | SessionItem;

/** The block and the plan that brought an item into the list. It can be sorted by their times. */
export interface Reason {
  readonly event?: CalendarEvent;
  readonly plan?: Plan;
}

/** What the other criteria have to look at. */
export interface Selection {
  readonly tasks: readonly Task[];
  readonly sessions: readonly SessionItem[];
  readonly reasons: ReadonlyMap<Item, Reason>;
}

/**
 * Everything, unless the filter asks for blocks on the calendar or for planned work. Sessions are generated only
 * where the filter asks for them: they take longer than all the rest.
 */
export function select(
  state: RootState,
  generateSessions: () => readonly SessionItem[],
  criteria: readonly Criterion[],
  forBoard: boolean,
): Selection {
  const getSessions = () => generateSessions().filter(isWorkSession);
  const blocks = findCriterion(criteria, CriteriaType.SCHEDULE_BLOCKS);
  const plans = findCriterion(criteria, CriteriaType.SCHEDULE_PLAN);
  const byBlocks = blocks && selectByBlocks(state, getSessions(), makeEventTest(blocks, forBoard));
  if (plans) return selectByPlans(state, byBlocks?.sessions ?? getSessions(), plans, byBlocks?.reasons);
  if (byBlocks) return byBlocks;
  const hasSessions = criteria.some(({ type }) => kindOf(type)?.asksForSessions);
  return { tasks: getTaskList(state), sessions: hasSessions ? getSessions() : [], reasons: new Map() };
}

/** The tasks and sessions that the blocks are for, in the order of the blocks. */
function selectByBlocks(
  state: RootState,
  sessions: readonly SessionItem[],
  isSelected: (event: CalendarEvent) => boolean,
): Selection {
  const keyOf = (taskId: string | null | undefined, { sessionId }: Pick<CalendarEvent, 'sessionId'>) =>
    `${taskId} ${getSessionKey(sessionId)}`;
  const sessionsByKey = new Map(
    sessions.map((row) => [keyOf(row.task.id, row.sessionProps ?? {}), row] as const),
  );
  const reasons = new Map<Item, Reason>();
  const selected = { tasks: [] as Task[], sessions: [] as SessionItem[], reasons };
  for (const event of getAllEvents(state).filter(isSelected)) {
    if (isSession(event.sessionId)) {
      const session = sessionsByKey.get(keyOf(event.taskId, event));
      if (!session || reasons.has(session)) continue;
      reasons.set(session, { event });
      selected.sessions.push(session);
    } else {
      const task = find(event.taskId, state);
      if (!task || reasons.has(task)) continue;
      reasons.set(task, { event });
      selected.tasks.push(task);
    }
  }
  return selected;
}

/** The sessions in the time frame, and the tasks that follow a plan in it, in the order of the plans. */
function selectByPlans(
  state: RootState,
  sessions: readonly SessionItem[],
  criterion: Criterion,
  formerReasons: Selection['reasons'] | undefined,
): Selection {
  const { holdersOf, inheritorsOf } = indexOf(state);
  const reasons = new Map(formerReasons);
  const tasks = new Set<Task>();
  const add = (task: Task, plan: Plan) => {
    if (tasks.has(task) || (formerReasons && !formerReasons.has(task))) return;
    tasks.add(task);
    reasons.set(task, { ...formerReasons?.get(task), plan });
  };
  for (const plan of getSelectedPlans(state, criterion)) {
    for (const task of holdersOf(plan.id)) add(task, plan);
    // A task with a plan of its own doesn't follow the one it would take over.
    for (const task of inheritorsOf(plan.id)) if (!hasDirectPlan(task)) add(task, plan);
  }
  return { tasks: [...tasks], sessions: sessions.filter(makeSessionPlanTest(criterion)), reasons };
}

/** The first plan of each task that meets the criterion. Recurring ones count through their sessions. */
function getSelectedPlans(state: RootState, criterion: Criterion): readonly Plan[] {
  const isSelected = makePlanTest(criterion);
  const taskIds = new Set<string | undefined>();
  return getAllPlans(state).filter((plan) => {
    if (taskIds.has(plan.taskId) || isRecurring(plan) || !isSelected(plan)) return false;
    taskIds.add(plan.taskId);
    return true;
  });
}
