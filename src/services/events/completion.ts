import type { CalendarEvent } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { getSessionKey, isSession } from '@/core/getters/session';
import type { RootState } from '@/core/store/state';
import type { ChangeSet, ServiceTexts } from '@/model/changes/changes';
import { Collector } from '@/model/changes/collector';
import { getBundleMembers } from '@/model/events/bundles';
import { loadPlansToRestore } from '@/model/tasks/completion';
import type { PlansToRestore } from '@/model/tasks/taskChanges';
import type { Documents } from '@/platform/documents/types';
import { isBlocked, isBundle } from '@/queries/eventDisplay/kinds';
import { getAllEvents } from '@/queries/events';
import { indexOf } from '@/queries/index/sharedIndex';
import { find } from '@/queries/tasks';
import { completeWork, reopenWork, setCompleted } from './blockWork';

type Result = ChangeSet & ServiceTexts;

interface Completion {
  /** False takes a completion back. */
  readonly completed: boolean;
  readonly restoredPlans?: PlansToRestore;
}

/** The plans that come back when the event's completion is taken back. */
export function loadPlansOfEvent(
  state: RootState,
  documents: Documents,
  event: CalendarEvent,
): Promise<PlansToRestore> {
  const ids = new Set([event, ...getMembers(state, event)].map(({ taskId }) => taskId));
  const tasks = Array.from(ids, (id) => find(id, state));
  return loadPlansToRestore(state, documents, tasks);
}

const getMembers = (state: RootState, event: CalendarEvent): readonly CalendarEvent[] =>
  isBundle(event) ? getBundleMembers(getAllEvents(state), event.bundleId) : noItems;

/**
 * Completes an event or takes that back, and does the same to the work behind it: the task or session as a whole
 * where the event covers what is left of it, else as many minutes as the event has.
 */
export function applyCompletionOnEvent(
  state: RootState,
  documents: Documents,
  event: CalendarEvent,
  completion: Completion,
): Result {
  if (!isBundle(event)) return applyOnBlocks(state, documents, [event], completion);
  const collector = new Collector(state, { events: setCompleted([event], completion.completed) });
  for (const blocks of groupByWork(getMembers(state, event))) {
    const { error, ...changes } = applyOnBlocks(collector.state, documents, blocks, completion);
    if (error) return { error };
    collector.add(changes);
  }
  return collector.changes;
}

/** The blocks of one plan, or of one session, are the same work. */
function groupByWork(blocks: readonly CalendarEvent[]): Iterable<readonly CalendarEvent[]> {
  const groups = new Map<string, CalendarEvent[]>();
  for (const block of blocks) {
    const { taskId, planId, sessionId } = block;
    const key = `${taskId} ${isSession(sessionId) ? getSessionKey(sessionId) : planId}`;
    groups.set(key, [...(groups.get(key) ?? []), block]);
  }
  return groups.values();
}

function applyOnBlocks(
  state: RootState,
  documents: Documents,
  given: readonly CalendarEvent[],
  { completed, restoredPlans = new Map() }: Completion,
): Result {
  // What happened to the work as a whole has seen to all of its blocks.
  const blocks = given.map((block) => indexOf(state).events.get(block.id) ?? block);
  const changing = blocks.filter((block) => Boolean(block.completed) !== completed);
  const task = find(blocks[0]?.taskId, state);
  if (!task || blocks.some(isBlocked)) return { events: setCompleted(changing, completed) };
  return completed
    ? completeWork(state, documents, task, changing)
    : reopenWork(state, documents, task, blocks, restoredPlans);
}
