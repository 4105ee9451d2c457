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

/** Work that hands back a promise is timed until that settles. */
async function time(run: () => unknown): Promise<number> {
  const start = performance.now();
  const result = run();
  if (result instanceof Promise) await result;
  return performance.now() - start;
}

export const median = (times: readonly number[]): number =>
  [...times].sort((a, b) => a - b)[times.length >> 1] ?? 0;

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
    const measured = await time(run.work);
    const yardstick = await time(run.yardstick);
    // The first rounds run code that the engine has not compiled yet.
    if (round < rounds / 4) continue;
    works.push(measured);
    yardsticks.push(yardstick);
  }
  return { work, limit, ratio: median(works) / median(yardsticks) };
}

/** The figures at 20,000 tasks, each with how it has grown from 2,000. */
export async function measureGrowth(
  measure: (taskCount: number) => Promise<readonly Figure[]>,
): Promise<readonly Row[]> {
  const small = await measure(2000);
  return (await measure(20_000)).map((figure, place) => ({
    ...figure,
    growth: figure.ratio / (small[place]?.ratio ?? figure.ratio),
    growthLimit: figure.limit === null ? null : 2,
  }));
}

/** As a table, or with `--json` for a program to read. */
export function printRows(rows: readonly Row[], heading: string): void {
  if (process.argv.includes('--json')) {
    console.log(JSON.stringify(rows, null, 2));
  } else {
    console.log(`${heading}\n`);
    for (const { work, ratio, limit, growth, growthLimit } of rows) {
      const isOver =
        (limit !== null && ratio > limit) || Boolean(growth && growthLimit && growth > growthLimit);
      const figures = [ratio.toFixed(2), limit ?? '-', growth?.toFixed(2) ?? '-', growthLimit ?? '-'];
      console.log(
        `${work.padEnd(50)}${figures.map((figure) => String(figure).padStart(8)).join('')}${isOver ? '  over' : ''}`,
      );
    }
  }
}
