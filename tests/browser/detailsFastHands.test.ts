import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { hold, openQuickAdd, openSection, pressBack, rowOf, signInWith, swipeRow, visit } from './app';
import type { SecondTab } from './seed';

const sheetOf = (page: Page) => page.getByRole('dialog', { name: 'Task details' });
const nameOf = (page: Page) => sheetOf(page).getByRole('textbox', { name: 'Task name' });
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last().tap();
const stored = (other: SecondTab, id: string) =>
  expect.poll(async () => (await other.read('tasks')).find((task) => task.id === id), { timeout: 10_000 });

async function openSheet(page: Page, name: string) {
  await rowOf(page, name).tap();
  await press(page, 'Edit task');
  await nameOf(page).waitFor();
}

test('a typed name outlasts a change from elsewhere, and lands on its own task after the sheet has gone', () =>
  visit(async (page) => {
    const other = await signInWith(page, [{ id: 'Pack' }, { id: 'Book' }]);
    await openSection(page, 'Outline');
    await openSheet(page, 'Pack');
    await nameOf(page).fill('Pack tomorrow 2h');
    await other.update({ 'tasks/Pack': { name: 'Theirs', shortNote: 'Socks' } });
    await sheetOf(page).getByText('Socks').waitFor();
    await pressBack(page);
    await openSheet(page, 'Book');
    await stored(other, 'Pack').toMatchObject({ name: 'Pack tomorrow 2h', shortNote: 'Socks' });
    expect(await nameOf(page).inputValue()).toBe('Book');

    await other.put({ 'tasks/Book': null });
    await rowOf(page, 'Book').waitFor({ state: 'detached' });
    expect(await nameOf(page).inputValue()).toBe('Book');
    await nameOf(page).fill('Shelf');
    await pressBack(page);
    await page.getByText('This item no longer exists. Your change to it was not saved.').waitFor();
  }));

test('a draft that is sent and closed at once is added with what its pickers chose', () =>
  visit(async (page) => {
    const other = await signInWith(page);
    await other.put({ 'tags/home': { name: 'Home' } });
    await (await openQuickAdd(page)).fill('Paint');
    await press(page, 'More details');
    await press(page, 'No Tags');
    await page.getByRole('checkbox', { name: 'Home' }).tap();
    await press(page, 'Save');
    await nameOf(page).fill('Paint the door');
    await press(page, 'Save task');
    await page.keyboard.press('Escape');
    await expect
      .poll(async () => (await other.read('tasks')).filter(({ name }) => name?.startsWith('Paint')))
      .toMatchObject([{ name: 'Paint the door', inTrash: false, tagIds: ['home'] }]);
  }));

test("a long press on a dependency's name offers its removal, and a press saves the name and leads there", () =>
  visit(async (page) => {
    const dependencies = [{ entityType: 'TASK', entityId: 'Book', type: 'AFTER', gap: 30 }] as const;
    const other = await signInWith(page, [{ id: 'Book' }, { id: 'Pack', dependencies }]);
    await openSection(page, 'Outline');
    await openSheet(page, 'Pack');
    const link = sheetOf(page).getByRole('link', { name: 'Book' });
    await hold(link);
    await page.getByText('Remove Dependency').waitFor();
    await press(page, 'Cancel');
    await nameOf(page).fill('Pack bags');
    await link.tap();
    await sheetOf(page).waitFor({ state: 'detached' });
    await stored(other, 'Pack').toMatchObject({ name: 'Pack bags' });
  }));

test('editing a selection leaves no stand-in behind, whether it is left at once or applied', () =>
  visit(async (page) => {
    const other = await signInWith(page, [{ id: 'Pack' }, { id: 'Book' }]);
    await openSection(page, 'Outline');
    async function editBoth() {
      await swipeRow(page, 'Pack', 'right');
      await page.getByText('1 items selected').waitFor();
      await rowOf(page, 'Book').tap();
      await press(page, 'Edit selected tasks');
    }
    await editBoth();
    await pressBack(page);
    await editBoth();
    await page
      .getByRole('dialog', { name: '2 tasks selected' })
      .getByRole('button', { name: '30 min' })
      .tap();
    await page.getByPlaceholder('e.g. 1h 30m').fill('2h 30m');
    await press(page, 'Save');
    await page.getByRole('button', { name: '2 hrs 30 min' }).waitFor();
    await press(page, 'Save');
    for (const id of ['Pack', 'Book'])
      await stored(other, id).toMatchObject({ duration: { remainingTime: 150 } });
    await expect.poll(async () => (await other.read('tasks')).filter(({ inTrash }) => inTrash)).toEqual([]);
  }));

test('a second tap on the pencil lands on the row below, and the two popups take turns', () =>
  visit(async (page) => {
    const other = await signInWith(page, [{ id: 'Pack', tagIds: ['home'] }, { id: 'Book' }]);
    await other.put({ 'tags/home': { name: 'Home' } });
    await openSection(page, 'Outline');
    await rowOf(page, 'Pack').tap();
    const pencil = await page.getByRole('button', { name: 'Edit task' }).elementHandle();
    // In the page, so that the second tap comes before the sheet does.
    await rowOf(page, 'Book').evaluate(async (row: HTMLElement, first) => {
      (first as HTMLElement).click();
      await Promise.resolve();
      row.click();
    }, pencil);
    await expect.poll(() => nameOf(page).inputValue()).toBe('Pack');
    await sheetOf(page).getByText('Home').waitFor();
    await pressBack(page);
    await page
      .getByRole('dialog', { name: 'Edit task', exact: true })
      .getByText('Book', { exact: true })
      .first()
      .waitFor();
  }));
