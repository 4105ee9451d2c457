import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openSection, pressBack, rowOf, signInWith, swipeRow, visit } from './app';
import type { TaskSeed } from './seed';

const patiently = { timeout: 15_000 };
const at = (time: string) => `2030-03-05T${time}:00`;

async function start(page: Page, tasks: readonly TaskSeed[]) {
  await page.context().clock.setSystemTime(new Date(at('09:00')));
  return signInWith(page, tasks);
}

const between = (from: string, to: string) => ({
  start: at(from),
  end: at(to),
  startTimeStamp: Date.parse(at(from)),
  endTimeStamp: Date.parse(at(to)),
});

/** The texts of a row, in their order. */
const expectTexts = (page: Page, name: string, texts: readonly string[]) =>
  expect
    .poll(
      async () =>
        (await rowOf(page, name).innerText()).split('\n').map((line) => line.replace(/\s+/g, ' ').trim()),
      patiently,
    )
    .toEqual([name, ...texts]);

/** The texts of rows that take more than one line, or reach below their row. */
const findMisfits = (page: Page) =>
  page.getByTestId('row').evaluateAll((rows) =>
    rows.flatMap((row) =>
      [...row.querySelectorAll('[dir]')].flatMap((text) => {
        const { height, bottom } = text.getBoundingClientRect();
        return height > 24 || bottom > row.getBoundingClientRect().bottom ? text.textContent : [];
      }),
    ),
  );

test('a row of the outline follows its task, and grows by a line for its chips', () =>
  visit(async (page) => {
    const other = await start(page, [{ id: 'Paint' }, { id: 'Read' }]);
    const getDistance = async () => {
      const [first, second] = await Promise.all(
        ['Paint', 'Read'].map((name) => rowOf(page, name).boundingBox()),
      );
      return first && second && second.y - first.y;
    };
    await expect.poll(getDistance, patiently).toBe(54);

    await other.put({ 'tags/home': { name: 'Home' } });
    await other.update({ 'tasks/Paint': { tagIds: ['home'], duration: { remainingTime: 90 } } });
    await expectTexts(page, 'Paint', ['Home', '1 hr 30 min']);
    await expect.poll(getDistance, patiently).toBe(78);
    await other.update({ 'tags/home': { name: 'House' } });
    await expectTexts(page, 'Paint', ['House', '1 hr 30 min']);

    // A chip has no press of its own.
    await rowOf(page, 'Paint').getByText('House').tap({ force: true });
    await page.getByRole('dialog', { name: 'Edit task' }).getByText('Paint').waitFor();
  }));

test("Today's rows keep their chips on one line of a narrow screen, and a box completes its event", () =>
  visit(async (page) => {
    await page.setViewportSize({ width: 320, height: 700 });
    const other = await start(page, [{ id: 'Paint', tagIds: ['home'], duration: { remainingTime: 60 } }]);
    await other.put({
      'tags/home': { name: 'Everything that has to be done around the house' },
      'events/holiday': { name: 'Holiday', type: 'BLOCKED', allDay: true, ...between('00:00', '23:59') },
      'events/dentist': { name: 'Dentist', type: 'BLOCKED', ...between('11:00', '11:45') },
      'events/paint': { taskId: 'Paint', type: 'DYNAMIC', timeBlocked: true, ...between('12:00', '12:30') },
    });
    await openSection(page, 'Today');
    await expectTexts(page, 'Holiday', ['All day']);
    await expectTexts(page, 'Dentist', ['11:00 AM - 11:45 AM', '45 min']);
    await expectTexts(page, 'Paint', [
      '12:00 PM - 12:30 PM',
      'Everything that has to be done around the house',
      '30 min / 1 hr',
      'Outline',
    ]);
    expect(await findMisfits(page)).toEqual([]);

    await page.getByRole('checkbox', { name: 'Dentist' }).tap();
    await expect
      .poll(
        async () => (await other.read('events')).flatMap(({ id, completed }) => (completed ? id : [])),
        patiently,
      )
      .toEqual(['dentist']);
  }));

test("the footer's menu acts on the selection, and one that was given up is forgotten", () =>
  visit(async (page) => {
    const other = await start(page, [{ id: 'Paint' }, { id: 'Read' }, { id: 'Cook' }]);
    const remove = page.getByRole('button', { name: 'Delete', exact: true });
    async function openMenu(first: string, second: string) {
      await swipeRow(page, first, 'right');
      await page.getByText('1 items selected').waitFor();
      await rowOf(page, second).tap();
      await page.getByText('2 items selected').waitFor();
      await page.getByRole('button', { name: 'Menu for selected tasks' }).tap();
      await page.getByText('items selected').waitFor({ state: 'detached' });
      await remove.waitFor();
    }

    await openMenu('Read', 'Paint');
    await pressBack(page);
    await remove.waitFor({ state: 'detached' });
    await openMenu('Paint', 'Cook');
    await remove.tap();
    const getTrashed = async () =>
      (await other.read('tasks')).flatMap(({ id, inTrash }) => (inTrash ? id : [])).sort();
    await expect.poll(getTrashed, patiently).toEqual(['Cook', 'Paint']);
  }));
