/*
 * Turns a recurring task and its plan into rows, one for each session. The session ids come from
 * the generator or, for a periodical plan, from the stored exceptions and the one open session; a
 * shared row builder then adds label, status, time frame and stored data to each id. Lists that
 * carry the task are kept per task object and handed out again, which is right only while tasks
 * and plans are replaced rather than changed in place.
 */
import { convertToValidDateFormat, type DateInput, getStartOfToday, getUserDateFormats } from '@/core/dates';
import type { Plan, SessionException, SessionId, Task, User } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { isRecurring } from '@/core/getters/plan';
import { getSessionKey, isSameSession, isSession } from '@/core/getters/session';
import { getTaskRecurrenceExceptions } from '@/core/getters/task';
import type { RemainingTime } from '@/core/store/viewModels';
import { isOnHoldTask } from '@/queries/taskPredicates';
import { getSessionProps, getSessionRemainingTime } from './exceptions';
import { generateSessionIdsInTimeFrame } from './generate';
import { convertSessionIdToClearTextOfDate } from './labels';
import { getCurrentSessionOfPeriodicPattern, sortExceptionWithStart } from './periodic';
import { getShapeAndStatusAccordingLastSessionInScheduling, type SessionRowStatus } from './status';
import { getStartAndEndDateAndEpochOfSession, type SessionTimeFrame } from './timeFrame';

/** One session of a recurring task, ready for a row. */
export interface SessionListItem extends SessionRowStatus, SessionTimeFrame {
  readonly text: string;
  /** What is stored for the session, or just its id. */
  readonly sessionProps: SessionException;
  /** The session that is open now, or else the next one. */
  readonly isCurrent?: true;
  /** In lists of many tasks. */
  readonly task?: Task;
  /** In the list of a single task. */
  readonly duration?: RemainingTime;
  /**
   * Handed through from the caller as it is.
   */
  readonly isLeaf?: boolean;
}

/**
 * The task's sessions as its plan generates them, together with what is stored for them. Lists of many tasks
 * carry the task in each row and look further ahead and back.
 */
export function generateSessionIdsAndMergeWithRecurrenceInfo(
  task: Task | null | undefined,
  plan: Plan | null | undefined,
  user: User | null | undefined,
  from?: DateInput,
  to?: DateInput,
  withTask = false,
  isLeaf = false,
  onlyFuture = false,
): readonly SessionListItem[] {
  if (!task || !plan || !isRecurring(plan) || isOnHoldTask(task)) return noItems;
  const isPeriodic = Boolean(plan.recurrencePattern?.periodical);
  // Runs before the kept list is looked up, because the ids are part of that comparison. A
  // periodical plan ignores the time frame and uses the one shared empty list, which compares as
  // equal each time.
  const sessions = isPeriodic
    ? noItems
    : generateSessionIdsInTimeFrame(plan, user?.calendarSettings, from, to, withTask);
  const createRow: RowBuilder = (sessionId) => {
    const { exception } = getSessionProps(task, sessionId);
    return {
      text: convertSessionIdToClearTextOfDate(sessionId, plan.recurrencePattern),
      sessionProps: exception ?? { sessionId },
      ...getShapeAndStatusAccordingLastSessionInScheduling(task, plan, sessionId),
      ...getStartAndEndDateAndEpochOfSession(sessionId, exception, plan),
      ...(withTask ? { task } : { duration: getSessionRemainingTime(task, sessionId, user), isLeaf }),
    };
  };
  // Deferred, so that no row is built when a kept list still holds.
  const build = () =>
    isPeriodic
      ? listPeriodicSessions(task, plan, createRow)
      : listGeneratedSessions(task, sessions, createRow, onlyFuture);
  // Lists of a single task are built on every call: their durations depend on the user, whom the
  // comparison of kept lists leaves out.
  return withTask ? keepList(task, plan, sessions, onlyFuture, build) : build();
}

type RowBuilder = (sessionId: SessionId) => SessionListItem;

