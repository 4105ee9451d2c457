import type { Page } from 'playwright-core';
import { signInWith } from './app';
import type { TaskSeed } from './seed';

const at = (time: string) => `2030-03-${time}:00`;
const planned = (id: string) => ({ zentConfig: { plans: [id] } });

/** Signs in, on Tuesday, 5 March 2030, to an account that holds something of every kind. */
export async function signInToLivedInAccount(page: Page) {
  await page.context().clock.setSystemTime(new Date(at('05T10:17')));
  const other = await signInWith(page);
  const priority = (await other.read('tasks')).find(({ isRoot }) => isRoot)?.priority;
  const tasks: readonly TaskSeed[] = [
    { id: 'Trip', favorite: true },
    { id: 'Book', parent: 'Trip', ...planned('today') },
    {
      id: 'Pack',
      parent: 'Trip',
      dependencies: [{ entityType: 'TASK', entityId: 'Book', type: 'AFTER', gap: 30 }],
    },
    { id: 'Jog', ...planned('daily') },
    { id: 'Paint', tagIds: ['home'], ...planned('week') },
    { id: 'Call', ...planned('past') },
    { id: 'Long', name: 'Ask the neighbours whether they could water the tomatoes while we are away' },
    { id: 'Old', inTrash: true, trashedAt: Date.parse(at('04T09:00')) },
  ];
  await other.putTasks(tasks.map((task) => ({ ...task, priority, inheritedConfigs: { priority } })));
  const plan = (taskId: string, start: string, end: string | null) => ({
    taskId,
    type: 'DYNAMIC',
    start: `2030-03-${start}`,
    end: end && `2030-03-${end}`,
  });
  const [start, end] = [at('05T14:00'), at('05T15:00')];
  await other.put({
    'plans/today': plan('Book', '05', '05'),
    'plans/week': plan('Paint', '05', '09'),
    'plans/past': plan('Call', '01', '02'),
    'plans/daily': {
      ...plan('Jog', '05', null),
      recurrencePattern: { rule: 'FREQ=DAILY;INTERVAL=1', ruleText: 'Every day', optionType: 'DAILY' },
    },
    'events/dentist': {
      name: 'Dentist',
      type: 'BLOCKED',
      start,
      end,
      startTimeStamp: Date.parse(start),
      endTimeStamp: Date.parse(end),
    },
    'tags/home': { name: 'Home' },
    'filters/chores': {
      name: 'Chores',
      sort: 'NAME',
      sortOrder: 'ASC',
      criteria: [{ type: 'TAG', value: { string: 'OR', list: ['home'] } }],
    },
  });
  return other;
}
