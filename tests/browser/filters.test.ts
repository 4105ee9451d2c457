import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { address, addTask, hold, openDrawer, signIn, signInWith, visit } from './app';
import { openSecondTab } from './seed';

const editorOf = (page: Page) => page.getByLabel('Filter editor');
const button = (within: Page | Locator, name: string) => within.getByRole('button', { name, exact: true });
const press = async (page: Page, ...names: string[]) => {
  for (const name of names) await button(page, name).last().tap();
};

const tasks = ['Buy milk', 'Buy paint', 'Call Bob'];

/** Which of the three tasks are listed, in their order. */
const expectRows = (within: Page | Locator, ...names: string[]) =>
  expect
    .poll(
      async () => {
        const texts = await within.getByTestId('row').filter({ visible: true }).allTextContents();
        return texts.flatMap((text) => tasks.filter((name) => text.includes(name)));
      },
      { timeout: 10_000 },
    )
    .toEqual(names);

async function saveAs(page: Page, name: string) {
  await press(page, 'SAVE FILTER');
  await page.getByPlaceholder('Enter filter title ...').fill(name);
  await press(page, 'SAVE');
  await editorOf(page).waitFor({ state: 'detached' });
}

async function openFilters(page: Page) {
  await openDrawer(page);
  const panel = button(page, 'Filters');
  if ((await panel.getAttribute('aria-expanded')) !== 'true') await panel.tap();
}

async function edit(page: Page, name: string) {
  await hold(button(page, name));
  await press(page, 'Edit Filter', 'More options');
}

test('a filter is built with its preview, saved, opened from the drawer, edited and deleted', () =>
  visit(async (page) => {
    await signIn(page);
    for (const text of ['Buy milk 10m', 'Buy paint 2h', 'Call Bob 3h']) await addTask(page, text);
    const editor = editorOf(page);

    await press(page, 'Search');
    expect(await button(page, 'SAVE FILTER').isDisabled()).toBe(true);
    await editor.locator('input:focus').fill('buy');
    await press(page, 'More options');
    await expect.poll(() => editor.getByTestId('row').count()).toBe(2);
    await press(page, 'Outline order', 'Name', 'Ascending', 'Descending');
    await expectRows(editor, 'Buy paint', 'Buy milk');

    await press(page, 'Duration');
    await page.getByLabel('Greater than or equal:').fill('90');
    expect(await button(page, 'Add').last().isDisabled()).toBe(true);
    await page.getByLabel('Greater than or equal:').fill('90m');
    await press(page, 'Add');
    await expectRows(editor, 'Buy paint');

    await press(page, 'SAVE FILTER', 'SAVE');
    await page.getByText('Please give this filter a name before saving.').waitFor();
    await press(page, 'CANCEL');
    await saveAs(page, 'Shopping');

    await page.reload();
    await openFilters(page);
    await press(page, 'Shopping');
    await expectRows(page, 'Buy paint');

    await openFilters(page);
    await edit(page, 'Shopping');
    await hold(editor.getByText('Greater than or equal: 1 hr 30 min'));
    await press(page, 'Delete');
    await expectRows(editor, 'Buy paint', 'Buy milk');
    await press(page, 'Back', 'Ignore');
    await edit(page, 'Shopping');
    await editor.getByText('DURATION:').waitFor();
    await editor.getByPlaceholder('Search').fill('');
    await press(page, 'Back', 'Save');
    await editor.waitFor({ state: 'detached' });
    await expectRows(page, 'Call Bob', 'Buy paint');

    await hold(button(page, 'Shopping'));
    await press(page, 'Delete Filter', 'DELETE');
    await button(page, 'Shopping').waitFor({ state: 'detached' });
  }));

test('once a criterion is deleted, the next one can be held too', () =>
  visit(async (page) => {
    await signIn(page);
    const editor = editorOf(page);
    await press(page, 'Search', 'More options', 'Favorites', 'In Favorites', 'Recurring', 'Non-recurring');
    for (const text of ['RECURRING:', 'FAVORITE:']) {
      const row = editor.getByRole('button', { name: text });
      if (text === 'FAVORITE:') await row.and(page.locator(':focus')).waitFor();
      await hold(row.getByText(text));
      await press(page, 'Delete');
      await row.waitFor({ state: 'detached' });
    }
  }));

test('date criteria take a relative range, or two days of the calendar', () =>
  visit(async (page) => {
    await page.clock.install({ time: new Date('2027-03-10T12:00:00') });
    await page.reload();
    await signIn(page);
    await addTask(page, 'Buy milk due March 20');
    await addTask(page, 'Call Bob due March 12');
    const editor = editorOf(page);

    await press(page, 'Search', 'More options', 'Due Date', 'Relative date range ...');
    await page.getByRole('textbox', { name: 'Next days' }).fill('x');
    await press(page, 'Add');
    await page.getByText('Please enter a valid days number in the future').waitFor();
    await page.getByRole('textbox', { name: 'Next days' }).fill('5');
    await press(page, 'Add');
    await expectRows(editor, 'Call Bob');

    await editor.getByText('Next 5 days').tap();
    await press(page, 'Absolute date range ...');
    for (const name of ['20 March 2027', '15 March 2027']) await page.getByRole('checkbox', { name }).tap();
    await press(page, 'Save');
    await expectRows(editor, 'Buy milk');

    // The remembered "Next 5 days" is not offered for the past.
    await press(page, 'Created in', 'Relative date range ...');
    await page.getByText('Filter by relative created in').waitFor();
    await press(page, 'Add');
    await editor.getByRole('button', { name: /^CREATED IN:\s*Today$/ }).waitFor();
  }));

