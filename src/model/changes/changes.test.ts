/*
 * Pins down what two successive steps on one task add up to, for six pairs of methods. Both steps
 * touch the same nested record, which shows whether it is merged key by key or replaced.
 */
import { expect, test } from 'vitest';
import type { Task } from '@/core/documents';
import { addChangeSets, createUpdateObject, type FirestoreOperation } from './changes';

const stored: Task = { id: 'a', name: 'stored' };
const step = (method: FirestoreOperation, changes: Partial<Task>, original: Task = stored) => ({
  tasks: { a: createUpdateObject(original, changes, method) },
});
/**
 * `onHold` is only in the first step, so it is lost if the second replaces the record.
 */
const first = { zentConfig: { mbl: 30, onHold: true } };
const second = { zentConfig: { mbl: 60 } };
const both = { zentConfig: { mbl: 60, onHold: true } };

test.each<[FirestoreOperation, FirestoreOperation, object]>([
  ['UPDATE', 'UPDATE', step('UPDATE', both).tasks],
  ['ADD', 'UPDATE', step('ADD', both).tasks],
  ['UPDATE', 'DELETE', step('DELETE', second).tasks],
  ['ADD', 'DELETE', {}],
  ['DELETE', 'UPDATE', step('DELETE', first).tasks],
  ['DELETE', 'ADD', step('ADD', second, { id: 'a' }).tasks],
])('%s and then %s of one document', (earlier, later, expected) => {
  // The second step saw the document as the first one had left it.
  const seen = later === 'ADD' ? { id: 'a' } : { ...stored, ...first };
  // The steps carry different originals, so the comparison also shows whose original the sum
  // keeps.
  expect(addChangeSets(step(earlier, first), step(later, second, seen))).toEqual({ tasks: expected });
});
