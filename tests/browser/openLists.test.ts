import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openDrawer, openSection, visit } from './app';
import { signInToLivedInAccount } from './livedIn';
import type { SecondTab } from './seed';

const patiently = { timeout: 15_000 };

/** Everything that the list says on screen, from top to bottom. */
const read = (page: Page) =>
  page.getByRole('main').evaluateAll((screens) =>
    screens
      .filter((screen) => !screen.closest('[aria-hidden="true"], [inert]'))
      .flatMap((screen) => [
        ...screen.querySelectorAll<HTMLElement>('[data-testid="row"], [data-testid="event row"], h1, h2, h3'),
      ])
      .map((row) => ({ row, top: row.getBoundingClientRect().top }))
      .filter(({ row, top }) => row.offsetHeight > 0 && top >= 0 && top < innerHeight)
      .sort((a, b) => a.top - b.top)
      .map(({ row }) => row.textContent),
  );

/** A task's plan for the day, as the scheduler's server leaves it. */
const planFor = (taskId: string, day: string, start: string) => ({
  [`events/${taskId}`]: {
    taskId,
    planId: taskId,
    type: 'DYNAMIC',
    start: `2030-03-${day}T${start}:00`,
    end: `2030-03-${day}T${start.slice(0, 2)}:45:00`,
    startTimeStamp: Date.parse(`2030-03-${day}T${start}`),
    endTimeStamp: Date.parse(`2030-03-${day}T${start.slice(0, 2)}:45`),
  },
});

const hot = { hot: true, status: 'MISSED_PLAN' };

/** What another client and a schedule run do, all while the list is open. */
async function changeEverything(other: SecondTab) {
  await other.update({ 'tasks/Paint': { name: 'Paint the fence' }, 'tasks/Long': { tagIds: ['home'] } });
  await other.put({ ...planFor('Book', '05', '16:00'), ...planFor('Paint', '05', '17:00') });
  await other.update({ 'tasks/Call': { schedulingOutcome: hot }, 'plans/past': { schedulingOutcome: hot } });
  await other.update({
    [`users/${other.uid}`]: { schedulingInfo: { lastScheduleTime: Date.parse('2030-03-05T10:00') } },
  });
  await other.update({ 'tasks/Jog': { inTrash: true, trashedAt: Date.parse('2030-03-05T10:00') } });
  await other.put({ 'tasks/Pack': null });
}

async function open(page: Page, list: string) {
  if (list !== 'Chores') return openSection(page, list);
  await openDrawer(page);
  const filter = page.getByRole('button', { name: 'Chores', exact: true });
  if (!(await filter.isVisible())) await page.getByRole('button', { name: 'Filters' }).tap();
  await filter.tap();
}

test.each(['Today', 'Chores', 'Suggestions', 'Deleted tasks', 'Calendar'])(
  'an open list shows the same as when it opens anew: %s',
  (list) =>
    visit(async (page) => {
      const other = await signInToLivedInAccount(page);
      await open(page, list);
      const before = await expect
        .poll(() => read(page))
        .not.toEqual([])
        .then(() => read(page));
      const expectAsOpenedAnew = async () => {
        await page.waitForTimeout(1500);
        const kept = await read(page);
        await openSection(page, 'Settings');
        await open(page, list);
        await expect.poll(() => read(page), patiently).toEqual(kept);
        return kept;
      };
      await changeEverything(other);
      await page.bringToFront();
      const after = await expectAsOpenedAnew();
      expect(after).not.toEqual(before);

      // Over night.
      await page.context().clock.setSystemTime(new Date('2030-03-06T07:00:00'));
      await page.waitForTimeout(5500);
      const nextDay = await expectAsOpenedAnew();
      if (list === 'Today' || list === 'Calendar') expect(nextDay).not.toEqual(after);
    }),
);
