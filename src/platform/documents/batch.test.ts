import { expect, test, vi } from 'vitest';
import { applyWrite, createBatch, type Write } from './batch';
import { timestampFromMillis } from './timestamp';
import type { DocumentBatch, DocumentFields } from './types';

const commit = vi.fn(async (_: readonly Write[]) => {});

test.each<[string, (batch: DocumentBatch) => unknown]>([
  ['a key without a value', (batch) => batch.set('tasks/a', { name: undefined })],
  ['the same deep inside', (batch) => batch.set('tasks/a', { list: [{ map: { name: undefined } }] })],
  ['the same in an update', (batch) => batch.update('tasks/a', { 'map.name': undefined })],
  ['a function', (batch) => batch.set('tasks/a', { name: () => '' })],
  ['an object of a class', (batch) => batch.set('tasks/a', { names: new Map() })],
  ['a list in a list', (batch) => batch.set('tasks/a', { list: [[1]] })],
  ['a date that is none', (batch) => batch.set('tasks/a', { date: new Date(Number.NaN) })],
  ['an empty step', (batch) => batch.update('tasks/a', { 'map..name': 1 })],
  ['a reserved name', (batch) => batch.update('tasks/a', { 'map.__proto__': 1 })],
  ['a collection', (batch) => batch.delete('tasks')],
  ['too many operations', (batch) => Array.from({ length: 251 }, () => batch.delete('tasks/a'))],
  ['a committed batch', (batch) => [batch.commit(), batch.delete('tasks/a')]],
])('%s is refused', (_, use) => {
  expect(() => use(createBatch(commit))).toThrow(expect.objectContaining({ code: 'invalid-argument' }));
});

test('a batch keeps what it was given, whatever becomes of the objects afterwards', async () => {
  const fields = { list: [{ done: false }], date: new Date(5) };
  const batch = createBatch(commit).set('tasks/a', fields);
  fields.list.push({ done: true });
  await batch.commit();
  const kept = { list: [{ done: false }], date: timestampFromMillis(5) };
  expect(commit).toHaveBeenCalledWith([{ type: 'set', path: 'tasks/a', fields: kept }]);
});

test.each<[DocumentFields, DocumentFields]>([
  [{ 'map.a': 2 }, { map: { a: 2, b: 1 }, n: 5 }],
  [{ map: { a: 2 } }, { map: { a: 2 }, n: 5 }],
  [{ 'new.deep.a': null }, { map: { a: 1, b: 1 }, n: 5, new: { deep: { a: null } } }],
  [{ 'n.a': 1 }, { map: { a: 1, b: 1 }, n: { a: 1 } }],
])('an update with %o', (changes, expected) => {
  const before = { map: { a: 1, b: 1 }, n: 5 };
  expect(applyWrite(before, { type: 'update', path: 'tasks/a', fields: changes })).toEqual(expected);
  expect(before).toEqual({ map: { a: 1, b: 1 }, n: 5 });
});
