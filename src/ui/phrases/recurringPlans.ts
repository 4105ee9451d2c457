import type { Plan, SessionId } from '@/core/documents';
import { isObjectEmpty } from '@/core/utils';
import { convertSessionIdToClearTextOfDate } from '@/model/recurrence/labels';

type PlansById = Readonly<Record<string, Plan>> | null | undefined;

/** The label of a session, by the task's first own plan or else by the one it takes over. */
export function getRecurringChipsLabel(
  directPlans: PlansById,
  sessionId: SessionId | null | undefined,
  parentPlan: Plan | null | undefined,
): string | null {
  const plan = Object.values(directPlans ?? {})[0] ?? parentPlan;
  if (!plan || isObjectEmpty(plan) || !sessionId || isObjectEmpty(sessionId)) return null;
  return convertSessionIdToClearTextOfDate(sessionId, plan.recurrencePattern);
}
