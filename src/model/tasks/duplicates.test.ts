import { createTestDocuments } from '@tests/support/documents';
import { stateOf, treeOf } from '@tests/support/tree';
import { expect, test } from 'vitest';
import { setPlan } from '@/model/plans/setPlan';
import { withChanges } from '@/queries/index/workingState';
import { getAllDirectPlans } from '@/queries/plans';
import { find, getChildren } from '@/queries/tasks';
import { duplicateTasks } from './duplicates';

test.each([1000, 9_999_950, 9_999_999])(
  'each copy of order %i has a place of its own, behind its task',
  async (order) => {
    const documents = createTestDocuments();
    let state = stateOf(treeOf({ a: { order: order - 1 }, b: { order } }));
    for (let count = 0; count < 12; count++) {
      const tasks = ['a', 'b'].flatMap((id) => find(id, state) ?? []);
      state = withChanges(state, await duplicateTasks(state, documents, tasks));
    }
    const children = getChildren('root', state);
    expect(new Set(children.map((task) => task.order)).size).toBe(26);
    expect(children.map(({ name }) => name?.at(-1)).join('')).toBe('a'.repeat(13) + 'b'.repeat(13));
  },
);

test('copies wait for each other as their tasks do, and for the same tasks outside', async () => {
  const after = (entityId: string) => ({ entityType: 'TASK', type: 'AFTER', entityId }) as const;
  const state = stateOf(
    treeOf({
      trip: {},
      buy: { parent: 'trip', dependencies: [after('money')], dependents: ['print', 'travel'] },
      print: { parent: 'trip', dependencies: [after('buy')] },
      money: { dependents: ['buy'] },
      travel: { dependencies: [after('buy')] },
    }),
  );
  const trip = find('trip', state);
  const copied = withChanges(state, await duplicateTasks(state, createTestDocuments(), trip ? [trip] : []));
  const copy = getChildren('root', copied).find(({ name }) => name?.startsWith('Copy'));
  const [buy, print] = getChildren(copy?.id, copied);
  expect(buy).toMatchObject({ dependencies: [after('money')], dependents: [print?.id] });
  expect(print).toMatchObject({ dependencies: [after(buy?.id ?? '')] });
  expect(find('money', copied)?.dependents).toEqual(['buy', buy?.id]);
  expect(find('buy', copied)?.dependents).toEqual(['print', 'travel']);
});

test('the plan of a copy goes along with its due date, as that of the task does', async () => {
  const documents = createTestDocuments();
  let state = stateOf(treeOf({ report: {} }));
  const setDueDate = (id: string, end: string) => {
    state = withChanges(state, setPlan(state, documents, id, { action: 'HAS_DUE_DATE', end }));
  };
  setDueDate('report', '2026-06-12');
  state = withChanges(state, await duplicateTasks(state, documents, getChildren('root', state)));
  const ids = getChildren('root', state).map(({ id }) => id);
  for (const id of ids) setDueDate(id, '2026-06-19');
  const ends = ids.flatMap((id) => getAllDirectPlans(id, state).map(({ end }) => end));
  expect(ends).toEqual(['2026-06-19', '2026-06-19']);
});
