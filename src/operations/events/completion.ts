import type { CalendarEvent } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import type { Operation } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import type { Outcome } from '@/data/persistence/outcome';
import { addChangeSets, type ChangeSet } from '@/model/changes/changes';
import { afterLoading, type MaybeId, type Passed, reportAs } from '@/operations/commands';
import { writeChanges } from '@/operations/frame';
import type { Documents } from '@/platform/documents/types';
import { isUnscheduledEvent } from '@/queries/eventDisplay/kinds';
import { findEvent } from '@/queries/events';
import { indexOf } from '@/queries/index/sharedIndex';
import { withChanges } from '@/queries/index/workingState';
import { isCompleteTask } from '@/queries/taskPredicates';
import { find } from '@/queries/tasks';
import { readBlocks, withBlocks } from '@/queries/unloaded';
import { applyCompletionOnEvent, loadPlansOfEvent } from '@/services/events/completion';
import { getEventUpdate } from './events';

type Completion = Parameters<typeof applyCompletionOnEvent>[3];

/** A marker lies in the trash for as long as its work is done. */
function findMarked(id: MaybeId, state: RootState): CalendarEvent | undefined {
  const event = id ? indexOf(state).events.get(id) : undefined;
  return event?.inTrash && !(event.trashedAt && isUnscheduledEvent(event)) ? undefined : event;
}

const findEvents = (eventIds: readonly MaybeId[], state: RootState): readonly CalendarEvent[] =>
  [...new Set(eventIds)].flatMap((id) => findMarked(id, state) ?? []);

/**
 * Completes the event and the work behind it at once, or takes that back once the former plans are loaded. What was
 * changed in the event is saved by the same write.
 */
export const completeEvent = (
  eventId: MaybeId,
  completed: boolean,
  edited?: CalendarEvent,
): Operation<Passed> => setCompletion([eventId], completed, reportAs('DELETE_EVENT', [eventId]), edited);

/** The same for several, in one write. */
export const completeEvents = (eventIds: readonly string[], completed: boolean): Operation<Passed> =>
  setCompletion(eventIds, completed, reportAs('UPDATE_EVENT', eventIds));

const setCompletion = (
  eventIds: readonly MaybeId[],
  completed: boolean,
  outcome: Outcome,
  edited?: CalendarEvent,
): Operation<Passed> =>
  completed
    ? writeCompletion(eventIds, { completed }, outcome, noItems, edited)
    : afterLoading(
        outcome.errorType,
        (state, documents) => {
          const events = findEvents(eventIds, state);
          const tasks = new Set(events.flatMap(({ taskId }) => find(taskId, state) ?? []));
          const ids = [...tasks].filter(isCompleteTask).map(({ id }) => id);
          return Promise.all([loadPlans(state, documents, events), readBlocks(state, documents, ids)]);
        },
        ([restoredPlans, blocks]) =>
          writeCompletion(eventIds, { completed, restoredPlans }, outcome, blocks, edited),
      );

async function loadPlans(state: RootState, documents: Documents, events: readonly CalendarEvent[]) {
  const plans = await Promise.all(events.map((event) => loadPlansOfEvent(state, documents, event)));
  return new Map(plans.flatMap((ofEvent) => [...ofEvent]));
}

const writeCompletion =
  (
    eventIds: readonly MaybeId[],
    completion: Completion,
    outcome: Outcome,
    blocks: readonly CalendarEvent[],
    edited?: CalendarEvent,
  ): Operation<boolean> =>
  (dispatch, getState, { getFirestore }) => {
    let working = withBlocks(getState(), blocks);
    const steps: ChangeSet[] = [];
    const update = edited && getEventUpdate(working, getFirestore(), edited.id, edited, edited.parent);
    if (update?.error) return dispatch(writeChanges(update, outcome));
    if (update) {
      steps.push(update);
      working = withChanges(working, update);
    }
    let refusal: string | undefined;
    for (const id of new Set(eventIds)) {
      // What happens to a task as a whole sees to its other blocks too, whose minutes must not count again.
      const event = completion.completed ? findEvent(id, working) : findMarked(id, working);
      if (!event) continue;
      const { error, ...step } = applyCompletionOnEvent(working, getFirestore(), event, completion);
      refusal ??= error;
      steps.push(step);
      working = withChanges(working, step);
    }
    const result = { ...addChangeSets(...steps), error: refusal };
    return steps.length > 0 && dispatch(writeChanges(result, outcome));
  };
