import { weekdayOf } from '@/core/dates/days';
import type { SchedulingPrefs, SessionId, Task } from '@/core/documents';
import { noEntries, noItems } from '@/core/getters/field';
import { SchedulingStatus } from '@/core/vocabulary';
import { getValueOfMblAccordingUserGranularity, readFlag } from '@/model/tree/settingValues';
import type { UnscheduledReason } from '@/model/views/unscheduledReasons';
import { isFixedEvent } from '@/queries/eventDisplay/kinds';
import { type Account, addTo } from './account';
import { type Calendar, takesTime } from './calendar';
import { judgeFixedPlan } from './fixedPlans';
import { type Demand, type Grid, type Hours, MINUTES_OF_CELL, Use } from './grid';
import { createHoursLookup, type TaskHours } from './hours';
import { isFixedPlan } from './outline';
import { getAllowedWeekdays } from './sessions';
import { addUpMinutes, getDay, never, type Span } from './spans';
import type { Unit } from './units';
import type { Bound, Limits, Obstacle, Verdict } from './verdicts';

const { BACKLOG, MISSED_PLAN, OUT_OF_RANGE, SCHEDULED, UNSCHEDULED } = SchedulingStatus;

const DEFAULT_SLOT = 15;

/** A unit's search for time. */
interface Search {
  /** What its own plan allows. */
  readonly ownRange: Span;
  /** What the limits leave of that. */
  readonly range: Span;
  /** The limits that narrowed it. */
  readonly bounds: readonly Bound[];
  readonly hours: Hours;
  readonly demand: Demand;
}

/** Gives units their time, one after another: each finds what those before it have left. */
export class Placer {
  private readonly preferences: SchedulingPrefs;
  private readonly slot: number;
  private readonly hoursOf: (task: Task) => TaskHours;
  /** The days that hold one of a task's sessions, for sessions that are repeated within a period. */
  private readonly daysOfPeriods = new Map<string, number[]>();

  constructor(
    { user, timeMaps }: Account,
    private readonly calendar: Calendar,
    private readonly grid: Grid,
  ) {
    this.preferences = user.schedulingPrefs ?? noEntries;
    const { slotLength = 0 } = this.preferences;
    this.slot = slotLength > 0 ? Math.ceil(slotLength / MINUTES_OF_CELL) * MINUTES_OF_CELL : DEFAULT_SLOT;
    this.hoursOf = createHoursLookup(timeMaps, grid);

    for (const kept of calendar.standing.values()) {
      const { event } = kept;
      if (takesTime(kept)) grid.take(kept, isFixedEvent(event) ? Use.EVENT : Use.TASK);
      this.noteDays(event.taskId, event.sessionId, [kept]);
    }
    for (const [{ node, plan, sessionId }, blocks] of calendar.kept) {
      if (isFixedPlan(plan)) continue;
      for (const block of blocks.filter(takesTime)) grid.take(block, Use.TASK, this.getBuffer(node.task));
      this.noteDays(node.task.id, sessionId, blocks);
    }
  }

  place(unit: Unit, limits: Limits): Verdict {
    const { grid } = this;
    const kept = this.calendar.kept.get(unit) ?? noItems;
    if (isFixedPlan(unit.plan)) return judgeFixedPlan(unit, kept, grid.now);

    const untouched = { kept, placed: noItems, shortage: 0 };
    if (unit.minutes === 0) return { ...untouched, status: BACKLOG, reason: 'ZERO_DURATION' };
    if (limits.isWaiting) return { ...untouched, status: BACKLOG, reason: 'WAITING_OTHER_TASKS' };
    const isOver = unit.range.end <= grid.now;
    const isEndLifted =
      !unit.sessionId &&
      this.isSet(unit.node.task, isOver ? 'autoPostponeMissed' : 'autoPostponeUnscheduled');
    const need = unit.minutes - addUpMinutes(kept);
    if (need <= 0) return { ...untouched, status: SCHEDULED, isEndLifted };

    const unplaced = { ...untouched, shortage: need };
    if (isOver && !isEndLifted) return { ...unplaced, status: MISSED_PLAN };
    if (limits.obstacle) return { ...unplaced, status: UNSCHEDULED, ...describeObstacle(limits.obstacle) };
    if (this.hoursOf(unit.node.task).neverIntersect) {
      return { ...unplaced, status: UNSCHEDULED, reason: 'TIME_MAP_OVERLAPPING' };
    }

    const search = this.prepareSearch(unit, need, isEndLifted, limits);
    const placed = this.findBlocks(unit, search);
    const shortage = need - addUpMinutes(placed);
    const failure =
      shortage > 0 && (search.range.end > grid.end ? { status: OUT_OF_RANGE } : this.explain(search));
    for (const block of placed) grid.take(block, Use.TASK, search.demand.buffer);
    this.noteDays(unit.node.task.id, unit.sessionId, placed);
    const isLimitedBySequence = search.bounds.some(({ cause }) => cause === 'SEQUENCE');
    return { status: SCHEDULED, ...failure, kept, placed, shortage, isEndLifted, isLimitedBySequence };
  }

