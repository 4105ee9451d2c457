import { vi } from 'vitest';
import type { Task } from '@/core/documents';
import type { ById } from '@/core/store/state';
import type { createTestStorages } from './app';

/** With modules of its own, as every start of the app has. */
export async function startCommandApp(storages: ReturnType<typeof createTestStorages>) {
  vi.resetModules();
  const { startCommandTab } = await import('@tests/support/commands');
  return {
    tab: await startCommandTab(storages),
    ...(await import('@/core/uiState/actions')),
    tasks: await import('@/operations/tasks'),
    plans: await import('@/operations/plans'),
    events: await import('@/operations/events'),
    sessions: await import('@/operations/sessions'),
    selection: await import('@/operations/selection'),
    priorities: await import('@/operations/priorities'),
    dependencies: await import('@/operations/dependencies'),
    agenda: await import('@/operations/agenda'),
    api: (await import('@/core/rest/apiService')).ApiService,
  };
}

export type CommandApp = Awaited<ReturnType<typeof startCommandApp>>;

const getPlace = ({ parentTreeOrder = '', order }: Partial<Task>) =>
  parentTreeOrder + String(order).padStart(7, '0');

export function getDocuments({ tab }: Pick<CommandApp, 'tab'>) {
  const { tasks, completedTasks, plans, events } = tab.getState().firestore.data;
  const list = <Document extends { readonly id: string }>(byId: ById<Document> | null | undefined) =>
    Object.values(byId ?? {}).sort((a, b) => (a.id < b.id ? -1 : 1));
  return { tasks: list({ ...tasks, ...completedTasks }), plans: list(plans), events: list(events) };
}

/** Ids differ from run to run, places and times don't. */
export function getOrderedDocuments({ tab }: Pick<CommandApp, 'tab'>) {
  const { tasks, plans, events } = getDocuments({ tab });
  const getPlaceOf = (taskId: string | null | undefined) => getPlace(tab.task(taskId));
  const order = <Document>(documents: Document[], getKey: (document: Document) => string) =>
    documents.sort((a, b) => (getKey(a) < getKey(b) ? -1 : 1));
  return {
    tasks: order(tasks, getPlace),
    plans: order(plans, ({ taskId }) => getPlaceOf(taskId)),
    events: order(events, ({ start, taskId }) => `${start} ${getPlaceOf(taskId)}`),
  };
}

export async function untilDelivered(): Promise<void> {
  await new Promise((resolve) => setTimeout(resolve));
  // No user does two things in the same millisecond.
  vi.setSystemTime(Date.now() + 1);
}
