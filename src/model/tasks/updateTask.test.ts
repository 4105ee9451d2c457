/*
 * Runs updateTask and its two assign helpers on small trees and inspects the change sets that come
 * back. The tests on the shared tree go through edit, which builds a fresh state for each call, so
 * no case sees the updates of another. The last two tests bring their own trees for settings that
 * the shared one lacks.
 */
import { createTestDocuments } from '@tests/support/documents';
import { type OwnFields, stateOf, treeOf } from '@tests/support/tree';
import { expect, test } from 'vitest';
import { ServiceMessages } from '@/model/changes/messages';
import { find } from '@/queries/tasks';
import { addBudgetWithAssign, addTagWithAssign, type TaskEdit, updateTask } from './updateTask';

/**
 * b has no trash flag and is in the trash only through a, while draft has the flag itself and also
 * lies below a trashed parent.
 */
const tasks: Readonly<Record<string, OwnFields>> = {
  a: { order: 1000, inTrash: true, zentConfig: { mbl: 30 } },
  b: { order: 2000, parent: 'a' },
  draft: { order: 1000, parent: 'gone', inTrash: true },
  house: { order: 3000, zentConfig: { budgetZoneId: 'home' } },
  roof: { order: 1000, parent: 'house' },
  gone: { order: 4000, inTrash: true },
};

function edit(id: string, request: TaskEdit) {
  const state = stateOf(treeOf(tasks));
  // An error comes back without tasks, and the default keeps Object.entries from throwing then.
  const { tasks: updates = {}, ...result } = updateTask(
    state,
    createTestDocuments(),
    find(id, state),
    request,
  );
  const changes = Object.entries(updates).map(([taskId, update]) => [taskId, update.changes]);
  return { ...result, tasks: Object.fromEntries(changes) };
}

test('a typed draft leaves the trash, gets its plan and goes to the end of its parent at once', () => {
  const { plans, ...result } = edit('a', {
    changes: { zentConfig: { noBuffer: true } },
    parse: {
      name: 'Tiles',
      inTrash: false,
      parentId: 'house',
      priorityLevel: 0,
      planActionTypes: ['HAS_DATED_PLAN'],
      start: null,
      end: null,
    },
  });
  expect(result.info).toBe('New task added.');
  expect(Object.values(plans ?? {}).map(({ method, changes }) => [method, changes.taskId])).toEqual([
    ['ADD', 'a'],
  ]);
  expect(result.tasks.a).toMatchObject({
    name: 'Tiles',
    inTrash: false,
    parent: 'house',
    parentName: 'house',
    ancestors: ['root', 'house'],
    zentConfig: { noBuffer: true, plans: Object.keys(plans ?? {}) },
    inheritedConfigs: { budgetZoneId: 'home' },
  });
  // Roof already stands at 1000 under house, and a had 1000 itself, so a larger number shows that
  // a was placed anew behind roof.
  expect(result.tasks.a.order).toBeGreaterThan(1000);
  // A typed level of 0 is dropped before the parsing, so it must not become a priority.
  expect(result.tasks.a.zentConfig).not.toHaveProperty('priority');
  // b was not edited. It follows because its parent got a new name, place, plan and zone and left
  // the trash.
  expect(result.tasks.b).toMatchObject({
    parentName: 'Tiles',
    ancestors: ['root', 'house', 'a'],
    inheritedConfigs: { inTrash: false, budgetZoneId: 'home', plans: Object.keys(plans ?? {}) },
  });
});

// The parse names no parentId, so the draft stays below gone and the check that refuses trashed
// parents isn't run.
test('a draft makes its parent show children again', () => {
  expect(edit('draft', { parse: { inTrash: false } }).tasks).toMatchObject({ gone: { isParent: true } });
});

test.each([
  ['house', 'house', ServiceMessages.errorSetParentWithSelf],
  ['house', 'roof', 'The new parent title you selected is already a sub-title of your selected title(s).'],
  ['house', 'b', 'Cannot move to a trash item'],
  ['house', 'nowhere', 'Data Integrity Error: Parent task is missing'],
])('%s does not go under %s, but keeps its other changes', (id, parentId, warning) => {
  // A refused move adds only a warning, so favorite, which was worked out before it, has to
  // survive.
  const result = edit(id, { changes: { favorite: true }, parse: { parentId } });
  expect(result).toMatchObject({ warning, tasks: { [id]: { favorite: true } } });
  expect(result.tasks[id]).not.toHaveProperty('parent');
});

test('a refused edit takes its plan back as well', () => {
  const locked = { zentConfig: { noInheritance: true, hasFixedPlan: true } };
  const state = stateOf(treeOf({ locked }));
  const result = updateTask(state, createTestDocuments(), find('locked', state), {
    changes: { zentConfig: { noInheritance: false } },
    parse: { planActionTypes: ['HAS_DATED_PLAN'], start: null, end: null },
  });
  // toEqual is needed here: it fails if the plan made before the error is still returned beside
  // it.
  expect(result).toEqual({ error: ServiceMessages.errorCascadeForFixedPlan });
});

test('a new tag or zone comes together with the task that gets it', () => {
  const state = stateOf(treeOf({ a: { tagIds: ['old'] }, b: { parent: 'a' } }));
  // Both calls share this object, so its ids count on: the tag takes new1 and the zone new2.
  const documents = createTestDocuments();
  expect(addTagWithAssign(state, documents, 'a', { name: 'New' })).toMatchObject({
    tags: { new1: { method: 'ADD', changes: { name: 'New' } } },
    tasks: { a: { changes: { tagIds: ['old', 'new1'] } } },
  });
  expect(addBudgetWithAssign(state, documents, 'a', { name: 'Home' })).toMatchObject({
    budgets: { new2: { method: 'ADD', changes: { name: 'Home' } } },
    tasks: {
      a: { changes: { zentConfig: { budgetZoneId: 'new2' } } },
      b: { changes: { inheritedConfigs: { budgetZoneId: 'new2' } } },
    },
  });
  expect(addTagWithAssign(state, documents, 'a', { name: '' })).toEqual({ error: 'Tag name is missing' });
});
