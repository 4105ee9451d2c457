import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openQuickAdd, rowOf, signInWith, visit } from './app';

const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).last().click();
const clickRow = (page: Page, name: string) => rowOf(page, name).getByText(name, { exact: true }).click();

test('whoever opens a search types at once, in place of what stands there', () =>
  visit(
    async (page) => {
      await signInWith(page, [{ id: 'Paint' }]);
      const type = async (placeholder: string, isSearch = true) => {
        const field = page.getByPlaceholder(placeholder);
        await field.and(page.locator(':focus')).waitFor();
        await page.keyboard.type('friday');
        expect(await field.inputValue()).toBe('friday');
        await page.keyboard.press('Escape');
        if (!isSearch) await press(page, 'Yes');
        await field.waitFor({ state: 'detached' });
      };
      await clickRow(page, 'Paint');
      await press(page, 'No plan');
      await press(page, 'Tomorrow');
      await press(page, 'Tomorrow');
      await type('e.g. Next Monday', false);
      await press(page, '30 min');
      await type('e.g. 1h 30m', false);
      for (const [option, placeholder] of [
        ['Move', 'Search task titles...'],
        ['Make dependent ...', 'Search tasks and events...'],
      ] as const) {
        await press(page, 'Task menu');
        await press(page, option);
        await type(placeholder);
      }
    },
    { onDesktop: true },
  ));

test('a name typed into the details survives a reload', () =>
  visit(async (page) => {
    const other = await signInWith(page, [{ id: 'Trip' }]);
    await clickRow(page, 'Trip');
    await press(page, 'Edit task');
    await page.getByRole('textbox', { name: 'Task name' }).fill('Trip to Rome');
    await expect
      .poll(async () => (await other.read('tasks')).map(({ name }) => name))
      .toContain('Trip to Rome');
    await page.reload();
    await rowOf(page, 'Trip to Rome').waitFor();
  }));

test('what was saved is on the device before a hand can load the page anew', () =>
  visit(async (page) => {
    await page.context().clock.install();
    const other = await signInWith(page);
    await (await openQuickAdd(page)).fill('Buy milk');
    await page.clock.pauseAt(Date.now() + 60_000);
    await page.getByRole('button', { name: 'Save task' }).tap();
    await page.clock.runFor(50);
    await expect
      .poll(() => other.read('tasks'))
      .toContainEqual(expect.objectContaining({ name: 'Buy milk', inTrash: false }));
  }));

test('a dropped file is not opened, and a text goes into the field', () =>
  visit(
    async (page) => {
      await signInWith(page, [{ id: 'Trip' }]);
      const session = await page.context().newCDPSession(page);
      await clickRow(page, 'Trip');
      await press(page, 'Edit task');
      const field = page.getByRole('textbox', { name: 'Task name' });
      const box = await field.boundingBox();
      if (!box) throw new Error('The field is not shown.');
      const drop = async (x: number, y: number, dropped: { text?: string; files?: string[] }) => {
        const items = dropped.text ? [{ mimeType: 'text/plain', data: dropped.text }] : [];
        const data = { items, files: dropped.files ?? [], dragOperationsMask: 1 };
        for (const type of ['dragEnter', 'dragOver', 'drop'] as const)
          await session.send('Input.dispatchDragEvent', { type, x, y, data });
      };
      const pages = page.context().pages().length;
      const files = [`${import.meta.dirname}/seed.ts`];
      await drop(box.x + 5, box.y + 5, { files });
      await drop(5, 5, { files });
      await drop(box.x + 5, box.y + 5, { text: 'Rome' });
      await expect.poll(() => field.inputValue()).toContain('Rome');
      expect(page.context().pages()).toHaveLength(pages);
    },
    { onDesktop: true },
  ));
