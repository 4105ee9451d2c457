import type { Page } from 'playwright-core';
import { test } from 'vitest';
import { openSection, rowOf, signInWith, visit } from './app';

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last().tap();

test('a screen reader says what each thing is, and what has happened', () =>
  visit(async (page) => {
    const other = await signInWith(page, [{ id: 'Jog' }, { id: 'Paint', zentConfig: { plans: ['daily'] } }]);
    await other.put({
      'plans/daily': {
        taskId: 'Paint',
        type: 'DYNAMIC',
        start: '2030-03-04',
        recurrencePattern: { rule: 'FREQ=DAILY;INTERVAL=1', ruleText: '', optionType: 'DAILY' },
      },
    });
    const isSaid = (text: string) =>
      page.getByRole('status').getByText(text, { exact: true }).waitFor({ state: 'attached' });

    await rowOf(page, 'Paint').getByRole('img', { name: 'Recurring task' }).waitFor();
    await rowOf(page, 'Jog').tap();
    const sheet = page.getByRole('dialog', { name: 'Edit task', exact: true });
    for (const [setting, value] of [
      ['Plan', 'No plan'],
      ['Duration', '30 min'],
      ['Priority', 'Med'],
      ['Time Maps', 'Any time'],
    ] as const)
      await sheet
        .getByRole('group', { name: setting })
        .getByRole('button', { name: value, exact: true })
        .waitFor();

    await press(page, 'Task menu');
    await press(page, 'Delete');
    await isSaid('Deleted.');
    await openSection(page, 'Today');
    await press(page, 'Update Schedule');
    await isSaid('Schedule updated.');
  }));
