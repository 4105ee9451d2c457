import { stateWith } from '@tests/support/state';
import { expect, test } from 'vitest';
import type { Task } from '@/core/documents';
import { hasTagSnippet } from './rowChips';

test.each<[boolean, string, Partial<Task>, boolean?]>([
  [false, 'nothing set', {}],
  [true, 'a note', { shortNote: 'Ask first' }],
  [true, 'a tag', { tagIds: ['gone', 'home'] }],
  [false, 'a tag that another client has deleted', { tagIds: ['gone'] }],
  [true, 'the due date of an ancestor', { inheritedConfigs: { dueDate: '2025-03-05' } }],
  [false, 'an ancestor on hold', { inheritedConfigs: { onHold: true } }],
  [true, 'an icon of where it was captured', { captureType: 'ASANA' }],
  [false, 'a source without an icon', { captureType: 'EMAIL' }],
  [true, 'a time of its own', { duration: { remainingTime: 0 } }],
  [false, 'a time of its own, above subtasks', { duration: { remainingTime: 30 } }, true],
  [
    true,
    'the same where the subtasks go their own ways',
    { duration: { remainingTime: 30 }, zentConfig: { noInheritance: true } },
    true,
  ],
  [
    false,
    'a plan that it is kept out of',
    { inheritedConfigs: { plans: ['p'] }, zentConfig: { dontSchedule: true } },
  ],
  [true, 'an icon, above subtasks', { zentConfig: { plans: ['p'] } }, true],
])('a second line: %s with %s', (shown, _name, fields, hasChildren = false) => {
  expect(hasTagSnippet(stateWith({ tags: [{ id: 'home' }] }), { id: 'task', ...fields }, hasChildren)).toBe(
    shown,
  );
});
