import type { DateInput } from '@/core/dates';
import type { CalendarEvent, SessionId } from '@/core/documents';
import type { Operation } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { hasChanges, type MaybeId, reportAs, reportRefusal } from '@/operations/commands';
import { writeChanges } from '@/operations/frame';
import { isBundle } from '@/queries/eventDisplay/kinds';
import {
  type DeferDate,
  type DeferOption,
  type DeferredItem,
  getDeferDateEpoch,
} from '@/services/deferral/dates';
import { doDefer } from '@/services/deferral/defer';
import { selectDeferrable } from '@/services/deferral/work';

type MaybeSession = SessionId | null | undefined;
type MaybeEvent = CalendarEvent | null | undefined;

function getBaseDate(state: RootState, item: DeferredItem): DeferDate {
  const { refusal } = isBundle(item.event) ? {} : selectDeferrable(state, [item]);
  return refusal ? { message: refusal } : getDeferDateEpoch(state, item);
}

/** Epoch milliseconds from which the item can be put off. Where it can't be, the user is told why. */
export const getBaseDeferEpoch =
  (
    planId: MaybeId,
    taskId: MaybeId,
    sessionId?: MaybeSession,
    event?: MaybeEvent,
  ): Operation<number | undefined> =>
  (dispatch, getState) => {
    const { dateForDefer, message } = getBaseDate(getState(), { planId, taskId, sessionId, event });
    if (message) dispatch(reportRefusal(message));
    return dateForDefer;
  };

export const defer =
  (
    planId: MaybeId,
    taskId: MaybeId,
    sessionId: MaybeSession,
    event: MaybeEvent,
    epoch: number | null | undefined,
    option: DeferOption,
    customDate?: DateInput,
    /** The caller tells the user itself, without waiting for the server. */
    { isQuiet = false } = {},
  ): Operation<boolean> =>
  (dispatch, getState, { getFirestore }) => {
    const item = { planId, taskId, sessionId, event };
    const result = doDefer(getState(), getFirestore(), item, { option, epoch, customDate });
    // What is gone meanwhile leaves nothing to put off.
    const isDeferred = hasChanges(result);
    const info = isDeferred && !isQuiet ? 'Task deferred' : undefined;
    // The plan need not be the one that was named.
    const about = [taskId, planId, ...Object.keys(result.plans ?? {})];
    return dispatch(writeChanges({ ...result, info }, reportAs('UPDATE_TASK', about))) && isDeferred;
  };
