import { createTestDocuments } from '@tests/support/documents';
import { stateWith } from '@tests/support/state';
import { stateOf, treeOf } from '@tests/support/tree';
import { expect, test } from 'vitest';
import type { Plan, Tag } from '@/core/documents';
import { ServiceMessages } from '@/model/changes/messages';
import { batchUpdateTasks, setPlanForTasks } from './bulkUpdates';
import { applyDeletedBudgetOnRelatedTasks, applyDeleteTimeMapOnRelatedTasks } from './relatedTasks';

const own: Plan = { id: 'own', taskId: 'child', type: 'DYNAMIC' };
const weekly: Plan = { id: 'weekly', taskId: 'weekly', recurrencePattern: { rule: 'FREQ=WEEKLY' } };
const smart: Tag = { id: 'smart', budgetZoneId: 'zone', timeBlocked: true, duration: 45 };
const state = stateWith(
  { plans: [own, weekly], tags: [smart], budgets: [{ id: 'zone' }] },
  stateOf(
    treeOf({
      parent: {},
      child: { parent: 'parent', zentConfig: { plans: ['own'] }, duration: { completedTime: 5 } },
      weekly: { zentConfig: { plans: ['weekly'], recurringTask: true } },
      done: { zentConfig: { completed: true } },
    }),
  ),
);

test('a plan for several tasks replaces their own; those that refuse it keep theirs and say why', () => {
  const ids = ['done', 'child', 'weekly', 'parent', 'nowhere'];
  const result = setPlanForTasks(state, createTestDocuments(), ids, { action: 'HAS_SOMEDAY_PLAN' });
  expect(result).toMatchObject({
    error: ServiceMessages.errorSetRecurringForMultiPlan,
    warning: ServiceMessages.errorSetPlanForCompletedTask,
  });
  expect(Object.entries(result.plans ?? {}).map(([id, { method }]) => [id, method])).toEqual([
    ['new1', 'ADD'],
    ['new2', 'ADD'],
    ['own', 'DELETE'],
  ]);
  expect(result.tasks?.parent?.changes.zentConfig?.plans).toEqual(['new1']);
  expect(result.tasks?.child?.changes).toMatchObject({
    zentConfig: { plans: ['new2'] },
    inheritedConfigs: { plans: ['new1'] },
  });
  expect(Object.keys(result.tasks ?? {}).toSorted()).toEqual(['child', 'parent']);
});

test('a template fills in the settings of its tags, and its time goes to the plans', () => {
  const template = { tagIds: ['smart'], zentConfig: { timeBlocked: false } };
  const result = batchUpdateTasks(state, createTestDocuments(), ['child', 'parent'], template);
  expect(result.tasks?.child?.changes).toMatchObject({
    tagIds: ['smart'],
    zentConfig: { timeBlocked: false, budgetZoneId: 'zone' },
    duration: { remainingTime: 45 },
  });
  expect(result.plans?.own?.changes).toMatchObject({ duration: { remainingTime: 45 } });
  // Its time is that of its subtask.
  expect(result.tasks?.parent?.changes).not.toHaveProperty('duration');
});

test('a due date for several tasks brings a plan to those that have none and can have one', () => {
  const changes = { zentConfig: { dueDate: '2026-06-12' } };
  const ids = ['child', 'parent', 'done'];
  const { tasks, plans } = batchUpdateTasks(state, createTestDocuments(), ids, changes);
  expect(Object.values(plans ?? {}).map((update) => update.changes)).toMatchObject([
    { taskId: 'parent', end: '2026-06-12' },
  ]);
  expect(tasks).toMatchObject({ child: { changes }, parent: { changes }, done: { changes } });
});

test('a zone and a time map that are deleted leave their tasks, and the subtasks take over what is left', () => {
  const related = stateOf(
    treeOf({
      top: { zentConfig: { budgetZoneId: 'other', timeMapIds: ['kept'] } },
      a: { parent: 'top', zentConfig: { budgetZoneId: 'zone', timeMapIds: ['map', 'left'] } },
      b: { parent: 'a', zentConfig: { budgetZoneId: 'zone', timeMapIds: ['map'], mbl: 30 } },
      c: { parent: 'b' },
    }),
  );
  const changesOf = (updates: ReturnType<typeof applyDeletedBudgetOnRelatedTasks>) =>
    Object.fromEntries(Object.entries(updates).map(([id, { changes }]) => [id, changes]));
  expect(changesOf(applyDeletedBudgetOnRelatedTasks(related, 'zone'))).toEqual({
    a: { zentConfig: { budgetZoneId: null } },
    b: { zentConfig: { budgetZoneId: null }, inheritedConfigs: { budgetZoneId: 'other' } },
    c: { inheritedConfigs: { budgetZoneId: 'other' } },
  });
  expect(changesOf(applyDeleteTimeMapOnRelatedTasks(related, { id: 'map' }))).toEqual({
    a: { zentConfig: { timeMapIds: ['left'] } },
    b: { zentConfig: { timeMapIds: [] }, inheritedConfigs: { timeMapIds: ['left'] } },
    c: { inheritedConfigs: { timeMapIds: ['left'] } },
  });
});
