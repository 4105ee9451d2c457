/*
 * Gathers the content of the suggestions screen and counts what waits for the user. Filtered plans
 * are placed first, each in the section of its status; then the live sessions of recurring tasks
 * are added, either to tight or to the recurring list. Both steps push into one shared result
 * object, and the second reads the tight rows that the first has left, so their order matters.
 * Sorting comes last, when all the rows are in place. Whether the suggestions are still fresh is
 * reported beside the rows and does not hold them back.
 */
import { getEpochOfDate, getNowEpoch, ONE_HOUR } from '@/core/dates';
import type { SessionException, User } from '@/core/documents';
import { Logger } from '@/core/logging/logger';
import { getUser } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { SchedulingStatus } from '@/core/vocabulary';
import { itemIsIncludedSuggestion } from '@/model/plans/liveSuggestions';
import { getRecurringPlan } from '@/queries/planReadings';
import { getFilteredPlans } from '@/queries/plans';
import { sortSuggestionByPlan } from '@/queries/sorting';
import { inTrashTask } from '@/queries/taskPredicates';
import { getFilteredTasks } from '@/queries/tasks';
import { comparatorForTreeOrder, getTreeOrderOfTask } from '@/queries/treeOrder';
import {
  getItemSection,
  getPlanRow,
  getSessionDataRowInSuggestion,
  type PlanSuggestionRow,
  type RecurringSuggestionRow,
  type SessionSuggestionRow,
} from './rows';

type DatedRow = PlanSuggestionRow | SessionSuggestionRow;

export interface SuggestionSections {
  missedPlans: DatedRow[];
  insufficient: DatedRow[];
  tight: DatedRow[];
  /** One row for each task, or in the linear list for each session. */
  recurring: (SessionSuggestionRow | RecurringSuggestionRow)[];
}

export interface SuggestionData {
  readonly result: SuggestionSections;
  readonly error: null;
  readonly suggestionValidity: boolean;
  readonly suggestionCounter: number;
  /** Only where the caller changes the user's choice. */
  readonly updatedRecurringLinearList?: boolean;
}

/**
 * New arrays on each call, because the rows are pushed into them and the recurring list is sorted
 * in place.
 */
export const prepareEmptyResultForSuggestion = (): SuggestionSections => ({
  missedPlans: [],
  insufficient: [],
  tight: [],
  recurring: [],
});

/** After that time the schedule may have changed so much that the suggestions mislead. */
const LIFE_TIME = 3 * ONE_HOUR;

export function checkSuggestionLifeTimeValidity(user: User | null | undefined): boolean {
  const lastScheduleTime = user?.schedulingInfo?.lastScheduleTime;
  // A missing or zero time counts as expired. The comparison is strict: after 2 hours 59 minutes
  // the suggestions are valid, after exactly 3 hours they are not.
  return Boolean(lastScheduleTime) && getNowEpoch() - (lastScheduleTime ?? 0) < LIFE_TIME;
}

/** The content of the suggestions screen, from the plans and tasks that its view has filtered. */
export function prepareSuggestionData(state: RootState, recurringLinearList?: boolean): SuggestionData {
  Logger.consoleLog('prepare suggestion data');
  const user = getUser(state);
  const stored = user?.suggestionPrefs?.recurringLinearList ?? false;
  // Leaving the argument out keeps the stored choice. Passing the value that is already stored is
  // no change either, so the caller has nothing to save.
  const isChanged = typeof recurringLinearList === 'boolean' && recurringLinearList !== stored;
  const isLinear = isChanged ? recurringLinearList : stored;
  const result = prepareEmptyResultForSuggestion();
  // Must run before the recurring tasks are added, which look at the tight rows to avoid a second
  // row for a task.
  const planCount = addPlans(result, state);
  const sessionCount = addRecurringTasks(result, state, isLinear);

  for (const section of ['missedPlans', 'insufficient', 'tight'] as const) {
    result[section] = sortSuggestionByPlan(result[section]);
  }
  // The linear list can hold several rows of one task and needs the sessions' dates to order them;
  // the grouped list has one row for each task, so the outline's order is enough.
  result.recurring.sort(
    isLinear ? sortRecurringInSuggestion : (a, b) => comparatorForTreeOrder(a.task, b.task),
  );
  return {
    result,
    error: null,
    suggestionValidity: checkSuggestionLifeTimeValidity(user),
    suggestionCounter: planCount + sessionCount,
    ...(isChanged && { updatedRecurringLinearList: recurringLinearList }),
  };
}

