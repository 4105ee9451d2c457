import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  hold,
  openDrawer,
  openQuickAdd,
  openSection,
  pressBack,
  rowOf,
  signInWith,
  takeFinger,
  visit,
} from './app';
import type { SecondTab } from './seed';

const at = (minute: number) => new Date(Date.UTC(2030, 2, 5, 8, minute)).toISOString().slice(0, 19);

/** An account of 120 tasks, each with a block in the calendar of the day. */
async function start(page: Page) {
  await page.context().clock.setSystemTime(new Date('2030-03-05T07:00:00'));
  const ids = Array.from({ length: 120 }, (_, index) => `Task ${index + 1}`);
  const other = await signInWith(
    page,
    ids.map((id) => ({ id, tagIds: ['home'] })),
  );
  await other.put({
    'tags/home': { name: 'Home' },
    'filters/f': {
      name: 'Chores',
      sort: 'TREE_ORDER',
      sortOrder: 'ASC',
      criteria: [{ type: 'TAG', value: { string: 'OR', list: ['home'] } }],
    },
    ...Object.fromEntries(
      ids.map((id, index) => {
        const [begin, end] = [at(5 * index), at(5 * index + 5)];
        const times = { start: begin, end, startTimeStamp: Date.parse(begin), endTimeStamp: Date.parse(end) };
        return [`events/${id}`, { name: id, taskId: id, type: 'DYNAMIC', timeBlocked: true, ...times }];
      }),
    ),
  });
  return other;
}

/** Scrolls down until the row is on screen, and lets go only once the list stands still. */
async function scrollTo(page: Page, row: Locator) {
  const finger = await takeFinger(page);
  const isShown = () => row.evaluateAll(([first]) => first && first.getBoundingClientRect().top < 750);
  for (let drags = 0; drags < 40; drags++) {
    if (await isShown()) {
      await page.waitForTimeout(600);
      // A row that has just been drawn can lie for a moment where another one was.
      if (await isShown()) return;
    }
    await finger.down(200, 700);
    for (let y = 600; y >= 300; y -= 100) await finger.move(200, y);
    await page.waitForTimeout(100);
    await finger.up();
  }
}

async function readCompleted(other: SecondTab) {
  const documents = [...(await other.read('tasks')), ...(await other.read('events'))];
  return documents.flatMap(({ id, completed }) => (completed ? id : []));
}

const lists = {
  Outline: (page: Page) => openSection(page, 'Outline'),
  Today: (page: Page) => openSection(page, 'Today'),
  Calendar: (page: Page) => openSection(page, 'Calendar'),
  async Chores(page: Page) {
    await openDrawer(page);
    await page.getByRole('button', { name: 'Filters' }).tap();
    await page.getByRole('button', { name: 'Chores', exact: true }).tap();
  },
};

test.each(Object.entries(lists))('%s stays where it is left, whatever was pressed in it', (name, open) =>
  visit(async (page) => {
    const other = await start(page);
    await open(page);
    const isCalendar = name === 'Calendar';
    const rows = page.getByTestId(isCalendar ? 'event row' : 'row').filter({ visible: true });
    const row = (id: string) => rows.filter({ has: page.getByText(id, { exact: true }) }).first();
    const expectStill = async (id: string, act: () => Promise<unknown>) => {
      const top = (await row(id).boundingBox())?.y;
      await act();
      await page.waitForTimeout(600);
      expect((await row(id).boundingBox())?.y).toBe(top);
    };
    const leave = async (how: () => Promise<unknown>) => {
      await page.getByRole('dialog').waitFor();
      await how();
      await page.getByRole('dialog').waitFor({ state: 'detached' });
    };
    const pressBeside = () => page.touchscreen.tap(200, 300);

    if (isCalendar) {
      await hold(row('Task 2'));
      await page.getByRole('button', { name: 'Mark Complete' }).tap();
    } else await row('Task 2').getByRole('checkbox').tap();
    await expect.poll(() => readCompleted(other), { timeout: 10_000 }).toContain('Task 2');
    await expectStill('Task 1', async () => {
      await row('Task 3').getByText('Task 3', { exact: true }).tap();
      if (name === 'Outline') {
        const getTop = async () => (await row('Task 4').boundingBox())?.y;
        const top = await getTop();
        await other.update({ 'tasks/Task 3': { order: 121 * 400 } });
        await expect.poll(getTop, { timeout: 10_000 }).toBeLessThan(top ?? 0);
      }
      await leave(isCalendar ? () => pressBack(page) : pressBeside);
    });

    await scrollTo(page, row('Task 120'));
    await expectStill('Task 120', async () => {
      if (isCalendar) await hold(row('Task 119'));
      else await openQuickAdd(page);
      await leave(isCalendar ? pressBeside : () => pressBack(page));
    });
    if (isCalendar) await row('Task 119').and(page.locator(':focus')).waitFor();
    expect(new Set(await readCompleted(other))).toEqual(new Set(['Task 2']));
    expect(await page.getByRole('dialog').count()).toBe(0);
  }),
);

test('two quick presses where a popup closes are one, and a long one without a hold is a press', () =>
  visit(async (page) => {
    await page.context().clock.install({ time: new Date('2030-03-05T07:00:00') });
    const other = await signInWith(page, [{ id: 'Paint' }]);
    const button = (name: string) => page.getByRole('button', { name, exact: true });
    await openSection(page, 'Calendar');
    await button('Add').tap();
    await button('AddEvent').tap();
    await page.getByRole('textbox', { name: 'Event title' }).fill('Gym');
    const save = await button('SAVE').boundingBox();
    if (!save) throw new Error('The save button is not shown.');
    const press = () => page.touchscreen.tap(save.x + save.width / 2, save.y + save.height / 2);
    // However slow the machine is, the presses are a fifth of a second apart.
    await page.clock.pauseAt(new Date('2030-03-05T08:00:00'));
    await press();
    await page.clock.runFor(200);
    await page.getByRole('dialog').waitFor({ state: 'detached' });
    await press();
    await page.clock.resume();
    await expect.poll(() => other.read('events')).toMatchObject([{ name: 'Gym' }]);
    await page.waitForTimeout(300);
    expect(await page.getByRole('dialog').count()).toBe(0);

    await openSection(page, 'Outline');
    await rowOf(page, 'Paint').tap();
    await hold(button('No plan'));
    await page.getByRole('dialog', { name: 'Plan', exact: true }).waitFor();
  }));
