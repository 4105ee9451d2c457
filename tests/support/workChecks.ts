import { expect } from 'vitest';
import type { CalendarEvent, Plan, Task } from '@/core/documents';
import { isRecurring } from '@/core/getters/plan';
import { inTrashTask, isActiveTask, isCompleteTask } from '@/queries/taskPredicates';

export interface Documents {
  readonly tasks: readonly Task[];
  readonly plans: readonly Plan[];
  readonly events: readonly CalendarEvent[];
}

/** What a new account gives a task without a time of its own. */
const defaultMinutes = 30;

const isVisible = ({ inTrash, dontShowOnCalendar, temp }: CalendarEvent) =>
  !inTrash && !dontShowOnCalendar && !temp;

/** The plan of whole days ends with their last second. */
const isAtTimeOf = ({ start, end }: Plan, block: CalendarEvent) =>
  block.allDay
    ? start === `${block.start}T00:00:00` && end === `${block.end}T23:59:59`
    : start === block.start && end === block.end;

/** What the scheduler or a fixed plan has put on the calendar and is still to be done. */
const listOpenBlocks = ({ events }: Documents) =>
  events.filter(
    (event) =>
      isVisible(event) && !event.completed && event.taskId && /DYNAMIC|UNSCHEDULED/.test(event.type ?? ''),
  );

/** Fails unless minutes, plans and blocks agree. */
export function checkWork(documents: Documents): void {
  const { tasks, plans } = documents;
  const taskOf = (id: string | null | undefined) => tasks.find((task) => task.id === id);
  const faults = listOpenBlocks(documents).flatMap((block) => {
    const task = taskOf(block.taskId);
    const plan = plans.find(({ id }) => id === block.planId);
    const name = `${block.type} ${block.start} of ${task?.name ?? block.taskId}`;
    if (!task || isCompleteTask(task) || inTrashTask(task)) return `${name}: its task is gone or done`;
    if (task.zentConfig?.plans?.length && !task.zentConfig.plans.includes(plan?.id ?? ''))
      return `${name}: has lost its plan`;
    if (!task.zentConfig?.plans?.length && !task.inheritedConfigs?.plans?.length)
      return `${name}: nothing is planned`;
    return plan?.type === 'FIXED' && block.type === 'DYNAMIC' && !isAtTimeOf(plan, block)
      ? `${name}: not at the time of its plan, ${plan.start} to ${plan.end}`
      : [];
  });
  for (const plan of plans.filter(({ type }) => type === 'FIXED')) {
    const blocks = listOpenBlocks(documents).filter(({ planId }) => planId === plan.id);
    if (blocks.length > 1) faults.push(`${taskOf(plan.taskId)?.name}: ${blocks.length} events for one time`);
  }
  expect(faults).toEqual([]);

  const parents = new Set(tasks.filter(isActiveTask).flatMap(({ ancestors }) => ancestors ?? []));
  for (const task of tasks) {
    const own = plans.filter(({ taskId }) => taskId === task.id);
    const isLeaf = task.zentConfig?.noInheritance || !parents.has(task.id);
    if (own.length === 0 || !isLeaf || own.some(isRecurring)) continue;
    const { remainingTime, completedTime = 0 } = task.duration ?? {};
    const sumOf = (minutes: readonly number[]) => minutes.reduce((sum, each) => sum + each, 0);
    const remaining = sumOf(own.map(({ duration }) => duration?.remainingTime ?? defaultMinutes));
    const completed = sumOf(own.map(({ duration }) => duration?.completedTime ?? 0));
    expect([task.name, remainingTime ?? remaining, completedTime]).toEqual([task.name, remaining, completed]);
  }
}

/** Minutes, plans and blocks, without what is new after each change. */
export function describeWork({ tasks, plans, events }: Documents) {
  const byText = (a: unknown, b: unknown) => (JSON.stringify(a) < JSON.stringify(b) ? -1 : 1);
  // The minutes of a series are those of its task and its sessions.
  const describePlan = ({ taskId, type, start, end, duration, recurrencePattern }: Plan) => [
    ...[taskId, type, start ?? null, end ?? null],
    ...(recurrencePattern
      ? [recurrencePattern.rule]
      : [duration?.remainingTime ?? defaultMinutes, duration?.completedTime ?? 0]),
  ];
  return {
    tasks: tasks.map(({ id, duration, zentConfig, recurrenceInfo, ...task }) => [
      id,
      duration?.remainingTime ?? defaultMinutes,
      duration?.completedTime ?? 0,
      isCompleteTask({ ...task, id, zentConfig }),
      inTrashTask({ ...task, id }),
      recurrenceInfo?.exceptions
        ?.flatMap(({ sessionId, status, duration: own }) =>
          status || own?.completedTime
            ? `${sessionId?.start} ${status ?? null} ${own?.completedTime ?? 0}`
            : [],
        )
        .sort() ?? [],
    ]),
    plans: plans.map(describePlan).sort(byText),
    blocks: events
      .filter(isVisible)
      .map(({ id, start, end, completed = false, pinned = false }) => [id, start, end, completed, pinned]),
  };
}
