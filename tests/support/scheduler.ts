import type { CalendarEvent, Plan, Task, TimeMap, User, WeekTemplate } from '@/core/documents';
import { isObject } from '@/core/utils/objects';
import { timestampFromMillis } from '@/platform/documents/timestamp';
import { type Account, schedule, type Write } from '@/scheduler';
import { type OwnFields, treeOf } from './tree';

/** A task of a test. Its plans get the ids "a.0", "a.1" and so on. */
export interface Draft extends OwnFields {
  readonly plans?: readonly Partial<Plan>[];
  /** For the task and for each of its plans. */
  readonly minutes?: number;
}

export interface AccountDraft {
  readonly tasks: Readonly<Record<string, Draft>>;
  readonly events?: readonly CalendarEvent[];
  readonly timeMaps?: readonly TimeMap[];
  readonly preferences?: User['schedulingPrefs'];
}

/** The same hours on the given days, or on all. */
export function timeMapOf(
  id: string,
  from: number,
  to: number,
  days = 'sun mon tue wed thu fri sat',
): TimeMap {
  const day = `${'0'.repeat(from * 12)}${'1'.repeat((to - from) * 12)}`.padEnd(288, '0');
  const template: WeekTemplate = { startYear: 2000, startWeek: 1, interval: 1 };
  return {
    id,
    templates: [{ ...template, ...Object.fromEntries(days.split(' ').map((name) => [name, day])) }],
  };
}

/** The documents as the client stores them. Unless a test says otherwise, work lies between 9:00 and 12:00. */
export function accountOf({ tasks: drafts, events = [], timeMaps, preferences }: AccountDraft): Account {
  const plans: Plan[] = [];
  const fields = Object.entries(drafts).map(([taskId, { plans: own = [], minutes, ...task }]) => {
    const timeOf = (count: number) =>
      minutes !== undefined && { duration: { remainingTime: count * minutes } };
    const ids = own.map((plan, index) => {
      plans.push({ id: `${taskId}.${index}`, taskId, type: 'DYNAMIC', ...timeOf(1), ...plan });
      return `${taskId}.${index}`;
    });
    const hasFixedPlan = own.some(({ type }) => type === 'FIXED');
    const zentConfig = {
      plans: ids,
      schedulingCandidate: !task.inTrash && !task.zentConfig?.completed,
      ...((hasFixedPlan || own.length > 1) && { noInheritance: true, hasFixedPlan }),
      ...task.zentConfig,
    };
    return [taskId, { priority: 2e13, ...timeOf(own.length || 1), ...task, zentConfig }];
  });
  return {
    user: {
      id: 'ada',
      schedulingPrefs: { slotLength: 15, defaultMbl: 30, defaultTaskDuration: 60, ...preferences },
    },
    tasks: treeOf(Object.fromEntries(fields)),
    plans,
    events,
    timeMaps: timeMaps ?? [{ ...timeMapOf('mornings', 9, 12), defaultTimeMap: true }],
  };
}

let idCount = 0;

/** A run at the present time, with the documents as they are after it. */
export function run(account: Account): Account & { readonly writes: readonly Write[] } {
  const newId = () => `new${++idCount}`;
  const { writes } = schedule(account, { now: timestampFromMillis(Date.now()), newId });
  return { ...applyWrites(account, writes), writes };
}

export function applyWrites(account: Account, writes: readonly Write[]): Account {
  const apply = <Document extends { readonly id: string }>(
    collection: string,
    stored: readonly Document[],
  ) => {
    const byId = new Map(stored.map((document) => [document.id, document]));
    for (const write of writes) {
      const [name, id = ''] = write.path.split('/');
      if (name !== collection) continue;
      if (write.type === 'delete') byId.delete(id);
      else byId.set(id, Object.entries(write.fields).reduce(withField, byId.get(id) ?? { id }) as Document);
    }
    return [...byId.values()];
  };
  const [user = account.user] = apply('users', [account.user]);
  const { tasks, plans, events, timeMaps } = account;
  return {
    user,
    tasks: apply('tasks', tasks),
    plans: apply('plans', plans),
    events: apply('events', events),
    timeMaps,
  };
}

function withField(document: object, [key, value]: readonly [string, unknown]): object {
  const [step = '', ...rest] = key.split('.');
  const inner: unknown = Reflect.get(document, step);
  const field = rest.length > 0 ? withField(isObject(inner) ? inner : {}, [rest.join('.'), value]) : value;
  return { ...document, [step]: field };
}

export const findIn = <Document extends Task | Plan | CalendarEvent>(
  documents: readonly Document[],
  id: string,
) => documents.find((document) => document.id === id);