/** The sessions that something is stored for, and the open one. */
function listPeriodicSessions(task: Task, plan: Plan, createRow: RowBuilder): SessionListItem[] {
  const open = getCurrentSessionOfPeriodicPattern(plan, task.recurrenceInfo);
  const { exceptions, exception: storedOpen } = getSessionProps(task, open);
  // Copied first, because sorting works in place and would reorder the task's own exceptions.
  const stored = getSessionIds([...exceptions].sort(sortExceptionWithStart));
  // An open session with something stored is already among the rows and is only marked. Otherwise
  // it goes to the end, even if it starts earlier than the stored ones.
  return [...stored, ...(open && !storedOpen ? [open] : [])].map((sessionId) => ({
    ...createRow(sessionId),
    ...(open && isSameSession(sessionId, open) && { isCurrent: true }),
  }));
}

function listGeneratedSessions(
  task: Task,
  sessions: readonly SessionId[],
  createRow: RowBuilder,
  onlyFuture: boolean,
): SessionListItem[] {
  const today = getStartOfToday();
  const todayText = convertToValidDateFormat(today);
  // Dates written year first sort as text in the order of time.
  const isAhead = ({ sessionProps }: SessionListItem) => (sessionProps.sessionId?.start ?? '') >= todayText;
  const rows = sessions.map(createRow);
  // The first match wins, so an older session that is still open goes before today's. Without a
  // match the index is -1 and no row is marked.
  const current = rows.findIndex(
    (row) => (row.planStart <= today.valueOf() && row.planEnd >= today.valueOf()) || isAhead(row),
  );
  // Has to come before filtering and sorting, since the index counts in the unsorted rows.
  const marked = rows.map((row, index) => (index === current ? { ...row, isCurrent: true as const } : row));
  if (onlyFuture) return marked.filter(isAhead);
  // A generated session already carries what is stored for it and would otherwise be listed twice
  // if it is hot.
  const listed = new Set(sessions.map(getSessionKey));
  const suggested = getTaskRecurrenceExceptions(task).filter(
    ({ sessionId, schedulingOutcome }) => schedulingOutcome?.hot && !listed.has(getSessionKey(sessionId)),
  );
  // Sorted by the first day in effect, so a deferred session stands at its new date.
  return [...marked, ...getSessionIds(suggested).map(createRow)].sort((a, b) => a.planStart - b.planStart);
}

const getSessionIds = (exceptions: readonly SessionException[]): SessionId[] =>
  exceptions.flatMap(({ sessionId }) => (isSession(sessionId) ? sessionId : []));

/**
 * Only the latest list of a task. Asking in turn with and without `onlyFuture` builds the rows
 * anew each time.
 */
interface KnownList {
  readonly plan: Plan;
  readonly sessions: readonly SessionId[];
  readonly circumstances: string;
  readonly rows: readonly SessionListItem[];
}

/**
 * Weak keys let a list go together with its task object once that has been replaced.
 */
const knownLists = new WeakMap<Task, KnownList>();

/** Saved filters go through every recurring task after each change, which concerns one or two of them. */
function keepList(
  task: Task,
  plan: Plan,
  sessions: readonly SessionId[],
  onlyFuture: boolean,
  build: () => readonly SessionListItem[],
): readonly SessionListItem[] {
  const today = getStartOfToday();
  // The day decides what is missed or current, the zone shifts the epoch values, and the date
  // format is there for the labels.
  const circumstances = [
    today.valueOf(),
    today.zone.name,
    getUserDateFormats().shortDateFormat,
    onlyFuture,
  ].join();
  const known = knownLists.get(task);
  // Without a known list the first comparison fails, as `plan` is never undefined here.
  if (known?.plan === plan && known.sessions === sessions && known.circumstances === circumstances) {
    return known.rows;
  }
  const rows = build();
  knownLists.set(task, { plan, sessions, circumstances, rows });
  return rows;
}
