export interface Figure {
  readonly work: string;
  readonly ratio: number;
  /** Null: printed for comparison only. */
  readonly limit: number | null;
}

/** A line of the table. */
export interface Row extends Figure {
  /** Null where there is no smaller case to grow from. */
  readonly growth: number | null;
  readonly growthLimit: number | null;
}

const time = (run: () => unknown): number => {
  const start = performance.now();
  run();
  return performance.now() - start;
};

const median = (times: readonly number[]): number => [...times].sort((a, b) => a - b)[times.length >> 1] ?? 0;

/**
 * How many times the yardstick the work takes. Both are timed in turn, so that a machine that is busy or warms
 * up is so for both. `prepare` is not timed.
 */
export async function compare(
  work: string,
  limit: number | null,
  run: {
    readonly prepare?: () => void | Promise<void>;
    readonly work: () => unknown;
    readonly yardstick: () => unknown;
  },
  rounds = 60,
): Promise<Figure> {
  const works: number[] = [];
  const yardsticks: number[] = [];
  for (let round = 0; round < rounds; round += 1) {
    await run.prepare?.();
    const measured = time(run.work);
    const yardstick = time(run.yardstick);
    // The first rounds run code that the engine has not compiled yet.
    if (round < rounds / 4) continue;
    works.push(measured);
    yardsticks.push(yardstick);
  }
  return { work, limit, ratio: median(works) / median(yardsticks) };
}
