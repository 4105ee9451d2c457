import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  addTask,
  hold,
  openDrawer,
  openSection,
  type Pointer,
  pressBack,
  rowOf,
  signInWith,
  swipeRow,
  takeFinger,
  visit,
} from './app';
import type { TaskSeed } from './seed';

const outline: readonly TaskSeed[] = [
  { id: 'Trip' },
  { id: 'Pack', parent: 'Trip' },
  { id: 'Book', parent: 'Trip' },
  { id: 'Paint', favorite: true },
  { id: 'Read' },
];

/** The rows from top to bottom. */
const expectRows = (page: Page, names: readonly string[]) =>
  expect
    .poll(
      () =>
        page.getByTestId('row').evaluateAll((rows) =>
          rows
            .filter((row) => !row.closest('[aria-hidden="true"]') && row.getBoundingClientRect().top > -1000)
            .sort((a, b) => a.getBoundingClientRect().top - b.getBoundingClientRect().top)
            .map((row) => row.getAttribute('aria-label')?.trim()),
        ),
      { timeout: 15_000 },
    )
    .toEqual(names);

const pointers = {
  mouse: async ({ mouse }: Page): Promise<Pointer> => ({
    down: (x, y) => mouse.move(x, y).then(() => mouse.down()),
    move: (x, y) => mouse.move(x, y),
    up: () => mouse.up(),
  }),
  finger: takeFinger,
};

async function middleOf(page: Page, name: string): Promise<number> {
  const box = await rowOf(page, name).boundingBox();
  return box ? box.y + box.height * 0.6 : Number.NaN;
}

async function pickUp(page: Page, pointer: Pointer, name: string) {
  await pointer.down(200, await middleOf(page, name));
  await page.getByTestId('drop line').waitFor();
}

async function drag(page: Page, pointer: Pointer, name: string, below: string, sideways = 0) {
  const y = await middleOf(page, below);
  await pickUp(page, pointer, name);
  await pointer.move(200, y);
  await pointer.move(200 + sideways, y + 1);
  await pointer.up();
  await page.getByTestId('drop line').waitFor({ state: 'detached' });
}

test('the outline opens, zooms in and out, and leaves a task that is deleted elsewhere', () =>
  visit(async (page) => {
    const other = await signInWith(page, outline);
    await page.getByRole('button', { name: 'Subtasks of Trip' }).tap();
    await expectRows(page, ['Trip', 'Pack', 'Book', 'Paint', 'Read']);
    await swipeRow(page, 'Trip', 'left');
    await expectRows(page, ['Pack', 'Book']);
    await addTask(page, 'Tickets');
    await expectRows(page, ['Pack', 'Book', 'Tickets']);
    await pressBack(page);
    await expectRows(page, ['Trip', 'Pack', 'Book', 'Tickets', 'Paint', 'Read']);

    await openDrawer(page);
    await page.getByRole('button', { name: 'Favorites' }).tap();
    await page.getByRole('button', { name: 'Paint', exact: true }).tap();
    await expectRows(page, []);
    await other.put({ 'tasks/Paint': null });
    await expectRows(page, ['Trip', 'Pack', 'Book', 'Tickets', 'Read']);
  }));

test('going back finds a list as far down as it was left', () =>
  visit(async (page) => {
    await signInWith(page, [
      ...Array.from({ length: 40 }, (_, index) => ({ id: `Task ${index}` })),
      { id: 'Trip' },
      { id: 'Pack', parent: 'Trip' },
    ]);
    const getTop = async () => (await rowOf(page, 'Trip').boundingBox())?.y;
    await rowOf(page, 'Task 1').hover();
    await page.mouse.wheel(0, 5000);
    await expect.poll(getTop).toBeLessThan(800);
    // The list's header closes as it is scrolled.
    await page.waitForTimeout(500);
    const top = await getTop();

    await swipeRow(page, 'Trip', 'left');
    await expectRows(page, ['Pack']);
    await pressBack(page);
    await expect.poll(getTop).toBe(top);

    await openSection(page, 'Deleted tasks');
    await rowOf(page, 'Trip').waitFor({ state: 'detached' });
    await pressBack(page);
    await expect.poll(getTop).toBe(top);
  }));

test('opening a task at the deepest level moves the view one level in', () =>
  visit(async (page) => {
    const names = ['One', 'Two', 'Three', 'Four', 'Five'];
    await signInWith(
      page,
      names.map((id, index) => ({ id, ...(index > 0 && { parent: names[index - 1] }) })),
    );
    for (const name of names.slice(0, -1))
      await page.getByRole('button', { name: `Subtasks of ${name}` }).tap();
    await expectRows(page, names.slice(1));
  }));

