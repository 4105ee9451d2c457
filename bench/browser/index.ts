import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type BrowserContext, type BrowserContextOptions, chromium } from 'playwright-core';
import { type Account, createAccount, noPast } from '../account';
import { type Figure, median, printRows } from '../measure';
import { fillDevice, openApp, openBlankPage, phone, readRecords } from './device';
import { Meter } from './meter';
import { type Build, measurePhones } from './slowPhone';
import { ROUNDS, type Steps, steps } from './steps';

const TASK_COUNT = 20_000;

/** What the ratios were in milliseconds and megabytes. It stays out of the table, and out of its JSON. */
const tell = (text: string) => console.error(text);

async function measureStart(
  large: BrowserContext,
  small: BrowserContext,
  address: string,
): Promise<Figure[]> {
  async function open(context: BrowserContext) {
    const { page, time } = await openApp(context, address);
    const meter = await Meter.attach(page);
    await meter.rest();
    const heap = await meter.heap();
    await page.close();
    return { time, heap };
  }
  async function read() {
    const meter = await Meter.attach(await openBlankPage(large, address));
    const before = await meter.heap();
    const time = await readRecords(meter.page);
    const heap = (await meter.heap()) - before;
    await meter.page.close();
    return { time, heap };
  }
  const rounds: Record<'work' | 'S' | 'R', Record<'time' | 'heap', number>>[] = [];
  while (rounds.length < 6) rounds.push({ work: await open(large), S: await open(small), R: await read() });

  // The first round fills the browser's caches.
  const middle = (of: 'work' | 'S' | 'R', what: 'time' | 'heap') =>
    median(rounds.slice(1).map((round) => round[of][what]));
  for (const of of ['work', 'S', 'R'] as const) {
    tell(`start, ${of}: ${middle(of, 'time').toFixed(0)} ms, ${(middle(of, 'heap') / 1e6).toFixed(1)} MB`);
  }
  return [
    {
      work: 'open the page (S + R)',
      ratio: middle('work', 'time') / (middle('S', 'time') + middle('R', 'time')),
      limit: 1.4,
    },
    {
      work: 'heap above that of 20 tasks (parsed records)',
      ratio: (middle('work', 'heap') - middle('S', 'heap')) / middle('R', 'heap'),
      limit: 1.4,
    },
  ];
}

async function measureSteps(group: Steps, device: BrowserContext, address: string, account: Account) {
  const { page } = await openApp(device, address);
  const meter = await Meter.attach(page);
  await group.prepare?.(meter, account);
  const rounds: (readonly number[])[] = [];
  const yardsticks: number[] = [];
  for (let round = 0; round < ROUNDS; round += 1) {
    rounds.push(await group.round(meter, round, account));
    yardsticks.push(await meter.spread());
  }
  await page.close();
  return Object.entries(group.limits).map(([work, limit], place): Figure => {
    const times = rounds.map((round) => round[place] ?? Number.NaN);
    const all = times.map((time) => time.toFixed(1)).join(', ');
    tell(`${work}: ${all} ms; C is ${median(yardsticks).toFixed(1)} ms`);
    return { work, limit, ratio: median(times) / median(yardsticks) };
  });
}

export const groupNames = ['start', 'phone', ...Object.keys(steps)];

/** With the address of another build, the phone group measures both. */
export async function measure(
  executablePath: string,
  address: string,
  names: readonly string[],
  otherAddress?: string,
) {
  const profiles = mkdtempSync(join(tmpdir(), 'zentimo-bench-'));
  const devices: BrowserContext[] = [];
  // A context without a profile keeps its database in memory, which no user's browser does.
  async function createDevice(account: Account, options: BrowserContextOptions = {}, from = address) {
    const profile = join(profiles, String(devices.length));
    const device = await chromium.launchPersistentContext(profile, { ...phone, ...options, executablePath });
    devices.push(device);
    await fillDevice(device, from, account);
    return device;
  }
  try {
    const account = createAccount(TASK_COUNT);
    const figures: Figure[] = [];
    if (names.includes('phone')) {
      const builds: Build[] = [];
      for (const [name, from] of Object.entries({ '': address, ', other build': otherAddress })) {
        if (!from) continue;
        const device = await createDevice(account, { isMobile: true, hasTouch: true }, from);
        builds.push({ name, device, address: from });
      }
      figures.push(...(await measurePhones(builds, tell)));
    }
    const device = names.some((name) => name !== 'phone') && (await createDevice(account));
    if (device && names.includes('start')) {
      const small = await createDevice({ ...createAccount(20), events: [], past: noPast });
      figures.push(...(await measureStart(device, small, address)));
    }
    for (const [name, group] of Object.entries(steps)) {
      if (device && names.includes(name))
        figures.push(...(await measureSteps(group, device, address, account)));
    }
    printRows(
      figures.map((figure) => ({ ...figure, growth: null, growthLimit: null })),
      'At 20,000 tasks with every parent open, as multiples of C unless a row names its yardstick.\n' +
        'C is spreading an object of 20,000 keys, S opening 20 tasks, R reading and parsing the records.',
    );
  } finally {
    for (const device of devices) await device.close();
    rmSync(profiles, { recursive: true, force: true });
  }
}

/** Fills a browser profile and leaves the app open in it until the browser is closed. */
export async function show(executablePath: string, address: string, profile: string) {
  const { DISPLAY, WAYLAND_DISPLAY } = process.env;
  const headless = process.platform === 'linux' && !DISPLAY && !WAYLAND_DISPLAY;
  const args = headless ? ['--remote-debugging-port=9222'] : [];
  const context = await chromium.launchPersistentContext(profile, {
    ...phone,
    executablePath,
    headless,
    args,
  });
  await fillDevice(context, address, createAccount(TASK_COUNT));
  await (await context.newPage()).goto(address);
  console.log(`The app is open at ${address} with 20,000 tasks, in the profile ${profile}.`);
  if (headless) console.log('There is no screen here: connect to the browser at http://localhost:9222.');
  await context.waitForEvent('close', { timeout: 0 });
}
