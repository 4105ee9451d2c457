import type { CalendarEvent, Plan, Task } from '@/core/documents';

/** The task's plans among the given ones, which can be a command's working list. */
export const getTaskPlans = (task: Task, plans: readonly Plan[]): Plan[] =>
  plans.filter(({ taskId }) => taskId === task.id);

type WithStart = Pick<Plan | CalendarEvent, 'start'>;

/** Stored dates sort as texts. Plans and events without a start come first. */
export function sortPlanWithStart({ start: a }: WithStart, { start: b }: WithStart): number {
  return Number((a ?? '') > (b ?? '')) - Number((a ?? '') < (b ?? ''));
}
