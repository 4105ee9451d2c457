import { expect, test, vi } from 'vitest';
import { Logger } from '@/core/logging/logger';
import { timestampFromMillis } from '@/platform/documents/timestamp';
import type { DocumentFields } from '@/platform/documents/types';
import { type Collected, recordOfDocument, recordsOfDocuments } from './takeIn';

const session = { sessionId: { start: '2025-03-10' }, status: null, ofAnotherClient: [null] };

test.each<[keyof Collected, DocumentFields, DocumentFields]>([
  ['tasks', { id: 'other', name: 'A' }, { name: 'A' }],
  ['tasks', { zentConfig: null, inheritedConfigs: [], tagIds: null, ancestors: { 0: 'root' } }, {}],
  ['tasks', { dependents: ['b', 5, 'constructor', 'c'], parent: 'toString' }, { dependents: ['b', 'c'] }],
  ['tasks', { zentConfig: { mbl: '5', dueDate: null, new: 1 } }, { zentConfig: { dueDate: null, new: 1 } }],
  [
    'tasks',
    { recurrenceInfo: { exceptions: [null, session] } },
    { recurrenceInfo: { exceptions: [session] } },
  ],
  ['tasks', { isRoot: true }, { isRoot: true, ancestors: [] }],
  ['tasks', { order: Number.NaN, createdAt: 5, duration: timestampFromMillis(1) }, {}],
  ['plans', { start: '2025-13-45', end: '', type: 'NEW_KIND' }, { type: 'NEW_KIND' }],
  [
    'filters',
    { name: 5, criteria: [{ value: {} }, { type: 'X' }] },
    { criteria: [{ type: 'X', value: {} }] },
  ],
  ['users', { calendarSettings: 'DD/MM' }, { calendarSettings: {} }],
  ['users', { calendarSettings: null }, {}],
  ['users', { priorityLevels: { 1: { name: 'A' } }, theme: 'dark' }, { theme: 'dark' }],
])('of %s %j, only the wrong piece goes', (collection, data, sound) => {
  const stored = JSON.stringify(data);
  expect(recordOfDocument(collection, { id: 'a', data })).toStrictEqual({ ...sound, id: 'a' });
  expect(JSON.stringify(data)).toBe(stored);
});

test('what is sound keeps its object', () => {
  const data = { name: 5, recurrenceInfo: { exceptions: [session] }, createdAt: timestampFromMillis(1) };
  const document = { id: 'a', data };
  const task = recordOfDocument('tasks', document);
  expect(task?.recurrenceInfo).toBe(data.recurrenceInfo);
  expect(task?.createdAt).toBe(data.createdAt);
  expect(recordOfDocument('tasks', document)).toBe(task);
});

test('a document that cannot be taken in is logged once, and the others arrive', () => {
  const logError = vi.spyOn(Logger, 'logError').mockImplementation(() => {});
  const documents = ['a', 'constructor', 'b'].map((id) => ({ id, data: { name: 'Private' } }));
  recordsOfDocuments('tasks', documents);
  expect(recordsOfDocuments('tasks', documents).map(({ id }) => id)).toEqual(['a', 'b']);
  expect(logError.mock.calls).toEqual([
    ['recordOfDocument', 'constructor', 'document_left_out', { collection: 'tasks' }],
  ]);
});
