import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { pressBack, rowOf, signInWith, visit } from './app';

const patiently = { timeout: 15_000 };
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last();
const question = (page: Page) => page.getByRole('dialog', { name: 'Discard Changes?' });

async function placeOf(target: Locator): Promise<readonly [number, number]> {
  const box = await target.boundingBox();
  if (!box) throw new Error('What is to be pressed is not shown.');
  return [box.x + box.width / 2, box.y + box.height / 2];
}

/** Presses the one with the mouse, and lets go on the other. */
async function slide(page: Page, from: Locator, to: Locator) {
  await from.click({ trial: true });
  const places = [await placeOf(from), await placeOf(to)] as const;
  await page.mouse.move(...places[0]);
  await page.mouse.down();
  await page.mouse.move(...places[1], { steps: 4 });
  await page.mouse.up();
}

test('a press that slips off does nothing', () =>
  visit(
    async (page) => {
      const other = await signInWith(page, [{ id: 'Paint' }, { id: 'Read' }, { id: 'Trip' }]);
      const box = page.getByRole('checkbox', { name: 'Paint' });
      const name = (id: string) => rowOf(page, id).getByText(id, { exact: true });
      for (const [from, to] of [
        [box, name('Paint')],
        [box, page.getByRole('checkbox', { name: 'Read' })],
        [name('Paint'), box],
        [name('Paint'), name('Trip')],
        [button(page, 'Add'), name('Read')],
        [button(page, 'Filter'), button(page, 'Search')],
      ] as const)
        await slide(page, from, to);
      await page.waitForTimeout(500);
      expect(await page.getByRole('dialog').count()).toBe(0);
      expect(await button(page, 'Add Task').count()).toBe(0);
      expect((await other.read('tasks')).filter(({ completed }) => completed)).toEqual([]);

      await name('Paint').click();
      const popup = page.getByRole('dialog', { name: 'Edit task', exact: true });
      await popup.waitFor();
      const beside = page.getByTestId('backdrop');
      await page.mouse.move(20, 20);
      await page.mouse.down();
      await page.mouse.move(...(await placeOf(button(page, 'Paint'))), { steps: 4 });
      await page.mouse.up();
      await page.waitForTimeout(500);
      await popup.waitFor();
      await beside.click({ position: { x: 20, y: 20 } });
      await popup.waitFor({ state: 'detached' });
      await box.click();
      await expect
        .poll(async () => (await other.read('tasks')).find(({ id }) => id === 'Paint')?.completed)
        .toBe(true);
    },
    { onDesktop: true },
  ));

const ways = {
  Escape: (page: Page) => page.keyboard.press('Escape'),
  Back: pressBack,
  beside: (page: Page) => page.mouse.click(20, 20),
  arrow: (page: Page) => button(page, 'Back').click(),
};

/** How to open each sheet, its field, and the ways out that it has. */
const sheets = {
  'quick add': {
    label: 'New task',
    async open(page: Page) {
      await button(page, 'Add').click();
      await button(page, 'Add Task').click();
    },
    field: (page: Page) => page.getByRole('textbox', { name: 'Task name' }),
    ways: ['Escape', 'Back', 'beside'],
  },
  note: {
    label: 'Note',
    async open(page: Page) {
      await rowOf(page, 'Paint').getByText('Paint').click();
      await button(page, 'Note').click();
      await button(page, 'Add Note').click();
    },
    field: (page: Page) => page.getByRole('textbox', { name: 'Note', exact: true }),
    ways: ['Escape', 'Back', 'beside'],
  },
  event: {
    label: 'Event',
    async open(page: Page) {
      await button(page, 'Add').click();
      await button(page, 'AddEvent').click();
    },
    field: (page: Page) => page.getByRole('textbox', { name: 'Event title' }),
    ways: ['Escape', 'Back', 'arrow'],
  },
  plan: {
    label: 'Plan',
    async open(page: Page) {
      await rowOf(page, 'Paint').getByText('Paint').click();
      await button(page, 'No plan').click();
    },
    field: (page: Page) => page.getByRole('textbox', { name: 'Plan for' }),
    ways: ['Escape', 'Back', 'arrow'],
  },
} as const;

const readField = (field: Locator) =>
  field.evaluate((element) => ('value' in element ? element.value : element.textContent));

test.each(Object.entries(sheets))('every way out of the %s asks where something was typed', (_name, sheet) =>
  visit(
    async (page) => {
      await signInWith(page, [{ id: 'Paint' }]);
      const popup = page.getByRole('dialog', { name: sheet.label, exact: true });
      for (const way of sheet.ways) {
        await sheet.open(page);
        await sheet.field(page).click();
        await ways[way](page);
        await popup.waitFor({ state: 'detached' });
        await page.keyboard.press('Escape');

        await sheet.open(page);
        await sheet.field(page).click();
        await page.keyboard.type('Ten minutes of work');
        const asked = page.waitForEvent('dialog');
        await page.evaluate(() => setTimeout(() => location.reload()));
        await (await asked).dismiss();
        for (const answer of ['No', 'Yes']) {
          await ways[way](page);
          await question(page).getByRole('button', { name: answer }).click();
          await question(page).waitFor({ state: 'detached' });
          if (answer === 'No') expect(await readField(sheet.field(page))).toBe('Ten minutes of work');
        }
        await popup.waitFor({ state: 'detached' });
        await page.keyboard.press('Escape');
      }
      page.once('dialog', (dialog) => {
        throw new Error(`Nothing would be lost, and there is a question of type ${dialog.type()}.`);
      });
      await page.reload();
    },
    { onDesktop: true },
  ),
);

