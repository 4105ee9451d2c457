import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { address, addTask, openQuickAdd, signIn, visit } from './app';

const expectHighlights = (page: Page, ...texts: string[]) =>
  expect.poll(() => page.getByTestId('highlight').allTextContents()).toEqual(texts);

const rowsNamed = (page: Page, name: string) =>
  page.getByTestId('row').filter({ hasText: name, visible: true });
const saveButton = (page: Page) => page.getByRole('button', { name: 'Save task' });

test('a typed line lights up and becomes a task with its plan and duration, offline too', () =>
  visit(async (page) => {
    await signIn(page);
    const field = await openQuickAdd(page);
    await page.keyboard.type('Call mom today 1h');
    await expectHighlights(page, 'today', '1h');
    await saveButton(page).tap();
    await field.waitFor({ state: 'detached' });
    await page.getByText('New task added.').waitFor();

    await page.context().setOffline(true);
    await addTask(page, 'Water the plants 20m');
    await rowsNamed(page, 'Water the plants').getByText('20 min').waitFor();
    await page.context().setOffline(false);

    await page.reload();
    await rowsNamed(page, 'Water the plants').waitFor();
    await rowsNamed(page, 'Call mom').getByText('Call mom', { exact: true }).tap();
    const popup = page.getByRole('dialog', { name: 'Edit task', exact: true });
    for (const name of ['Call mom', 'Today', '1 hr']) await popup.getByRole('button', { name }).waitFor();
    await page.keyboard.press('Escape');
    await popup.waitFor({ state: 'detached' });
    expect(await rowsNamed(page, 'Call mom').count()).toBe(1);
  }));

test('the field follows pasting, selecting and composing, and only Backspace dismisses a highlight', () =>
  visit(async (page) => {
    await page.context().grantPermissions(['clipboard-read', 'clipboard-write']);
    await signIn(page);
    const field = await openQuickAdd(page);
    const { keyboard } = page;
    const press = async (...keys: string[]) => {
      for (const key of keys) await keyboard.press(key);
    };

    await page.evaluate(() => navigator.clipboard.writeText('Plan tomorrow 45m'));
    await press('ControlOrMeta+v');
    await expectHighlights(page, 'tomorrow', '45m');

    // One selected character goes, and so does the one after the cursor.
    await press('ArrowLeft', 'Shift+ArrowLeft', 'Backspace');
    await expectHighlights(page, 'tomorrow', '4m');
    await press('Delete');
    expect(await field.inputValue()).toBe('Plan tomorrow 4');

    await press('ArrowLeft', 'ArrowLeft', 'Backspace');
    await expectHighlights(page);
    await keyboard.type("'s");
    expect(await field.inputValue()).toBe("Plan tomorrow's 4");
    // What was typed before the highlight went can be undone too.
    await press('ControlOrMeta+z', 'ControlOrMeta+z', 'ControlOrMeta+z');
    expect(await field.inputValue()).toBe('Plan tomorrow 4m');
    await press('ControlOrMeta+Shift+z', 'ControlOrMeta+Shift+z', 'ControlOrMeta+Shift+z');
    expect(await field.inputValue()).toBe("Plan tomorrow's 4");

    // A keyboard that reports no keys.
    await press('End');
    const keyless = await page.context().newCDPSession(page);
    const compose = (text: string) =>
      keyless.send('Input.imeSetComposition', {
        text,
        selectionStart: text.length,
        selectionEnd: text.length,
      });
    for (const text of ['h', 'hr', 'hrs']) await compose(text);
    await expectHighlights(page, '4hrs');
    await compose('hr');
    await expectHighlights(page);
    expect(await field.inputValue()).toBe("Plan tomorrow's 4hrs");
    await press('Backspace');
    await expectHighlights(page, '4hr');

    await press('Enter');
    expect(await field.inputValue()).toBe("Plan tomorrow's 4hr");
    await saveButton(page).tap();
    await rowsNamed(page, "Plan tomorrow's").getByText('4 hr').waitFor();
  }));

// On Today a draft has a plan; one without name and plan would not be listed in the Trash.
test('a draft goes at once while it is empty, and otherwise after a question', () =>
  visit(
    async (page) => {
      await signIn(page);
      const field = await openQuickAdd(page);
      await saveButton(page).tap();
      await page.evaluate(() => history.back());
      await field.waitFor({ state: 'detached' });

      await openQuickAdd(page);
      await field.fill('Never mind');
      for (const answer of ['No', 'Yes']) {
        expect(await field.inputValue()).toBe('Never mind');
        await page.getByTestId('backdrop').tap({ position: { x: 20, y: 20 } });
        await page
          .getByRole('dialog', { name: 'Discard Changes?' })
          .getByRole('button', { name: answer })
          .tap();
      }
      await field.waitFor({ state: 'detached' });

      // A link leaves its draft behind, which shows that the Trash lists drafts and has no other.
      await openQuickAdd(page);
      await page.goto(`${address}/#/app/trash`);
      await page.getByText('Trash', { exact: true }).first().waitFor();
      await expect.poll(() => rowsNamed(page, '').count()).toBe(1);
    },
    { path: '/#/app/agenda/today' },
  ));

test('back right after the send button loses nothing, and the late save leaves the next opening alone', () =>
  visit(async (page) => {
    await page.clock.install();
    await signIn(page);
    const field = await openQuickAdd(page);
    await field.fill('First');
    await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 5000);
    await saveButton(page).tap();
    await saveButton(page).tap();
    await page.keyboard.press('Escape');
    // By key: while the clock stands still, a touch where "Save task" was would count as its second one.
    await page.getByRole('button', { name: 'Add', exact: true }).press('Enter');
    await page.getByRole('button', { name: 'Add Task', exact: true }).tap();
    await page.clock.resume();

    await field.fill('Second');
    await rowsNamed(page, 'First').waitFor();
    expect(await field.inputValue()).toBe('Second');
    await saveButton(page).tap();
    await rowsNamed(page, 'Second').waitFor();
    expect(await rowsNamed(page, 'First').count()).toBe(1);
  }));