  private prepareSearch(
    { node: { task }, plan, range }: Unit,
    need: number,
    isEndLifted: boolean,
    { earliest, latest }: Limits,
  ): Search {
    const { grid, slot } = this;
    const ownRange = { start: Math.max(range.start, grid.now), end: isEndLifted ? never : range.end };
    const after = earliest && earliest.time > ownRange.start ? earliest : undefined;
    const before = latest && latest.time < ownRange.end ? latest : undefined;
    const { hours } = this.hoursOf(task);
    const weekdays = getAllowedWeekdays(plan);
    const mbl = task.zentConfig?.mbl || task.inheritedConfigs?.mbl || this.preferences.defaultMbl || slot;
    return {
      ownRange,
      range: { start: after?.time ?? ownRange.start, end: before?.time ?? ownRange.end },
      bounds: [after, before].flatMap((bound) => bound ?? []),
      hours:
        weekdays.length > 0 ? grid.withoutDays(hours, (day) => !weekdays.includes(weekdayOf(day))) : hours,
      demand: {
        need,
        shortestBlock: getValueOfMblAccordingUserGranularity(mbl, slot),
        slot,
        buffer: this.getBuffer(task),
      },
    };
  }

  /** Whoever wants something three times a week doesn't mean three times on Monday. */
  private findBlocks({ node, sessionId }: Unit, { range, hours, demand }: Search): readonly Span[] {
    const { grid } = this;
    const taken = this.daysOfPeriods.get(getPeriodKey(node.task.id, sessionId));
    const otherDays = taken && grid.withoutDays(hours, (day) => taken.includes(day));
    const apart = otherDays ? grid.findBlocks(range, otherDays, demand) : noItems;
    return addUpMinutes(apart) === demand.need ? apart : grid.findBlocks(range, hours, demand);
  }

  /** Asked before the unit takes its blocks, which would look like those of other tasks. */
  private explain({ ownRange, range, bounds, hours, demand }: Search) {
    const { grid } = this;
    const { need } = demand;
    const because = (reason: UnscheduledReason, conflictingTaskId?: string) => ({
      status: UNSCHEDULED,
      reason,
      conflictingTaskId,
    });
    const room = grid.measure(range, hours);
    if (room.all < need) {
      const dependency = bounds.find(({ cause }) => cause !== 'SEQUENCE');
      const wouldFit = ownRange.end > grid.end || grid.measure(ownRange, hours).all >= need;
      if (!dependency || !wouldFit) return because('UNAVAILABLE_SPACE_IN_TIME_FRAME');
      return dependency.cause === 'EVENT'
        ? because('DEPENDENT_EVENTS_HAVE_A_CONFLICTING_PLAN')
        : because('DEPENDENT_TASKS_HAVE_A_CONFLICTING_PLAN', dependency.taskId);
    }
    if (room.besideEvents < need) return because('NON_TASK_BLOCKED_SPACE');
    if (room.free < need) return because('OTHER_TASK_USED_SPACE');
    const withoutBuffer = grid.findBlocks(range, hours, { ...demand, buffer: 0 });
    return because(addUpMinutes(withoutBuffer) === need ? 'BUFFER' : 'MBL');
  }

  private noteDays(
    taskId: string | null | undefined,
    sessionId: SessionId | undefined,
    blocks: readonly Span[],
  ) {
    if (!taskId || !sessionId?.number) return;
    for (const { start } of blocks) addTo(this.daysOfPeriods, getPeriodKey(taskId, sessionId), getDay(start));
  }

  private isSet(
    { zentConfig, inheritedConfigs }: Task,
    name: 'autoPostponeMissed' | 'autoPostponeUnscheduled',
  ) {
    return Boolean(readFlag(zentConfig?.[name], inheritedConfigs?.[name], this.preferences[name])?.value);
  }

  private getBuffer({ zentConfig, inheritedConfigs }: Task): number {
    const prefersNone = !this.preferences.bufferOptions?.type;
    return readFlag(zentConfig?.noBuffer, inheritedConfigs?.noBuffer, prefersNone)?.value ? 0 : this.slot;
  }
}

const getPeriodKey = (taskId: string, sessionId: SessionId | undefined) =>
  `${taskId}/${sessionId?.start ?? ''}`;

function describeObstacle({
  isOnHold,
  cause,
  taskId,
}: Obstacle): Pick<Verdict, 'reason' | 'conflictingTaskId'> {
  const kind = cause === 'SEQUENCE' ? 'SEQUENCE' : 'DEPENDENCY';
  return { reason: isOnHold ? `${kind}_WAITING` : kind, conflictingTaskId: taskId };
}
