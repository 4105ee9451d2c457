import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { addTask, hold, openSection, rowOf, signInWith, visit } from './app';
import type { TaskSeed } from './seed';

const patiently = { timeout: 15_000 };

/** Signs in on a Tuesday morning. The clock runs on from there. */
async function start(page: Page, tasks: readonly TaskSeed[] = []) {
  await page.context().clock.setSystemTime(new Date('2030-03-05T10:17:00'));
  return signInWith(page, tasks);
}

const block = (name: string, start: string, end: string, fields = {}) => ({
  [`events/${name}`]: {
    name,
    type: 'BLOCKED',
    start: `2030-${start}:00`,
    end: `2030-${end}:00`,
    startTimeStamp: Date.parse(`2030-${start}`),
    endTimeStamp: Date.parse(`2030-${end}`),
    ...fields,
  },
});

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });
const eventRow = (page: Page, name: string) => page.getByTestId('event row').filter({ hasText: name });
const titleField = (page: Page) => page.getByRole('textbox', { name: 'Event title' });

const expectDay = (page: Page, day: string) =>
  expect.poll(() => page.locator('[aria-current="date"]').getAttribute('aria-label'), patiently).toBe(day);

async function updateSchedule(page: Page) {
  await button(page, /update schedule/i).tap();
  await page.getByRole('dialog').waitFor();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
}

async function pickHour(page: Page, edge: string, hour: string) {
  await button(page, new RegExp(`^${edge} time`)).tap();
  await page.getByRole('combobox', { name: 'Hour' }).selectOption({ label: hour });
  await button(page, 'OK').tap();
}

test('the calendar opens at today, shows what was scheduled, and jumps by strip, picker and chip', () =>
  visit(async (page) => {
    const other = await start(page);
    await other.put({
      ...block('Standup', '03-05T10:00', '03-05T10:30'),
      ...block('Dentist', '03-08T14:00', '03-08T16:00'),
      ...block('Fair', '03-19T09:00', '03-19T17:00'),
    });
    await addTask(page, 'Write report today');
    await openSection(page, 'Calendar');
    await eventRow(page, 'Standup').getByTestId('now line').waitFor();
    await expectDay(page, 'Tuesday, 05 March');
    const top = (await eventRow(page, 'Standup').boundingBox())?.y;
    const expectFirst = (name: string) =>
      expect.poll(async () => (await eventRow(page, name).boundingBox())?.y, patiently).toBe(top);

    await button(page, 'Friday, 08 March').tap();
    await expectFirst('Dentist');
    await expectDay(page, 'Friday, 08 March');
    await updateSchedule(page);
    await expectFirst('Dentist');

    await button(page, 'March 2030').tap();
    await page.getByRole('dialog').getByText('19', { exact: true }).tap();
    await button(page, 'OK').tap();
    await expectFirst('Fair');
    await expect
      .poll(async () => (await button(page, 'Tuesday, 19 March').boundingBox())?.x)
      .toBeLessThan(390);

    await button(page, 'TODAY').tap();
    await expectFirst('Standup');
    await eventRow(page, 'Write report').tap();
    await page.getByRole('switch', { name: 'Pin' }).tap();
    await page.getByText('Pinned on the calendar').waitFor();
    const report = async () =>
      (await other.read('events')).filter(({ taskId, inTrash }) => taskId && !inTrash);
    await expect.poll(report, patiently).toMatchObject([{ pinned: true }]);
    await button(page, 'Delete').tap();
    await button(page, /unplan task/i).tap();
    await titleField(page).waitFor({ state: 'detached' });
    await eventRow(page, 'Write report').waitFor({ state: 'detached' });
  }));

test('an event is added, edited while another client changes it, completed and deleted', () =>
  visit(async (page) => {
    const other = await start(page);
    const expectStored = (fields: object) =>
      expect.poll(() => other.read('events'), patiently).toMatchObject([fields]);
    await openSection(page, 'Calendar');
    await button(page, 'Add').tap();
    await button(page, 'AddEvent').tap();
    expect(await button(page, 'SAVE').isDisabled()).toBe(true);
    await titleField(page).fill('Gym');
    await pickHour(page, 'End', '9');
    await page.getByText('Start time should be before the end time!').waitFor();
    await pickHour(page, 'Start', '11');
    await button(page, 'SAVE').tap();
    await expectStored({ name: 'Gym', type: 'BLOCKED', start: expect.stringMatching(/^2030-03-05T11:/) });

    await eventRow(page, 'Gym').tap();
    await titleField(page).fill('Gym and sauna');
    const [{ id } = { id: '' }] = await other.read('events');
    const note = '<p>Bring a <b>towel</b><img src="x" onerror="alert(1)"></p>';
    await other.update({ [`events/${id}`]: { name: 'Theirs', note, sideLined: true } });
    await page.getByText('Bring a towel').waitFor();
    await page.getByText('This is a side-lined event.').waitFor();
    await page.getByRole('switch', { name: 'All Day' }).tap();
    await button(page, 'SAVE').tap();
    await expectStored({ name: 'Gym and sauna', note, sideLined: true, allDay: true, start: '2030-03-05' });

    await hold(eventRow(page, 'Gym and sauna'));
    await page.getByText('Mark Complete').tap();
    await expectStored({ completed: true });

    // What was changed goes with the tick.
    const box = page.getByRole('checkbox', { name: 'Completed' });
    for (const [name, completed] of [
      ['Gym', false],
      ['Gym and pool', true],
    ] as const) {
      await eventRow(page, 'Gym').tap();
      await titleField(page).fill(name);
      await box.tap();
      await titleField(page).waitFor({ state: 'detached' });
      await expectStored({ name, completed, allDay: true });
    }

    await eventRow(page, 'Gym').tap();
    await page.getByRole('checkbox', { name: 'Completed', checked: true }).waitFor();
    await button(page, 'Delete').tap();
    await button(page, 'DELETE').tap();
    await titleField(page).waitFor({ state: 'detached' });
    await eventRow(page, 'Gym').waitFor({ state: 'detached' });
  }));

