import type { CalendarEvent, SessionId } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import type { RootState } from '@/core/store/state';
import { isObjectEmpty } from '@/core/utils';
import { SessionStatus } from '@/core/vocabulary';
import { ServiceMessages } from '@/model/changes/messages';
import { getBundleMembers } from '@/model/events/bundles';
import { getSessionProps } from '@/model/recurrence/exceptions';
import { isBundle } from '@/queries/eventDisplay/kinds';
import { getAllEvents } from '@/queries/events';
import { findPlan } from '@/queries/plans';
import { isCompleteTask } from '@/queries/taskPredicates';
import { find } from '@/queries/tasks';

/** A plan or a session of a task. */
export interface DeferredWork {
  readonly taskId?: string | null | undefined;
  readonly planId?: string | null | undefined;
  /** An empty one, as lists hand it over, names no session. */
  readonly sessionId?: SessionId | null | undefined;
}

type MaybeEvent = CalendarEvent | null | undefined;

export const errorDeferForCompletedTask = 'A completed task cannot be deferred.';

export const hasSession = (id: SessionId | null | undefined): id is SessionId =>
  Boolean(id) && !isObjectEmpty(id);

/** Nothing for an event that is no bundle. */
export const getMembers = (state: RootState, event: MaybeEvent): readonly CalendarEvent[] | undefined =>
  isBundle(event) && event?.bundleId ? getBundleMembers(getAllEvents(state), event.bundleId) : undefined;

/** The work behind an event. A completed event without a plan is only a record of work done. */
export function getWorkOfEvent(state: RootState, event: CalendarEvent): readonly CalendarEvent[] {
  const isOpen = !event.completed || findPlan(event.planId, state) !== undefined;
  return getMembers(state, event) ?? (isOpen ? [event] : noItems);
}

function isDone(state: RootState, { taskId, sessionId }: DeferredWork): boolean {
  const task = find(taskId, state);
  const session = hasSession(sessionId) && getSessionProps(task, sessionId).exception;
  return isCompleteTask(task) || (session && session.status === SessionStatus.COMPLETED) || false;
}

/** Leaves out completed work, which can stand in a bundle beside open work. */
export function selectDeferrable<Work extends DeferredWork>(
  state: RootState,
  candidates: readonly Work[],
): { readonly work: readonly Work[]; readonly refusal?: string } {
  const loaded = candidates.filter(({ taskId }) => find(taskId, state));
  const work = loaded.filter((each) => !isDone(state, each));
  if (work.length > 0) return { work };
  if (candidates.length === 0) return { work, refusal: ServiceMessages.errorInvalidPlan };
  const isCompleted = loaded.length > 0;
  return { work, refusal: isCompleted ? errorDeferForCompletedTask : ServiceMessages.errorDataIntegrity };
}
