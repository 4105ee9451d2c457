import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { hold, rowOf, signInWith, visit } from './app';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const press = (page: Page, name: string) => button(page, name).last().tap();
const pickDay = (page: Page, day: number) =>
  page
    .getByRole('dialog', { name: /^Pick a date/ })
    .getByText(String(day), { exact: true })
    .tap();

/** Opens the plan popup from the task's row, or from quick add where that is still open. */
async function openPlan(page: Page, chip: string | RegExp) {
  const quickAdd = page.getByRole('dialog', { name: 'Edit task', exact: true });
  if ((await quickAdd.count()) === 0) await rowOf(page, 'Jog').tap();
  await quickAdd.getByRole('button', { name: chip }).tap();
}

async function openWizard(page: Page) {
  await openPlan(page, 'No plan');
  await press(page, 'Set to repeat ...');
}

/** The app with the task "Jog", on Wednesday, 10 June 2026. */
async function start(page: Page) {
  await page.context().clock.install({ time: new Date(2026, 5, 10, 9) });
  const tab = await signInWith(page, [{ id: 'Jog' }]);
  const readPlan = async () => (await tab.read('plans')).find(({ taskId }) => taskId === 'Jog');
  return {
    tab,
    readPlan,
    readTask: async () => (await tab.read('tasks')).find(({ name }) => name === 'Jog'),
    async openSummary() {
      await expect.poll(readPlan).toBeDefined();
      await openPlan(page, /every|once|daily|month/i);
    },
  };
}

async function startDaily(page: Page) {
  const app = await start(page);
  await openWizard(page);
  for (const name of ['Next', 'Next', 'Finish']) await press(page, name);
  await app.openSummary();
  return app;
}

test('the wizard holds back a wrong number, keeps its choices through a delivery, and opens on them again', () =>
  visit(async (page) => {
    const { tab, readPlan, openSummary } = await start(page);
    await openWizard(page);
    await page.getByRole('radio', { name: 'End after' }).tap();
    await press(page, 'Number of occurrences: 1');
    const field = page.getByRole('textbox', { name: 'Number of occurrences' });
    await field.fill('1001');
    await field.press('Enter');
    await field.waitFor({ state: 'detached' });
    await page.getByText('The min occurrence is 1 and maximum is 1000').waitFor();
    expect(await button(page, 'Next').isDisabled()).toBe(true);
    await press(page, 'Number of occurrences: 1001');
    await field.fill('6');
    await page.keyboard.press('Escape');
    await press(page, 'Next');

    await press(page, 'Frequency: Daily');
    await page.getByText('Monthly', { exact: true }).tap();
    await page.getByRole('radio', { name: 'Repeat on certain weekdays' }).tap();
    await press(page, 'Next');
    await press(page, 'Position in the month: First');
    await page.getByText('Last', { exact: true }).tap();
    await tab.update({ 'tasks/Jog': { shortNote: 'In the park' } });
    await page.getByRole('button', { name: /^Weekday/ }).tap();
    await page.getByText('Friday', { exact: true }).tap();
    await press(page, 'Next');
    await page.getByText(/last Friday/).waitFor();
    await press(page, 'Finish');
    await expect.poll(async () => (await readPlan())?.recurrencePattern?.rule).toMatch(/BYDAY=-1FR.*COUNT=6/);

    await openSummary();
    await page.getByText('Starts from Today').waitFor();
    await press(page, 'CHANGE ...');
    await button(page, 'Number of occurrences: 6').waitFor();
    await press(page, 'Next');
    await press(page, 'Next');
    await button(page, 'Weekday: Friday').waitFor();
    await press(page, 'Close');
    await openSummary();
    await press(page, 'STOP');
    await expect.poll(readPlan).toBeUndefined();
  }));

test('a session is completed in the list, and skipped and moved in a popup of its own', () =>
  visit(async (page) => {
    const { readTask } = await startDaily(page);
    const readSessions = async () => (await readTask())?.recurrenceInfo?.exceptions;
    await press(page, 'SESSIONS ...');
    await page
      .getByRole('checkbox', { name: /^Complete .*10/ })
      .first()
      .tap();
    await page.getByRole('checkbox', { name: /^Complete .*10/, checked: true }).waitFor();

    await page
      .getByRole('button', { name: /^Session .*11/ })
      .first()
      .tap();
    const session = page.getByRole('dialog', { name: 'Session', exact: true });
    await session.getByRole('button', { name: 'Tomorrow' }).tap();
    await pickDay(page, 22);
    await pickDay(page, 24);
    await press(page, 'Save');
    await session.getByRole('button', { name: /22.*24/ }).waitFor();
    await press(page, 'Skip');
    await button(page, 'Undo skip').waitFor();
    await expect.poll(readSessions).toMatchObject([
      { sessionId: { start: '2026-06-10' }, status: 'COMPLETED' },
      { sessionId: { start: '2026-06-11' }, status: 'SKIPPED' },
    ]);

    await hold(session.getByRole('button', { name: /22.*24/ }));
    await page.getByText('Remove Time frame').tap();
    await session.getByRole('button', { name: 'Tomorrow' }).waitFor();
    await page.keyboard.press('Escape');
    await session.waitFor({ state: 'detached' });
    await page.getByRole('dialog', { name: 'Sessions' }).waitFor();
  }));

test('a task is paused for some days, then altogether, and restarted', () =>
  visit(async (page) => {
    const { readTask, openSummary } = await startDaily(page);
    await press(page, 'PAUSE ...');
    expect(await button(page, 'From: Today').isDisabled()).toBe(true);
    await page.getByRole('radio', { name: 'Skip a period' }).tap();
    await press(page, 'From: Today');
    await pickDay(page, 12);
    await press(page, 'OK');
    await press(page, 'To: Friday');
    await pickDay(page, 14);
    await press(page, 'OK');
    await button(page, 'To: Sunday').waitFor();
    await press(page, 'OK');
    await expect
      .poll(async () => (await readTask())?.recurrenceInfo?.exceptions)
      .toMatchObject(
        [12, 13, 14].map((day) => ({ sessionId: { start: `2026-06-${day}` }, status: 'SKIPPED' })),
      );

    await openSummary();
    await press(page, 'PAUSE ...');
    await page.getByRole('radio', { name: 'Pause this task', checked: true }).waitFor();
    await press(page, 'OK');
    await openSummary();
    await press(page, 'RESTART');
    await button(page, 'PAUSE ...').waitFor();
    await expect.poll(async () => (await readTask())?.zentConfig?.onHold).toBeFalsy();
  }));
