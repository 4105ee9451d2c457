import { extendDateWithDuration } from '@/core/dates';
import type { CalendarEvent, SessionId, Task } from '@/core/documents';
import { noEntries, noItems } from '@/core/getters/field';
import { getSessionKey, isSession } from '@/core/getters/session';
import type { RootState } from '@/core/store/state';
import { type Changes, createUpdateObject } from '@/model/changes/changes';
import { getEventDuration } from '@/queries/eventDisplay/duration';
import { isBundle, isDynamic } from '@/queries/eventDisplay/kinds';
import { find } from '@/queries/tasks';
import { CompareForSortEvent, sortEventWithStart } from './order';

/** The members of a bundle that belong to the same task and session, or to the same task and plan. */
export interface BundleMemberGroup {
  /** Minutes of all its members. */
  readonly duration: number;
  readonly taskId: string | null | undefined;
  readonly sessionId?: SessionId;
  readonly planId?: string;
  /** The first member. */
  readonly event: CalendarEvent;
}

/** The members of a bundle that belong to the same task and session, as the bundle's list shows them. */
export interface BundleListRow {
  readonly task: Task;
  /** The first one. */
  readonly event: CalendarEvent;
  /** Minutes of all of them. */
  readonly eventDuration: number;
  readonly events: readonly CalendarEvent[];
}

/** In the order of their starts. */
export const getBundleMembers = (
  events: readonly CalendarEvent[],
  bundleId: string | null | undefined,
  accept: (event: CalendarEvent) => boolean = () => true,
): readonly CalendarEvent[] =>
  bundleId
    ? events
        .filter((event) => event.bundleId === bundleId && isDynamic(event) && !event.inTrash && accept(event))
        .sort(sortEventWithStart)
    : noItems;

function getGroupKey({ taskId, planId, sessionId }: CalendarEvent): string {
  const parts = isSession(sessionId) ? [taskId, sessionId.start, sessionId.number] : [taskId, planId];
  return parts.filter((part) => part !== undefined && part !== null && part !== '').join('@');
}

/** In the order of their first members. */
export function mappingBundleMembers(
  members: readonly CalendarEvent[],
): ReadonlyMap<string, BundleMemberGroup> {
  const groups = new Map<string, BundleMemberGroup>();
  for (const event of members) {
    const key = getGroupKey(event);
    const group = groups.get(key) ?? startGroup(event);
    groups.set(key, { ...group, duration: group.duration + getEventDuration(event) });
  }
  return groups;
}

const startGroup = (event: CalendarEvent): BundleMemberGroup => ({
  duration: 0,
  taskId: event.taskId,
  ...(isSession(event.sessionId) ? { sessionId: event.sessionId } : event.planId && { planId: event.planId }),
  event,
});

/** The rows of the list that a bundle opens. A member whose task is gone has none. */
export function getBundleMemberList(
  state: RootState,
  events: readonly CalendarEvent[] = [],
): { readonly result: readonly BundleListRow[]; readonly error?: string } {
  const rows = new Map<string, BundleListRow>();
  let error: string | undefined;
  for (const event of [...events].sort(CompareForSortEvent)) {
    if (!event.taskId) continue;
    const task = find(event.taskId, state);
    if (!task) {
      error = 'Task does not exist.';
      continue;
    }
    const key = `${task.id}@${getSessionKey(event.sessionId)}`;
    const row = rows.get(key) ?? { task, event, eventDuration: 0, events: noItems };
    rows.set(key, {
      ...row,
      eventDuration: row.eventDuration + getEventDuration(event),
      events: [...row.events, event],
    });
  }
  return { result: [...rows.values()], ...(error && { error }) };
}

/** Where the member lies once the bundle lies there. */
export function getStartAndEndOfEventInBundle(
  member: CalendarEvent,
  bundleEvent: CalendarEvent,
): { readonly start: string; readonly end: string } {
  const start = extendDateWithDuration(bundleEvent.start ?? null, member.startOffset);
  return { start, end: extendDateWithDuration(start, member.duration ?? getEventDuration(member)) };
}

/** The members follow their bundle when it moves or is pinned. */
export function moveOrPinnedBundleEvent(
  bundleEvent: CalendarEvent,
  events: readonly CalendarEvent[],
): Changes<CalendarEvent> {
  if (!isBundle(bundleEvent) || !bundleEvent.start) return noEntries;
  return Object.fromEntries(
    getBundleMembers(events, bundleEvent.bundleId).map((member) => {
      const times = getStartAndEndOfEventInBundle(member, bundleEvent);
      const changes: Partial<CalendarEvent> = { ...times, pinned: bundleEvent.pinned ?? false };
      return [member.id, createUpdateObject(member, changes, 'UPDATE')];
    }),
  );
}
