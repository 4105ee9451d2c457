import { noItems } from '@/core/getters/field';
import { SchedulingStatus } from '@/core/vocabulary';
import type { Calendar } from './calendar';
import { judgeFixedPlan } from './fixedPlans';
import type { Grid } from './grid';
import { isFixedPlan } from './outline';
import type { Places } from './places';
import { explain } from './reasons';
import { createSearch, type Search } from './search';
import type { Settings } from './settings';
import { addUpMinutes, type Span } from './spans';
import type { UnderWay } from './underWay';
import type { Unit } from './units';
import type { Limits, Obstacle, Verdict } from './verdicts';

const { BACKLOG, MISSED_PLAN, OUT_OF_RANGE, SCHEDULED, UNSCHEDULED } = SchedulingStatus;

/** Either of the two. */
type Examined =
  | { readonly search: Search; readonly verdict?: undefined }
  | { readonly verdict: Verdict; readonly search?: undefined };

/** Says for whom time has to be searched, and what became of each. */
export class Judge {
  constructor(
    private readonly calendar: Calendar,
    private readonly settings: Settings,
    private readonly underWay: UnderWay,
    private readonly places: Places,
    private readonly grid: Grid,
  ) {}

  /** The search for a unit's time, or the verdict on one that needs none or can't have any. */
  examine(unit: Unit, limits: Limits): Examined {
    const { grid, settings, underWay } = this;
    const kept = this.calendar.kept.get(unit) ?? noItems;
    if (isFixedPlan(unit.plan)) return { verdict: judgeFixedPlan(unit, kept, grid.now) };

    const isEndLifted = settings.isEndLifted(unit);
    const untouched = { kept, placed: underWay.join(unit, noItems), shortage: 0 };
    const settle = (status: SchedulingStatus, reasons?: Partial<Verdict>) => ({
      verdict: { ...untouched, status, ...reasons },
    });
    if (unit.minutes === 0) return settle(BACKLOG, { reason: 'ZERO_DURATION' });
    if (limits.isWaiting) return settle(BACKLOG, { reason: 'WAITING_OTHER_TASKS' });
    const own = this.getOwn(unit);
    const shortage = unit.minutes - addUpMinutes(own);
    if (shortage <= 0) return settle(SCHEDULED, { isEndLifted });

    if (unit.range.end <= grid.now && !isEndLifted) {
      // A session of which a part was moved out of its days is still to come.
      return unit.sessionId && own.length > 0
        ? settle(UNSCHEDULED, { shortage, reason: 'UNAVAILABLE_SPACE_IN_TIME_FRAME' })
        : settle(MISSED_PLAN, { shortage });
    }
    if (limits.obstacle) return settle(UNSCHEDULED, { shortage, ...describeObstacle(limits.obstacle) });
    const hours = settings.getHours(unit);
    if (!hours) return settle(UNSCHEDULED, { shortage, reason: 'TIME_MAP_OVERLAPPING' });
    return { search: createSearch(unit, hours, limits, own, underWay.get(unit), settings, grid) };
  }

  /** Asked before the unit takes what was found, which would look like the blocks of other tasks. */
  conclude(search: Search, found: readonly Span[]): Verdict {
    const { grid, settings, underWay, places } = this;
    const { unit, range, demand } = search;
    const kept = this.calendar.kept.get(unit) ?? noItems;
    const isEndLifted = settings.isEndLifted(unit);
    const shortage = demand.need - addUpMinutes(found);
    const verdict = { status: SCHEDULED, kept, placed: underWay.join(unit, found), shortage, isEndLifted };
    if (shortage === 0) return verdict;
    const deadline = settings.getDeadline(unit);
    const canWait = range.end > grid.end && (deadline > grid.end || (isEndLifted && deadline > grid.now));
    return canWait
      ? { ...verdict, status: OUT_OF_RANGE }
      : { ...verdict, status: UNSCHEDULED, ...explain(search, this.getOwn(unit), places, grid) };
  }

  /** The blocks that it has already, whatever is found for the rest. */
  private getOwn(unit: Unit): readonly Span[] {
    const begun = this.underWay.get(unit);
    return [...(this.calendar.kept.get(unit) ?? noItems), ...(begun ? [begun.block] : noItems)];
  }
}

function describeObstacle({ isOnHold, cause, taskId }: Obstacle): Partial<Verdict> {
  const kind = cause === 'SEQUENCE' ? 'SEQUENCE' : 'DEPENDENCY';
  return { reason: isOnHold ? `${kind}_WAITING` : kind, conflictingTaskId: taskId };
}
