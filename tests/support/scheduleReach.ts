import { getEndOfDayEpoch, getEpochOfDate, getMomentForDate, ONE_DAY, ONE_MINUTE } from '@/core/dates';
import type { CalendarEvent, Plan, Task } from '@/core/documents';
import { getLevelOfNumber } from '@/queries/priorities/numbers';
import { getDueDate, isActiveTask } from '@/queries/taskPredicates';
import type { Account } from '@/scheduler';

/**
 * What a better schedule could have reached, for accounts in which all tasks have the same hours and one plan at
 * most: then work in the order of its dates fits if anything does.
 */

const STEP = 15 * ONE_MINUTE;
const never = Number.POSITIVE_INFINITY;

/** Work that has to be done by a date, or that others wait for. */
interface Job {
  readonly id: string;
  readonly minutes: number;
  readonly start: number;
  readonly deadline: number;
  readonly before: readonly string[];
}

export interface Reach {
  /** The tasks with a date that get no time by then. */
  readonly left: readonly string[];
  /**
   * Those of them that could have had it, while nobody else loses time or a date. For what is overdue, nothing of a more
   * important level comes on a later day either.
   */
  readonly avoidable: readonly string[];
}

const endOf = (date: string | null | undefined) =>
  !date ? never : date.includes('T') ? getEpochOfDate(date) : getEndOfDayEpoch(date) + 1;

const addUp = (blocks: readonly CalendarEvent[]) =>
  blocks.reduce(
    (sum, { startTimeStamp: start = 0, endTimeStamp: end = 0 }) => sum + (end - start) / ONE_MINUTE,
    0,
  );

/** The account is the one after a run, `isOpen` tells the hours. */
export function measureReach(account: Account, isOpen: (instant: number) => boolean): Reach {
  const now = Date.now();
  const first = Math.ceil(now / STEP) * STEP;
  const horizon = getMomentForDate(now).startOf('day').add(14, 'day').valueOf();
  const steps = listFreeSteps(account, isOpen, first, horizon);
  const plans = new Map(account.plans.map((plan) => [plan.taskId, plan]));

  const jobs = account.tasks.filter(isActiveTask).flatMap((task) => {
    const plan = plans.get(task.id);
    return plan ? [readTask(account, task, plan, now, horizon)] : [];
  });
  const late = jobs.filter(({ isLate }) => isLate);
  const isDone = (id: string) => jobs.find(({ job }) => job.id === id)?.isFull ?? true;
  const avoidable = late.filter(({ job, need, wanted, isOverdue, priority }) => {
    const others = jobs.flatMap((other) => {
      if (other.job === job) return [];
      const staysOnDay = isOverdue && getLevelOfNumber(other.priority) < getLevelOfNumber(priority);
      return staysOnDay ? { ...other.job, deadline: Math.min(other.job.deadline, other.day) } : other.job;
    });
    const fitsBy = (deadline: number) => fits([...others, { ...job, minutes: need, deadline }], steps);
    return job.before.every(isDone) && wanted.some(fitsBy);
  });
  return { left: late.map(({ job }) => job.id), avoidable: avoidable.map(({ job }) => job.id) };
}

function readTask({ events }: Account, task: Task, plan: Plan, now: number, horizon: number) {
  const blocks = events.filter(
    ({ taskId, type, completed, endTimeStamp = 0 }) =>
      taskId === task.id && type === 'DYNAMIC' && !completed && endTimeStamp > now,
  );
  // What is under way is done up to now.
  const begun = blocks.reduce(
    (sum, { startTimeStamp = 0 }) => sum + Math.max(now - startTimeStamp, 0) / ONE_MINUTE,
    0,
  );
  const total = plan.duration?.remainingTime ?? 0;
  const placed = addUp(blocks);
  const end = Math.max(...blocks.map(({ endTimeStamp = 0 }) => endTimeStamp));
  const due = Math.min(endOf(plan.end), endOf(getDueDate(task)));
  const isFull = placed >= total;
  const dayOf = (instant: number) => getEndOfDayEpoch(instant) + 1;
  const isLate = due <= now ? !isFull || end > dayOf(now) : due <= horizon && (!isFull || end > due);
  const current =
    isFull && end <= due ? due : due <= horizon ? (blocks.length > 0 ? dayOf(end - 1) : never) : never;
  const dayEnds = Array.from({ length: 14 }, (_, day) => dayOf(now + day * ONE_DAY));
  const day = blocks.length > 0 ? dayOf(end - 1) : never;
  return {
    isLate,
    isFull,
    isOverdue: due <= now,
    priority: task.priority ?? never,
    day: day > horizon ? never : day,
    need: total - begun,
    // What is overdue should come on an earlier day than it does.
    wanted: due > now ? [due] : dayEnds.filter((each) => each < (isFull ? dayOf(end - 1) : never)),
    job: {
      id: task.id,
      minutes: Math.max(placed - begun, 0),
      start: plan.start ? getEpochOfDate(plan.start) : now,
      deadline: current > horizon ? never : current,
      before: (task.dependencies ?? []).flatMap(({ entityId, type, disabled }) =>
        type === 'AFTER' && entityId && !disabled ? entityId : [],
      ),
    } satisfies Job,
  };
}

function listFreeSteps(
  { events }: Account,
  isOpen: (instant: number) => boolean,
  first: number,
  end: number,
) {
  const taken = events.filter(({ type }) => type === 'BLOCKED');
  const steps: number[] = [];
  for (let step = first; step < end; step += STEP) {
    const isTaken = taken.some(
      ({ startTimeStamp = 0, endTimeStamp = 0 }) => startTimeStamp < step + STEP && endTimeStamp > step,
    );
    if (isOpen(step) && !isTaken) steps.push(step);
  }
  return steps;
}

/** Whoever is due first comes first. Nothing could do better, as any work can pause after a step. */
function fits(jobs: readonly Job[], steps: readonly number[]): boolean {
  const byId = new Map(jobs.map((job) => [job.id, { ...job, left: Math.ceil(job.minutes / 15) }]));
  // Each also has to leave time for those who wait for it.
  for (let changed = true; changed; ) {
    changed = false;
    for (const job of byId.values()) {
      for (const id of job.before) {
        const earlier = byId.get(id);
        const latest = latestStart(job.deadline, job.left, steps);
        if (!earlier || latest >= earlier.deadline) continue;
        byId.set(id, { ...earlier, deadline: latest });
        changed = true;
      }
    }
  }
  const open = [...byId.values()].sort((a, b) =>
    a.deadline < b.deadline ? -1 : Number(a.deadline > b.deadline),
  );
  for (const step of steps) {
    const next = open.find(
      ({ left, start, before }) =>
        left > 0 && start <= step && before.every((id) => (byId.get(id)?.left ?? 0) === 0),
    );
    if (next && next.deadline < step + STEP) return false;
    if (next) next.left -= 1;
  }
  return open.every(({ left, deadline }) => left === 0 || deadline === never);
}

function latestStart(deadline: number, count: number, steps: readonly number[]): number {
  if (deadline === never) return never;
  const before = steps.filter((step) => step < deadline);
  return count === 0 ? deadline : (before.at(-count) ?? -never);
}