test("another client's filter keeps what has no control here, and its changes leave the typing alone", () =>
  visit(async (page) => {
    const other = await openSecondTab(page.context(), address);
    await other.putTasks([
      { id: 'Errands' },
      { id: 'Buy milk', parent: 'Errands', tagIds: ['shop', 'soon'] },
      { id: 'Buy paint', parent: 'Errands', tagIds: ['shop'] },
      { id: 'Call Bob', tagIds: ['shop', 'soon'] },
    ]);
    const section = { type: 'SECTION', value: { boolean: false } };
    const criteria = [
      { type: 'TAG', value: { string: 'OR', list: ['shop', 'soon'] } },
      section,
      { type: 'PARENT', value: { string: other.rootId } },
    ];
    await other.put({
      'tags/shop': { name: 'Shop' },
      'tags/soon': { name: 'Soon' },
      'filters/f': { name: 'Shopping', sort: 'NAME', sortOrder: 'ASC', criteria },
    });
    await page.bringToFront();
    await page.reload();
    await openFilters(page);
    const editor = editorOf(page);

    // Unchanged, it closes without a question.
    await edit(page, 'Shopping');
    await expectRows(editor, ...tasks);
    await press(page, 'Back');
    await edit(page, 'Shopping');
    await press(page, 'Match Any', 'Match All');
    await expectRows(editor, 'Buy milk', 'Call Bob');
    await button(editor, 'Outline').first().tap();
    await page.getByPlaceholder('Search task titles...').fill('Errands');
    await page.getByText('Outline / Errands').tap();
    await expectRows(editor, 'Buy milk');
    for (const [tagIds, ...rows] of [
      [['shop', 'soon'], 'Buy milk', 'Buy paint'],
      [['shop'], 'Buy milk'],
    ] as const) {
      await other.update({ 'tasks/Buy paint': { tagIds } });
      await expectRows(editor, ...rows);
    }

    const search = editor.getByPlaceholder('Search');
    await search.fill('buy mi');
    const open = { type: 'COMPLETED', value: { boolean: false } };
    await other.update({ 'filters/f': { name: 'Soon', criteria: [...criteria, open] } });
    await editor.getByText('COMPLETED:').waitFor();
    await page.keyboard.type('lk');
    await press(page, 'SAVE FILTER', 'SAVE');
    await expect
      .poll(() => other.read('filters'))
      .toMatchObject([
        {
          name: 'Soon',
          criteria: [
            open,
            { type: 'KEYWORDS', value: { string: 'buy milk' } },
            { type: 'PARENT', value: { string: 'Errands' } },
            section,
            { type: 'TAG', value: { string: 'AND', list: ['shop', 'soon'] } },
          ],
        },
      ]);

    await edit(page, 'Soon');
    const drawerRow = page.getByRole('button', { name: 'Soon', exact: true, includeHidden: true });
    await other.put({ 'filters/f': null });
    await drawerRow.waitFor({ state: 'detached' });
    await press(page, 'SAVE FILTER', 'SAVE');
    await page.getByText('This item no longer exists.').waitFor();
    expect(await search.inputValue()).toBe('buy milk');
  }));

test('the quick filter changes the list only when it is applied', () =>
  visit(async (page) => {
    await signIn(page);
    await addTask(page, 'Buy milk tomorrow');
    await addTask(page, 'Call Bob');
    const box = (name: string) => page.getByRole('checkbox', { name });
    const planned = page.getByRole('radio', { name: 'Show planned tasks' });

    await press(page, 'Filter');
    await planned.tap();
    await box('Hide all completed').tap();
    expect([
      await box('Hide old completed').isChecked(),
      await box('Hide old completed').isDisabled(),
    ]).toEqual([false, true]);
    await press(page, 'CANCEL', 'Filter');
    expect([await planned.isChecked(), await box('Hide old completed').isChecked()]).toEqual([false, true]);

    await planned.tap();
    await press(page, 'APPLY');
    await page.getByText('Your list is filtered').waitFor();
    await expectRows(page, 'Buy milk');
    await press(page, 'Filter');
    expect(await planned.isChecked()).toBe(true);
  }));

test('the quick filter applies to the saved filter that is shown', () =>
  visit(async (page) => {
    const completed = { completed: true, completedAt: Date.now(), zentConfig: { completed: true } };
    const other = await signInWith(page, [{ id: 'Buy milk' }, { id: 'Buy paint', ...completed }]);
    const criteria = [{ type: 'KEYWORDS', value: { string: 'buy' } }];
    await other.put({ 'filters/f': { name: 'Shopping', sort: 'NAME', sortOrder: 'ASC', criteria } });
    await openFilters(page);
    await press(page, 'Shopping');
    await expectRows(page, 'Buy milk', 'Buy paint');

    for (const rows of [['Buy milk'], ['Buy milk', 'Buy paint']]) {
      await press(page, 'Filter');
      await page.getByRole('checkbox', { name: 'Hide all completed' }).tap();
      await press(page, 'APPLY');
      await expectRows(page, ...rows);
    }
  }));
