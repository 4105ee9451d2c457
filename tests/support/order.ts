import { expect } from 'vitest';
import type { Plan, Task } from '@/core/documents';
import { comparable, settle } from './tree';

/** Fails unless the tasks and plans of an account fit together. */
export function checkOrder(tasks: readonly Task[], plans: readonly Plan[]): void {
  const listed = tasks.flatMap(({ id, zentConfig }) =>
    (zentConfig?.plans ?? []).map((plan) => `${plan} of ${id}`),
  );
  expect(listed.sort()).toEqual(plans.map(({ id, taskId }) => `${id} of ${taskId}`).sort());

  // Settling leaves out a task whose parent is gone, and works out anew what the others have from their places.
  const select = (list: readonly Task[]) =>
    Object.values(comparable(list.filter(({ isRoot }) => !isRoot)))
      .map(({ id, ancestors, parentTreeOrder, inheritedConfigs }) => ({
        id,
        ancestors,
        parentTreeOrder,
        inheritedConfigs,
      }))
      .sort((a, b) => (a.id < b.id ? -1 : 1));
  expect(select(tasks)).toEqual(select(settle(tasks)));

  for (const { id, priority, zentConfig, inheritedConfigs } of tasks.filter(
    ({ isRoot, isInbox }) => !isRoot && !isInbox,
  )) {
    expect([id, priority]).toEqual([id, zentConfig?.priority || inheritedConfigs?.priority || priority]);
    expect(String(priority)).toMatch(/^[1-9]\d{13}$/);
  }
}
