import { recordsOfDocuments } from '@/core/arrival/takeIn';
import { getDaysFromNow } from '@/core/dates';
import { timestampFromMillis } from '@/platform/documents/timestamp';
import type { DocumentFields, StoredDocument } from '@/platform/documents/types';
import { schedule } from '@/scheduler';
import { createAccount, uid } from './account';
import { compare, type Figure, type Row } from './measure';

const allDay = `${'0'.repeat(7 * 12)}${'1'.repeat(16 * 12)}${'0'.repeat(12)}`;
const week = Object.fromEntries('sun mon tue wed thu fri sat'.split(' ').map((day) => [day, allDay]));
const timeMaps = [
  { id: 'any', defaultTimeMap: true, templates: [{ startYear: 2000, startWeek: 1, interval: 1, ...week }] },
];

/**
 * Of a hundred tasks ten are leaves with a plan, and one is a leaf that is to be done every day: more than there are hours.
 * In chains each waits for the one before it.
 */
function planLeaves(tasks: readonly StoredDocument[], chainLength: number) {
  const parentIds = new Set(tasks.map(({ data }) => data.parent));
  const leaves = tasks.filter(({ id }) => !parentIds.has(id));
  const count = (11 * tasks.length) / 100;
  const plans = Array.from({ length: count }, (_, index) => {
    const recurrencePattern = { rule: 'FREQ=DAILY;INTERVAL=1', optionType: 'DAILY' };
    const dates: DocumentFields =
      index % 11 === 0
        ? { start: getDaysFromNow(-30), recurrencePattern }
        : { end: getDaysFromNow(index % 30) };
    const taskId = leaves[Math.floor((index * leaves.length) / count)]?.id ?? '';
    return { id: `plan${index}`, data: { userId: uid, type: 'DYNAMIC', taskId, ...dates } };
  });
  const planIds = new Map(plans.map(({ id, data }) => [data.taskId, id]));
  const earlier = new Map(
    plans.map(({ data }, index) => [data.taskId, index % chainLength && plans[index - 1]?.data.taskId]),
  );
  const withPlan = ({ id, data }: StoredDocument): StoredDocument => {
    const planId = planIds.get(id);
    const zentConfig = { plans: planId ? [planId] : [], schedulingCandidate: Boolean(planId) };
    const entityId = earlier.get(id);
    const dependencies = entityId ? [{ entityType: 'TASK', entityId, type: 'AFTER' }] : [];
    return { id, data: { ...data, zentConfig, dependencies } };
  };
  return { plans, tasks: tasks.map(withPlan) };
}

function measureRun(taskCount: number, name: string, chainLength: number): Promise<Figure> {
  const account = createAccount(taskCount);
  const user = { id: uid, schedulingPrefs: { slotLength: 15, defaultMbl: 30, defaultTaskDuration: 30 } };
  const plain = account.tasks.map(({ id, data }) => ({ id, ...data, createdAt: undefined }));
  let planned = planLeaves(account.tasks, chainLength);
  let events = account.events;
  let idCount = 0;
  return compare(
    name,
    5,
    {
      // Every run reads its documents anew, and with them loses what was known of them.
      prepare() {
        planned = planLeaves(account.tasks, chainLength);
        events = account.events.slice(0, taskCount / 10).map((event) => ({ ...event }));
      },
      work: () =>
        schedule(
          {
            user,
            timeMaps,
            tasks: recordsOfDocuments('tasks', planned.tasks),
            plans: recordsOfDocuments('plans', planned.plans),
            events: recordsOfDocuments('events', events),
          },
          { now: timestampFromMillis(Date.now()), newId: () => `new${++idCount}` },
        ),
      yardstick: () => structuredClone(plain),
    },
    16,
  );
}

export async function measureScheduler(): Promise<readonly Row[]> {
  const rows: Row[] = [];
  for (const [name, chainLength] of [
    ['a schedule: 2,000 plans, 200 recurring ones', 1],
    ['a schedule of chains of 100 tasks', 100],
  ] as const) {
    const small = await measureRun(2000, name, chainLength);
    const large = await measureRun(20_000, name, chainLength);
    rows.push({ ...large, growth: large.ratio / small.ratio, growthLimit: 2 });
  }
  return rows;
}
