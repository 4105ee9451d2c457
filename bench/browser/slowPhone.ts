import type { BrowserContext } from 'playwright-core';
import { type Figure, median } from '../measure';
import { Meter } from './meter';
import { installProbe } from './probe';
import { button, ROUNDS, ROW, searchTerms } from './steps';

/** How much slower a mid-range phone is than a desktop computer. */
const SLOWING = 4;

const works = ['the usable list', 'longest task in twelve flicks', 'a key in the search field'] as const;
const limits = [105, 2, 4];

/** A built app in a browser profile of its own. */
export interface Build {
  readonly name: string;
  readonly device: BrowserContext;
  readonly address: string;
}

/** Opens the app; `time` ends once its list is painted and the page has nothing more urgent to do than to answer. */
async function open({ device, address }: Build) {
  const page = await device.newPage();
  await page.addInitScript(installProbe);
  await page.addInitScript(() => console.timeStamp('begin'));
  const meter = await Meter.attach(page);
  await meter.session.send('Emulation.setCPUThrottlingRate', { rate: SLOWING });
  const time = await meter.time(async () => {
    await page.goto(address, { waitUntil: 'commit' });
    await page.evaluate(async () => {
      await probe.opened;
      await new Promise((resolve) => requestIdleCallback(resolve));
      console.timeStamp('end');
    });
  });
  return { meter, time };
}

/** A finger leaves the screen fast, and the list goes on by itself. */
async function flick({ page, session }: Meter) {
  let timestamp = Date.now() / 1000;
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...heights: number[]) => {
    timestamp += 0.012;
    const touchPoints = heights.map((y) => ({ x: 200, y }));
    return session.send('Input.dispatchTouchEvent', { type, timestamp, touchPoints });
  };
  // A finger doesn't wait for the page's answer, or a slow page would take it for a long press.
  await Promise.all([
    touch('touchStart', 800),
    ...[600, 400, 200].map((y) => touch('touchMove', y)),
    touch('touchEnd'),
  ]);
  await page.waitForTimeout(300);
}

async function search({ meter, round }: { meter: Meter; round: number }) {
  const { page } = meter;
  await button(page, 'Search').click();
  const field = page.getByRole('textbox', { name: 'Search' });
  const term = searchTerms[round] ?? '';
  await field.fill(term.slice(0, -1));
  await meter.rest();
  // The words are taken over after one wait, and looked for after another. While a slowed page waits, it counts as busy.
  const watch = { from: 200, waits: 2, until: `[aria-label="Filter editor"] ${ROW}`, is: 'changed' } as const;
  return meter.step(watch, () => page.keyboard.press(term.slice(-1)));
}

/** Runs the builds in turn, so that a busy machine slows them all. */
export async function measurePhones(
  builds: readonly Build[],
  tell: (text: string) => void,
): Promise<Figure[]> {
  const rounds = new Map(
    builds.map((build) => [build, { times: [] as number[][], yardsticks: [] as number[] }]),
  );
  // The first round fills the browser's caches.
  for (let round = -1; round < ROUNDS; round += 1) {
    for (const [build, { times, yardsticks }] of rounds) {
      const { meter, time } = await open(build);
      if (round >= 0) {
        await meter.rest();
        const longest = await meter.longestTask(async () => {
          for (let count = 0; count < 12; count += 1) await flick(meter);
        });
        times.push([time, longest, await search({ meter, round })]);
        yardsticks.push(await meter.spread());
      }
      await meter.page.close();
    }
  }
  return works.flatMap((work, place) =>
    [...rounds].map(([{ name }, { times, yardsticks }]): Figure => {
      const taken = times.map((round) => round[place] ?? Number.NaN);
      const all = taken.map((time) => time.toFixed(0)).join(', ');
      tell(`${work}${name}: ${all} ms; C is ${median(yardsticks).toFixed(1)} ms`);
      const limit = name ? null : (limits[place] ?? null);
      return { work: `phone: ${work}${name}`, limit, ratio: median(taken) / median(yardsticks) };
    }),
  );
}
