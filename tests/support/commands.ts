import { vi } from 'vitest';
import type { CalendarEvent, Task } from '@/core/documents';
import { getInboxNodeId, getRootNodeId } from '@/core/selectors';
import type { Operation } from '@/core/store/operation';
import type { InLineParsingObject } from '@/model/plans/typedSettings';
import { addTasks, type TaskInput } from '@/operations/tasks';
import { indexOf } from '@/queries/index/sharedIndex';
import { getAllDirectPlans } from '@/queries/plans';
import { find, getChildren } from '@/queries/tasks';
import { startTestTab } from './tab';

/** For tests: a tab in which commands are given one after the other, on Wednesday, 10 June 2026, from 8 o'clock. */
export async function startCommandTab(storages?: Parameters<typeof startTestTab>[0]) {
  // A second start is a later one.
  const now = vi.isFakeTimers() ? Date.now() : new Date(2026, 5, 10, 8);
  vi.useFakeTimers({ toFake: ['Date'], now, shouldAdvanceTime: true });
  const tab = await startTestTab(storages);
  const { dispatch, getState } = tab.store;
  const task = (id: string | null | undefined): Task => find(id, getState()) ?? { id: 'missing' };

  /** Writes are answered in order, so that all earlier ones have ended with this one. */
  async function put(documents: Readonly<Record<string, object>> = {}): Promise<void> {
    const batch = tab.service.documents.batch().update(`users/${tab.uid}`, { updatedAt: Date.now() });
    for (const [path, fields] of Object.entries(documents)) batch.set(path, { ...fields, userId: tab.uid });
    await batch.commit();
    await new Promise((resolve) => setTimeout(resolve));
  }

  /** Answers once what the command wrote has come back. */
  async function run<Answer>(operation: Operation<Answer>): Promise<Awaited<Answer>> {
    const answer = await dispatch(operation);
    await put();
    return answer;
  }

  const rootId = getRootNodeId(getState()) ?? '';
  return {
    ...tab,
    dispatch,
    getState,
    put,
    run,
    task,
    rootId,
    inboxId: getInboxNodeId(getState()) ?? '',
    event: (id: string): CalendarEvent | undefined => indexOf(getState()).events.get(id),
    plansOf: (id: string) => getAllDirectPlans(id, getState()),
    namesBelow: (id: string) => getChildren(id, getState()).map(({ name }) => name),
    async add(input: string | TaskInput, parentId = rootId, parse?: InLineParsingObject): Promise<string> {
      const fields = typeof input === 'string' ? { name: input } : input;
      const [id = ''] = await run(addTasks([fields], task(parentId), null, null, null, parse));
      return id;
    },
    /** What the user has been told since the last call. */
    takeReports: () => tab.reports.splice(0).map(({ type, error }) => `${type}: ${error?.message}`),
    async readNotes(taskId: string) {
      const { documents } = await tab.service.documents.readQuery({
        collection: 'taskDetails',
        where: [
          ['userId', '==', tab.uid],
          ['taskId', '==', taskId],
        ],
      });
      return documents.map(({ data }) => data?.note);
    },
  };
}

export type CommandTab = Awaited<ReturnType<typeof startCommandTab>>;

export const today = '2026-06-10';

export const plannedToday: InLineParsingObject = {
  planActionTypes: ['HAS_DATED_PLAN'],
  start: today,
  end: today,
};

export const everyDay: InLineParsingObject = {
  planActionTypes: ['HAS_RECURRING_PLAN'],
  recurringObject: { start: today, optionType: 'DAILY', interval: 1 },
};