test('on a narrow phone, a press below a title opens the entry, and one beside its box ticks it', () =>
  visit(async (page) => {
    await page.setViewportSize({ width: 360, height: 780 });
    const other = await start(page);
    await other.put(block('Paint', '03-05T11:00', '03-05T11:30', { type: 'DYNAMIC', timeBlocked: false }));
    await openSection(page, 'Calendar');
    // Waits until it stands still.
    await eventRow(page, 'Paint').tap({ trial: true });
    const title = await eventRow(page, 'Paint').getByText('Paint', { exact: true }).boundingBox();
    const box = await eventRow(page, 'Paint').getByRole('checkbox').boundingBox();
    if (!title || !box) throw new Error('The entry is not shown.');
    await page.touchscreen.tap(title.x + 2, title.y + title.height + 5);
    await titleField(page).waitFor();
    await button(page, 'Back').tap();
    await titleField(page).waitFor({ state: 'detached' });
    await page.waitForTimeout(350);
    await page.touchscreen.tap(box.x - 10, box.y + box.height + 10);
    await expect.poll(() => other.read('events'), patiently).toMatchObject([{ completed: true }]);
  }));

test("a task that doesn't fit is suggested after a run, until the suggestions expire", () =>
  visit(async (page) => {
    const other = await start(page);
    await other.put(block('Journey', '03-05T00:00', '03-06T00:00'));
    await addTask(page, 'Paint the house today');
    await openSection(page, 'Suggestions');
    await page.getByText('All Good!').waitFor();
    await updateSchedule(page);
    await rowOf(page, 'Paint the house').waitFor();

    await page.context().clock.setSystemTime(new Date('2030-03-05T14:00:00'));
    await openSection(page, 'Calendar');
    await openSection(page, 'Suggestions');
    await page.getByText('Suggestions Expired!').waitFor();
    expect(await page.getByTestId('row').count()).toBe(0);
  }));

test('a session is completed from its suggestion and skipped from its block, and the series goes on', () =>
  visit(async (page) => {
    const other = await start(page, [{ id: 'Jog', zentConfig: { plans: ['daily'] } }]);
    const recurrencePattern = { rule: 'FREQ=DAILY;INTERVAL=1;COUNT=3', optionType: 'DAILY' };
    await other.put({
      'plans/daily': { taskId: 'Jog', type: 'DYNAMIC', start: '2030-03-05', end: null, recurrencePattern },
      ...block('Journey', '03-05T00:00', '03-07T00:00'),
    });
    await other.update({ [`users/${other.uid}`]: { suggestionPrefs: { recurringLinearList: true } } });
    const expectSettled = (sessions: readonly string[]) =>
      expect
        .poll(async () => {
          const task = (await other.read('tasks')).find(({ id, completed }) => id === 'Jog' && !completed);
          return task?.recurrenceInfo?.exceptions
            ?.flatMap(({ sessionId, status }) => (status ? `${sessionId?.start} ${status}` : []))
            .sort();
        }, patiently)
        .toEqual(sessions);

    await openSection(page, 'Suggestions');
    await updateSchedule(page);
    await expect.poll(() => page.getByTestId('row').count(), patiently).toBe(2);
    await rowOf(page, 'Jog').getByRole('checkbox').tap();
    await expectSettled(['2030-03-05 COMPLETED']);

    await openSection(page, 'Calendar');
    await button(page, 'Thursday, 07 March').tap();
    await expectDay(page, 'Thursday, 07 March');
    await eventRow(page, 'Jog').last().tap();
    await button(page, 'Skip').tap();
    await page.getByText('Task skipped').waitFor();
    await expectSettled(['2030-03-05 COMPLETED', '2030-03-07 SKIPPED']);
  }));

test('"View on Calendar" leads to the first block also from a later day of the calendar itself', () =>
  visit(async (page) => {
    const outcome = { status: 'SCHEDULED', firstEventStartTime: '2030-03-06T09:00:00' };
    const other = await start(page, [
      { id: 'Essay', zentConfig: { plans: ['plan'] }, schedulingOutcome: outcome },
    ]);
    const ofEssay = { type: 'DYNAMIC', taskId: 'Essay', planId: 'plan', name: 'Essay' };
    await other.put({
      'plans/plan': { taskId: 'Essay', type: 'DYNAMIC', start: '2030-03-05', schedulingOutcome: outcome },
      ...block('first', '03-06T09:00', '03-06T11:00', ofEssay),
      ...block('second', '03-19T09:00', '03-19T11:00', ofEssay),
    });
    await openSection(page, 'Calendar');
    await button(page, 'March 2030').click();
    await page.getByRole('dialog').getByText('19', { exact: true }).click();
    await button(page, 'OK').click();
    await expectDay(page, 'Tuesday, 19 March');
    const edit = page.getByText('Edit Task');
    // A list that is still coming to rest takes no hold.
    await expect
      .poll(async () => {
        if (!(await edit.isVisible())) await hold(eventRow(page, 'Essay').last());
        return edit.isVisible();
      }, patiently)
      .toBe(true);
    await edit.click();
    await button(page, 'Scheduled').last().click();
    await button(page, 'View on Calendar').click();
    await expectDay(page, 'Wednesday, 06 March');
  }));
