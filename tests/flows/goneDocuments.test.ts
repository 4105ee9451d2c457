import { type CommandTab, plannedToday, startCommandTab } from '@tests/support/commands';
import { afterEach, expect, test, vi } from 'vitest';
import type { Task } from '@/core/documents';
import type { Operation } from '@/core/store/operation';
import { ServiceMessages } from '@/model/changes/messages';
import { addTasks, moveTasks, pasteCopiedTasks, updateTaskWithSubTree } from '@/operations/tasks';

afterEach(() => void vi.useRealTimers());

const { errorItemIsGone, errorParentIsGone } = ServiceMessages;

type Tasks = Readonly<Record<'parent' | 'draft' | 'other', Task>>;

const commands: readonly { name: string; gone: keyof Tasks; give: (tasks: Tasks) => Operation<unknown> }[] = [
  {
    name: 'saving a draft',
    gone: 'draft',
    give: ({ draft }) =>
      updateTaskWithSubTree(draft.id, null, { name: 'New', inTrash: false, ...plannedToday }),
  },
  { name: 'renaming', gone: 'other', give: ({ other }) => updateTaskWithSubTree(other.id, { name: 'New' }) },
  { name: 'adding', gone: 'parent', give: ({ parent }) => addTasks([{ name: 'New' }], parent) },
  { name: 'moving', gone: 'parent', give: ({ parent, other }) => moveTasks([other.id], parent) },
  { name: 'pasting', gone: 'parent', give: ({ parent, other }) => pasteCopiedTasks([other.id], parent) },
];

const readTasks = async ({ service, uid }: CommandTab) =>
  (await service.documents.readQuery({ collection: 'tasks', where: [['userId', '==', uid]] })).documents;

test.each(commands.flatMap((command) => [true, false].map((hasHeard) => ({ ...command, hasHeard }))))(
  '$name fails where the $gone was deleted elsewhere (the store has heard of it: $hasHeard)',
  async ({ gone, give, hasHeard }) => {
    const tab = await startCommandTab();
    // Flagged already, so that only the new subtask depends on it.
    const parent = tab.task(await tab.add({ name: 'Parent', isParent: true }));
    const other = tab.task(await tab.add('Other'));
    const draft = tab.task(await tab.add({ name: '', inTrash: true }, parent.id));
    const tasks = { parent, other, draft };
    const kept = (await readTasks(tab)).filter(({ id }) => id !== tasks[gone].id);

    const deletion = tab.service.documents.batch().delete(`tasks/${tasks[gone].id}`).commit();
    if (hasHeard) await vi.waitFor(() => expect(tab.task(tasks[gone].id).id).toBe('missing'));
    await Promise.all([tab.dispatch(give(tasks)), deletion]);
    await vi.waitFor(() => expect(tab.reports).not.toEqual([]));
    await tab.put();
    expect(tab.takeReports()).toEqual([
      `LOGICAL_ERROR: ${gone === 'parent' ? errorParentIsGone : errorItemIsGone}`,
    ]);
    expect(await readTasks(tab)).toEqual(kept);
  },
);