test("a new filter's name isn't lost, and Enter saves it", () =>
  visit(
    async (page) => {
      const other = await signInWith(page, [{ id: 'Paint' }]);
      const editor = page.getByRole('dialog', { name: 'Filter editor' });
      const title = page.getByRole('textbox', { name: 'Filter title' });
      await button(page, 'Search').click();
      await page.getByRole('textbox', { name: 'Search' }).fill('Paint');
      await button(page, 'SAVE FILTER').click();
      await title.fill('Chores');
      await page.keyboard.press('Escape');
      await title.waitFor({ state: 'detached' });
      await page.keyboard.press('Escape');
      await question(page).getByRole('button', { name: 'No' }).click();

      await button(page, 'SAVE FILTER').click();
      await title.click();
      await page.keyboard.press('Enter');
      await editor.waitFor({ state: 'detached' });
      await focused(button(page, 'Search'));
      await expect.poll(() => other.read('filters')).toMatchObject([{ name: 'Chores' }]);
    },
    { onDesktop: true },
  ));

/** Goes on from control to control until this one has the focus. */
async function tabTo(page: Page, target: Locator, key = 'Tab') {
  await target.waitFor();
  const hasFocus = () => target.evaluate((element) => element === document.activeElement);
  for (let presses = 0; !(await hasFocus()); presses++) {
    if (presses > 60) throw new Error(`No key leads to ${target}.`);
    await page.keyboard.press(key);
  }
}

const focused = (target: Locator) => target.and(target.page().locator(':focus')).waitFor();

test('tasks are added, planned, selected, deleted and restored by keyboard alone', () =>
  visit(
    async (page) => {
      const other = await signInWith(page);
      const { keyboard } = page;
      const press = async (...keys: string[]) => {
        for (const key of keys) await keyboard.press(key);
      };
      const names = ['Paint', 'Read', 'Cook', 'Trip'];
      await tabTo(page, button(page, 'Add'));
      for (const name of names) {
        await press('Enter', 'Tab', 'Tab', 'Enter');
        await focused(page.getByRole('textbox', { name: 'Task name' }));
        await keyboard.type(name);
        await press('Enter');
        await rowOf(page, name).waitFor();
        await focused(button(page, 'Add'));
      }

      await tabTo(page, rowOf(page, 'Read'), 'Shift+Tab');
      await press('Enter');
      await tabTo(page, button(page, 'No plan'));
      await press('Enter');
      await tabTo(page, page.getByRole('textbox', { name: 'Plan for' }));
      await keyboard.type('tomorrow');
      await press('Enter');
      await focused(button(page, 'Tomorrow'));
      await tabTo(page, button(page, '30 min'));
      await press('Enter');
      await tabTo(page, page.getByRole('textbox', { name: 'e.g. 1h 30m' }));
      await keyboard.type('2h');
      await press('Enter');
      await focused(button(page, '2 hrs'));
      await press('Escape');
      await focused(rowOf(page, 'Read'));

      await press('ArrowRight');
      await page.getByText('1 items selected').waitFor();
      await tabTo(page, rowOf(page, 'Cook'));
      await press('Enter');
      await page.getByText('2 items selected').waitFor();
      await press('Escape');
      await page.getByText('2 items selected').waitFor({ state: 'detached' });

      await tabTo(page, rowOf(page, 'Read'), 'Shift+Tab');
      await press('Enter');
      await tabTo(page, button(page, 'Task menu'));
      await press('Enter');
      await tabTo(page, button(page, 'Delete'));
      await press('Enter');
      await rowOf(page, 'Read').waitFor({ state: 'detached' });
      await focused(rowOf(page, 'Cook'));
      // It leads into the task, and out again.
      await press('ArrowLeft');
      await page.getByRole('heading', { name: 'Cook' }).waitFor();
      await press('Escape');
      await rowOf(page, 'Trip').waitFor();

      await tabTo(page, button(page, 'Open navigation'), 'Shift+Tab');
      await press('Enter');
      await tabTo(page, button(page, 'Deleted tasks'));
      await press('Enter');
      await tabTo(page, rowOf(page, 'Read'));
      await press('Shift+F10');
      await tabTo(page, button(page, 'Restore'));
      await press('Enter');
      await rowOf(page, 'Read').waitFor({ state: 'detached' });
      await press('Escape');
      await page.getByText('Trash', { exact: true }).first().waitFor();
      const trashed = async () => (await other.read('tasks')).filter(({ inTrash }) => inTrash);
      await expect.poll(trashed, patiently).toEqual([]);
    },
    { onDesktop: true },
  ));

test('the focus stays with its row, and goes on to the next when that is deleted', () =>
  visit(
    async (page) => {
      const names = Array.from({ length: 40 }, (_, index) => `Task ${index + 1}`);
      const other = await signInWith(
        page,
        names.map((id) => ({ id })),
      );
      await rowOf(page, 'Task 3').getByText('Task 3', { exact: true }).click();
      await button(page, 'Task menu').click();
      await button(page, 'Delete').click();
      await focused(rowOf(page, 'Task 4'));
      await other.put({ 'tasks/Task 1': null, 'tasks/Task 4': null });
      await rowOf(page, 'Task 1').waitFor({ state: 'detached' });
      await focused(rowOf(page, 'Task 5'));
    },
    { onDesktop: true },
  ));