test.each(['mouse', 'finger'] as const)('rows are dragged into order by %s, also past a delivery', (kind) =>
  visit(
    async (page) => {
      const other = await signInWith(page, outline);
      const pointer = await pointers[kind](page);
      await expectRows(page, ['Trip', 'Paint', 'Read']);
      await drag(page, pointer, 'Trip', 'Read');
      await expectRows(page, ['Paint', 'Read', 'Trip']);
      await drag(page, pointer, 'Read', 'Paint', 40);
      await expectRows(page, ['Paint', 'Trip']);
      await expect
        .poll(async () => (await other.read('tasks')).find(({ id }) => id === 'Read')?.parent)
        .toBe('Paint');

      await pickUp(page, pointer, 'Paint');
      await pointer.move(200, await middleOf(page, 'Trip'));
      await page.keyboard.press('Escape');
      await page.getByTestId('drop line').waitFor({ state: 'detached' });
      await pointer.up();
      await expectRows(page, ['Paint', 'Trip']);

      await pickUp(page, pointer, 'Paint');
      await other.putTasks([{ id: 'First', order: 1 }]);
      await expectRows(page, ['First', 'Paint', 'Trip']);
      await pointer.move(200, await middleOf(page, 'Trip'));
      await pointer.up();
      await expectRows(page, ['First', 'Trip', 'Paint']);
    },
    { onDesktop: kind === 'mouse' },
  ),
);

test('a drag scrolls the list at its edge and survives the rows that pass', () =>
  visit(async (page) => {
    const other = await signInWith(
      page,
      Array.from({ length: 60 }, (_, index) => ({ id: `Task ${index}` })),
    );
    const pointer = await takeFinger(page);
    await pickUp(page, pointer, 'Task 1');
    await pointer.move(200, 500);
    await pointer.move(200, 835);
    await expect.poll(() => middleOf(page, 'Task 59'), { timeout: 20_000 }).toBeLessThan(770);
    await pointer.move(200, 400);
    await pointer.move(200, await middleOf(page, 'Task 57'));
    await pointer.up();
    const getLastIds = async () =>
      (await other.read('tasks'))
        .filter(({ id }) => id.startsWith('Task'))
        .sort((a, b) => (a.order ?? 0) - (b.order ?? 0))
        .map(({ id }) => id)
        .slice(-4);
    await expect.poll(getLastIds).toEqual(['Task 57', 'Task 1', 'Task 58', 'Task 59']);
  }));

test('tasks are ticked off alone and as a selection, and come back from the Trash', () =>
  visit(async (page) => {
    const other = await signInWith(page, [
      ...outline,
      { id: 'Old', inTrash: true, trashedAt: Date.now() - 2000 },
      { id: 'Older', inTrash: true, trashedAt: Date.now() - 9000 },
    ]);
    await page.getByRole('checkbox', { name: 'Read' }).tap();
    await swipeRow(page, 'Paint', 'right');
    await page.getByText('1 items selected').waitFor();
    await rowOf(page, 'Trip').tap();
    await page.getByText('2 items selected').waitFor();
    await page.getByRole('button', { name: 'Complete selected tasks' }).tap();
    const getCompleted = async () =>
      (await other.read('tasks')).flatMap((task) => (task.completed ? task.id : []));
    await expect
      .poll(async () => (await getCompleted()).sort())
      .toEqual(['Book', 'Pack', 'Paint', 'Read', 'Trip']);

    await openSection(page, 'Deleted tasks');
    await expectRows(page, ['Old', 'Older']);
    await hold(rowOf(page, 'Older'));
    await page.getByRole('button', { name: 'Restore', exact: true }).tap();
    await expectRows(page, ['Old']);
    await page.getByRole('button', { name: 'Empty Trash' }).tap();
    await expectRows(page, []);
  }));

test('a drop in Today holds, and the next schedule follows it', () =>
  visit(async (page) => {
    await page.clock.install({ time: new Date(new Date().setHours(8, 0, 0, 0)) });
    await signInWith(page);
    await openSection(page, 'Today');
    for (const name of ['Write', 'Shop', 'Cook']) await addTask(page, `${name} 1h`);
    const reschedule = async () => {
      await page.getByRole('button', { name: 'Update Schedule' }).tap();
      await page.getByRole('dialog').waitFor();
      await page.getByRole('dialog').waitFor({ state: 'detached' });
    };
    await reschedule();
    await expectRows(page, ['Write', 'Shop', 'Cook']);
    await drag(page, await takeFinger(page), 'Write', 'Cook');
    await expectRows(page, ['Shop', 'Cook', 'Write']);
    await reschedule();
    await expectRows(page, ['Shop', 'Cook', 'Write']);
  }));
