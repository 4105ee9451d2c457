import { setTimeout as wait } from 'node:timers/promises';
import { getDaysFromNow } from '@/core/dates';
import type { Task } from '@/core/documents';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { RootState } from '@/core/store/state';
import { startWrite } from '@/data/persistence/persist';
import type { ChangeSet, ServiceTexts } from '@/model/changes/changes';
import { removePlanFromTasks } from '@/model/plans/removePlans';
import { setPlan } from '@/model/plans/setPlan';
import { markComplete } from '@/model/tasks/completion';
import { deleteTasks } from '@/model/tasks/trash';
import type { DocumentBatch, DocumentFields, Documents } from '@/platform/documents/types';
import { getChildren, getSubTree, getTaskList } from '@/queries/tasks';
import { type Account, createAccount, rootId, uid } from './account';
import { startApp } from './app';
import { compare, type Figure } from './measure';

type Result = ChangeSet & ServiceTexts;
type Command = (
  state: RootState,
  documents: Documents,
  selected: readonly Task[],
) => Result | Promise<Result>;

const withFields = (account: Account, getFields: (place: number) => DocumentFields): Account => ({
  ...account,
  tasks: account.tasks.map(({ id, data }, place) => ({ id, data: { ...data, ...getFields(place) } })),
});

/** The root's plan is the only one, and the scheduler has looked at every task. */
const withOnePlan = (account: Account): Account => ({
  ...withFields(account, (place) => ({
    zentConfig: { plans: place === 0 ? ['plan'] : [] },
    inheritedConfigs: { plans: place === 0 ? [] : ['plan'] },
    schedulingOutcome: { invalid: false },
  })),
  plans: [{ id: 'plan', data: { userId: uid, taskId: rootId, type: 'DYNAMIC', end: getDaysFromNow(10) } }],
});

/** Each task waits for the one before it, and every tenth has a note. */
const withLinks = (account: Account): Account =>
  withFields(account, (place) => ({
    dependencies: [{ entityType: 'TASK', entityId: `task${place - 1}`, type: 'AFTER' }],
    dependents: [`task${place + 1}`],
    ...(place % 10 === 0 && { shortNote: 'A note' }),
  }));

/** From the rule to the last batch handed to the database, which takes everything and does nothing with it. */
async function measureCommand(work: string, account: Account, command: Command): Promise<Figure> {
  const app = await startApp(account);
  app.deliverAll();
  const state = app.store.getState();
  const selected = getSubTree(rootId, state).filter(({ isInbox }) => !isInbox);
  const plain = getTaskList(state).map((task) => ({ ...task, createdAt: undefined }));
  let written = 0;
  const take = () => {
    written += 1;
    return batch;
  };
  const batch: DocumentBatch = { set: take, update: take, delete: take, commit: async () => {} };
  const documents: Documents = {
    ...app.documents,
    batch: () => batch,
    readQuery: async () => ({ documents: [], changes: [] }),
  };
  const run = {
    async prepare() {
      // The former round's batches are confirmed and forgotten.
      await wait(0);
      ShareCodeValues.deletedItemIds = [];
      written = 0;
    },
    async work() {
      const result = await command(state, documents, selected);
      startWrite(() => state, documents, result);
      if (written < selected.length / 3)
        throw new Error(`"${work}" wrote ${written} documents. ${result.error}`);
    },
    yardstick: () => structuredClone(plain),
  };
  return compare(work, 10, run, selected.length > 5000 ? 8 : 24);
}

export async function measureBulkCommands(taskCount: number): Promise<readonly Figure[]> {
  const account = createAccount(taskCount);
  const newEnd = { action: 'HAS_DATED_PLAN', planId: 'plan', end: getDaysFromNow(20) } as const;
  return [
    await measureCommand('complete all selected', account, markComplete),
    await measureCommand("edit a parent's plan", withOnePlan(account), (state, documents) =>
      setPlan(state, documents, rootId, newEnd),
    ),
    await measureCommand('remove the plans of all selected', account, (state, _documents, selected) =>
      removePlanFromTasks(
        state,
        selected.map(({ id }) => id),
      ),
    ),
    await measureCommand('delete a subtree', withLinks(account), (state, documents) =>
      deleteTasks(
        state,
        documents,
        getChildren(rootId, state).filter(({ isInbox }) => !isInbox),
      ),
    ),
  ];
}
