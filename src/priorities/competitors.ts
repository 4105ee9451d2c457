/*
 * Turns the competitors named in a scheduling outcome into two lists: events with their durations,
 * and tasks or sessions sorted by priority. Competitors are split by type first; tasks and
 * sessions without a number of their own are then gathered under the item that decides for them.
 * The target joins that second list before the sort, so it lands at its own rank. Competitors
 * whose task or event can't be found are dropped. The comparator at the end orders raw competitors
 * and takes no part in this path.
 */
import type { CalendarEvent, SchedulingOutcome, SessionId, Task } from '@/core/documents';
import { isSession } from '@/core/getters/session';
import type { BoardCard, RootState, SessionCard } from '@/core/store/state';
import { isObject } from '@/core/utils';
import { namesOf } from '@/core/vocabulary';
import { getBundleMembers } from '@/model/events/bundles';
import { getSessionCard, getTaskOfCard, toTaskGroup, toTaskItem } from '@/priorities/board/cards';
import { getEventDuration } from '@/queries/eventDisplay/duration';
import { isBundle, isDynamic } from '@/queries/eventDisplay/kinds';
import { findEvent, getAllEvents } from '@/queries/events';
import { sortWithPriority } from '@/queries/priorities/items';
import { hasDirectPlan, hasDirectPriority } from '@/queries/taskPredicates';
import { createBreadCrumbs, find } from '@/queries/tasks';

export const CompetitorType = namesOf('PLAN', 'EVENT', 'SESSION', 'TASK');
export type CompetitorType = keyof typeof CompetitorType;

/** What the scheduler names as taking the time that an item needs. */
export interface Competitor {
  readonly type?: string;
  readonly eventId?: string;
  readonly taskId?: string;
  readonly sessionId?: SessionId;
  readonly triageOrder?: { readonly end?: number | string | null } | null;
  readonly treeOrder?: number | string;
}

export interface EventItem {
  readonly event: CalendarEvent;
  /** Minutes. */
  readonly duration: number;
  readonly type: typeof CompetitorType.EVENT;
}

/** A task, a session, or a group of either. The target is the item that they compete with. */
export type CompetingItem = BoardCard & { readonly type?: string | null; readonly isTarget?: true };

export interface PrioritizeList {
  readonly events: readonly EventItem[];
  /** In the order of their priorities. */
  readonly nonEvents: readonly CompetingItem[];
}

/**
 * Tests only that the entry is an object; the fields stay optional, so later steps must cope with
 * absent ids.
 */
const isCompetitor = (value: unknown): value is Competitor => isObject(value);

export function getCompetitorsForPrioritize(
  state: RootState,
  taskId: string | null | undefined,
  sessionId: SessionId | null | undefined,
  outcome: SchedulingOutcome | null | undefined,
): PrioritizeList {
  const competitors = outcome?.competitors?.filter(isCompetitor) ?? [];
  const isEvent = ({ type }: Competitor) => type === CompetitorType.EVENT;
  const nonEvents = groupCompetitors(
    state,
    competitors.filter((competitor) => !isEvent(competitor)),
  );
  const task = find(taskId, state);
  // A target with nothing but events against it is left out. `groupCompetitors` returns a fresh
  // array, so the push and the later in-place sort touch no stored data.
  if (task && nonEvents.length > 0) nonEvents.push(getTarget(task, sessionId, outcome));
  return {
    events: competitors.filter(isEvent).flatMap((competitor) => processCompetitorEvents(state, competitor)),
    nonEvents: nonEvents.sort(sortWithPriority),
  };
}

