import type { CDPSession, Locator, Page } from 'playwright-core';
import { median } from '../measure';
import type { Watch } from './probe';

const PATIENCE = 60_000;

interface TraceEvent {
  readonly name: string;
  readonly pid: number;
  readonly tid: number;
  /** Processor time in microseconds. */
  readonly tdur?: number;
}

/** Measures a page's processor time in milliseconds. The time on the clock swings with the machine's load. */
export class Meter {
  private constructor(
    readonly page: Page,
    readonly session: CDPSession,
  ) {}

  static async attach(page: Page): Promise<Meter> {
    const session = await page.context().newCDPSession(page);
    await session.send('Performance.enable', { timeDomain: 'threadTicks' });
    return new Meter(page, session);
  }

  /** The time between the two stamps that the action makes the page set. */
  async time(action: () => Promise<unknown>): Promise<number> {
    const stamps = new Map<string, number>();
    let end = () => {};
    let timer: NodeJS.Timeout | undefined;
    const ended = new Promise<void>((resolve, reject) => {
      end = resolve;
      timer = setTimeout(() => reject(new Error('A step never showed its result.')), PATIENCE);
    });
    const note = ({ title, metrics }: { title: string; metrics: { name: string; value: number }[] }) => {
      stamps.set(title, 1000 * (metrics.find(({ name }) => name === 'ThreadTime')?.value ?? Number.NaN));
      if (title === 'end') end();
    };
    this.session.on('Performance.metrics', note);
    try {
      await Promise.all([action(), ended]);
    } finally {
      clearTimeout(timer);
      this.session.off('Performance.metrics', note);
    }
    return (stamps.get('end') ?? Number.NaN) - (stamps.get('begin') ?? Number.NaN);
  }

  /** The yardstick C. */
  async spread(): Promise<number> {
    const times: number[] = [];
    while (times.length < 3) times.push(await this.time(() => this.page.evaluate(() => probe.spread())));
    return median(times);
  }

  /** Lets what the last step has set off come to its end, so that the next one is not charged with it. */
  async rest(): Promise<void> {
    await this.page.waitForTimeout(300);
    await this.page.evaluate(() => new Promise((resolve) => requestIdleCallback(resolve, { timeout: 1000 })));
  }

  async step(watch: Watch, action: () => Promise<unknown>): Promise<number> {
    await this.rest();
    await this.page.evaluate((step) => probe.watch(step), watch);
    return this.time(action);
  }

  /** The place is looked up beforehand, since looking costs the page time too. */
  async press(target: Locator, watch: Omit<Watch, 'from'> & Partial<Watch>): Promise<number> {
    await target.hover();
    return this.step({ from: 'pointerdown', ...watch }, async () => {
      await this.page.mouse.down();
      await this.page.mouse.up();
    });
  }

  key(key: string, watch: Omit<Watch, 'from'>): Promise<number> {
    return this.step({ from: 'keydown', ...watch }, () => this.page.keyboard.press(key));
  }

  /** Scrolls the list in the middle of the screen down, at so many points a second. */
  async scroll(distance: number, speed: number): Promise<void> {
    await this.session.send('Input.synthesizeScrollGesture', { x: 200, y: 500, yDistance: -distance, speed });
  }

  /** The time for each row that passes while the list is scrolled briskly. */
  async scrollRows(rows: string): Promise<number> {
    const distance = 3000;
    await this.rest();
    const getOffset = () =>
      this.page
        .locator(rows)
        .first()
        .evaluate((row) => {
          let offset = 0;
          for (let box = row.parentElement; box; box = box.parentElement) offset += box.scrollTop;
          return offset;
        });
    const before = await getOffset();
    const time = await this.time(async () => {
      await this.page.evaluate(() => console.timeStamp('begin'));
      await this.scroll(distance, 3000);
      await this.page.evaluate(() => console.timeStamp('end'));
    });
    const rowHeight = await this.page.locator(rows).evaluateAll((all) => {
      const tops = all
        .map((row) => row.getBoundingClientRect().top)
        .filter((top) => top > 0 && top < innerHeight);
      return (Math.max(...tops) - Math.min(...tops)) / (tops.length - 1);
    });
    return time / (((await getOffset()) - before) / rowHeight);
  }

  async longestTask(action: () => Promise<unknown>): Promise<number> {
    const browser = this.page.context().browser();
    if (!browser) throw new Error('The page has no browser.');
    const categories = ['devtools.timeline', 'disabled-by-default-devtools.timeline'];
    await browser.startTracing(this.page, { categories });
    await this.page.evaluate(() => console.timeStamp('thread'));
    await action();
    const events: readonly TraceEvent[] = JSON.parse(String(await browser.stopTracing())).traceEvents;
    const thread = events.find(({ name }) => name === 'TimeStamp');
    const tasks = events.filter(
      ({ name, pid, tid }) => name === 'RunTask' && pid === thread?.pid && tid === thread.tid,
    );
    if (tasks.length === 0) throw new Error('The trace holds no task of the page.');
    return Math.max(...tasks.map(({ tdur = 0 }) => tdur)) / 1000;
  }

  /** Bytes that are still held after a collection. */
  async heap(): Promise<number> {
    await this.session.send('HeapProfiler.collectGarbage');
    return (await this.session.send('Runtime.getHeapUsage')).usedSize;
  }
}
