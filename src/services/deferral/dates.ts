import {
  convertToValidDateFormat,
  type DateInput,
  getEpochOfDate,
  getMomentForDate,
  getNowEpoch,
} from '@/core/dates';
import type { CalendarEvent, Plan, SessionId, Task } from '@/core/documents';
import type { RootState } from '@/core/store/state';
import { namesOf, PlanType } from '@/core/vocabulary';
import { ServiceMessages } from '@/model/changes/messages';
import { getSessionProps } from '@/model/recurrence/exceptions';
import { findPlan } from '@/queries/plans';
import { find } from '@/queries/tasks';
import { type DeferredWork, getMembers, hasSession, selectDeferrable } from './work';

/** How far an item is put off. "FLEXIBLE" takes a plan's dates away. */
export const DeferOption = namesOf(
  'ONE_DAY',
  'TWO_DAYS',
  'THREE_DAYS',
  'ONE_WEEK',
  'FLEXIBLE',
  'CUSTOM_DATE',
);
export type DeferOption = keyof typeof DeferOption;

const daysOfOption: { readonly [Option in DeferOption]?: number } = {
  ONE_DAY: 1,
  TWO_DAYS: 2,
  THREE_DAYS: 3,
  ONE_WEEK: 7,
};

/** Named by its task, or by an event, which can be a bundle. */
export interface DeferredItem extends DeferredWork {
  readonly event?: CalendarEvent | null | undefined;
}

export interface DeferDate {
  /** Epoch milliseconds. */
  readonly dateForDefer?: number;
  /** Why the item cannot be deferred. */
  readonly message?: string;
}

/** "YYYY-MM-DD", or null where the option leads to no date. */
export function calculateValueOfDeferComponent(
  epoch: number | null | undefined,
  option: DeferOption | null | undefined,
  customDate?: DateInput,
): string | null {
  if (option === DeferOption.CUSTOM_DATE) return convertToValidDateFormat(customDate ?? null) || null;
  const days = option && daysOfOption[option];
  return (days && convertToValidDateFormat(getMomentForDate(epoch ?? null).add(days, 'day'))) || null;
}

/** The date from which one item is put off: where it stands now, but never a past one. */
export function preDeferPlan(
  plan: Plan | null | undefined,
  task: Task | null | undefined,
  event?: CalendarEvent | null,
  baseEpoch?: number | null,
  sessionId?: SessionId | null,
): DeferDate {
  const now = getNowEpoch();
  const ownStart = hasSession(sessionId)
    ? getEpochOfDate(getSessionProps(task, sessionId).exception?.deferredDate ?? sessionId.start ?? null)
    : plan?.start
      ? getEpochOfDate(plan.start)
      : now;
  if (!task || Number.isNaN(ownStart)) return { message: ServiceMessages.errorDataIntegrity };
  if (plan?.type === PlanType.FIXED) return { message: ServiceMessages.errorDeferForFixedPlan };
  // An event without a start adds nothing.
  const base = baseEpoch || getEpochOfDate(event?.start ?? null) || 0;
  return { dateForDefer: Math.max(base, ownStart, now) };
}

/** The members of a bundle are all put off from the latest of their dates. */
export function getDeferDateEpoch(
  state: RootState,
  { taskId, planId, sessionId, event }: DeferredItem,
  baseEpoch?: number | null,
): DeferDate {
  const members = getMembers(state, event);
  if (!members)
    return preDeferPlan(findPlan(planId, state), find(taskId, state), event, baseEpoch, sessionId);
  let dateForDefer = 0;
  if (members.length === 0) return { dateForDefer };
  const { work, refusal } = selectDeferrable(state, members);
  if (refusal) return { message: refusal };
  for (const member of work) {
    const plan = findPlan(member.planId, state);
    const date = preDeferPlan(plan, find(member.taskId, state), member, baseEpoch, member.sessionId);
    if (date.message) return { ...date, dateForDefer };
    dateForDefer = Math.max(dateForDefer, date.dateForDefer ?? 0);
  }
  return { dateForDefer };
}