/** An item with a number of its own stands alone. The others join the first item of whoever decides for them. */
function groupCompetitors(state: RootState, competitors: readonly Competitor[]): CompetingItem[] {
  const items: CompetingItem[] = [];
  const taskGroups = new Map<string, Task[] | undefined>();
  const sessionGroups = new Map<string, SessionCard[] | undefined>();
  // Registers the item under its task's id only if that id is new, so a group already open keeps
  // receiving members when its own task turns up later as a separate item.
  const add = <Member>(
    groups: Map<string, Member[] | undefined>,
    item: CompetingItem,
    members?: Member[],
  ) => {
    const { id } = getTaskOfCard(item);
    if (!groups.has(id)) groups.set(id, members);
    items.push(item);
  };
  for (const { type, taskId, sessionId } of competitors) {
    const task = find(taskId, state);
    if (!task) continue;
    if (type === CompetitorType.SESSION) {
      const item = { ...getSessionCard(task, sessionId), type };
      // This array is both the group's `subSessions` and the value in the map. A later
      // `group.push` therefore also extends the item already placed in `items`, and replacing the
      // array with a copy would lose those members.
      const subSessions = [item];
      const group = sessionGroups.get(task.id);
      if (item.sessionProps.priority) add(sessionGroups, item);
      else if (group) group.push(item);
      else
        add(sessionGroups, { task, type: CompetitorType.TASK, hasSubItems: true, subSessions }, subSessions);
    } else {
      const item = toTaskItem(task);
      const subTasks = [item];
      // A task with its own number needs no carrier. For others the carrier is looked up: with a
      // numbered `parent`, both its child `one` and its grandchild `two` end up in one group under
      // `parent`.
      const carrier = hasDirectPriority(task) ? undefined : getValidItemForPrioritize(state, task);
      const group = carrier && taskGroups.get(carrier.id);
      if (!carrier) add(taskGroups, item);
      else if (group) group.push(item);
      else add(taskGroups, toTaskGroup(carrier, subTasks), subTasks);
    }
  }
  return items;
}

function getTarget(
  task: Task,
  sessionId: SessionId | null | undefined,
  schedulingOutCome: SchedulingOutcome | null | undefined,
): CompetingItem {
  // The outcome is attached to a copy of the task or of the session's props, so the stored task
  // stays unchanged.
  const verdict = { schedulingOutCome };
  if (!isSession(sessionId)) return { task: { ...task, ...verdict }, isTarget: true };
  const sessionProps = { ...getSessionCard(task, sessionId).sessionProps, ...verdict };
  return { task, sessionProps, type: CompetitorType.SESSION, isTarget: true };
}

/** A bundle stands for its members. */
export function processCompetitorEvents(state: RootState, { eventId }: Competitor): EventItem[] {
  const event = findEvent(eventId, state);
  if (!event || (isDynamic(event) && event.bundleId)) return [];
  // An empty bundle has nobody to stand for, so it yields no item.
  if (isBundle(event) && getBundleMembers(getAllEvents(state), event.bundleId).length === 0) return [];
  return [{ event, duration: getEventDuration(event), type: CompetitorType.EVENT }];
}

/** The nearest ancestor with a number of its own, or else the nearest task with a plan of its own. */
export function getValidItemForPrioritize(state: RootState, task: Task): Task | undefined {
  // Root and inbox are removed so that neither can become a carrier. A numbered ancestor wins even
  // over a nearer plan. The task itself is excluded from the search for numbers but not from the
  // one for plans, so it can be its own carrier.
  const path = createBreadCrumbs(task.id, state).filter(({ isRoot, isInbox }) => !isRoot && !isInbox);
  return (
    path.findLast((other) => other.id !== task.id && hasDirectPriority(other)) ?? path.findLast(hasDirectPlan)
  );
}

/**
 * Without an end a competitor counts as due last.
 */
const getTriageEnd = ({ triageOrder }: Competitor): number => Number(triageOrder?.end ?? Number.MAX_VALUE);

/** Events first, then what has to be done soonest. */
export function CompareForSortCompetitors(a: Competitor, b: Competitor): number {
  const [isEventA, isEventB] = [a, b].map(({ type }) => type === CompetitorType.EVENT);
  // Two events give 0 and keep their order; if only `a` is an event the result is -1, which puts
  // it first.
  if (isEventA || isEventB) return Number(isEventB) - Number(isEventA);
  // Equal ends give 0 and fall through to the tree order. If that is absent the difference is NaN,
  // and the final 0 keeps the comparator's result a valid number.
  return getTriageEnd(a) - getTriageEnd(b) || Number(a.treeOrder) - Number(b.treeOrder) || 0;
}
