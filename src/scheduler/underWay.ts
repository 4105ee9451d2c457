import { ONE_MINUTE } from '@/core/dates';
import { noItems } from '@/core/getters/field';
import type { Calendar, Kept } from './calendar';
import { type Grid, Use } from './grid';
import type { Places } from './places';
import type { Begun, Search } from './search';
import type { Settings } from './settings';
import { never, type Span } from './spans';
import type { Unit } from './units';
import type { Verdict } from './verdicts';

/** The work that the user is at just now. It stays up to the next moment at which something else could begin. */
export class UnderWay {
  private readonly begun = new Map<Unit, Begun>();

  constructor(
    private readonly calendar: Calendar,
    private readonly settings: Settings,
    private readonly grid: Grid,
  ) {
    for (const [unit, running] of calendar.running) this.begin(unit, running);
  }

  get units(): readonly Unit[] {
    return [...this.begun.keys()];
  }

  get(unit: Unit): Begun | undefined {
    return this.begun.get(unit);
  }

  /** Lets the unit go on to the end of its block, as far as nobody keeps that time. */
  goOn(search: Search, places: Places): void {
    const { unit, begun } = search;
    const [rest] = this.getRest(unit);
    if (!begun || !rest) return;
    places.release(unit);
    const [next] = places.findEarliest({ ...search, range: rest });
    if (next?.start !== rest.start) return;
    this.grid.clear(begun.buffer, Use.HELD);
    this.hold(unit, { start: begun.block.start, end: next.end });
  }

  /** Work that goes on without a break stays one block. */
  join(unit: Unit, found: readonly Span[]): readonly Span[] {
    const begun = this.begun.get(unit)?.block;
    if (!begun) return found;
    const [next, ...others] = found;
    return next?.start === begun.end ? [{ ...begun, end: next.end }, ...others] : [begun, ...found];
  }

  /** What it had left of its block before the run. */
  private getRest(unit: Unit): readonly Span[] {
    const { end: start = never } = this.begun.get(unit)?.block ?? {};
    const { end = 0 } = this.calendar.running.get(unit) ?? {};
    return end > start ? [{ start, end }] : noItems;
  }

  private begin(unit: Unit, { start, end }: Kept): void {
    const { grid, settings } = this;
    const done = start + unit.minutes * ONE_MINUTE;
    const next = Math.min(end, grid.getNextStop(settings.slot), done > grid.now ? done : never);
    this.hold(unit, { start, end: next });
  }

  private hold(unit: Unit, block: Span): void {
    const { grid, settings } = this;
    grid.take(block, Use.TASK);
    const end = block.end + settings.getBuffer(unit.node.task) * ONE_MINUTE;
    const buffer = { start: block.end, end };
    grid.take(buffer, Use.HELD);
    this.begun.set(unit, { block, buffer });
  }
}

/** Lets the blocks under way last as long as those verdicts say. Answers whether any became longer. */
export function prolong(running: Calendar['running'], verdicts: ReadonlyMap<Unit, Verdict>): boolean {
  let isLonger = false;
  for (const [unit, block] of running) {
    const end = verdicts.get(unit)?.placed[0]?.end ?? block.end;
    if (end <= block.end) continue;
    running.set(unit, { ...block, end });
    isLonger = true;
  }
  return isLonger;
}