/** A task has at most one row in a section. */
function addPlans(sections: SuggestionSections, state: RootState): number {
  const tasks = new Map(getFilteredTasks(state).map((task) => [task.id, task]));
  const listed = new Set<string>();
  for (const plan of getFilteredPlans(state)) {
    const task = tasks.get(plan.taskId ?? '');
    const outcome = plan.schedulingOutcome;
    if (!task || inTrashTask(task) || !outcome || !itemIsIncludedSuggestion(plan)) continue;
    const section = getItemSection(outcome);
    // The section is part of the key, so one task can stand in insufficient and in tight, but only
    // once in each. The first plan in the filtered order takes the place.
    const key = `${section}@${task.id}`;
    // A plan without a section is left before its key is recorded; otherwise it would be counted
    // below without having a row.
    if (!section || listed.has(key)) continue;
    listed.add(key);
    sections[section].push(getPlanRow(task, plan, outcome));
  }
  return listed.size;
}

/** Any status takes a session out, also that of a deleted one. */
const isHotSession = ({ status, schedulingOutcome }: SessionException): boolean =>
  !status && schedulingOutcome?.hot === true && schedulingOutcome.dismiss !== true;

function addRecurringTasks(
  { tight, recurring }: SuggestionSections,
  state: RootState,
  isLinear: boolean,
): number {
  // Taken once, from the plan rows only. The tight rows pushed below belong to the task at hand
  // and need no entry here.
  const tightIds = new Set(tight.map(({ task }) => task.id));
  let count = 0;
  for (const task of getFilteredTasks(state)) {
    const hotSessions = task.recurrenceInfo?.exceptions?.filter(isHotSession) ?? [];
    // Holds false or the plan. The recurring plan is looked up only for tasks that have live
    // sessions and are not in the trash.
    const plan = hotSessions.length > 0 && !inTrashTask(task) && getRecurringPlan(task, state);
    if (!plan) continue;
    // Counts sessions, not rows: a grouped row with three live sessions adds 3.
    count += hotSessions.length;
    const toRow = (session: SessionException) =>
      getSessionDataRowInSuggestion(task, session, plan, session.schedulingOutcome ?? {});
    const [first, ...others] = hotSessions;
    // A task goes to tight only if its one live session is scheduled. With two scheduled sessions
    // it stays in the recurring list, where they can be seen together.
    if (first?.schedulingOutcome?.status === SchedulingStatus.SCHEDULED && others.length === 0) {
      if (!tightIds.has(task.id)) tight.push(toRow(first));
      continue;
    }
    const treeOrder = getTreeOrderOfTask(task);
    if (isLinear) recurring.push(...hotSessions.map((session) => ({ ...toRow(session), treeOrder })));
    else recurring.push({ task, isRecurring: true, hotSessions, treeOrder });
  }
  return count;
}

/**
 * The sessionProps are optional so that grouped rows, which have none, can be compared too.
 */
type RecurringRow = Pick<SessionSuggestionRow, 'task'> & Partial<Pick<SessionSuggestionRow, 'sessionProps'>>;

/** As the outline lists the tasks, and the sessions of one task by date and number. */
export function sortRecurringInSuggestion(a: RecurringRow, b: RecurringRow): number {
  const byTask = comparatorForTreeOrder(a.task, b.task);
  if (byTask !== 0) return byTask;
  const [idOfA, idOfB] = [a.sessionProps?.sessionId, b.sessionProps?.sessionId];
  const byStart = getEpochOfDate(idOfA?.start ?? null) - getEpochOfDate(idOfB?.start ?? null);
  // A difference of 0, or one that is not a number, falls through to the session numbers.
  if (byStart) return byStart;
  // Numbers decide only if both sessions have one; otherwise the two count as equal and the sort
  // leaves them in the order they came in.
  return idOfA?.number && idOfB?.number ? idOfA.number - idOfB.number : 0;
}
