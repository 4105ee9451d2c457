import { timestampFromMillis } from '@/platform/documents/timestamp';
import type { DocumentFields, StoredDocument } from '@/platform/documents/types';

export const uid = 'bench';
export const rootId = 'root';
export const inboxId = 'inbox';

/** A day in the middle of the loaded window, so that Today and the calendar have something to show. */
const now = Date.now();
const day = 24 * 60 * 60 * 1000;
const dateText = (offset: number) => new Date(now + offset * day).toISOString().slice(0, 10);

const words = 'plan write call review order fix paint train read send check sort clean book learn cook'.split(
  ' ',
);
const things = 'report garden mother budget ticket window fence garage letter server recipe contract'.split(
  ' ',
);
const nameOf = (index: number) =>
  `${words[index % words.length]} ${things[(index * 7) % things.length]} ${index.toString(36)}`;

const levels = 5;
const eventCount = 2000;
const recurringCount = 200;

export interface Account {
  readonly user: DocumentFields;
  readonly tasks: readonly StoredDocument[];
  readonly plans: readonly StoredDocument[];
  readonly events: readonly StoredDocument[];
  readonly tags: readonly StoredDocument[];
  readonly past: Past;
}

/** What is over, and mostly not loaded. */
interface Past {
  readonly tasks: readonly StoredDocument[];
  readonly events: readonly StoredDocument[];
}

export const noPast: Past = { tasks: [], events: [] };

const pastDays = 3 * 365;
const doneOnDay = 5;

/** Three years of work that was done at the bottom of the tree, each with its block. One block in fifty was missed. */
function createPast(parents: readonly StoredDocument[]): Past {
  const places = Array.from({ length: pastDays * doneOnDay }, (_, index) => {
    const completedAt = now - (1 + index / doneOnDay) * day;
    const parent = parents[(index * 13) % parents.length];
    return { index, completedAt, parent, date: new Date(completedAt).toISOString().slice(0, 10) };
  });
  const common = { userId: uid, createdAt: timestampFromMillis(now - (pastDays + 100) * day) };
  return {
    tasks: places.map(({ index, completedAt, parent }) => ({
      id: `task${1e6 + index}`,
      data: {
        ...common,
        updatedAt: completedAt,
        name: nameOf(index),
        completed: true,
        completedAt,
        parent: parent?.id ?? rootId,
        ancestors: [...((parent?.data.ancestors ?? []) as string[]), parent?.id ?? rootId],
        order: 1000 + index,
        duration: { remainingTime: 30, completedTime: 0 },
        zentConfig: { plans: [], completed: true, completedAt },
        inheritedConfigs: { plans: [] },
      },
    })),
    events: places.map(({ index, completedAt, date }) => ({
      id: `event${1e6 + index}`,
      data: {
        ...common,
        updatedAt: completedAt,
        name: nameOf(index),
        type: 'DYNAMIC',
        taskId: `task${1e6 + index}`,
        start: `${date}T09:00:00`,
        end: `${date}T09:30:00`,
        startTimeStamp: Date.parse(`${date}T09:00:00`),
        endTimeStamp: Date.parse(`${date}T09:30:00`),
        allDay: false,
        ...(index % 50 === 0 ? { completed: false } : { completed: true, completedAt }),
      },
    })),
  };
}

/** An account whose tasks stand five levels deep, a third of them with plans. The same at every run. */
export function createAccount(taskCount: number): Account {
  const created = { userId: uid, createdAt: timestampFromMillis(now - 100 * day), updatedAt: now - day };
  const breadth = Math.ceil(taskCount ** (1 / levels));
  const tasks: StoredDocument[] = [];
  const plans: StoredDocument[] = [];
  const pad = (order: number) => String(order).padStart(7, '0');

  const addTask = (id: string, fields: DocumentFields) => {
    const index = tasks.length;
    const isPlanned = index % 3 === 0;
    const isRecurring = isPlanned && plans.length < recurringCount;
    if (isPlanned) {
      plans.push({
        id: `plan${index}`,
        data: {
          ...created,
          taskId: id,
          type: 'DYNAMIC',
          start: isRecurring ? dateText(-30) : null,
          end: isRecurring ? null : dateText(index % 30),
          ...(isRecurring && {
            recurrencePattern: { rule: 'RRULE:FREQ=DAILY;INTERVAL=1', ruleText: 'every day' },
          }),
        },
      });
    }
    tasks.push({
      id,
      data: {
        ...created,
        name: nameOf(index),
        completed: false,
        completedAt: null,
        duration: { remainingTime: 15 * (index % 9), completedTime: 0 },
        tagIds: index % 4 === 0 ? ['tag0'] : [],
        priority: 2 * 10 ** 13 + index,
        priorityUpdatedAt: now - day,
        zentConfig: {
          plans: isPlanned ? [`plan${index}`] : [],
          recurringTask: isRecurring,
          schedulingCandidate: isPlanned,
        },
        inheritedConfigs: { priority: 2 * 10 ** 13, plans: [] },
        ...fields,
      },
    });
  };

  addTask(rootId, {
    name: 'Outline',
    isRoot: true,
    isParent: true,
    parent: null,
    ancestors: [],
    order: 0,
    parentTreeOrder: '',
  });
  addTask(inboxId, {
    name: 'Inbox',
    isInbox: true,
    parent: rootId,
    ancestors: [rootId],
    order: 1,
    parentTreeOrder: '',
  });
  let parents = [{ id: rootId, ancestors: [] as string[], key: '' }];
  for (let level = 1; level <= levels && tasks.length < taskCount; level += 1) {
    const next: typeof parents = [];
    // The last level takes whatever is left.
    const perParent = level === levels ? Math.ceil((taskCount - tasks.length) / parents.length) : breadth;
    for (const parent of parents) {
      for (let order = 2; order < perParent + 2 && tasks.length < taskCount; order += 1) {
        const id = `task${tasks.length}`;
        const ancestors = [...parent.ancestors, parent.id];
        addTask(id, {
          parent: parent.id,
          ancestors,
          order,
          parentTreeOrder: parent.key,
          isParent: level < levels,
        });
        next.push({ id, ancestors, key: parent.key + pad(order) });
      }
    }
    parents = next;
  }

  const events = Array.from({ length: eventCount }, (_, index): StoredDocument => {
    const date = dateText((index % 28) - 7);
    const hour = String(8 + (index % 10)).padStart(2, '0');
    const start = `${date}T${hour}:00:00`;
    const end = `${date}T${hour}:30:00`;
    const task = tasks[(index * 7) % tasks.length];
    return {
      id: `event${index}`,
      data: {
        ...created,
        name: nameOf(index),
        type: 'DYNAMIC',
        taskId: task?.id ?? null,
        start,
        end,
        startTimeStamp: Date.parse(start),
        endTimeStamp: Date.parse(end),
        completed: false,
        allDay: false,
      },
    };
  });

  return {
    user: {
      email: 'bench@example.com',
      rootNode: rootId,
      inboxNode: inboxId,
      calendarSettings: {
        dateFormat: 'DD/MM/YYYY',
        timeFormat: 'HH:mm',
        startDayOfWeek: 'MON',
        timezone: 'Europe/Berlin',
      },
      schedulingPrefs: { slotLength: 15, defaultPriorityLevel: 2 },
      priorityLevels: [{ name: 'Med', priorityLevel: 2, isDefault: true }],
    },
    tasks,
    plans,
    events,
    tags: [{ id: 'tag0', data: { ...created, name: 'home' } }],
    past: createPast(tasks.filter(({ data }) => data.isParent)),
  };
}
