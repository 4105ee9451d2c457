import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  addTask,
  hold,
  openDrawer,
  openSection,
  rowOf,
  signInWith,
  swipeRow,
  takeFinger,
  visit,
} from './app';
import type { SecondTab, TaskSeed } from './seed';

const patiently = { timeout: 15_000 };

/** Signs in on a Tuesday morning. The clock runs on from there. */
async function start(page: Page, tasks: readonly TaskSeed[] = []) {
  await page.context().clock.setSystemTime(new Date('2030-03-05T09:00:00'));
  return signInWith(page, tasks);
}

const button = (within: Page | Locator, name: string | RegExp) =>
  within.getByRole('button', { name, exact: true });
const choose = (page: Page, name: string) => button(page.getByRole('dialog'), name).tap();
const overlayOf = (page: Page) => page.getByText('Optimizing your schedule...');
const readTask = async (other: SecondTab, taskId: string) =>
  (await other.read('tasks')).find(({ id }) => id === taskId);

/** Drags the header by one of its texts: downwards opens it, upwards shuts it. */
async function dragHeader(page: Page, handle: Locator, distance: number) {
  const box = await handle.boundingBox();
  if (!box) throw new Error('The header is not shown.');
  const finger = await takeFinger(page);
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2];
  await finger.down(x, y);
  for (let step = 1; step <= 6; step++) await finger.move(x, y + (distance * step) / 6);
  await finger.up();
}

test('"Update Schedule" fills Today behind its overlay', () =>
  visit(async (page) => {
    const other = await start(page);
    await openSection(page, 'Today');
    await addTask(page, 'Write 1h');
    const verdict = (name: string) => rowOf(page, 'Write').getByRole('img', { name, exact: true });

    await verdict('Waiting for Update Schedule').waitFor();

    // The second opening has a least duration of its own.
    for (let run = 0; run < 2; run++) {
      const pressedAt = performance.now();
      await button(page, 'Update Schedule').tap();
      await overlayOf(page).waitFor();
      await overlayOf(page).waitFor({ state: 'detached' });
      expect(performance.now() - pressedAt).toBeGreaterThanOrEqual(3000);
      await verdict('Scheduled').waitFor();
      expect(await other.read('events')).toMatchObject([
        { type: 'DYNAMIC', start: expect.stringContaining('2030-03-05T') },
      ]);
    }
  }));

test("the outline's header shows the zoomed task, changes it through its chips and leads back up", () =>
  visit(async (page) => {
    const other = await start(page, [{ id: 'Trip', shortNote: 'By train' }]);
    await swipeRow(page, 'Trip', 'left');
    await page.getByRole('heading', { name: 'Trip' }).waitFor();
    await addTask(page, 'Pack tomorrow 2h');
    await swipeRow(page, 'Pack', 'left');
    await page.getByRole('heading', { name: 'Pack' }).waitFor();
    await button(page, 'Show header').tap();
    const details = page.getByRole('group', { name: 'Details of Pack' });
    await button(details, /^2 hr/).waitFor();

    await button(details, /^Default/).tap();
    await choose(page, 'Bundled');
    await button(details, 'Bundled').waitFor();
    await button(details, 'Parallel').tap();
    await choose(page, 'Sequential (one at a time)');
    await button(details, 'Sequential (one at a time)').waitFor();
    await button(details, 'Cascade down').tap();
    await choose(page, 'NOT cascade down');
    await button(details, /^Sequential/).waitFor({ state: 'detached' });
    await hold(button(details, /tomorrow/i));
    await choose(page, 'Delete');
    await button(details, /tomorrow/i).waitFor({ state: 'detached' });
    await expect.poll(() => other.read('plans'), patiently).toEqual([]);

    await details.getByText('Pack').tap();
    await button(page.getByRole('dialog'), 'Pack').waitFor();
    await page.keyboard.press('Escape');
    await button(details, 'NOT cascade down').waitFor();

    await button(page, 'Trip').tap();
    await page.getByRole('heading', { name: 'Trip' }).waitFor();
    await button(page, 'Show header').tap();
    await page.getByRole('group', { name: 'Details of Trip' }).getByRole('checkbox').tap();
    await expect.poll(async () => (await readTask(other, 'Trip'))?.completed, patiently).toBe(true);
  }));

test('a header is dragged open and shut, and closes when its list is scrolled', () =>
  visit(async (page) => {
    await start(page, [
      { id: 'Trip', shortNote: 'By train' },
      ...Array.from({ length: 40 }, (_, index) => ({ id: `Stop ${index}`, parent: 'Trip' })),
    ]);
    await swipeRow(page, 'Trip', 'left');
    const [title, note] = [page.getByRole('heading', { name: 'Trip' }), page.getByText('By train')];
    await dragHeader(page, title, 60);
    await button(page, 'Update Schedule').waitFor();
    await dragHeader(page, note, -60);
    await title.waitFor();
    // The end of a drag is no press on the details.
    expect(await page.getByRole('dialog').count()).toBe(0);
    await button(page, 'Show header').tap();
    await button(page, 'Update Schedule').waitFor();
    await rowOf(page, 'Stop 2').hover();
    await expect
      .poll(async () => {
        await page.mouse.wheel(0, 60);
        return title.count();
      }, patiently)
      .toBe(1);
  }));

test("a filter's header stores its order, and the Trash's restores everything", () =>
  visit(async (page) => {
    const trashed = { inTrash: true, trashedAt: Date.parse('2030-03-04T12:00:00') };
    const other = await start(page, [
      { id: 'Buy milk', tagIds: ['shop'] },
      { id: 'Old', ...trashed },
      { id: 'Older', ...trashed },
    ]);
    const criteria = [{ type: 'TAG', value: { string: 'OR', list: ['shop'] } }];
    await other.put({
      'tags/shop': { name: 'Shop' },
      'filters/f': { name: 'Shopping', sort: 'NAME', sortOrder: 'ASC', criteria },
    });
    await openDrawer(page);
    await button(page, 'Filters').tap();
    await button(page, 'Shopping').tap();
    await rowOf(page, 'Buy milk').waitFor();
    await button(page, 'Name').tap();
    await choose(page, 'Outline order');
    await button(page, 'Ascending').tap();
    await choose(page, 'Descending');
    await expect
      .poll(() => other.read('filters'), patiently)
      .toMatchObject([{ sort: 'TREE_ORDER', sortOrder: 'DESC' }]);

    await openSection(page, 'Deleted tasks');
    await rowOf(page, 'Older').waitFor();
    await button(page, 'Restore All').tap();
    await expect
      .poll(async () => (await other.read('tasks')).filter(({ inTrash }) => inTrash), patiently)
      .toEqual([]);
    expect(await readTask(other, 'Older')).toBeDefined();
  }));
