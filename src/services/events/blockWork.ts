import type { CalendarEvent, SessionException, SessionId, Task } from '@/core/documents';
import { isSameSession, isSession } from '@/core/getters/session';
import type { RootState } from '@/core/store/state';
import { SessionStatus } from '@/core/vocabulary';
import { type ChangeSet, type Changes, createUpdateObject, type ServiceTexts } from '@/model/changes/changes';
import { Collector } from '@/model/changes/collector';
import { getCompletion } from '@/model/events/actions';
import { getDoneSince, isClosedSince } from '@/model/plans/blocks';
import { getDuration } from '@/model/plans/durations';
import { getSessionProps } from '@/model/recurrence/exceptions';
import { replaceException } from '@/model/recurrence/replaceException';
import { markComplete, takeBackCompletion } from '@/model/tasks/completion';
import type { PlansToRestore } from '@/model/tasks/taskChanges';
import type { Documents } from '@/platform/documents/types';
import { getEventDuration } from '@/queries/eventDisplay/duration';
import { isDynamic } from '@/queries/eventDisplay/kinds';
import { indexOf } from '@/queries/index/sharedIndex';
import { withChanges } from '@/queries/index/workingState';
import { hasMultiPlan } from '@/queries/settings';
import { isCompleteTask } from '@/queries/taskPredicates';
import { find } from '@/queries/tasks';
import { partialComplete } from '@/services/partialCompletion/partialWork';
import { applyActionOnSelectedSessions } from '@/services/sessions/sessions';

type Blocks = readonly CalendarEvent[];

export const setCompleted = (
  blocks: Blocks,
  completed: boolean,
  getOthers?: (block: CalendarEvent) => Partial<CalendarEvent>,
): Changes<CalendarEvent> =>
  Object.fromEntries(
    blocks.map((block) => {
      const changes = { ...getCompletion(completed), ...getOthers?.(block) };
      return [block.id, createUpdateObject<CalendarEvent>(block, changes, 'UPDATE')];
    }),
  );

const addUp = (minutes: readonly number[]): number => minutes.reduce((sum, each) => sum + each, 0);

/** The blocks belong to the same plan or session. Those that cover what is left of it complete the whole. */
export function completeWork(
  state: RootState,
  documents: Documents,
  task: Task,
  blocks: Blocks,
): ChangeSet & ServiceTexts {
  const [first] = blocks;
  if (!first) return {};
  const { planId, sessionId } = first;
  // A task with several plans is done when all of them are.
  const { remainingTime } = getDuration(state, task.id, hasMultiPlan(task) ? null : planId, sessionId);
  const isPart = isDynamic(first) && addUp(blocks.map(getEventDuration)) < (remainingTime ?? 0);
  if (isPart) return countWork(state, task, blocks);
  const whole = isSession(sessionId)
    ? changeSession(state, task, first, { status: 'COMPLETED', action: 'COMPLETE' })
    : markComplete(state, documents, [task]);
  return { ...whole, events: { ...setCompleted(blocks, true), ...whole.events } };
}

const changeSession = (
  state: RootState,
  { id }: Task,
  { planId, sessionId }: CalendarEvent,
  change: Pick<Parameters<typeof applyActionOnSelectedSessions>[2], 'status' | 'action'>,
): ChangeSet & ServiceTexts =>
  applyActionOnSelectedSessions(state, id, { ...change, planId, sessionIds: sessionId ? [sessionId] : [] });

const getDoneTime = (state: RootState, { id }: Task, sessionId: SessionId | undefined): number =>
  getDuration(state, id, null, sessionId).completedTime ?? 0;

/** Each block remembers how many minutes it took from those that were left. */
function countWork(state: RootState, task: Task, blocks: Blocks, completedAt?: number): ChangeSet {
  const { planId, sessionId } = blocks[0] ?? {};
  const minutes = addUp(blocks.map(getEventDuration));
  const worked = partialComplete(state, task, { planId, sessionId, minutes, isCompleting: true });
  let uncounted =
    getDoneTime(withChanges(state, worked), task, sessionId) - getDoneTime(state, task, sessionId);
  const events = setCompleted(blocks, true, (block) => {
    const doneMinutes = Math.min(getEventDuration(block), uncounted);
    uncounted -= doneMinutes;
    return { doneMinutes, ...(completedAt && { completedAt }) };
  });
  return { ...worked, events };
}

/**
 * Work with an open block is open. A block that was completed together with the whole opens the whole as it was. One
 * that was done before leaves the other blocks done.
 */
export function reopenWork(
  state: RootState,
  documents: Documents,
  task: Task,
  blocks: Blocks,
  restoredPlans: PlansToRestore,
): ChangeSet & ServiceTexts {
  const [first] = blocks;
  const since = first && getDoneSince(task, first);
  if (!first || since === undefined) return giveBack(state, task, blocks);
  const isTaskDone = isCompleteTask(task);

  const collector = new Collector(state);
  const opened = isTaskDone
    ? takeBackCompletion(state, documents, [task], restoredPlans)
    : changeSession(state, task, first, { status: 'REMOVE_FROM_EXCEPTION', action: 'UNDO_COMPLETE' });
  if (opened.error) return opened;
  collector.add(opened);
  const wasDoneBefore = isDynamic(first) && !blocks.some((block) => isClosedSince(block, since));
  const others = wasDoneBefore ? getOthersClosedSince(state, task, first, since) : [];
  const isStillDone = ({ id }: CalendarEvent) => indexOf(collector.state).events.get(id)?.completed;
  collector.add(
    giveBack(collector.state, find(task.id, collector.state) ?? task, blocks.filter(isStillDone)),
  );
  for (const { id } of others) {
    const working = collector.state;
    const block = indexOf(working).events.get(id);
    if (block) collector.add(countWork(working, find(task.id, working) ?? task, [block], since - 1));
  }
  return collector.changes;
}

const getOthersClosedSince = (state: RootState, task: Task, { sessionId }: CalendarEvent, since: number) =>
  indexOf(state)
    .eventsOf(task.id)
    .filter(
      (event) => isDynamic(event) && isClosedSince(event, since) && isSameSession(event.sessionId, sessionId),
    );

function giveBack(state: RootState, task: Task, blocks: Blocks): ChangeSet {
  const done = blocks.filter(({ completed }) => completed);
  const [first] = done;
  if (!first) return {};
  const { planId, sessionId } = first;
  const minutes = addUp(done.map((block) => block.doneMinutes ?? getEventDuration(block)));
  const { exception } = getSessionProps(task, sessionId);
  return {
    ...(exception?.status === SessionStatus.DELETED
      ? reopenDeletedSession(task, exception, minutes)
      : partialComplete(state, task, { planId, sessionId, minutes, isCompleting: false })),
    events: setCompleted(done, false, ({ doneMinutes }) => (doneMinutes ? { doneMinutes: null } : {})),
  };
}

/** Earlier versions deleted sessions of which a part was done. Only that part can be taken back. */
function reopenDeletedSession(task: Task, exception: SessionException, minutes: number): ChangeSet {
  const completedTime = Math.max(0, (exception.duration?.completedTime ?? 0) - minutes);
  const duration = { remainingTime: minutes, completedTime };
  return replaceException(task, { ...exception, status: null, duration });
}
